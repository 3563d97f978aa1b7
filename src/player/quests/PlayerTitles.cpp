#include "player/quests/PlayerTitles.h"

#include <algorithm>
#include <limits>

#include "app/Items.h"
#include "app/Popup.h"
#include "player/PlayerAccess.h"
#include "player/growth/Levels.h"
#include "player/quests/QuestState.h"
#include "player/quests/TitleShare.h"
#include "tables/CommonData.h"

namespace {

constexpr int32 topGrade = 19, swordLevel = 100;
constexpr auto knight = CreatureType::KNIGHT;

double countOf(const auto& rows, auto&& test) {
  return static_cast<double>(std::ranges::count_if(rows, test));
}

// Returns the lowest level that the player has in these rows, or -1 if the player doesn't own all of them.
double lowestLevel(const auto& rows, auto&& find) {
  double lowest = std::numeric_limits<double>::max();
  for (const auto& row : rows) {
    auto own = find(row);
    lowest = std::min(lowest, own ? static_cast<double>(own->Level) : -1);
  }
  return lowest;
}

template <AbilityType ability>
double reinforcement() {
  return player().GetAbilityLevel(ability);
}

double trainings() {
  constexpr int32 wanted = 10;
  int32 count = 0;
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id)
    count += levelOf(store().GetTraining(id)) >= wanted;
  return count;
}

template <AssistOptType type, int32 pages>
double assistOptions() {
  int32 count = 0;
  for (int32 page = 0; page < pages; ++page)
    for (int32 slot = 0; slot < 8; ++slot)
      count += gradeOf(store().GetAssistOptionByIndex(type, page, slot)) >= topGrade;
  return count;
}

// Returns the number of tattoos with a grade of at least `topGrade`. A page ends at its first empty slot.
template <TattooType type>
double tattoos() {
  if (!store().TattooList.contains(type)) return 0;
  int32 count = 0;
  int32 last = type == TattooType::NORMAL ? account().TattooPage : account().AdvancedTattooPage;
  for (int32 page = 0; page <= last; ++page)
    for (const TattooData& row : tables().GetTattooDatas(type)) {
      auto own = store().GetTattoo(type, page, row.Id);
      if (!own) break;
      count += own->Grade >= topGrade;
    }
  return count;
}

template <BaguaType type, int32 grade>
double baguas() {
  int32 count = 0;
  int32 last = type == BaguaType::NORMAL ? account().BaguaPage : 3;
  for (int32 page = 0; page <= last; ++page)
    for (const BaguaData& row : tables().GetBaguaDatas(type, page))
      count += gradeOf(store().GetBagua(type, page, row.Id)) >= grade;
  return count;
}

// Returns the number of emblems that have reached `level`. The loop ends at EMBLEM_End, which has no rows.
template <EmblemClassType classType, int32 level>
double emblems() {
  double count = 0;
  for (auto [type, name] : members<EmblemType>())
    if (type != EmblemType::NONE) {
      auto rows = tables().GetEmblemInfoDatas(classType, type);
      if (rows.empty()) break;
      count += countOf(rows, [type = type](auto& row) {
        return levelOf(store().GetEmblem(classType, type, row.Id)) >= level;
      });
    }
  return count;
}
double swords() {
  double count = 0;
  for (auto [type, name] : members<DimensionSwordType>())
    if (type != DimensionSwordType::NONE) {
      auto rows = tables().GetDimensionSwordInfoDatas(type);
      if (rows.empty()) break;
      count += countOf(rows, [type = type](auto& row) {
        return levelOf(store().GetDimensionSword(type, row.Id)) >= swordLevel;
      });
    }
  return count;
}

double heroPassives() {
  auto hero = player().GetMainHero();
  int32 highest = hero ? tables().GetCurrentMaxPassiveSkill(1, hero->Level) : 0;
  return countOf(tables().GetHeroPassiveDatas(1), [&](auto& row) {
    auto own = store().GetHeroPassive(row.CreatureId, row.PassiveId);
    return own && own->Level >= highest;
  });
}

