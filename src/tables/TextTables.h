// Texts by alias in all languages.
#pragma once

#include "tables/Table.h"
#include "tables/TableDocuments.h"

struct TextData {
  std::string Alias;
  std::array<std::string, 9> Texts;  // by Language
};

// Texts of several documents; the first one of an alias counts.
class TextBook {
 public:
  void read(TableReader& read, std::initializer_list<TableName> documents);
  // Null when there is no such alias or no such language.
  const std::string* find(std::string_view alias, Language language) const;
  TableRows<TextData> rows() const { return texts_.rows(); }

 private:
  Table<TextData, &TextData::Alias> texts_;
};

class TextTables {
 public:
  void read(TableReader& read);

  // The alias itself when it has no text. DataText has the texts that players see.
  std::string GetText(std::string_view alias, Language language) const;
  const TextBook& texts() const { return texts_; }

 private:
  TextBook texts_;
};
