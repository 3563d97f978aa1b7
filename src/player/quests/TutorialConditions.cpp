// Finds guide quests that the player has already done or can't do any more, for example because everything is
// at its highest level or today's entries are used up.
#include <algorithm>

#include "player/PlayerAccess.h"
#include "player/equipment/Pieces.h"
#include "player/equipment/SkillGrowth.h"
#include "player/growth/Levels.h"
#include "player/territory/Buildings.h"
#include "tables/CommonData.h"

using enum TutorialQuestType;
using QuotaType = ContentQuotaType;

namespace {

template <StatType stat>
bool isStatFull() {
  int32 highest = tables().GetLevelStatData(stat).MaxLevel;
  return highest >= 1 && player().GetStatLevel(stat) >= highest;
}

template <AbilityType ability>
bool isReinforced() {
  int32 highest = tables().GetLevelAbilityMaxLevel(CreatureType::KNIGHT, ability);
  return highest > 0 && player().GetAbilityLevel(ability) >= highest;
}

template <EquipmentType type>
bool isEnhanced() {
  return player().IsAllEquipmentMaxEnhancement(type);
}

template <EquipmentType type>
bool isWorn() {
  return tables().GetEquipmentData(type, CreatureType::KNIGHT).first([](const EquipmentData& row) {
    const Ref<EquipmentProperty> piece = ownedPiece(row);
    return piece && piece->EquipState;
  });
}

bool isMedalFull(MedalType type, const MedalInfoData& row) {
  return levelOf(store().GetMedal(type, row.AbilityType)) >= row.MaxLevel;
}
template <AbilityType ability>
bool isMedalFull() {
  auto* row = tables().GetMedalInfoDatas(MedalType::NORMAL).first([](auto& medal) {
    return medal.AbilityType == ability;
  });
  return row && isMedalFull(MedalType::NORMAL, *row);
}
bool areAdvancedMedalsFull() {
  return std::ranges::all_of(tables().GetMedalInfoDatas(MedalType::ADVANCED),
                             [](auto& row) { return isMedalFull(MedalType::ADVANCED, row); });
}

template <ElixirType type>
bool areElixirsFull() {
  return allAtMaximum(tables().GetElixirInfoDatas(type),
                      [](auto& row) { return store().GetElixir(type, row.CreatureType, row.AbilityType); });
}

bool areSwordsFull() {
  bool any = false;
  for (auto [type, name] : members<DimensionSwordType>()) {
    auto rows = tables().GetDimensionSwordInfoDatas(type);
    any |= !rows.empty();
    if (!allAtMaximum(rows, [type = type](auto& row) { return store().GetDimensionSword(type, row.Id); }))
      return false;
  }
  return any;
}

bool isTrained() {
  if (!isOpen("CONTENTS_LIMIT_FOR_TRAINING")) return false;
  bool any = false;
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id) {
    const TrainingInfoData& row = tables().GetTrainingInfoData(id);
    if (!player().IsTrainingUnlocked(row)) continue;
    any = true;
    if (levelOf(store().GetTraining(id)) < row.MaxLevel) return false;
  }
  return any;
}

bool isPromoted() {
  bool any = false;
  for (int32 group = 1; group <= 3; ++group)
    for (const MilitaryRankData& rank : tables().GetMilitaryRanks(group)) {
      any = true;
      if (!store().GetAchievement(rank.AchievementId)) return false;
    }
  return any;
}

bool hasAllPets() {
  auto pets = tables().GetPetDatas();
  return !pets.empty() && std::ranges::all_of(pets, [](const PetData& pet) {
    return account().MaxStageNo < pet.OpenStageNo || store().GetPet(pet.Id);
  });
}

bool hasAllPassiveSkills() {
  bool any = false;
  for (const SkillData& skill : tables().GetSkillGroups(SkillType::PASSIVE, CreatureType::KNIGHT)) {
    if (!passiveSkillOffer(skill.GroupId) || account().MaxStageNo < stageOfPassiveSkill(skill.GroupId))
      continue;
    any = true;
    if (!store().GetSkill(SkillType::PASSIVE, CreatureType::KNIGHT, skill.GroupId)) return false;
  }
  return any;
}

