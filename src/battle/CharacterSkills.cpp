// The skills of heroes: their levels, their places in the decks, and when they are cast automatically.
#include "app/DataGame.h"
#include "battle/Character.h"
#include "player/Player.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

// Group 0 rebuilds the whole list; another number updates one skill. A skill already in the list
// only gets its new level and keeps its cool-down. A group that the player doesn't own is ignored.
void Character::initSkill(int32 group) {
  if (group == 0) return rebuildSkills();
  auto owned = Player::Instance->Storage().GetSkill(SkillType::ACTIVE, type_, group);
  if (!owned) return;
  if (SkillInfo* known = findSkill(group))
    known->level = owned->Level;
  else if (const SkillData* row = tables_->GetSkillData(SkillType::ACTIVE, type_, group))
    addSkill({.skillData = row, .level = owned->Level});  // must wait for its cool-down first
}

void Character::rebuildSkills() {
  // Skills that the hero already had don't start their cool-downs again.
  std::map<int32, float> waited;
  for (const SkillGroup& group : skillList_) waited[group.id] = group.skills.front().passedTime;
  skillList_.clear();
  for (const SkillData& row : tables_->GetSkillDatas(SkillType::ACTIVE, type_)) {
    if (creatureId_ < row.CreatureStartId || creatureId_ > row.CreatureEndId) continue;
    // Group 0 needs no record in the state and gets level 0. Other groups are left out unless they
    // are owned.
    auto owned = row.GroupId == 0 ? nullptr : state().GetSkill(SkillType::ACTIVE, type_, row.GroupId);
    if (row.GroupId != 0 && !owned) continue;
    // The whole cool-down counts as passed, so a new skill is ready at once.
    addSkill({.skillData = &row, .level = owned ? owned->Level : int16{0}, .passedTime = row.Cooltime});
  }
  // The limit matters if the cool-down is shorter now: with one of 10 seconds, 12 seconds waited
  // become 10, while 3 stay 3.
  for (SkillGroup& group : skillList_)
    if (auto before = waited.find(group.id); before != waited.end())
      group.skills.front().passedTime = std::min(before->second, group.skills.front().skillData->Cooltime);
  skillUpdate_ = true;
}

bool Character::isEquippedSkill(SkillType type, int32 group) const {
  const UserProperty& user = *state().UserProp;
  uint8 index = type == SkillType::ACTIVE ? user.ActionSkillDeckIndex : user.PassiveActionSkillDeckIndex;
  auto deck = state().GetActionSkillDeck(type, index);
  return deck && std::ranges::find(deck->SkillIdList, group) != deck->SkillIdList.end();
}

// A skill without an entry in the list of flags counts as enabled. With the skills {11, 12} and
// the flags {true, false}, 12 is disabled; 13 isn't in the deck, gets slot 2 and is enabled.
bool Character::isSkillSlotEnabled(SkillType type, int32 group) const {
  auto deck = state().GetActionSkillDeck(type, state().UserProp->ActionSkillDeckIndex);
  if (!deck) return true;
  auto slot = std::ranges::find(deck->SkillIdList, group) - deck->SkillIdList.begin();
  return slot >= std::ssize(deck->SkillEnabledList) || deck->SkillEnabledList[static_cast<std::size_t>(slot)];
}

// Only the player's hero depends on the setting. Other units cast their skills without being told.
bool Character::checkSkillAuto(bool manual) const {
  return !role_.isPlayer || manual || DataGame::Instance->clientStoredData.AutoSkill;
}

// A skill at transcendence level 1 adds nothing: the levels 1, 3 and 4 give 0 + 2 + 3 = 5.
int32 Character::GetTotalSkillLevel() const {
  int32 total = 0;
  for (const SkillData& group : tables_->GetSkillGroups(SkillType::ACTIVE, CreatureType::KNIGHT))
    if (auto owned = state().GetSkill(SkillType::ACTIVE, CreatureType::KNIGHT, group.GroupId))
      total += owned->TranscendenceLevel - 1;
  return total;
}

// The table holds percentages: 15 becomes 0.15. Without a row for the total level there is no
// reduction.
float Character::GetSkillIntegrationLevelAbility() const {
  const SkillIntegrationLevelData* level = tables_->GetSkillIntegrationLevelData(GetTotalSkillLevel());
  return level ? static_cast<float>(level->CooltimeReduction * 0.01) : 0;
}
