// Translates chat for people without the internet: by the game's own words, which stand in nine languages.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

class CommonData;
struct TextData;

class Translator {
 public:
  explicit Translator(const CommonData& tables);  // which outlive it

  // A question has a number, the text and a language, and the answer the number and the translation, with "&"
  // between them.
  std::string answer(std::string_view question) const;

 private:
  std::string translate(std::string_view text, std::string_view language) const;

  std::unordered_map<std::string, const TextData*> words_;  // in small letters, of all languages
};