bool usesPassiveSkill() {
  const auto deck = store().GetActionSkillDeck(SkillType::PASSIVE, account().PassiveActionSkillDeckIndex);
  return deck && std::ranges::any_of(deck->SkillIdList, [](int32 skill) { return skill > 0; });
}

// Territory

template <bool anew>
bool isTerritoryDone() {
  return !cheapestBuilding(anew);
}

// Quotas

bool isUsedUp(QuotaType type, int32 subType) {
  auto quota = store().GetContentQuota(type, subType);
  return quota && quota->Value < 1;
}
template <QuotaType type>
bool isUsedUp() {
  return isUsedUp(type, 1);
}
// Whether the player can't switch on any advert buff now: each one is already running or has no uses left.
bool areAdBuffsUsedUp() {
  return std::ranges::all_of(std::array{1, 2, 3, 4}, [](int32 buff) {
    return player().AdBuffActivated(buff) || isUsedUp(QuotaType::ADS_BUFF, buff);
  });
}

template <class Quest>
struct Condition {
  Quest quest;
  bool (*isDone)();
};

// Quests with a condition of their own, because their type doesn't say exactly what they ask for.
constexpr Condition<AchievementDataId> ownConditions[] = {
    {AchievementDataId::TUTORIAL_CONSTRUCT_FARM,
     [] { return store().GetTerritory(farmBuilding) != nullptr; }},
    {AchievementDataId::TUTORIAL_EQUIP_WEAPON, isWorn<EquipmentType::MAIN_WEAPON>},
    {AchievementDataId::TUTORIAL_EQUIP_SHIELD, isWorn<EquipmentType::SHIELD>},
    {AchievementDataId::TUTORIAL_EQUIP_HELMET, isWorn<EquipmentType::HELMET>},
    {AchievementDataId::TUTORIAL_EQUIP_ARMOR, isWorn<EquipmentType::ARMOR>},
    {AchievementDataId::TUTORIAL_CHANGE_USER_NAME, [] { return player().UserName() != Player::defaultName; }},
    {AchievementDataId::TUTORIAL_SSS_BUY_PASSIVE_SKILL, hasAllPassiveSkills},
    {AchievementDataId::TUTORIAL_SSS_EQUIP_PASSIVE_SKILL, usesPassiveSkill},
    {AchievementDataId::TUTORIAL_D_GUILD_ATTEND,
     [] { return account().GuildNo < 1 || isUsedUp<QuotaType::GUILD_ATTENDANCE>(); }},
    {AchievementDataId::TUTORIAL_D_GUILD_JOIN, [] { return account().GuildNo >= 1; }},
};