template <EquipmentType type>
double enhancement() {
  int64 steps = 0;
  if (auto* pieces = store().GetEquipmentDict(type, knight))
    for (const auto& [id, piece] : *pieces) steps += piece->EnhancementStep;
  return static_cast<double>(steps);
}

template <SkillType type>
double transcendence() {
  int32 levels = 0;
  for (const SkillData& row : tables().GetSkillGroups(type, knight))
    if (auto own = store().GetSkill(type, knight, row.GroupId)) levels += own->TranscendenceLevel;
  return levels;
}

template <auto parameter, int32 factor = 100, int32 more = 0>
double battle() {
  return player().Fight.hero->*parameter * factor + more;
}
double superCriticals() {
  auto* abilities = store().HeroAbilityList.find(1);
  return !abilities ? 0 : countOf(*abilities, [](auto& ability) {
    return ability.key >= static_cast<uint8>(AbilityType::CRITICAL_DAMAGE_2) &&
           ability.key < static_cast<uint8>(AbilityType::AbilityType_End);
  });
}

double promotions() {
  double count = 0;
  for (int32 group = 1; group <= 3; ++group)
    count +=
        countOf(tables().GetMilitaryRanks(group), [](auto& rank) { return isRewarded(rank.AchievementId); });
  return count;
}

// The target of these titles is a stage of the dungeons, a floor of the tower or a rank in duels. Each
// function returns more than 0 if the player has reached its target.
int64 dungeons(int64 stage) {
  return std::ranges::count_if(tables().GetDungeonDatas(), [&](auto& row) {
    auto own = store().GetDungeon(row.RegionId);
    return own && own->ClearStage >= stage;
  });
}
int64 tower(int64 floor) { return store().GetDimensionTower(static_cast<int32>(floor)) != nullptr; }
int64 duel(int64 rank) {
  return isOpen("CONTENTS_LIMIT_FOR_DUEL") && store().RankingProp && store().RankingProp->Rank <= rank;
}

struct Group {
  TitleGroup name;
  int32 titles;
  double (*value)() = nullptr;  // compared with the title's target
  int64 (*advances)(int64 wanted) = nullptr;
  bool needsHero = false;

