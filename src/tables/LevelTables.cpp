#include "tables/LevelTables.h"

#include <algorithm>
#include <cmath>

#include "tables/TableReader.h"

using enum CommonDataType;

namespace {

constexpr int32 highestStatLevel = 100'000;

std::vector<LevelExpData> readLevels(TableReader& read) {
  std::vector<LevelExpData> levels;
  double total = 0;
  std::size_t first = 1;
  for (CommonDataType table : {LEVEL_EXP, LEVEL_EXP_2, LEVEL_EXP_3, LEVEL_EXP_4}) {
    // Whether the previous table has more rows than it should. Its additional rows then replace this table's
    // levels.
    bool hidden = levels.size() > first;
    if (!hidden) levels.resize(first);
    read.each(table, 0, [&](const TableCells& cells) {
      double exp = cells.number("require_exp");
      total += exp;
      if (!hidden) levels.push_back({static_cast<int32>(levels.size()), exp, total});
    });
    first += 10'000;
  }
  return levels;
}

std::vector<LevelExpCalculationData> readCalculations(TableReader& read) {
  std::vector<LevelExpCalculationData> ranges = {{LevelRange::LEVEL_RANEGE_2, {}},
                                                 {LevelRange::LEVEL_RANEGE_3, {}}};
  read.each(LEVEL_EXP_CALCULATION, 0, [&](const TableCells& cells) {
    ranges[0].levelCalculationForExp.push_back(cells.number("level_ranege_2"));
    ranges[1].levelCalculationForExp.push_back(cells.number("level_ranege_3"));
  });
  return ranges;
}

void fillValues(LevelStatData& stat, const TableCells& cells) {
  if (stat.MaxLevel > highestStatLevel) cells.fail("max_level", "is too large");
  if (stat.MaxLevel > 0 && stat.LevelUpValueList.empty()) cells.fail("level_up_value_1", "is needed");
  double value = stat.BaesValue;
  for (int32 level = 0; level <= stat.MaxLevel; ++level) {
    if (level > 0) {
      std::size_t hundred = static_cast<std::size_t>(level / 100);
      value += stat.LevelUpValueList[std::min(hundred, stat.LevelUpValueList.size() - 1)];
      if (level % 100 == 0) value *= stat.Lv100BonusRatio;
    }
    stat.Values.push_back(value);
  }
}

}  // namespace

void LevelTables::read(TableReader& read) {
  levels_ = readLevels(read);
  read.file(LEVEL_EXP_CALCULATION, calculations_, readCalculations(read));
  std::set<StatType> filled;
  read(LEVEL_STAT, stats_, firstWins, [&](LevelStatData& stat, const TableCells& cells) {
    if (filled.insert(stat.Type).second) fillValues(stat, cells);
  });
  for (const auto& [type, name] : members<StatType>())
    if (!stats_.rows().empty() && !stats_.find(type))
      throw TableError(TableName(LEVEL_STAT), "has no row for " + std::string(name));
  read(LEVEL_ABILITY, abilities_, available | firstWins);
}

const LevelExpData& LevelTables::experience(int32 level) const {
  const LevelExpData& data = levels_.at(static_cast<std::size_t>(level));
  if (data.Level != level) throw std::out_of_range("there is no level " + std::to_string(level));
  return data;
}

double LevelTables::GetLevelAbilityValue(CreatureType creature, AbilityType type, int32 level) const {
  const LevelAbilityData* ability = GetLevelAbilityData(creature, type);
  if (!ability) return 0;
  const std::vector<float>& steps = ability->LevelUpValueList;
  double value = ability->BaseValue;
  if (steps.empty()) return value;
  if (type == AbilityType::CRITICAL_PROB) return value + double{steps[0]} * level;

  // Levels up to MaxLevel are divided into parts of equal length. `steps` contains how much each level of a
  // part adds. If the division leaves levels over, they grow like those of the last part.
  level = std::min(level, ability->MaxLevel);
  int32 length = ability->MaxLevel / static_cast<int32>(steps.size());
  std::size_t part = 0;
  for (; length > 0 && level > length && part + 1 < steps.size(); level -= length)
    value += double{steps[part++]} * length;
  return value + double{steps[part]} * level;
}

double LevelTables::GetLevelAbilityCost(AbilityType type, int32 level) {
  double next = level + 1.0;
  auto rising = [&](double rate, double exponent) {
    return std::pow(next, next * rate) * std::pow(next, exponent);
  };
  if (type == AbilityType::CRITICAL_PROB) return rising(0.0001, 2.2);
  if (type == AbilityType::EXP)
    return level >= 100'000 ? 1e66 * std::pow(1.0007341, level - 99'999) : rising(0.0001, 3) * 10;

  // One exponent for each ability from CRITICAL_DAMAGE_2 to CRITICAL_DAMAGE_21.
  constexpr double exponents[] = {3.21, 3.46, 3.74, 4.05, 4.39,  4.76,  5.16,  5.59,  6.05,  6.54,
                                  7.06, 7.61, 8.31, 9.16, 10.16, 11.31, 12.61, 14.06, 15.66, 17.41};
  int step = static_cast<int>(type) - static_cast<int>(AbilityType::CRITICAL_DAMAGE_2);
  if (step >= 0 && step < std::ssize(exponents))
    return rising(0.00001, exponents[step]) * std::pow(10, step + 1);

  if (level >= 100'000) return std::pow(1.0006, level - 99'999) * 6.158530386274744e46;
  if (level >= 50'000) return std::pow(1.0006, level - 49'999) * 5.815e33;
  return (std::pow(1.00151, next) + next - 1) * 10;
}
