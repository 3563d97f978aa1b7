#include "player/PlayerTitles.h"

#include <algorithm>
#include <limits>

#include "app/Items.h"
#include "app/Popup.h"
#include "player/Levels.h"
#include "player/QuestState.h"
#include "player/Rules.h"
#include "tables/CommonData.h"

namespace {

constexpr int32 topGrade = 19, swordLevel = 100;
constexpr auto knight = CreatureType::KNIGHT;

double countOf(const auto& rows, auto&& test) {
  return static_cast<double>(std::ranges::count_if(rows, test));
}

// The level that all of them have reached. One that is missing fails every title.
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

// A page ends at its first empty slot.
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

// The kinds follow one another without a gap.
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

// How often a title advances that asks for so much. Three groups don't ask for a number that grows.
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
  int32 first, last;
  double (*value)() = nullptr;  // is to reach what the title asks for
  int64 (*advances)(int64 wanted) = nullptr;
  bool needsHero = false;
};
const Group groups[] = {
    {40011, 40028, [] { return static_cast<double>(account().MaxStageNo); }},
    {41011, 41019, reinforcement<AbilityType::HP>},
    {41021, 41029, reinforcement<AbilityType::DAMAGE>},
    {41031, 41033, trainings},
    {41041, 41043,
     [] {
       auto* medals = store().MedalList.find(MedalType::NORMAL);
       return medals ? countOf(*medals, [](auto& medal) { return medal.value->Level >= 50; }) : 0;
     }},
    {41051, 41053,
     [] {
       return countOf(tables().GetPetDatas(), [](auto& row) { return store().GetPet(row.Id) != nullptr; });
     }},
    {41061, 41063, assistOptions<AssistOptType::NORMAL, 3>},
    {41071, 41076,
     [] {
       return lowestLevel(tables().GetArtifactInfoDatas(),
                          [](auto& row) { return store().GetArtifact(row.AbilityType); });
     }},
    {41081, 41085, tattoos<TattooType::NORMAL>},
    {41091, 41093,
     [] {
       return lowestLevel(tables().GetElixirAbilityDatas(), [](auto& row) {
         return store().GetElixir(ElixirType::NORMAL, knight, row.AbilityType);
       });
     }},
    {41101, 41104, baguas<BaguaType::NORMAL, topGrade>},
    {41111, 41116,
     [] {
       return lowestLevel(tables().GetRingCollections(),
                          [](auto& row) { return store().GetRingCollection(row.Id); });
     }},
    {41121, 41123, swords},
    {41131, 41133, emblems<EmblemClassType::NORMAL, 20>},
    {41141, 41145, heroPassives},
    {42011, 42019, enhancement<EquipmentType::MAIN_WEAPON>},
    {42021, 42029, enhancement<EquipmentType::SHIELD>},
    {42031, 42039, enhancement<EquipmentType::HELMET>},
    {42041, 42049, enhancement<EquipmentType::ARMOR>},
    {42211, 42213, transcendence<SkillType::ACTIVE>},
    {42221, 42223, transcendence<SkillType::PASSIVE>},
    {42111, 42119, enhancement<EquipmentType::RING>},
    {42121, 42129, enhancement<EquipmentType::NECKLACE>},
    {42131, 42139, enhancement<EquipmentType::EARRING>},
    {43011, 43020, battle<&BattleParameter::Hp, 1>, nullptr, true},
    {43021, 43030, battle<&BattleParameter::Damage, 1>, nullptr, true},
    // In 1/10000, where titles ask for percents.
    {43031, 43033, [] { return (player().Fight.hero->CriticalProb + 1) / 100; }, nullptr, true},
    {43041, 43050, battle<&BattleParameter::CriticalDamage>, nullptr, true},
    {43051, 43053, battle<&BattleParameter::Defense>, nullptr, true},
    {43061, 43063, battle<&BattleParameter::Penetration>, nullptr, true},
    {43101, 43103, battle<&BattleParameter::SkillDefense>, nullptr, true},
    {43111, 43113, battle<&BattleParameter::SkillPenetration>, nullptr, true},
    {43071, 43080, battle<&BattleParameter::SkillDamage, 100, 100>, nullptr, true},
    {43081, 43083, battle<&BattleParameter::AttackSpeed>, nullptr, true},
    {43091, 43093, superCriticals, nullptr, true},
    {44011, 44013, nullptr, dungeons},
    {44021, 44025,
     [] {
       auto raid = store().GetRaidRanking(1);
       return raid ? raid->MaxDamage : 0;
     }},
    {44031, 44033, nullptr, tower},
    {44041, 44045, nullptr, duel},
    {44051, 44053, promotions},
    {44061, 44064,
     [] {
       auto devil = store().GetDevilChallenge(1);
       return devil ? devil->MaxDamage : 0;
     }},
    {46011, 46015,
     [] {
       return lowestLevel(tables().GetMedalAdvancedAbilityDatas(),
                          [](auto& row) { return store().GetMedal(MedalType::ADVANCED, row.AbilityType); });
     }},
    {46021, 46025, assistOptions<AssistOptType::ADVANCED, 8>},
    {46031, 46033, tattoos<TattooType::ADVANCED>},
    {46041, 46043, emblems<EmblemClassType::ADVANCED, 25>},
    {46051, 46055,
     [] { return countOf(store().JewelList, [](auto& jewel) { return jewel.value->Grade >= topGrade; }); }},
    {46061, 46065,
     [] {
       if (!store().ElixirList.contains(ElixirType::ADVANCED)) return 0.0;
       return countOf(tables().GetElixirInfoDatas(ElixirType::ADVANCED), [](auto& row) {
         return levelOf(store().GetElixir(ElixirType::ADVANCED, row.CreatureType, row.AbilityType)) >=
                row.MaxLevel;
       });
     }},
    {46071, 46075,
     [] {
       return countOf(tables().GetLiandanInfoDatas(),
                      [](auto& row) { return levelOf(store().GetLiandan(row.AbilityType)) >= row.MaxLevel; });
     }},
    {46081, 46085, baguas<BaguaType::ADVANCED, static_cast<int32>(ItemGrade::GRADE_21)>},
    {47011, 47015,
     [] {
       return countOf(tables().GetTerritorySoldierDatas(), [](auto& row) {
         return store().GetHero(CreatureType::SOLDIER, row.CreatureId) != nullptr;
       });
     }},
};

