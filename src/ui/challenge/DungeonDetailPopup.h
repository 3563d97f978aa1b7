// One dungeon: its boss, the rewards of a run, and the ways to enter.
#pragma once

#include "base/Types.h"
#include "ui/challenge/ChallengeParts.h"

void showDungeon(int32 dungeonId);
void showDungeonSweep(int32 dungeonId);

// Shows the two rewards for `runs` runs of a dungeon. The second one is covered if the dungeon doesn't give
// it at the player's best stage there.
class DungeonRewards : public View {
 public:
  void show(int32 dungeonId, int32 runs = 1);

 private:
  PARTS((RewardLine, rewardItem), (RewardLine, rewardItem2), (Node, rewardItem2Mask))
};
