#include "tables/TextTables.h"

#include <algorithm>

#include "tables/TableReader.h"

using enum CommonDataType;

void TextBook::read(TableReader& read, std::initializer_list<TableName> documents) {
  std::vector<TextData> texts;
  for (const TableName& document : documents)
    read.each(document, 0, [&](const TableCells& cells) {
      static constexpr const char* columns[] = {"ko", "en", "jp", "cs", "ct", "de", "fr", "es", "pt"};
      TextData& row = texts.emplace_back(TextData{cells.text("alias"), {}});
      for (std::size_t language = 0; language < row.Texts.size(); ++language) {
        std::string& text = row.Texts[language] = cells.text(columns[language]);
        // In the tables, tags are written with braces: {size=24} instead of <size=24>. In the last four
        // languages, a missing text is replaced by the English one.
        std::ranges::replace(text, '{', '<');
        std::ranges::replace(text, '}', '>');
        if (text.empty() && language >= 5) text = row.Texts[1];
      }
    });
  read.file("texts", texts_, std::move(texts), firstWins);
}

const std::string* TextBook::find(std::string_view alias, Language language) const {
  const TextData* row = texts_.find(alias);
  auto index = static_cast<std::size_t>(language);
  return row && index < row->Texts.size() ? &row->Texts[index] : nullptr;
}

void TextTables::read(TableReader& read) {
  texts_.read(read, {TEXT_REF, TEXT_REF_FIELD, TEXT_REF_SHOP, TEXT_REF_HELP, TEXT_REF_SCENARIO});
}

std::string TextTables::GetText(std::string_view alias, Language language) const {
  const std::string* text = texts_.find(alias, language);
  return text ? *text : std::string(alias);
}
