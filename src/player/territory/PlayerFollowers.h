// Followers and their quests, and the mini-games.
#pragma once

#include <vector>

#include "records/GameEnums.h"

class PlayerFollowers {
 public:
  struct {
    std::vector<int32> MonsterIdList;
    int32 SelectedIndex = -1;
  } MonsterRaceInfo;
  void resetMonsterRaceInfo() { MonsterRaceInfo = {}; }
};
