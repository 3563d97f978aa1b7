// One dungeon: its boss, what a run pays, and the ways in.
#pragma once

#include "base/Types.h"
#include "ui/challenge/ChallengeParts.h"

void showDungeon(int32 dungeonId);
void showDungeonSweep(int32 dungeonId);

// The two rewards of so many runs. The second is covered until the best stage pays some of it.
class DungeonRewards : public View {
 public:
  void show(int32 dungeonId, int32 runs = 1);

 private:
  PARTS((RewardLine, rewardItem), (RewardLine, rewardItem2), (Node, rewardItem2Mask))
};
