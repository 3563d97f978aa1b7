// Translates chat without the internet. It knows only the sentences of the game's own texts. All other
// messages are returned unchanged. Single words aren't translated either, because they may mean something
// else in the game: its "Hard" is the difficulty of a quest.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "tables/TextTables.h"

class TableStore;

class Translator {
 public:
  explicit Translator(const TableStore& tables);

  // Translates a request, which is a number, the text and a language, separated by "&". Returns the number
  // and the translated text.
  std::string answer(std::string_view question) const;

 private:
  std::string translate(std::string_view line, std::string_view language) const;

  TextBook texts_;
  std::unordered_map<std::string, const TextData*> lines_;  // by the texts of all languages, in lower case
};