  int32 first() const { return static_cast<int32>(name); }
  int32 last() const { return first() + titles - 1; }
};
const Group groups[] = {
    {TitleGroup::STAGE, 18, [] { return static_cast<double>(account().MaxStageNo); }},
    {TitleGroup::HP_REINFORCEMENT, 9, reinforcement<AbilityType::HP>},
    {TitleGroup::DAMAGE_REINFORCEMENT, 9, reinforcement<AbilityType::DAMAGE>},
    {TitleGroup::TRAINING, 3, trainings},
    {TitleGroup::MEDAL, 3,
     [] {
       auto* medals = store().MedalList.find(MedalType::NORMAL);
       return medals ? countOf(*medals, [](auto& medal) { return medal.value->Level >= 50; }) : 0;
     }},
    {TitleGroup::PET, 3,
     [] {
       return countOf(tables().GetPetDatas(), [](auto& row) { return store().GetPet(row.Id) != nullptr; });
     }},
    {TitleGroup::FATE, 3, assistOptions<AssistOptType::NORMAL, 3>},
    {TitleGroup::ARTIFACT, 6,
     [] {
       return lowestLevel(tables().GetArtifactInfoDatas(),
                          [](auto& row) { return store().GetArtifact(row.AbilityType); });
     }},
    {TitleGroup::TATTOO, 5, tattoos<TattooType::NORMAL>},
    {TitleGroup::ELIXIR, 3,
     [] {
       return lowestLevel(tables().GetElixirAbilityDatas(), [](auto& row) {
         return store().GetElixir(ElixirType::NORMAL, knight, row.AbilityType);
       });
     }},
    {TitleGroup::BAGUA, 4, baguas<BaguaType::NORMAL, topGrade>},
    {TitleGroup::RING_COLLECTION, 6,
     [] {
       return lowestLevel(tables().GetRingCollections(),
                          [](auto& row) { return store().GetRingCollection(row.Id); });
     }},
    {TitleGroup::DIMENSION_SWORD, 3, swords},
    {TitleGroup::EMBLEM, 3, emblems<EmblemClassType::NORMAL, 20>},
    {TitleGroup::HERO_PASSIVE, 5, heroPassives},
    {TitleGroup::WEAPON, 9, enhancement<EquipmentType::MAIN_WEAPON>},
    {TitleGroup::SHIELD, 9, enhancement<EquipmentType::SHIELD>},
    {TitleGroup::HELMET, 9, enhancement<EquipmentType::HELMET>},
    {TitleGroup::ARMOR, 9, enhancement<EquipmentType::ARMOR>},
    {TitleGroup::SKILL, 3, transcendence<SkillType::ACTIVE>},
    {TitleGroup::PASSIVE_SKILL, 3, transcendence<SkillType::PASSIVE>},
    {TitleGroup::RING, 9, enhancement<EquipmentType::RING>},
    {TitleGroup::NECKLACE, 9, enhancement<EquipmentType::NECKLACE>},
    {TitleGroup::EARRING, 9, enhancement<EquipmentType::EARRING>},
    {TitleGroup::HP, 10, battle<&BattleParameter::Hp, 1>, nullptr, true},
    {TitleGroup::DAMAGE, 10, battle<&BattleParameter::Damage, 1>, nullptr, true},
    // CriticalProb is in 1/10000, but the targets of these titles are in percent.
    {TitleGroup::CRITICAL_PROB, 3, [] { return (player().Fight.hero->CriticalProb + 1) / 100; }, nullptr,
     true},
    {TitleGroup::CRITICAL_DAMAGE, 10, battle<&BattleParameter::CriticalDamage>, nullptr, true},
    {TitleGroup::DEFENSE, 3, battle<&BattleParameter::Defense>, nullptr, true},
    {TitleGroup::PENETRATION, 3, battle<&BattleParameter::Penetration>, nullptr, true},
    {TitleGroup::SKILL_DEFENSE, 3, battle<&BattleParameter::SkillDefense>, nullptr, true},
    {TitleGroup::SKILL_PENETRATION, 3, battle<&BattleParameter::SkillPenetration>, nullptr, true},
    {TitleGroup::SKILL_DAMAGE, 10, battle<&BattleParameter::SkillDamage, 100, 100>, nullptr, true},
    {TitleGroup::ATTACK_SPEED, 3, battle<&BattleParameter::AttackSpeed>, nullptr, true},
    {TitleGroup::SUPER_CRITICAL, 3, superCriticals, nullptr, true},
    {TitleGroup::DUNGEON, 3, nullptr, dungeons},
    {TitleGroup::RAID, 5,
     [] {
       auto raid = store().GetRaidRanking(1);
       return raid ? raid->MaxDamage : 0;
     }},
    {TitleGroup::TOWER, 3, nullptr, tower},
    {TitleGroup::DUEL, 5, nullptr, duel},
    {TitleGroup::PROMOTION, 3, promotions},
    {TitleGroup::DEVILS_WORLD, 4,
     [] {
       auto devil = store().GetDevilChallenge(1);
       return devil ? devil->MaxDamage : 0;
     }},
    {TitleGroup::MEDAL_2, 5,
     [] {
       return lowestLevel(tables().GetMedalAdvancedAbilityDatas(),
                          [](auto& row) { return store().GetMedal(MedalType::ADVANCED, row.AbilityType); });
     }},
    {TitleGroup::FATE_2, 5, assistOptions<AssistOptType::ADVANCED, 8>},
    {TitleGroup::TATTOO_2, 3, tattoos<TattooType::ADVANCED>},
    {TitleGroup::EMBLEM_2, 3, emblems<EmblemClassType::ADVANCED, 25>},
    {TitleGroup::JEWEL, 5,
     [] { return countOf(store().JewelList, [](auto& jewel) { return jewel.value->Grade >= topGrade; }); }},
    {TitleGroup::ELIXIR_2, 5,
     [] {
       if (!store().ElixirList.contains(ElixirType::ADVANCED)) return 0.0;
       return countOf(tables().GetElixirInfoDatas(ElixirType::ADVANCED), [](auto& row) {
         return levelOf(store().GetElixir(ElixirType::ADVANCED, row.CreatureType, row.AbilityType)) >=
                row.MaxLevel;
       });
     }},
    {TitleGroup::LIANDAN, 5,
     [] {
       return countOf(tables().GetLiandanInfoDatas(),
                      [](auto& row) { return levelOf(store().GetLiandan(row.AbilityType)) >= row.MaxLevel; });
     }},
    {TitleGroup::BAGUA_2, 5, baguas<BaguaType::ADVANCED, static_cast<int32>(ItemGrade::GRADE_21)>},
    {TitleGroup::SOLDIER, 5,
     [] {
       return countOf(tables().GetTerritorySoldierDatas(), [](auto& row) {
         return store().GetHero(CreatureType::SOLDIER, row.CreatureId) != nullptr;
       });
     }},
};

