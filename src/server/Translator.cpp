#include "server/Translator.h"

#include <algorithm>

#include "tables/CommonData.h"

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

}  // namespace

Translator::Translator(const CommonData& tables) {
  for (const TextData& row : tables.texts().rows()) {
    for (const std::string& text : row.Texts)
      if (!text.empty()) words_.try_emplace(small(text), texts_.size());
    texts_.push_back(row);
  }
}

std::string Translator::answer(std::string_view question) const {
  // The text may hold the sign between the parts itself.
  std::size_t first = question.find('&'), last = question.rfind('&');
  if (first == last) return std::string(question);
  std::string_view text = question.substr(first + 1, last - first - 1);
  return std::string(question.substr(0, first + 1)) + translate(text, question.substr(last + 1));
}

std::string Translator::translate(std::string_view text, std::string_view language) const {
  auto known = words_.find(small(text));
  if (known != words_.end()) return texts_[known->second].Texts[languageOf(language)];
  std::size_t blank = text.find(' ');
  if (blank == text.npos) return std::string(text);
  return translate(text.substr(0, blank), language) + " " + translate(text.substr(blank + 1), language);
}
