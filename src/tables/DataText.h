// The texts that the player sees, by alias: first the game's own texts, then those of the design tables.
#pragma once

#include <string>
#include <string_view>

#include "base/Format.h"
#include "tables/TextTables.h"

class TableStore;

class DataText {
 public:
  // Throws a TableError if the game's own texts can't be read.
  explicit DataText(const TableStore& tables);

  Language language = Language::NONE;

  // Returns the alias itself if it has no text.
  std::string GetText(std::string_view alias) const;

  // Replaces @0, @1, ... by the values. Call literal() on everything that other players have written, so that
  // it isn't read as markup. Returns the alias itself if there are fewer values than placeholders.
  template <class... Values>
  std::string GetTextValue(std::string_view alias, const Values&... values) const {
    return fill(alias, {FormatValue(values)...});
  }

 private:
  const std::string* find(std::string_view alias) const;
  std::string fill(std::string_view alias, std::initializer_list<FormatValue> values) const;

  const TableStore& tables_;
  TextBook own_;
};
