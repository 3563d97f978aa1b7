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
  ItemGrade grade = ItemGrade::GRADE_None;  // none: a plain frame without a grade
  std::string count = {}, name = {};        // nothing is shown where nothing is written
  std::string effect = {};                  // plays on it once
};

// As last child of the parent. Pooled slots go back to their pool when the parent is destroyed or by
// ObjectPool::ReleaseObject; null when the pool has none left.
Node* CreateItemSlot(Node& parent, const ItemSlot& slot, bool usePool = true);

// Any kind of reward: its icon and amount in a plain frame.
ItemSlot slotOf(const RewardData& reward);
// What a draw gives, so many times, with the effect of the best classes.
ItemSlot slotOf(const EquipmentData& row, int64 count = 0);
ItemSlot slotOf(const SkillData& row, int64 count = 0);
ItemSlot slotOf(const CreatureData& hero, int64 count = 0, bool useEffect = true);
// What another player has, and how far he has raised it. A skill shows its name, too.
ItemSlot rankerSlotOf(const EquipmentData& row, int32 enhancementStep);
ItemSlot rankerSlotOf(const SkillData& row, int32 transcendenceLevel);
// The effect that greets things from the best classes; none below.
std::string highGradeEffect(ItemGrade grade);

// An effect from its pool on a widget, such as "UIEffect/MagicEnchantRed". It ends after so many seconds, or
// with its lease.
Lease CreateEffectFromObjectPool(Node& item, std::string_view effect, double seconds, float scale = 1,
                                 Vec2 position = {});