void check(const Group& group) {
  if (group.needsHero && !player().Fight.hero) return;
  const double value = group.value ? group.value() : 0;
  for (int32 title = group.first; title <= group.last; ++title) {
    int64 wanted = player().GetAchievementTargetCount(static_cast<AchievementDataId>(title));
    int64 times = group.value ? value >= static_cast<double>(wanted) : group.advances(wanted);
    if (times > 0) player().DoQuest(title, times);
  }
}

// What the title gives, in brackets.
std::string bonusText(const CharacterTitleData& title) {
  using enum AbilityFormulaType;
  if (title.LevelValueList.empty()) return "";
  const double value = title.LevelValueList[0];
  const std::string ability = GetText("TEXT_ABILITY_" + nameOf(title.AbilityType));
  switch (title.FormulaType) {
    case SUM:
      if (title.AbilityType == AbilityType::DAMAGE || title.AbilityType == AbilityType::HP)
        return formatText(" ({0} + {1})", ability, value);
      [[fallthrough]];
    case MULTIPLY:
      return formatText(" ({0} + {1}%)", ability, value);
    case AMPLIFIER:
      return formatText(" ({0} {1} +{2}%)", ability, GetText("TEXT_AMPLIFIER"), value);
    case AMPLIFIER_2:
      return formatText(" ({0} {1} +{2}%)", ability, GetText("TEXT_AMPLIFIER2"), value);
    default:
      return "";
  }
}

}  // namespace

void PlayerTitles::CheckCharacterTitleAchievement(AchievementDataId id, int32 /*value*/) {
  auto title = static_cast<int32>(id);
  for (const Group& group : groups)
    if (id == AchievementDataId::NONE || (title >= group.first && title <= group.last)) check(group);
}

void PlayerTitles::ActivateTitleAchievement(int32 achievementId) {
  Change change;
  while (isReached(achievementId)) player().GiveAchievementReward(achievementId, 1);
  PopupCharacterTitleText(achievementId, 0);
  change.recount()
      .dots({NotificationType::CHARACTER_TITLE_UNLOCK})
      .raise(Player::OnCharacterTitleLevelChanged);
}

void PlayerTitles::PopupCharacterTitleText(int32 achievementId, int32 subId) {
  const AchievementData* achievement = tables().GetAchievementData(achievementId, subId);
  const CharacterTitleData* title = tables().GetCharacterTitleDataByAchievementId(achievementId);
  if (!achievement || !title) return;
  Popup::Notification(
      GetText("TEXT_NOTIFICATION_TITLE_ACHIEVED", GetText(achievement->NameAlias)) + bonusText(*title), 1.5);
}
