// Trainings, which take time, and resets of stats and medals.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

struct TrainingInfoData;

class PlayerTraining {
 public:
  void StartTraining(int32 dataId);
  // Completes a running training. `diaCost` is the price in diamonds for the time that is left, or 0 if the
  // time is over.
  void CompleteTraining(int32 dataId, int64 diaCost, double leftTimeSec);
  bool IsTrainingFormulaTypeFinished(int32 groupNo) const;  // whether all trainings of the group are complete
  bool IsTrainingUnlocked(const TrainingInfoData& line) const;

  Price GetStatResetPrice() const;
  void ResetSP();  // resets the stats of the current tier and gives their points back
  Price GetMedalResetPrice() const;
  void ResetMedal();  // gives karma stones for the diamonds that the levels have cost
};
