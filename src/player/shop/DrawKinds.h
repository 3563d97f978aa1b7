// The kinds of draws, and the quests that count them.
#pragma once

#include <algorithm>
#include <array>

#include "records/GameEnums.h"

// A kind of draw and the quests that count it. `pass` and `event` are only the first quests of their groups;
// eachPass() and eachEvent() visit all of them.
struct DrawKind {
  static constexpr auto noSlot = EquipmentType::EquipmentType_End;

  DrawType type;
  EquipmentType slot;
  AchievementDataId level;  // counts all draws, which determine the summon level
  AchievementDataId daily, repeat;
  TutorialQuestType tutorial;
  AchievementDataId pass, event;

  // Each of the five passes has a free and a paid side.
  void eachPass(auto&& visit) const {
    for (int32 next = 0; next < 500; next += 100)
      for (int32 side : {0, 1}) visit(static_cast<int32>(pass) + next + side);
  }
  void eachEvent(auto&& visit) const {
    if (event == AchievementDataId::NONE) return;
    for (int32 next : {0, 20, 40}) visit(static_cast<int32>(event) + next);
  }
};
inline constexpr auto drawKinds = [] {
  using enum AchievementDataId;
  return std::to_array<DrawKind>({
      {DrawType::DRAW_WEAPON, EquipmentType::MAIN_WEAPON, DRAW_REWARD_WEAPON, DAILY_DRAW_WEAPON,
       REPEAT_DRAW_WEAPON, TutorialQuestType::DRAW_WEAPON, PASS_DRAW_WEAPON_FREE, EVENT_DRAW_WEAPON_1},
      {DrawType::DRAW_SECONDARY, EquipmentType::SHIELD, DRAW_REWARD_SHIELD, DAILY_DRAW_SHIELD,
       REPEAT_DRAW_SHIELD, TutorialQuestType::DRAW_SHIELD, PASS_DRAW_SHIELD_FREE, EVENT_DRAW_SUB_WEAPON_1},
      {DrawType::DRAW_HELMET, EquipmentType::HELMET, DRAW_REWARD_HELMET, DAILY_DRAW_HELMET,
       REPEAT_DRAW_HELMET, TutorialQuestType::DRAW_HELMET, PASS_DRAW_HELMET_FREE, EVENT_DRAW_HELMET_1},
      {DrawType::DRAW_ARMOR, EquipmentType::ARMOR, DRAW_REWARD_ARMOR, DAILY_DRAW_ARMOR, REPEAT_DRAW_ARMOR,
       TutorialQuestType::DRAW_ARMOR, PASS_DRAW_ARMOR_FREE, EVENT_DRAW_ARMOR_1},
      {DrawType::DRAW_RING, EquipmentType::RING, DRAW_REWARD_RING, NONE, REPEAT_DRAW_RING,
       TutorialQuestType::DRAW_ACCESSORY_RING, PASS_DRAW_RING_FREE, NONE},
      {DrawType::DRAW_NECKLACE, EquipmentType::NECKLACE, DRAW_REWARD_NECKLACE, NONE, REPEAT_DRAW_NECKLACE,
       TutorialQuestType::DRAW_ACCESSORY_NECKLACE, PASS_DRAW_NECKLACE_FREE, NONE},
      {DrawType::DRAW_EARRING, EquipmentType::EARRING, DRAW_REWARD_EARRING, NONE, REPEAT_DRAW_EARRING,
       TutorialQuestType::DRAW_ACCESSORY_EARRING, PASS_DRAW_EARRING_FREE, NONE},
      {DrawType::DRAW_SKILL, DrawKind::noSlot, DRAW_REWARD_SKILL, NONE, REPEAT_DRAW_SKILL,
       TutorialQuestType::DRAW_SKILL, PASS_DRAW_SKILL_FREE, EVENT_DRAW_SKILL_1},
  });
}();

// Returns the row of a kind, or null if there are no draws of this kind.
inline const DrawKind* drawKindOf(DrawType type) {
  const auto* kind = std::ranges::find(drawKinds, type, &DrawKind::type);
  return kind == std::end(drawKinds) ? nullptr : kind;
}
