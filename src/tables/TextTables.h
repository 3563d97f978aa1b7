// Texts in all languages, by alias.
#pragma once

#include "tables/Table.h"
#include "tables/TableDocuments.h"

struct TextData {
  std::string Alias;
  std::array<std::string, 9> Texts;  // indexed by Language
};

// The texts of several documents. If an alias exists twice, the first one counts.
class TextBook {
 public:
  void read(TableReader& read, std::initializer_list<TableName> documents);
  // Returns null if there is no such alias or no such language.
  const std::string* find(std::string_view alias, Language language) const;
  TableRows<TextData> rows() const { return texts_.rows(); }

 private:
  Table<TextData, &TextData::Alias> texts_;
};

class TextTables {
 public:
  void read(TableReader& read);

  // Returns the alias itself if the design tables have no such text. DataText also finds the texts that code
  // and templates use.
  std::string GetText(std::string_view alias, Language language) const;
  const TextBook& texts() const { return texts_; }

 private:
  TextBook texts_;
};