// Conditions for all other quests that have a type. Quests of a type that isn't listed can always be done.
constexpr Condition<TutorialQuestType> conditions[] = {
    {TRAINING, isTrained},
    {DRAW_SKILL, [] { return player().IsAllSkillMaxLevel(); }},
    {SKILL_TRANSCEND, [] { return player().IsAllSkillMaxLevel(); }},
    {WEAPON, isEnhanced<EquipmentType::MAIN_WEAPON>},
    {DRAW_WEAPON, isEnhanced<EquipmentType::MAIN_WEAPON>},
    {SHIELD, isEnhanced<EquipmentType::SHIELD>},
    {DRAW_SHIELD, isEnhanced<EquipmentType::SHIELD>},
    {HELMET, isEnhanced<EquipmentType::HELMET>},
    {DRAW_HELMET, isEnhanced<EquipmentType::HELMET>},
    {ARMOR, isEnhanced<EquipmentType::ARMOR>},
    {DRAW_ARMOR, isEnhanced<EquipmentType::ARMOR>},
    {DRAW_ACCESSORY_RING, isEnhanced<EquipmentType::RING>},
    {ENHANCE_ACCESSORY_RING, isEnhanced<EquipmentType::RING>},
    {DRAW_ACCESSORY_NECKLACE, isEnhanced<EquipmentType::NECKLACE>},
    {ENHANCE_ACCESSORY_NECKLACE, isEnhanced<EquipmentType::NECKLACE>},
    {DRAW_ACCESSORY_EARRING, isEnhanced<EquipmentType::EARRING>},
    {ENHANCE_ACCESSORY_EARRING, isEnhanced<EquipmentType::EARRING>},
    {PET, hasAllPets},
    {PROMOTION, isPromoted},
    {ARTIFACT, [] { return player().IsAllArtifactMaxLevel(); }},
    {ELIXIR, areElixirsFull<ElixirType::NORMAL>},
    {AWAKENING_ELIXIR_2, areElixirsFull<ElixirType::ADVANCED>},
    {DIMENSION_SWORD, areSwordsFull},
    {AWAKENING_MEDAL_2, areAdvancedMedalsFull},
    {ORB_LEVELUP, [] { return player().IsAllRingCollectionMaxLevel(); }},
    {LEVEL_STR, isStatFull<StatType::STR>},
    {LEVEL_HP, isStatFull<StatType::HP>},
    {LEVEL_DEX, isStatFull<StatType::DEX>},
    {LEVEL_INT, isStatFull<StatType::INT>},
    {REINFORCEMENT_DAMAGE, isReinforced<AbilityType::DAMAGE>},
    {REINFORCEMENT_HP, isReinforced<AbilityType::HP>},
    {REINFORCEMENT_CRITICAL, isReinforced<AbilityType::CRITICAL_PROB>},
    {MEDAL_DAMAGE, isMedalFull<AbilityType::DAMAGE>},
    {MEDAL_HP, isMedalFull<AbilityType::HP>},
    {MEDAL_CRITICAL_DAMAGE, isMedalFull<AbilityType::CRITICAL_DAMAGE>},
    {MEDAL_SKILL_DAMAGE, isMedalFull<AbilityType::SKILL_DAMAGE>},
    {MEDAL_DEFENSE, isMedalFull<AbilityType::DEFENSE>},
    {MEDAL_ATTACK_SPEED, isMedalFull<AbilityType::ATTACK_SPEED>},
    {MEDAL_CRITICAL_RESIST, isMedalFull<AbilityType::CRITICAL_RESIST>},
    {TERRITORY_BUILD, isTerritoryDone<true>},
    {TERRITORY_LEVELUP, isTerritoryDone<false>},
    {AD_BUFF, areAdBuffsUsedUp},
    {TOWER, isUsedUp<QuotaType::TOWER_FREE_ENTRANCE>},
    {DUNGEON, isUsedUp<QuotaType::DUNGEON_FREE_ENTRANCE>},
    {RAID, isUsedUp<QuotaType::RAID_FREE_ENTRANCE>},
    {MONSTER_RACE,
     [] {
       return !player().IsContentQuotaOpen(QuotaType::MONSTER_RACE, 1) || isUsedUp<QuotaType::MONSTER_RACE>();
     }},
    {FOLLOWER, isUsedUp<QuotaType::FOLLOWER_QUEST>},
    {DUEL, isUsedUp<QuotaType::DUEL_FREE_ENTRANCE>},
    {RELIC_WAR, [] { return account().GuildNo < 1 || isUsedUp<QuotaType::RELIC_WAR>(); }},
    {RANDOM_CARD, isUsedUp<QuotaType::PICK_RANDOM_CARD>},
};

}  // namespace

bool PlayerTutorial::ShouldAutoCompleteTutorialQuest(int32 quest) const {
  const AchievementData* row = tables().GetAchievementData(quest, 0);
  if (!row || row->Type != AchievementType::ACHIEVEMENT_TUTORIAL_QUEST) return false;
  const auto* own = std::ranges::find(ownConditions, static_cast<AchievementDataId>(quest),
                                      &Condition<AchievementDataId>::quest);
  if (own != std::end(ownConditions)) return own->isDone();
  if (row->QuestType == TutorialQuestType::NONE)
    return row->TargetCount >= 1 && account().MaxStageNo >= row->TargetCount;
  const auto* condition = std::ranges::find(conditions, row->QuestType, &Condition<TutorialQuestType>::quest);
  return condition != std::end(conditions) && condition->isDone();
}
