// Design tables: rows that never change, found by their keys. This is all there is to know to add one.
//
// The build makes creature.xml from the sheets of assets/balance: it has an <item> for a row and in it an
// element for a column. Its row, the table itself and its look-ups stand in the header of their domain, here
// CreatureTables.h:
//
//   TABLE_ROW(CreatureData,
//             (int32, Id),                                      // column "id"
//             (ItemGrade, Grade),                               // "grade", the name of a member
//             (int32, SkillId, "active_skill"),                 // a column of another name
//             (std::vector<int32>, BossList, "boss_id_{}", 8),  // "boss_id_1", ... until one is empty
//             (RewardData, Reward, "reward_type", "reward_id", "reward_value"));
//
//   class CreatureTables {
//    public:
//     void read(TableReader& read);
//     const CreatureData* GetCreature(int32 id) const { return creatures_.find(id); }
//
//    private:
//     Table<CreatureData, &CreatureData::Id> creatures_;
//   };
//
// and CreatureTables.cpp reads them:
//
//   #include "tables/TableReader.h"
//   using enum CommonDataType;
//
//   void CreatureTables::read(TableReader& read) { read(CREATURE, creatures_, available); }
//
// ROWS. A missing or empty cell reads 0, "", false or the member with the value 0. A cell that should hold a
// number or a member and doesn't ends the reading with an error that names table, row and column.
// - Words behind a column's name: `whole` cuts the fraction off a double, `always` gives a list all of its
//   entries, empty ones too, `anyCase` takes "Y" for true as well as "y".
// - A RewardData has three columns: kind, id, value. An AbilityInfo has three: ability, formula, value; or
//   two, without the formula. In lists their names hold a {} too: a reward is there when its kind is, an
//   ability when all of its columns are.
// - A member that is a TABLE_ROW itself takes its columns from the same row.
// - A member that is called like its type needs (::ItemType, ItemType), and so do others of that type in the
//   row. A type with a comma needs an alias.
// - What a row knows beyond its columns stands in a struct that derives from it.
// - Columns that nobody needs have no member and don't stand in the document; `./run --check-content` names
//   those that do.
//
// TABLES. Behind the row stand its keys, from the outermost group to the single row. Without keys it is a
// list.
//   Table<SkillData, &SkillData::SkillType, &SkillData::Id> skills_;
//   skills_.find(type, id)       one row, null when there is none
//   skills_.at(type, id)         one row, an exception when there is none
//   skills_.get(type, id)        one row, an empty one when there is none
//   skills_.rows(type)           all rows with these first keys, perhaps none
//   skills_.rowsAt(type)         the same, an exception when there are none
//   skills_.rows()               all rows
//   skills_.rows().row(3)        the fourth of them, or null
//   skills_.rows().first(test)   the first of them that passes, or null
//   skills_.rows().last(test)    the last of those that pass from the first row on: the tier reached, or null
//   skills_.groups()             the number of different first keys
// Rows come in the order of the document, those of a group together, groups in the order in which they
// begin.
// What many tables have in common stands at the end of this file: levelValue, levelUpCost, byBattleId.
//
// READING. Words behind the table, joined by |, say which rows count and what a repeated key means:
// - `available`, `enabled`: only rows that have "y" in the column of that name; with `anyCase` also "Y".
// - Two rows with the same keys are an error; with `firstWins` the second is dropped, with `lastWins` it
//   takes the place of the first, with `grouped` both stay.
// Behind them may stand a function that completes a row, [](CreatureData& row, const TableCells& cells)
// {...}. What follows from a whole table is plain code behind its line. When a row is no row of the
// document, make the rows from read.rows<Row>(...) or read.each(...) and hand them to read.file(...), as
// GuideTables do; one value a level in columns of abilities is read.levels(...), as in GrowthTables. Domains
// are read side by side, so read() touches nothing but its own members. A table that no look-up needs isn't
// read at all.
//
// A rule that needs several domains is a function that takes a CommonData, which has the look-ups of all.
// Who keeps a pointer to a row also keeps the std::shared_ptr<const CommonData> that it came from. Tests
// write a row in a line: tests/tables/TableFixture.h.
#pragma once

#include <array>
#include <bit>
#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "base/Each.h"
#include "records/RewardData.h"

class TableReader;

// What is wrong with a table, and where.
struct TableError : std::runtime_error {
  TableError(std::string table, const std::string& fault)
      : std::runtime_error(table + ": " + fault), table(std::move(table)) {}
  std::string table;
};

enum class ColumnRule { whole = 1, always, anyCase };

// What stands behind a member: a column's name, the number of a list's entries, or a rule.
struct ColumnPart {
  ColumnPart(const char* name) : name(name) {}
  ColumnPart(int count) : count(count) {}
  ColumnPart(ColumnRule rule) : rule(rule) {}
  const char* name = nullptr;
  int count = 0;
  ColumnRule rule{};
};

#define TABLE_MEMBER(Type, Name, ...) Type Name{};
#define TABLE_COLUMN(Type, Name, ...) visit(self.Name, #Name, {__VA_ARGS__});

#define TABLE_ROW(Name, ...)                                  \
  struct Name {                                               \
    [[maybe_unused]] static constexpr bool isTableRow = true; \
    EACH(TABLE_MEMBER, __VA_ARGS__)                           \
    template <class Self, class Visitor>                      \
    static void eachColumn(Self& self, Visitor&& visit) {     \
      using enum ColumnRule;                                  \
      EACH(TABLE_COLUMN, __VA_ARGS__)                         \
    }                                                         \
  }

// A bonus to one of a hero's abilities.
struct AbilityInfo {
  AbilityType Type{};
  AbilityFormulaType FormulaType{};
  double Value = 0;
};

