// The trainings: their requirements, times and values.
#pragma once

#include "tables/Table.h"

// A training opens when the preceding training, if there is one, has reached the level
// PrecedingTrainingLevelLimit. From group 2 on, the player must also have reached the stage OpenStageNo and
// completed the group before. A training only counts for heroes with its attack range.
TABLE_ROW(TrainingInfoData, (int32, Id, "data_id"), (int32, GroupNo), (int32, MaxLevel),
          // Training from level L takes the time of row TrainingTimeStartLevel + L.
          (int32, TrainingTimeStartLevel), (int32, OpenStageNo), (int32, PrecedingTrainingId),
          (int32, PrecedingTrainingLevelLimit), (::AttackRange, AttackRange),
          (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType),
          // The row of the ability table with the value of level 1. The values of the next levels follow it.
          (int32, AbilityStartLevel), (std::string, NameAlias), (std::string, IconImg),
          // Not used by the game:
          (AbilityFormulaType, PresentationType));

// The time that a training takes, in seconds.
TABLE_ROW(TrainingTimeData, (int32, Level), (int32, Duration));

class TrainingTables {
 public:
  void read(TableReader& read);

  // Trainings are numbered from 1.
  const TrainingInfoData& GetTrainingInfoData(int32 id) const { return lines_.at(id); }
  int32 GetTrainingInfoDataCount() const { return static_cast<int32>(lines_.rows().size()); }
  const TrainingTimeData& GetTrainingTimeData(int32 level) const { return times_.at(level); }
  // Returns the value of DAMAGE, HP or CRITICAL_DAMAGE in a row of the ability table, counted from 1. The row
  // for a training's level is AbilityStartLevel + level - 1.
  double GetTrainingAbilityData(AbilityType type, int32 row) const {
    return abilities_.at(type).LevelValues.at(static_cast<std::size_t>(int64{row} - 1));
  }

 private:
  Table<TrainingInfoData, &TrainingInfoData::Id> lines_;
  Table<TrainingTimeData, &TrainingTimeData::Level> times_;
  AbilityLevels abilities_;
};
