#include "server/Translator.h"

#include <algorithm>

#include "tables/TableReader.h"
#include "tables/TableStore.h"

namespace {

std::string small(std::string_view text) {
  std::string small(text);
  std::ranges::transform(small, small.begin(), [](unsigned char sign) { return std::tolower(sign); });
  return small;
}

std::size_t languageOf(std::string_view code) {
  constexpr std::pair<std::string_view, Language> codes[] = {{"ko", Language::KOREAN},
                                                             {"ja", Language::JAPANESE},
                                                             {"zh-CN", Language::CHINESE_SIMPLIFIED},
                                                             {"zh-TW", Language::CHINESE_TRADITIONAL}};
  for (auto& [known, language] : codes)
    if (known == code) return static_cast<std::size_t>(language);
  return static_cast<std::size_t>(Language::ENGLISH);
}

bool hasSeveralWords(std::string_view line) { return line.find(' ') != line.npos; }

// Whether the text is a sentence: it has several words in this language and in English. Chinese and Japanese
// have no spaces between words, so there it must have at least four characters instead.
bool isWholeLine(const TextData& text, std::size_t language) {
  constexpr Language withoutBlanks[] = {Language::JAPANESE, Language::CHINESE_SIMPLIFIED,
                                        Language::CHINESE_TRADITIONAL};
  constexpr std::size_t fourCharacters = 12;  // in UTF-8 bytes
  const std::string& line = text.Texts[language];
  if (!hasSeveralWords(text.Texts[std::size_t(Language::ENGLISH)])) return false;
  return std::ranges::count(withoutBlanks, Language(language)) ? line.size() >= fourCharacters
                                                               : hasSeveralWords(line);
}

}  // namespace

Translator::Translator(const TableStore& tables) {
  using enum CommonDataType;
  TableDocuments documents = [&](const TableName& name) { return tables.document(name); };
  TableReader read(documents);
  texts_.read(read, {"text_client", TEXT_REF, TEXT_REF_FIELD, TEXT_REF_SHOP, TEXT_REF_HELP});

  auto know = [this](std::size_t language) {
    for (const TextData& text : texts_.rows()) {
      const std::string& line = text.Texts[language];
      if (isWholeLine(text, language)) lines_.try_emplace(small(line), &text);
    }
  };
  // If several texts contain the same sentence, the one that has it in English is used.
  know(static_cast<std::size_t>(Language::ENGLISH));
  for (std::size_t language = 0; language < std::size(TextData().Texts); ++language) know(language);
}

std::string Translator::answer(std::string_view question) const {
  // The text may contain "&" itself, so it ends at the last one.
  std::size_t first = question.find('&'), last = question.rfind('&');
  if (first == last) return std::string(question);
  std::string_view text = question.substr(first + 1, last - first - 1);
  return std::string(question.substr(0, first + 1)) + translate(text, question.substr(last + 1));
}

std::string Translator::translate(std::string_view line, std::string_view language) const {
  auto known = lines_.find(small(line));
  if (known == lines_.end()) return std::string(line);
  const std::string& translated = known->second->Texts[languageOf(language)];
  return small(translated) == known->first ? std::string(line) : translated;
}
