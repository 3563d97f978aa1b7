// Training lines that take time, and resets.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

struct TrainingInfoData;

class PlayerTraining {
 public:
  void StartTraining(int32 dataId);
  // Ends the step that runs: for a price, when it still has time.
  void CompleteTraining(int32 dataId, int64 diaCost, double leftTimeSec);
  bool IsTrainingFormulaTypeFinished(int32 groupNo) const;  // every line of the group
  bool IsTrainingUnlocked(const TrainingInfoData& line) const;

  Price GetStatResetPrice() const;
  void ResetSP();  // of the tier that the hero is in
  Price GetMedalResetPrice() const;
  void ResetMedal();  // pays back what their levels have cost
};