// Where the rows of a table stand. A path holds the keys from the outermost on: a text as it is, numbers and
// members as eight bytes each.
class KeyIndex {
 public:
  struct Range {
    uint32 begin = 0, count = 0;
  };
  enum class Repeated { Error, FirstWins, LastWins, Kept };

  Range find(std::string_view path) const;
  std::size_t groups() const { return groups_; }
  [[noreturn]] void miss() const;

  // Takes the full path of every row, made of so many numbers or (0) a text, and gives the rows that stay, in
  // their order.
  std::vector<uint32> arrange(std::string table, const std::vector<std::string>& paths, std::size_t numbers,
                              Repeated repeated);

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  std::string table_;
  std::unordered_map<std::string, Range, Hash, std::equal_to<>> ranges_;
  std::size_t groups_ = 0;
};

template <class... Keys>
auto keyPath(const Keys&... keys) {
  if constexpr ((std::is_convertible_v<const Keys&, std::string_view> && ...)) {
    return std::string_view(keys...);
  } else {
    auto number = [](auto key) {
      if constexpr (std::is_floating_point_v<decltype(key)>)
        return std::bit_cast<int64>(double{key});
      else
        return static_cast<int64>(key);
    };
    return std::bit_cast<std::array<char, 8 * sizeof...(Keys)>>(std::array{number(keys)...});
  }
}

template <class Member>
struct KeyOf;
template <class Row, class Key>
struct KeyOf<Key Row::*> {
  using Type = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;
};

// Some rows of a table. (A std::span of them takes the compiler ten times as long.)
template <class Row>
class TableRows {
 public:
  TableRows(const Row* first, std::size_t count) : first_(first), count_(count) {}

  const Row* begin() const { return first_; }
  const Row* end() const { return first_ + count_; }
  std::size_t size() const { return count_; }
  bool empty() const { return count_ == 0; }
  const Row& operator[](std::size_t index) const { return first_[index]; }

  // The row at a position, from 0 on; null when there is none.
  const Row* row(int64 index) const {
    return index >= 0 && index < static_cast<int64>(count_) ? first_ + index : nullptr;
  }
  // The first row that passes the test; null when none does.
  const Row* first(auto&& test) const {
    for (const Row& row : *this)
      if (test(row)) return &row;
    return nullptr;
  }
  // The last row before the first one that fails the test; null when that is the very first.
  const Row* last(auto&& test) const {
    const Row* reached = nullptr;
    for (const Row& row : *this) {
      if (!test(row)) break;
      reached = &row;
    }
    return reached;
  }

 private:
  const Row* first_;
  std::size_t count_;
};

template <class Row, auto... Keys>
class Table {
 public:
  const Row* find(typename KeyOf<decltype(Keys)>::Type... keys) const { return rows(keys...).row(0); }
  const Row& at(typename KeyOf<decltype(Keys)>::Type... keys) const {
    const Row* row = find(keys...);
    if (!row) index_.miss();
    return *row;
  }
  const Row& get(typename KeyOf<decltype(Keys)>::Type... keys) const {
    static const Row none;
    const Row* row = find(keys...);
    return row ? *row : none;
  }

  TableRows<Row> rows() const { return {rows_.data(), rows_.size()}; }
  TableRows<Row> rows(const auto&... first) const {
    auto path = keyPath(first...);
    KeyIndex::Range range = index_.find({path.data(), path.size()});
    return {rows_.data() + range.begin, range.count};
  }
  TableRows<Row> rowsAt(const auto&... first) const {
    TableRows<Row> found = rows(first...);
    if (found.empty()) index_.miss();
    return found;
  }
  std::size_t groups() const { return index_.groups(); }

  void set(std::string name, std::vector<Row> rows, KeyIndex::Repeated repeated = {}) {
    if constexpr (sizeof...(Keys) == 0) {
      rows_ = std::move(rows);
    } else {
      constexpr bool text = std::is_same_v<decltype(keyPath(std::declval<Row>().*Keys...)), std::string_view>;
      std::vector<std::string> paths;
      for (const Row& row : rows) {
        auto path = keyPath(row.*Keys...);
        paths.emplace_back(path.data(), path.size());
      }
      rows_.clear();
      for (uint32 row : index_.arrange(std::move(name), paths, text ? 0 : sizeof...(Keys), repeated))
        rows_.push_back(std::move(rows[row]));
    }
  }

 private:
  std::vector<Row> rows_;
  KeyIndex index_;
};

// One value a level for each of some abilities.
struct AbilityLevelData {
  ::AbilityType AbilityType{};
  std::vector<double> LevelValues;  // of level 1, 2, ...
};
using AbilityLevels = Table<AbilityLevelData, &AbilityLevelData::AbilityType>;

// The value of a level, from 1 on; 0 for a level that the list doesn't have.
inline double levelValue(const std::vector<double>& values, int64 level) {
  return level >= 1 && level <= std::ssize(values) ? values[static_cast<std::size_t>(level - 1)] : 0;
}

// What the step up from a level costs.
template <class Row>
auto levelUpCost(const Row& row, int64 level) {
  if constexpr (requires { row.LevelUpBaseCost; })
    return row.LevelUpBaseCost + level * row.LevelUpCost;
  else
    return row.BaseCost + level * row.LevelUpCost;
}

// The first row that has this battle, by its id or from the first of its battles to the last.
template <class Row>
const Row* byBattleId(TableRows<Row> rows, int32 battleId) {
  return rows.first([&](const Row& row) {
    if constexpr (requires { row.BattleId; })
      return row.BattleId == battleId;
    else
      return row.BattleStartId <= battleId && battleId <= row.BattleEndId;
  });
}
