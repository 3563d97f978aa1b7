#include "tables/DataText.h"

#include <algorithm>
#include <charconv>

#include "tables/CommonData.h"
#include "tables/TableReader.h"
#include "tables/TableStore.h"

DataText::DataText(const TableStore& tables) : tables_(tables) {
  TableDocuments documents = [&](const TableName& name) {
    std::string text = tables.document(name);
    return text.empty() ? throw TableError(name, "is missing") : text;
  };
  TableReader read(documents);
  own_.read(read, {"text_preload", "text_client"});
}

const std::string* DataText::find(std::string_view alias) const {
  const std::string* text = own_.find(alias, language);
  return text ? text : tables_.tables()->texts().find(alias, language);
}

std::string DataText::GetText(std::string_view alias) const {
  const std::string* text = find(alias);
  return text ? *text : std::string(alias);
}

std::string DataText::fill(std::string_view alias, std::initializer_list<FormatValue> values) const {
  const std::string* found = find(alias);
  if (!found || std::ranges::count(*found, '@') > std::ssize(values)) return std::string(alias);

  std::string_view rest = *found;
  std::string text(rest.substr(0, rest.find('@')));
  for (int place = 1; rest.find('@') != rest.npos; ++place) {
    rest.remove_prefix(rest.find('@') + 1);
    std::string_view piece = rest.substr(0, rest.find('@'));
    // The first ten placeholders of a text have numbers with one digit. Later ones have two digits, or one
    // and a space. If a placeholder has no value, the text after it is left out, too.
    std::string_view index = piece.substr(0, place <= 10 ? 1 : 2);
    index = index.substr(0, index.find_last_not_of(" \t\r\n") + 1);
    std::size_t number = values.size();
    const char* end = index.data() + index.size();
    if (std::from_chars(index.data(), end, number).ptr != end || number >= values.size()) continue;
    std::string digits = std::to_string(number);
    if (!piece.starts_with(digits)) continue;
    text += values.begin()[number].text();
    text += piece.substr(digits.size());
  }
  std::ranges::replace(text, '{', '<');
  std::ranges::replace(text, '}', '>');
  return text;
}
