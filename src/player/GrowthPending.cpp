// What the growth systems still owe. Each of these goes when its area defines it.
#include "player/Rules.h"

void PlayerFollowers::checkFollowerQuestRefreshTime() {}

int32 PlayerTerritory::GetBuildingCount() const { return static_cast<int32>(store().TerritoryList.size()); }
