// Trainings, which take time, and resets of stats and medals.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

struct TrainingInfoData;

class PlayerTraining {
 public:
  void StartTraining(int32 dataId);
  // Completes the running training. If there is time left, the caller passes the price for that time in
  // `diaCost`.
  void CompleteTraining(int32 dataId, int64 diaCost, double leftTimeSec);
  bool IsTrainingFormulaTypeFinished(int32 groupNo) const;  // whether all trainings of the group are complete
  bool IsTrainingUnlocked(const TrainingInfoData& line) const;

  Price GetStatResetPrice() const;
  void ResetSP();  // resets the hero's current tier
  Price GetMedalResetPrice() const;
  void ResetMedal();  // gives karma stones for the lost levels
};
