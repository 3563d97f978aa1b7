// Reads documents into tables, as explained in Table.h. Only .cpp files need to include this file.
#pragma once

#include <concepts>
#include <set>
#include <utility>

#include "tables/Table.h"
#include "tables/TableDocuments.h"

namespace pugi {
struct xml_node_struct;
}

// The names of all columns of one member.
struct ColumnNames {
  std::vector<std::string> names;  // of a list: all columns of entry 1, then those of entry 2, and so on
  std::size_t each = 1;            // number of columns for each entry
  bool whole = false, always = false, anyCase = false;

  ColumnNames(std::string_view member, std::initializer_list<ColumnPart> parts);
};

// A row of a document.
class TableCells {
 public:
  const char* text(const char* column, const char* missing = "") const;
  // Returns a text of at most 200 bytes; a longer one is an error. Use this for a text that is copied into
  // many rows, so that a damaged table can't fill the memory.
  const char* alias(const char* column) const;
  double number(const char* column) const;
  template <NamedEnum Member>
  Member member(const char* column) const {
    return static_cast<Member>(member(column, namesOf(static_cast<const Member*>(nullptr))));
  }
  // Returns the number in the column named like the ability, in lower case.
  double ability(AbilityType ability) const;
  [[noreturn]] void fail(const char* column, std::string_view fault) const;

  template <class Row>
  void fill(Row& row) const {
    static const std::vector<ColumnNames> columns = [] {
      std::vector<ColumnNames> all;
      Row sample;
      Row::eachColumn(sample, [&](auto&, const char* member, std::initializer_list<ColumnPart> parts) {
        all.emplace_back(member, parts);
      });
      return all;
    }();
    auto column = columns.begin();
    Row::eachColumn(row, [&](auto& value, const char*, std::initializer_list<ColumnPart>) {
      read(value, column->names.data(), *column);
      ++column;
    });
  }

 private:
  friend class TableReader;
  using Names = const std::string*;

  TableCells(const std::string& table, int number, pugi::xml_node_struct* row, std::set<std::string>* asked)
      : table_(table), number_(number), row_(row), asked_(asked) {}

  void read(std::string& value, Names name, const ColumnNames&) const { value = text(name->c_str()); }
  void read(bool& value, Names name, const ColumnNames& column) const;
  void read(double& value, Names name, const ColumnNames& column) const;
  void read(float& value, Names name, const ColumnNames&) const;
  void read(RewardData& value, Names names, const ColumnNames& column) const;
  void read(AbilityInfo& value, Names names, const ColumnNames& column) const;
  template <std::integral Number>
  void read(Number& value, Names name, const ColumnNames&) const {
    int64 number = whole(name->c_str());
    value = static_cast<Number>(number);
    if (sizeof(Number) > 2 && value != number) fail(name->c_str(), "is too large");
  }
  template <NamedEnum Member>
  void read(Member& value, Names name, const ColumnNames&) const {
    value = member<Member>(name->c_str());
  }
  template <class Value>
  void read(std::vector<Value>& list, Names names, const ColumnNames& column) const {
    std::size_t needed = std::is_same_v<Value, AbilityInfo> ? column.each : 1;
    for (Names end = names + column.names.size(); names != end; names += column.each) {
      if (!column.always && !filled(names, needed)) return;
      read(list.emplace_back(), names, column);
    }
  }
  template <class Row>
    requires Row::isTableRow
  void read(Row& row, Names, const ColumnNames&) const {
    fill(row);
  }

  int64 whole(const char* column) const;
  int64 member(const char* column, const EnumNames& names) const;
  bool filled(Names names, std::size_t count) const;

  const std::string& table_;
  int number_;  // number of the row, from 1
  pugi::xml_node_struct* row_;
  std::set<std::string>* asked_;  // if not null: collects the columns that are read, to report the others
  mutable pugi::xml_node_struct* next_ = nullptr;  // where the next search begins, to find columns faster
};

// Which rows are used, and what happens if a second row has the same keys: see READING in Table.h.
enum TableRule : unsigned {
  available = 1,
  enabled = 2,
  anyCase = 4,
  firstWins = 8,
  lastWins = 16,
  grouped = 32,
};

class TableReader {
  struct Nothing {
    void operator()(auto&, const TableCells&) const {}
  };

 public:
  explicit TableReader(TableDocuments documents, UnreadColumn unread = {})
      : documents_(std::move(documents)), unread_(std::move(unread)) {}

  template <class Row, auto... Keys, class Complete = Nothing>
  void operator()(const TableName& name, Table<Row, Keys...>& table, unsigned rules = 0,
                  const Complete& complete = {}) {
    file(name, table, rows<Row>(name, rules, complete), rules);
  }

  template <class Row, class Complete = Nothing>
  std::vector<Row> rows(const TableName& name, unsigned rules = 0, const Complete& complete = {}) {
    std::vector<Row> rows;
    each(name, rules, [&](const TableCells& cells) {
      cells.fill(rows.emplace_back());
      complete(rows.back(), cells);
    });
    return rows;
  }

  void each(const TableName& name, unsigned rules, const std::function<void(const TableCells&)>& take);

  template <class Row, auto... Keys>
  void file(const TableName& name, Table<Row, Keys...>& table, std::vector<Row> rows, unsigned rules = 0) {
    using enum KeyIndex::Repeated;
    table.set(name, std::move(rows),
              rules & firstWins  ? FirstWins
              : rules & lastWins ? LastWins
              : rules & grouped  ? Kept
                                 : Error);
  }

  // Reads a value for each level and ability. The columns are named like the abilities, in lower case.
  void levels(const TableName& name, AbilityLevels& table, std::initializer_list<AbilityType> abilities);

 private:
  TableDocuments documents_;
  UnreadColumn unread_;
};
