// Translates chat for people without the internet: the lines that the game itself has in nine languages. What
// else players type stays as it is, and so does a single word: "Great" may be a rank of errands in the game.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "tables/TextTables.h"

class TableStore;

class Translator {
 public:
  explicit Translator(const TableStore& tables);

  // A question has a number, the text and a language, and the answer the number and the translation, with "&"
  // between them.
  std::string answer(std::string_view question) const;

 private:
  std::string translate(std::string_view line, std::string_view language) const;

  TextBook texts_;
  std::unordered_map<std::string, const TextData*> lines_;  // by every language's words, in small letters
};
