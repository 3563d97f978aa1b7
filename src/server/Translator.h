// Translates chat without the internet, if a message is a sentence that the game itself has in nine
// languages. All other messages stay as they are, and so do single words: "Great" may be a rank of errands in
// the game.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "tables/TextTables.h"

class TableStore;

class Translator {
 public:
  explicit Translator(const TableStore& tables);

  // A question is a number, the text and a language, separated by "&". The answer is the number and the
  // translation.
  std::string answer(std::string_view question) const;

 private:
  std::string translate(std::string_view line, std::string_view language) const;

  TextBook texts_;
  std::unordered_map<std::string, const TextData*> lines_;  // by the texts of all languages, in lower case
};
