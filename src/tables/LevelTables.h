// Experience by level, stats, and the abilities that are bought with gold.
#pragma once

#include "tables/Table.h"

struct LevelExpData {
  int32 Level = 0;
  double RequireEXP = 0;  // needed to reach this level from the one before
  double TotalExp = 0;    // needed to reach this level from the start
};

TABLE_ROW(LevelStatRow, (StatType, Type, "stat_type"), (int32, MaxLevel), (double, BaesValue, "base_value"),
          (float, Lv100BonusRatio, "lv100_bouns_ratio"),
          // What each level adds: first for the levels 1 to 99, then for 100 to 199, and so on.
          (std::vector<float>, LevelUpValueList, "level_up_value_{}", 50));
struct LevelStatData : LevelStatRow {
  std::vector<double> Values;  // for level 0, 1, ...
};

// An ability that is bought with gold. Some only open when another ability has reached a level.
TABLE_ROW(LevelAbilityData, (::CreatureType, CreatureType), (AbilityType, Type, "ability_type"),
          (int32, MaxLevel), (AbilityType, PreConditionType, "pre_cond_type"),
          (int32, PreConditionLevel, "pre_cond_level"), (double, BaseValue),
          // MaxLevel is divided into as many equal parts as this list has entries. An entry is what each
          // level in its part adds.
          (std::vector<float>, LevelUpValueList, "level_up_value_{}", 100));

// Coefficients for the experience of whole ranges of levels. Not used by the game.
ENUM(LevelRange, int32, NONE, LEVEL_RANEGE_1, LEVEL_RANEGE_2, LEVEL_RANEGE_3, LevelRange_End)
struct LevelExpCalculationData {
  ::LevelRange LevelRange{};
  std::vector<double> levelCalculationForExp;
};

class LevelTables {
 public:
  void read(TableReader& read);

  double GetLevelRequireEXP(int32 level) const { return experience(level).RequireEXP; }
  double GetLevelTotalEXP(int32 level) const { return experience(level).TotalExp; }
  const LevelExpCalculationData* GetLevelExpCalculationData(LevelRange range) const {
    return calculations_.find(range);
  }

  const LevelStatData& GetLevelStatData(StatType type) const { return stats_.at(type); }
  double GetLevelStatValue(StatType type, int32 level) const {
    return stats_.at(type).Values.at(static_cast<std::size_t>(level));
  }

  const LevelAbilityData* GetLevelAbilityData(CreatureType creature, AbilityType type) const {
    return abilities_.find(creature, type);
  }
  int32 GetLevelAbilityMaxLevel(CreatureType creature, AbilityType type) const {
    return abilities_.get(creature, type).MaxLevel;
  }
  // Returns the ability's value at this level, or 0 if there is no such ability.
  double GetLevelAbilityValue(CreatureType creature, AbilityType type, int32 level) const;
  // Returns the gold that the next level costs.
  static double GetLevelAbilityCost(AbilityType type, int32 level);

 private:
  const LevelExpData& experience(int32 level) const;

  // About 40,000 levels, starting with level 0. If the table has no row for a level, the Level of its entry
  // is 0.
  std::vector<LevelExpData> levels_;
  Table<LevelExpCalculationData, &LevelExpCalculationData::LevelRange> calculations_;
  Table<LevelStatData, &LevelStatData::Type> stats_;
  Table<LevelAbilityData, &LevelAbilityData::CreatureType, &LevelAbilityData::Type> abilities_;
};
