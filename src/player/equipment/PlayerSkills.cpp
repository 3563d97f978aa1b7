#include "player/equipment/PlayerSkills.h"

#include <algorithm>

#include "player/equipment/Collections.h"
#include "player/equipment/SkillGrowth.h"
#include "player/growth/LevelStep.h"

namespace {

constexpr auto knight = CreatureType::KNIGHT;

// Applies a step of transcendence that was paid. The skill's level rises to the new limit.
void transcend(Change& change, const SkillTranscendenceData& step) {
  auto skill = store().GetSkill(step.SkillType, knight, step.SkillId);
  const int32 level = std::max<int32>(skill->Level, step.MaxEnhancementLevel);
  if (level > skill->Level) change.raise(Player::OnSkillLevelUp, step.SkillId);
  store().UpdateSkillLevel(step.SkillType, knight, step.SkillId, static_cast<int16>(level),
                           static_cast<uint8>(step.TranscendenceLevel));
}

bool payCopies(const SkillTranscendenceData& step) {
  auto skill = store().GetSkill(step.SkillType, knight, step.SkillId);
  if (skill->Count < step.RequiredSkillCount) return false;
  store().UpdateSkillCount(step.SkillType, knight, step.SkillId, skill->Count - step.RequiredSkillCount);
  return true;
}

// Applies a step that was paid with copies, and counts it for quests.
void transcendByCopies(Change& change, const SkillData& skill, const SkillTranscendenceData& step) {
  transcend(change, step);
  if (step.TranscendenceLevel >= highestTranscendence)
    player().Announce(SystemMsgType::TRANSCEND_SKILL, skill.Grade, skill.GroupId, step.TranscendenceLevel);
  if (step.SkillType == SkillType::ACTIVE) change.tutorial(TutorialQuestType::SKILL_TRANSCEND);
  change.quest(AchievementDataId::TUTORIAL_SKILL_TRANSCENDENCE)
      .quest(AchievementDataId::PERMANENT_TRANSCENDENCE_SKILL)
      .title(TitleGroup::SKILL);
}

int32 highestLevel(SkillType type, CreatureType creature, int32 creatureId, int32 skillId) {
  if (creature == knight) {
    auto skill = store().GetSkill(type, creature, skillId);
    auto* row = tables().GetSkillTranscendenceData(type, skillId, skill ? skill->TranscendenceLevel : 1);
    return row ? row->MaxEnhancementLevel : 0;
  }
  auto hero = store().GetHero(creature, creatureId);
  auto* row = hero ? tables().GetHeroTranscendenceData(creatureId, hero->TranscendenceLevel) : nullptr;
  return row ? row->MaxActiveSkillLevel : 0;
}

struct Deck {
  SkillType type;
  int32 index =
      type == SkillType::ACTIVE ? account().ActionSkillDeckIndex : account().PassiveActionSkillDeckIndex;
  Ref<ActionSkillDeckProperty> record = store().GetActionSkillDeck(type, index);

  // Returns the skill's slot, or -1 if the skill isn't in the deck.
  int32 slotOf(int32 skillId) const {
    if (!record) return -1;
    auto slot = std::ranges::find(record->SkillIdList, skillId);
    return slot == record->SkillIdList.end() ? -1 : static_cast<int32>(slot - record->SkillIdList.begin());
  }
  bool has(int32 slot) const { return record && slot >= 0 && slot < std::ssize(record->SkillIdList); }
};

}  // namespace

void PlayerSkills::UpdateSkillCount(SkillType type, CreatureType creature, int32 id, int32 count) {
  const SkillData* row = tables().GetSkillData(type, creature, id);
  if (!row) return;
  Change change;
  if (auto skill = store().GetSkill(type, creature, id)) {
    store().UpdateSkillCount(type, creature, id, skill->Count + count);
  } else {
    store().AddSkill(std::make_shared<SkillProperty>(SkillProperty{
        player().UserNo(), static_cast<uint8>(type), static_cast<uint8>(creature), id, count, 0, 1}));
    if (!needsDeckSlot(*row)) change.raise(Player::OnSkillChanged, id);
    change.title(type == SkillType::ACTIVE ? TitleGroup::SKILL : TitleGroup::PASSIVE_SKILL);
  }
  if (row->Grade > ItemGrade::GRADE_23) audit("AS, type:{0}, dataId:{1}, count:{2}", type, id, count);
  if (type == SkillType::ACTIVE && player().IsAllSkillMaxLevel()) {
    player().checkCostumeFrameAchievement(AchievementDataId::COSTUME_FRAME_MAGIC_TRANSCEND_20);
    // More copies would be of no use, so quests that ask for draws of skills are completed.
    player().checkAchievementRepeatCount(AchievementDataId::NONE);
  }
  checkSkillCollectionAchievement(type == SkillType::PASSIVE ? SkillCollectionType::PASSIVE
                                                             : SkillCollectionType::ACTIVE);
}

