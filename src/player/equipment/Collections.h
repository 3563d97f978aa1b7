// Collections of equipment and of skills. A complete collection stays complete. It has a reward to claim, and
// can be levelled up with materials.
#pragma once

#include "player/equipment/Pieces.h"
#include "player/growth/Levels.h"
#include "tables/CommonData.h"

constexpr int32 highestCollectionLevel = 100;

inline SkillType skillTypeOf(SkillCollectionType type) {
  return type == SkillCollectionType::PASSIVE ? SkillType::PASSIVE : SkillType::ACTIVE;
}

// Whether the player has enhanced this piece or skill as far as the collection needs.
inline bool counts(const EquipmentCollectionData& collection, const EquipmentData& member) {
  auto piece = ownedPiece(member);
  return piece && piece->EnhancementStep >= collection.EnhancementStep;
}
inline bool counts(const SkillCollectionData& collection, int32 skillId) {
  auto skill = store().GetSkill(skillTypeOf(collection.Type), CreatureType::KNIGHT, skillId);
  return skill && skill->TranscendenceLevel >= collection.TranscendenceLevel;
}

// Adds a record for each collection that has just become complete. `find` returns the player's record of a
// row, `add` creates it. Returns true if at least one collection was completed.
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
