// The texts that the player sees, by alias: the game's own ones and, behind them, those of the design tables.
#pragma once

#include <string>
#include <string_view>

#include "base/Format.h"
#include "tables/TextTables.h"

class TableStore;

class DataText {
 public:
  // Throws a TableError when the game's own texts can't be read.
  explicit DataText(const TableStore& tables);

  Language language = Language::NONE;

  // The alias itself when it has no text.
  std::string GetText(std::string_view alias) const;

  // Puts values in the places of @0, @1, ... Names and words of other players come as literal(...). The alias
  // itself when there are fewer values than places.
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
