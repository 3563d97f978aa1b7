// Slots that show a thing in the frame of its class, and effects on widgets.
//
//   CreateItemSlot(rewardList.node(), {.icon = sprite, .grade = row.Grade, .count = "x3"});
#pragma once

#include <string>

#include "app/ObjectPool.h"
#include "records/RewardData.h"

struct CreatureData;
struct EquipmentData;
struct SkillData;
struct Sprite;

struct ItemSlot {
  const Sprite* icon = nullptr;
  ItemGrade grade = ItemGrade::GRADE_None;  // without a grade: a plain frame
  std::string count = {}, name = {};        // not shown if they are empty
  std::string effect = {};                  // played once on the slot
};

// Adds a slot as the parent's last child. A pooled slot returns to its pool when the parent is destroyed, or
// by ObjectPool::ReleaseObject. Returns null if the pool is empty.
Node* CreateItemSlot(Node& parent, const ItemSlot& slot, bool usePool = true);

// Returns a slot for any kind of reward: its icon and amount in a plain frame.
ItemSlot slotOf(const RewardData& reward);
// These return slots for the results of draws, with their count. The best classes have an effect.
ItemSlot slotOf(const EquipmentData& row, int64 count = 0);
ItemSlot slotOf(const SkillData& row, int64 count = 0);
ItemSlot slotOf(const CreatureData& hero, int64 count = 0, bool useEffect = true);
// These return slots for another player's things, with their enhancement. A skill also shows its name.
ItemSlot rankerSlotOf(const EquipmentData& row, int32 enhancementStep);
ItemSlot rankerSlotOf(const SkillData& row, int32 transcendenceLevel);
// Returns the effect for things of the best classes, or an empty text.
std::string highGradeEffect(ItemGrade grade);

// Plays an effect from its pool on a widget, such as "UIEffect/MagicEnchantRed". The effect ends after
// `seconds`. If that is 0, the caller has to end the returned lease.
Lease CreateEffectFromObjectPool(Node& item, std::string_view effect, double seconds, float scale = 1,
                                 Vec2 position = {});
