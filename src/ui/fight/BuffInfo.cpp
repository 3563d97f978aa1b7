/*
 * Keeps rows of skill icons in step with the events of SkillManager. Within a row, groups[i] tells
 * which skill group the icon slots[i] shows, so adding and removing must change both together. A
 * change of battle only moves the rows to the heights that suit the mode.
 */
#include "ui/fight/BuffInfo.h"

#include "battle/SkillManager.h"
#include "engine/Templates.h"
#include "tables/CommonData.h"

void BuffInfo::created() {
  listen(Battle::OnBattleChanged, &BuffInfo::battleChanged);
  listen(SkillManager::OnBuffAdded, &BuffInfo::AddBuffInfo);
  listen(SkillManager::OnBuffRemoved, &BuffInfo::RemoveBuff);
  listen(SkillManager::OnBuffsCleared, [this] { SetVisible(false); });
  // Must be read before battleChanged first moves a row, since these heights are its way back.
  for (Frame& frame : frames) frame.baseHeight = frame.node().position.y;
  SetVisible(false);
}

void BuffInfo::battleChanged() {
  constexpr float otherHeights[] = {294, 214.6f};
  const Battle& battle = *Battle::Instance;
  const BattleContentsType mode = battle.BattleContentsType();
  const bool bothSides = mode == BattleContentsType::RAID || mode == BattleContentsType::DEVILS_WORLD;
  // Moves all four rows if both sides need other heights, only the hero's two in an open field,
  // and otherwise none. Buff rows go to 294 and debuff rows to 214.6; rows that don't move return
  // to their base height.
  const std::size_t moved = bothSides ? 4 : battle.mode().openField ? 2 : 0;
  for (std::size_t i = 0; i < frames.size(); ++i)
    frames[i].node().position.y = i < moved ? otherHeights[i % 2] : frames[i].baseHeight;
}

// Picks the row by side and kind: a debuff on the enemy's side is frames[2 + 1]. Skills that are
// neither buff nor debuff have no row, and the callers ignore them.
BuffInfo::Frame* BuffInfo::frameOf(const SkillData& skill, BattleTag side) {
  const std::size_t first = side == BattleTag::Character ? 0 : 2;
  if (skill.ActionType == SkillActionType::BUFF) return &frames[first];
  if (skill.ActionType == SkillActionType::DEBUFF) return &frames[first + 1];
  return nullptr;
}

void BuffInfo::AddBuffInfo(const SkillData& skill, BattleTag side) {
  Frame* frame = frameOf(skill, side);
  if (!frame || (side != BattleTag::Character && Battle::Instance->mode().openField)) return;
  auto free = std::ranges::find(frame->groups, 0);
  // If all five slots are taken, the skill gets no icon.
  if (free == frame->groups.end()) return;
  *free = skill.GroupId;
  BuffWidget& slot = frame->slots[static_cast<std::size_t>(free - frame->groups.begin())];
  slot.skillIcon->setSprite("UI_SkillIcon", skill.IconImg);
  slot.node().setActive(true);
}

void BuffInfo::RemoveBuff(const SkillData& skill, BattleTag side) {
  Frame* frame = frameOf(skill, side);
  if (!frame) return;
  auto taken = std::ranges::find(frame->groups, skill.GroupId);
  // Normal for a skill that got no icon, for example because its row was full.
  if (taken == frame->groups.end()) return;
  *taken = 0;
  // The other icons keep their places; the gap is filled by the next skill added.
  frame->slots[static_cast<std::size_t>(taken - frame->groups.begin())].node().setActive(false);
}

COMPONENT(BuffInfo)
