// The current state of a training, and what the player can do with it.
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
  AbilityInfo bonus() const;  // for the first level if the player has none yet

  bool isRunning() const;
  double duration() const;  // of the next level, in seconds
  double secondsLeft() const;
  double partDone() const;
  // Returns the price for ending the training now: a diamond for each SHORTEN_TRAINING_TIME seconds that are
  // left, with the VIP discount. Returns nothing if this rule is below 1: then players can only wait.
  std::optional<Price> finishPrice() const;

  void start() const;
  bool finishNow() const;
};
