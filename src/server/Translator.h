// Translates chat for people without the internet: by the game's own words, which stand in nine languages.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "tables/TextTables.h"

class CommonData;

class Translator {
 public:
  explicit Translator(const CommonData& tables);

  // A question has a number, the text and a language, and the answer the number and the translation, with "&"
  // between them.
  std::string answer(std::string_view question) const;

 private:
  std::string translate(std::string_view text, std::string_view language) const;

  std::vector<TextData> texts_;
  std::unordered_map<std::string, std::size_t>
      words_;  // in small letters, of all languages: where they stand
};