void check(const Group& group) {
  if (group.needsHero && !player().Fight.hero) return;
  const double value = group.value ? group.value() : 0;
  for (int32 title = group.first(); title <= group.last(); ++title) {
    int64 wanted = player().GetAchievementTargetCount(static_cast<AchievementDataId>(title));
    int64 times = group.value ? value >= static_cast<double>(wanted) : group.advances(wanted);
    if (times > 0) player().DoQuest(title, times);
  }
}

// Returns the title's bonus in brackets.
std::string bonusText(const CharacterTitleData& title) {
  using enum AbilityFormulaType;
  if (title.LevelValueList.empty()) return "";
  const double value = title.LevelValueList[0];
  const std::string ability = GetText("TEXT_ABILITY_" + nameOf(title.AbilityType));
  switch (title.FormulaType) {
    case SUM:
      if (title.AbilityType == AbilityType::DAMAGE || title.AbilityType == AbilityType::HP)
        return formatText(" ({0} + {1:N0})", ability, value);
      [[fallthrough]];
    case MULTIPLY:
      return formatText(" ({0} + {1}%)", ability, value);
    case AMPLIFIER:
    case AMPLIFIER_2:
      return formatText(" ({0} +{1}%)", GetAbilityText(title.AbilityType, title.FormulaType), value);
    default:
      return "";
  }
}

}  // namespace

double titleProgress(int32 title) {
  for (const Group& group : groups)
    if (title >= group.first() && title <= group.last() && group.value && !group.needsHero)
      return group.value();
  return -1;
}

TitleShare titleShare(AbilityFormulaType formula, AbilityType ability) {
  TitleShare share;
  for (auto [type, name] : members<CharacterTitleType>())
    for (const CharacterTitleData& title : tables().GetCharacterTitleData(type)) {
      if (title.FormulaType != formula || title.AbilityType != ability) continue;
      share.titles.push_back(&title);
      share.total += whole(bonusOf(title).Value);
      if (!isRunning(title.AchievementId)) share.earned += whole(bonusOf(title).Value);
    }
  return share;
}

AbilityInfo bonusOf(const CharacterTitleData& title) {
  return {title.AbilityType, title.FormulaType, title.LevelValueList.empty() ? 0 : title.LevelValueList[0]};
}

void PlayerTitles::CheckCharacterTitleAchievement(AchievementDataId id, int32 /*value*/) {
  auto title = static_cast<int32>(id);
  for (const Group& group : groups)
    if (id == AchievementDataId::NONE || (title >= group.first() && title <= group.last())) check(group);
}

void PlayerTitles::ActivateTitleAchievement(int32 achievementId) {
  Change change;
  if (!isReached(achievementId)) return;
  player().GiveAchievementReward(achievementId, 1);
  PopupCharacterTitleText(achievementId, 0);
  change.recount().raise(Player::OnCharacterTitleLevelChanged);
}

void PlayerTitles::PopupCharacterTitleText(int32 achievementId, int32 subId) {
  const AchievementData* achievement = tables().GetAchievementData(achievementId, subId);
  const CharacterTitleData* title = tables().GetCharacterTitleDataByAchievementId(achievementId);
  if (!achievement || !title) return;
  Popup::Notification(
      GetText("TEXT_NOTIFICATION_TITLE_ACHIEVED", GetText(achievement->NameAlias)) + bonusText(*title), 1.5);
}
