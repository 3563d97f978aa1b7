// Collections of equipment and of skills. One that is complete is there from then on, with a reward to claim,
// and can be raised by materials.
#pragma once

#include "player/Rules.h"
#include "player/growth/Levels.h"
#include "tables/CommonData.h"

constexpr int32 highestCollectionLevel = 100;

// `find` gives the player's record of a row, `add` makes one. True when a collection has become complete.
template <class Rows, class Find, class IsComplete, class Add>
bool completeCollections(const Rows& rows, Find&& find, IsComplete&& isComplete, Add&& add) {
  bool any = false;
  for (const auto& row : rows) {
    const AchievementData* reward = tables().GetAchievementData(row.AchievementId, 0);
    if (!reward || (find(row) && store().GetAchievement(row.AchievementId)) || !isComplete(row)) continue;
    store().AddAchievement(std::make_shared<AchievementProperty>(
        AchievementProperty{player().UserNo(), reward->Id, reward->SubId, 1,
                            static_cast<uint8>(REWARD_STATE::COMPLETED), serverTime()}));
    add(row);
    any = true;
  }
  return any;
}

template <class Row>
Price collectionPrice(const Row& row, int32 level) {
  return groceries(row.LevelUpItemId, whole(levelUpCost(row, level)));
}