Price PlayerSkills::GetSkillPrice(SkillType type, CreatureType creature, int32 skillId) const {
  const SkillData* row = tables().GetSkillData(type, creature, skillId);
  if (!row) return {};
  return groceries("ITEM_SOUL_STONE", levelUpCost(*row, levelOf(store().GetSkill(type, creature, skillId))));
}

LevelStep heroSkillStep(const CreatureData& hero) {
  const auto own = store().GetSkill(SkillType::ACTIVE, hero.Type, hero.ActiveSkillId);
  return {.level = levelOf(own),
          .highest = highestLevel(SkillType::ACTIVE, hero.Type, hero.Id, hero.ActiveSkillId),
          .price = player().GetSkillPrice(SkillType::ACTIVE, hero.Type, hero.ActiveSkillId),
          .refused = !own};
}

int32 heroSkillTranscendence(const CreatureData& hero) {
  const auto of = [](const auto& own) -> int32 { return own ? own->TranscendenceLevel : 0; };
  return hero.Type == knight ? of(store().GetSkill(SkillType::ACTIVE, knight, hero.ActiveSkillId))
                             : of(store().GetHero(hero.Type, hero.Id));
}

bool PlayerSkills::EnhanceSkill(SkillType type, CreatureType creature, int32 creatureId, int32 skillId,
                                int32 count) {
  const SkillData* row = tables().GetSkillData(type, creature, skillId);
  auto skill = store().GetSkill(type, creature, skillId);
  if (!row || !skill || count < 1) return false;
  const int32 level = levelOf(skill), highest = highestLevel(type, creature, creatureId, skillId);
  Change change;
  auto bought = buyLevels(change, level, highest, count,
                          [&](int32 from) { return groceries("ITEM_SOUL_STONE", levelUpCost(*row, from)); });
  if (bought.count < count && level + bought.count >= highest) toast("TEXT_SKILL_MAX_LEVEL");
  if (!bought) return false;
  store().UpdateSkillLevel(type, creature, skillId, static_cast<int16>(level + bought.count),
                           skill->TranscendenceLevel);
  change.raise(Player::OnSkillLevelUp, skillId);
  return true;
}

bool PlayerSkills::TranscendSkill(SkillType type, int32 skillId) {
  const SkillData* row = tables().GetSkillData(type, knight, skillId);
  const SkillTranscendenceData* step = nextTranscendence(type, skillId);
  if (!row || !step) return false;
  if (!payCopies(*step)) {
    toast("TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY");
    return false;
  }
  Change change;
  transcendByCopies(change, *row, *step);
  checkSkillCollectionAchievement(SkillCollectionType::ACTIVE);
  change.raise(Player::OnSkillChanged, skillId);
  return true;
}

bool PlayerSkills::TranscendPassiveSkill(SkillType type, int32 skillId) {
  const SkillData* row = tables().GetSkillData(type, knight, skillId);
  const SkillTranscendenceData* step = nextTranscendence(type, skillId);
  Change change;
  if (!row || !step || !change.pay(groceries(row->LevelUpItemId, step->RequiredSkillCount))) return false;
  transcend(change, *step);
  player().Announce(SystemMsgType::TRANSCEND_PASSIVE_SKILL, row->Grade, row->GroupId,
                    step->TranscendenceLevel);
  checkSkillCollectionAchievement(SkillCollectionType::PASSIVE);
  change.title(TitleGroup::PASSIVE_SKILL).raise(Player::OnSkillChanged, 0);
  return true;
}

std::vector<SkillTranscendResult> PlayerSkills::TranscendSkillAll(SkillType type) {
  std::vector<SkillTranscendResult> results;
  Change change;
  for (const SkillData& row : tables().GetSkillGroups(type, knight)) {
    const SkillTranscendenceData* step = nextTranscendence(type, row.GroupId);
    if (!step || !payCopies(*step)) continue;
    results.push_back({row.GroupId, step->TranscendenceLevel - 1, 0});
    do {
      transcendByCopies(change, row, *step);
      results.back().NewTranscendLevel = step->TranscendenceLevel;
      step = nextTranscendence(type, row.GroupId);
    } while (step && payCopies(*step));
  }
  if (results.empty()) return results;
  checkSkillCollectionAchievement(SkillCollectionType::ACTIVE);
  change.raise(Player::OnSkillChanged, 0);
  return results;
}

void PlayerSkills::checkSkillCollectionAchievement(SkillCollectionType type) {
  auto isComplete = [&](const SkillCollectionData& row) {
    return std::ranges::all_of(row.SkillIdList, [&](int32 id) { return counts(row, id); });
  };
  auto add = [&](const SkillCollectionData& row) {
    store().AddSkillCollection(std::make_shared<SkillCollectionProperty>(
        SkillCollectionProperty{player().UserNo(), static_cast<uint8>(type), row.Id, 0}));
    audit("SC, dataId:{0}, Type:{1}", row.Id, type);
  };
  if (!completeCollections(
          tables().GetSkillCollections(type),
          [&](auto& row) { return store().GetSkillCollection(type, row.Id); }, isComplete, add))
    return;
  const bool passive = type == SkillCollectionType::PASSIVE;
  Change().raise(passive ? Player::OnPassiveSkillCollected : Player::OnSkillCollected);
}

