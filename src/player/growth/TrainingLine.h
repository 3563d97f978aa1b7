// A line of training as it stands now, and what the player can do with it.
//
//   const TrainingLine line(tables().GetTrainingInfoData(id));
//   if (line.isRunning()) show(line.secondsLeft(), line.finishPrice());
#pragma once

#include <optional>

#include "player/Price.h"
#include "tables/TrainingTables.h"

class TrainingLine {
 public:
  enum class Wait { Nothing, Stage, GroupBefore, PrecedingLine };

  explicit TrainingLine(const TrainingInfoData& info) : info(info) {}
  const TrainingInfoData& info;

  Wait waitsFor() const;
  int32 level() const;
  bool isAtMaximum() const { return level() >= info.MaxLevel; }
  AbilityInfo bonus() const;  // of the first step as long as there was none

  bool isRunning() const;
  double duration() const;  // of the next step, in seconds
  double secondsLeft() const;
  double partDone() const;
  std::optional<Price> finishPrice() const;  // none where the rules sell no time

  void start() const;
  bool finishNow() const;
};
