// Training lines, their times and values.
#pragma once

#include "tables/Table.h"

// A line opens at its stage, when the lines of the group before are complete and the preceding line, if there
// is one, has reached its level. It counts for heroes who fight at its range.
TABLE_ROW(TrainingInfoData, (int32, Id, "data_id"), (int32, GroupNo), (int32, MaxLevel),
          // The step up from level L takes the time of this level + L.
          (int32, TrainingTimeStartLevel), (int32, OpenStageNo), (int32, PrecedingTrainingId),
          (int32, PrecedingTrainingLevelLimit), (::AttackRange, AttackRange),
          (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType),
          // The value of level 1 stands here, the next ones behind it.
          (int32, AbilityStartLevel), (std::string, NameAlias), (std::string, IconImg));

// In seconds.
TABLE_ROW(TrainingTimeData, (int32, Level), (int32, Duration));

class TrainingTables {
 public:
  void read(TableReader& read);

  // Lines are numbered from 1 on.
  const TrainingInfoData& GetTrainingInfoData(int32 id) const { return lines_.at(id); }
  int32 GetTrainingInfoDataCount() const { return static_cast<int32>(lines_.rows().size()); }
  const TrainingTimeData& GetTrainingTimeData(int32 level) const { return times_.at(level); }
  // Of DAMAGE, HP and CRITICAL_DAMAGE, from level 1 on.
  double GetTrainingAbilityData(AbilityType type, int32 level) const {
    return abilities_.at(type).LevelValues.at(static_cast<std::size_t>(int64{level} - 1));
  }

 private:
  Table<TrainingInfoData, &TrainingInfoData::Id> lines_;
  Table<TrainingTimeData, &TrainingTimeData::Level> times_;
  AbilityLevels abilities_;
};