Price PlayerSkills::GetSkillCollectionPrice(SkillCollectionType type, int32 id) const {
  const SkillCollectionData* row = tables().GetSkillCollectionData(type, id);
  return row ? collectionPrice(*row, levelOf(store().GetSkillCollection(type, id))) : Price();
}

bool PlayerSkills::UpdateSkillCollectionLevel(SkillCollectionType type, int32 id) {
  auto collection = store().GetSkillCollection(type, id);
  Change change;
  if (!collection || collection->Level >= highestCollectionLevel ||
      !change.pay(GetSkillCollectionPrice(type, id)))
    return false;
  store().UpdateSkillCollection(type, id, static_cast<int16>(collection->Level + 1));
  change.raise(Player::OnSkillCollected);
  return true;
}

void PlayerSkills::ChangeSkillDeck(SkillType type, int32 index) {
  store().UpdateActionSkillDeckIndex(type, static_cast<uint8>(index));
  store().SaveCurrentPresetConfig();
  Change().raise(Player::OnSkillDeckChanged);
}

void PlayerSkills::ChangeSkillSlot(SkillType type, int32 skillId, int32 slotIndex) {
  Deck deck{type};
  if (!deck.has(slotIndex)) return;
  Change change;
  UpequipSkill(type, skillId);
  store().UpdateActionSkillDeckSlot(type, deck.index, slotIndex, static_cast<int16>(skillId));
  change.raise(Player::OnSkillSlotChanged, skillId);
  if (skillId < 1) return;
  if (type == SkillType::PASSIVE)
    change.quest(AchievementDataId::TUTORIAL_SSS_EQUIP_PASSIVE_SKILL);
  else
    change.quest(AchievementDataId::TUTORIAL_EQUIP_SKILL).tutorial(TutorialQuestType::SKILL_EQUIP);
  if (slotIndex == 3) change.quest(AchievementDataId::TUTORIAL_EQUIP_SKILL_2);
  if (slotIndex == 4) change.quest(AchievementDataId::TUTORIAL_EQUIP_SKILL_3);
}

void PlayerSkills::UpequipSkill(SkillType type, int32 skillId) {
  Deck deck{type};
  if (!deck.record) return;
  if (int32 slot = deck.slotOf(skillId); slot >= 0)
    store().UpdateActionSkillDeckSlot(type, deck.index, slot, 0);
  Change().raise(Player::OnSkillSlotChanged, skillId);
}

void PlayerSkills::ToggleSkillSlotEnabled(SkillType type, int32 slotIndex) {
  Deck deck{type};
  if (!deck.has(slotIndex) || deck.record->SkillIdList[static_cast<std::size_t>(slotIndex)] < 1) return;
  store().UpdateActionSkillDeckSlotEnabled(type, deck.index, slotIndex, !IsSkillSlotEnabled(type, slotIndex));
  Change().raise(Player::OnSkillSlotEnabledChanged);
}

bool PlayerSkills::IsSkillSlotEnabled(SkillType type, int32 slotIndex) const {
  Deck deck{type};
  return !deck.has(slotIndex) || deck.record->SkillEnabledList[static_cast<std::size_t>(slotIndex)];
}

bool PlayerSkills::IsEquippedSkill(SkillType type, int32 skillId) const {
  return Deck{type}.slotOf(skillId) >= 0;
}

double PlayerSkills::GetPassiveSkillValue(int32 group) const {
  const SkillData* row = tables().GetSkillData(SkillType::PASSIVE, knight, group);
  return row ? skillValue(*row, 0, levelOf(store().GetSkill(SkillType::PASSIVE, knight, group))) : 0;
}

bool PlayerSkills::IsAllSkillMaxLevel() const {
  constexpr int32 groups = 24;
  return std::ranges::all_of(tables().GetSkillGroups(SkillType::ACTIVE, knight), [](const SkillData& row) {
    return row.GroupId < 1 || row.GroupId > groups || copiesMissing(row.GroupId) <= 0;
  });
}

int32 PlayerSkills::GetTotalSkillLevel() const {
  int32 sum = 0;
  for (const SkillData& row : tables().GetSkillGroups(SkillType::ACTIVE, knight))
    if (auto skill = store().GetSkill(SkillType::ACTIVE, knight, row.GroupId))
      sum += skill->TranscendenceLevel - 1;
  return sum;
}

float PlayerSkills::GetSkillIntegrationLevelAbility() const {
  auto* tier = tables().GetSkillIntegrationLevelData(GetTotalSkillLevel());
  return tier ? static_cast<float>(tier->CooltimeReduction * 0.01) : 0;
}
