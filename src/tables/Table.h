// Design tables: rows that never change, found by their keys. This comment shows how to add a table. If it
// needs a new class like CreatureTables below, add that to CommonData.h. If a server may send newer versions
// of the table, add it to CommonDataType (GameEnums.h).
//
// The build makes creature.xml from the sheets of assets/balance. It has an <item> for each row, with an
// element for each column. The row, the table itself and its look-ups are declared in the header of their
// subject, here CreatureTables.h:
//
//   TABLE_ROW(CreatureData,
//             (int32, Id),                                      // column "id"
//             (ItemGrade, Grade),                               // "grade", the name of an ItemGrade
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
// ROWS. A missing or empty cell reads as 0, "", false or the enumerator with the value 0. If a cell should
// contain a number or an enumerator but doesn't, reading stops with an error that names table, row and
// column.
// - Words after a column's name: `whole` cuts the fraction off a double, `always` gives a list all of its
//   entries, including empty ones, `anyCase` accepts "Y" as well as "y" for true.
// - A RewardData has three columns: kind, id, value. An AbilityInfo has three: ability, formula, value; or
//   two, without the formula. In lists, their names also contain {}. A reward exists if its kind does, an
//   ability if all of its columns do.
// - A member that is itself a TABLE_ROW reads its columns from the same row.
// - A member with the same name as its type is written (::ItemType, ItemType), and so are other members of
//   that type in the row. A type with a comma needs an alias.
// - Values that are calculated from the columns belong into a struct that derives from the row.
// - Other programs may know columns that the game doesn't use. Their members are at the end of the row, after
//   the comment "Not used by the game:".
// - Columns without a member shouldn't be in the document: `./run --check-content` names them.
//
// TABLES. After the row follow its keys, from the outermost group to the single row. Without keys, the table
// is a list.
//   Table<SkillData, &SkillData::SkillType, &SkillData::Id> skills_;
//   skills_.find(type, id)       one row, or null
//   skills_.at(type, id)         one row, or an exception
//   skills_.get(type, id)        one row, or an empty one
//   skills_.rows(type)           all rows with these first keys, maybe none
//   skills_.rowsAt(type)         the same, but an exception if there are none
//   skills_.rows()               all rows
//   skills_.rows().row(3)        the fourth of them, or null
//   skills_.rows().first(test)   the first of them that passes, or null
//   skills_.rows().last(test)    the last row before the first one that fails (the tier reached), or null
//   skills_.groups()             the number of different first keys
// Rows are in the order of the document, but the rows of a group are together, where the group begins.
// Functions that many tables need are at the end of this file: levelValue, levelUpCost, byBattleId.
//
// READING. Words after the table, joined by |, say which rows are used and what a repeated key means:
// - `available`, `enabled`: only rows with "y" in the column "available" or "enable".
//   `anyCase`: also rows with "Y".
// - Two rows with the same keys are an error. With `firstWins`, the second one is dropped; with `lastWins`,
//   it replaces the first; with `grouped`, both are kept.
// A function that completes a row, [](CreatureData& row, const TableCells& cells) {...}, may follow them.
// Values that depend on the whole table are calculated in plain code after its line. If a row of the table
// isn't a row of the document, make the rows with read.rows<Row>(...) or read.each(...) and pass them to
// read.file(...), as GuideTables do. For one value per level in columns of abilities, use read.levels(...),
// as in GrowthTables. The subjects are read in parallel, so read() must only touch its own members.
//
// A rule that needs several subjects is a function that takes a CommonData, which has all look-ups. If you
// keep a pointer to a row, also keep the std::shared_ptr<const CommonData> that it came from. Tests write a
// row in a line: tests/support/TableFixture.h.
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

// A mistake in a table, and where it is.
struct TableError : std::runtime_error {
  TableError(std::string table, const std::string& fault)
      : std::runtime_error(table + ": " + fault), table(std::move(table)) {}
  std::string table;
};

enum class ColumnRule { whole = 1, always, anyCase };

// A part that can follow a member in TABLE_ROW: the name of a column, the number of entries in a list, or a
// rule.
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

// A bonus for one of a hero's abilities.
struct AbilityInfo {
  AbilityType Type{};
  AbilityFormulaType FormulaType{};
  double Value = 0;
};

// Finds the rows of a table by their keys. All keys of a row, from the outermost on, are joined to its path:
// a text is used as it is, a number or enumerator takes eight bytes.
class KeyIndex {
 public:
  struct Range {
    uint32 begin = 0, count = 0;
  };
  enum class Repeated { Error, FirstWins, LastWins, Kept };

  Range find(std::string_view path) const;
  std::size_t groups() const { return groups_; }
  [[noreturn]] void miss() const;

  // Sorts the rows into groups. `paths` has the full path of each row, made of as many numbers as `numbers`
  // says, or of a text if `numbers` is 0. Returns the rows that are kept, in their new order.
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

// Some rows of a table. (With a std::span, compiling takes ten times as long.)
template <class Row>
class TableRows {
 public:
  TableRows(const Row* first, std::size_t count) : first_(first), count_(count) {}

  const Row* begin() const { return first_; }
  const Row* end() const { return first_ + count_; }
  std::size_t size() const { return count_; }
  bool empty() const { return count_ == 0; }
  const Row& operator[](std::size_t index) const { return first_[index]; }

  // Returns the row at a position, counted from 0, or null.
  const Row* row(int64 index) const {
    return index >= 0 && index < static_cast<int64>(count_) ? first_ + index : nullptr;
  }
  // Returns the first row that passes the test, or null.
  const Row* first(auto&& test) const {
    for (const Row& row : *this)
      if (test(row)) return &row;
    return nullptr;
  }
  // Returns the last row before the first one that fails the test, or null if the very first fails.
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

// The values of an ability, one for each level.
struct AbilityLevelData {
  ::AbilityType AbilityType{};
  std::vector<double> LevelValues;  // for level 1, 2, ...
};
using AbilityLevels = Table<AbilityLevelData, &AbilityLevelData::AbilityType>;

// Returns the value of a level, counted from 1, or 0 if the list has no such level.
inline double levelValue(const std::vector<double>& values, int64 level) {
  return level >= 1 && level <= std::ssize(values) ? values[static_cast<std::size_t>(level - 1)] : 0;
}

// Returns the cost of the level after `level`.
template <class Row>
auto levelUpCost(const Row& row, int64 level) {
  if constexpr (requires { row.LevelUpBaseCost; })
    return row.LevelUpBaseCost + level * row.LevelUpCost;
  else
    return row.BaseCost + level * row.LevelUpCost;
}

// Returns the first row with this battle, either by its id or in its range of battles.
template <class Row>
const Row* byBattleId(TableRows<Row> rows, int32 battleId) {
  return rows.first([&](const Row& row) {
    if constexpr (requires { row.BattleId; })
      return row.BattleId == battleId;
    else
      return row.BattleStartId <= battleId && battleId <= row.BattleEndId;
  });
}
