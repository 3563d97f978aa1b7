#include "player/growth/PlayerHero.h"

#include <algorithm>

#include "app/SocialManager.h"
#include "player/PlayerAccess.h"
#include "player/growth/LevelStep.h"
#include "player/growth/Levels.h"
#include "tables/CommonData.h"

namespace {

constexpr auto knight = CreatureType::KNIGHT;

int32 pointsPerLevel() { return tables().ruleInt("LEVEL_UP_STATUS_POINT"); }

void addToStat(StatType stat, int32 levels) {
  auto index = static_cast<int32>(stat);
  int16 points[statsPerTier] = {};
  points[index % statsPerTier] = static_cast<int16>(levels);
  constexpr decltype(&PropertyStorage::UpgradeStat) tiers[] = {
      &PropertyStorage::UpgradeStat, &PropertyStorage::UpgradeStat2, &PropertyStorage::UpgradeStat3,
      &PropertyStorage::UpgradeStat4};
  (store().*tiers[index / statsPerTier])(knight, points[0], points[1], points[2], points[3]);
}

void setAbility(AbilityType ability, int32 level) {
  auto type = static_cast<uint8>(ability);
  if (store().GetHeroAbility(1, type))
    store().UpdateHeroAbility(1, type, level);
  else
    store().AddHeroAbility(
        std::make_shared<HeroAbilityProperty>(HeroAbilityProperty{player().UserNo(), 1, type, level}));
}

}  // namespace

Ref<HeroProperty> PlayerHero::GetMainHero() const { return store().GetHero(knight, 1); }

void PlayerHero::HeroLevelUp(CreatureType type, int32 dataId) {
  auto hero = dataId < 1 ? store().GetEquippedHero(type) : store().GetHero(type, dataId);
  if (!hero || !tables().GetCreature(hero->DataId)) return;
  Change change;
  int32 gained = 0;
  for (; hero->Level < highestHeroLevel && hero->Exp >= tables().GetLevelTotalEXP(hero->Level + 1);
       ++gained) {
    store().AddHeroLevel(type, hero->DataId, 1);
    store().UpdateSP(knight, pointsPerLevel());
    if (hero->Level % levelsPerTier == 0) finishTier(hero->Level / levelsPerTier);
  }
  if (gained == 0) return;
  if (hero->Level == highestHeroLevel)
    store().SetHeroExp(type, hero->DataId, tables().GetLevelTotalEXP(highestHeroLevel));

  change.quest(AchievementDataId::PERMANENT_HERO_LEVEL_UP, gained);
  for (auto id = static_cast<int32>(AchievementDataId::PASS_LEVEL_1_FREE);
       id <= static_cast<int32>(AchievementDataId::PASS_LEVEL_20_PAID); ++id)
    change.quest(id, gained);
  for (auto frame : {AchievementDataId::COSTUME_FRAME_LV10000, AchievementDataId::COSTUME_FRAME_LV20000})
    player().checkCostumeFrameAchievement(frame);
  player().checkLevelRewardAchievement();
  change.raise(Player::OnStatChanged).raise(Player::OnHeroLevelChanged);
  if (auto equipped = store().GetEquippedHero(knight); type == knight && equipped)
    SocialManager::Instance->SetPlatformLeaderBoard(GooglePlayIds::LB_HERO_LEVEL, equipped->Level);
}

int32 PlayerHero::GetStatLevel(StatType stat) const {
  auto own = store().GetHeroStatus(knight);
  auto index = static_cast<std::size_t>(stat);
  if (!own) return 0;
  const int16 levels[] = {own->StatusStr,  own->StatusHp,  own->StatusCri,  own->StatusLuck,
                          own->StatusStr2, own->StatusHp2, own->StatusCri2, own->StatusLuck2,
                          own->StatusStr3, own->StatusHp3, own->StatusCri3, own->StatusLuck3,
                          own->StatusStr4, own->StatusHp4, own->StatusCri4, own->StatusLuck4};
  return index < std::size(levels) ? levels[index] : 0;
}

void PlayerHero::UpgradeStat(StatType stat, int32 count) {
  auto status = store().GetHeroStatus(knight);
  if (!status) return;
  int32 levels = std::min({count, status->StatPoint,
                           tables().GetLevelStatData(stat).MaxLevel - GetStatLevel(stat), int32{INT16_MAX}});
  if (levels < 1) return;
  Change change;
  store().UpdateSP(knight, -levels);
  addToStat(stat, levels);
  constexpr TutorialQuestType quests[] = {TutorialQuestType::LEVEL_STR, TutorialQuestType::LEVEL_HP,
                                          TutorialQuestType::LEVEL_DEX, TutorialQuestType::LEVEL_INT};
  if (stat <= StatType::INT) change.tutorial(quests[static_cast<std::size_t>(stat)], levels);
  change.raise(Player::OnStatChanged);
}

// Called when the hero has completed a tier of levels. Raises the stats of that tier to their maximum, and
// leaves the hero only those unspent points that he has earned in the new tier.
void PlayerHero::finishTier(int32 tier) {
  auto hero = GetMainHero();
  auto status = store().GetHeroStatus(knight);
  if (!hero || !status || hero->Level / levelsPerTier != tier) return;
  int32 spent = 0;  // in the tier that the hero has reached
  for (int32 index = 0; index < statsPerTier; ++index) {
    auto stat = static_cast<StatType>((tier - 1) * statsPerTier + index);
    int32 missing = tables().GetLevelStatData(stat).MaxLevel - GetStatLevel(stat);
    if (missing > 0) addToStat(stat, missing);
    spent += GetStatLevel(static_cast<StatType>(tier * statsPerTier + index));
  }
  int32 earned = hero->Level % levelsPerTier * pointsPerLevel();
  store().UpdateSP(knight, earned - spent - status->StatPoint);
}

void PlayerHero::CheckStatValue() {
  auto hero = GetMainHero();
  auto status = store().GetHeroStatus(knight);
  if (!hero || !status || status->StatPoint >= 0) return;
  store().UpdateSP(knight, -status->StatPoint);
  if (hero->Level >= highestHeroLevel) return;
  store().ResetHeroStat(knight);
  store().UpdateSP(knight, hero->Level % levelsPerTier * pointsPerLevel());
}

int32 PlayerHero::GetAbilityLevel(AbilityType ability) const {
  auto own = store().GetHeroAbility(1, static_cast<uint8>(ability));
  return own ? own->AbilityValue : 0;
}

void PlayerHero::UpgradeAbility(AbilityType ability, int32 count) {
  const int32 level = GetAbilityLevel(ability);
  Change change;
  const int32 bought =
      buyLevels(change, level, tables().GetLevelAbilityMaxLevel(knight, ability), count, [&](int32 from) {
        return gold(tables().GetLevelAbilityCost(ability, from));
      }).count;
  if (bought < 1) return;
  setAbility(ability, level + bought);
  if (ability == AbilityType::DAMAGE)
    change.tutorial(TutorialQuestType::REINFORCEMENT_DAMAGE, bought).title(TitleGroup::DAMAGE_REINFORCEMENT);
  if (ability == AbilityType::HP)
    change.tutorial(TutorialQuestType::REINFORCEMENT_HP, bought).title(TitleGroup::HP_REINFORCEMENT);
  if (ability == AbilityType::CRITICAL_PROB)
    change.tutorial(TutorialQuestType::REINFORCEMENT_CRITICAL, bought);
  for (auto quest : {AchievementDataId::DAILY_GOLD_ENHANCEMENT, AchievementDataId::REPEAT_GOLD_ENHANCEMENT,
                     AchievementDataId::PERMANENT_GOLD_ENHANCEMENT})
    change.quest(quest, bought);
  change.raise(Player::OnAbilityChanged);
}

void PlayerHero::AdjustMaxHeroAbility() {
  double refund = 0;
  for (auto [ability, name] : members<AbilityType>()) {
    const LevelAbilityData* row = tables().GetLevelAbilityData(knight, ability);
    if (!row || GetAbilityLevel(ability) <= row->MaxLevel) continue;
    for (int32 level = row->MaxLevel; level < GetAbilityLevel(ability); ++level)
      refund += tables().GetLevelAbilityCost(ability, level);
    setAbility(ability, row->MaxLevel);
  }
  if (refund > 0) player().UpdateMoney(refund, 0);
}

bool PlayerHero::CheckHeroAbilityIsNotOpen(CreatureType creature, AbilityType ability) const {
  const LevelAbilityData* row = tables().GetLevelAbilityData(creature, ability);
  if (!row || row->PreConditionType == AbilityType::NONE) return false;
  auto own = store().GetHeroAbility(static_cast<uint8>(creature), static_cast<uint8>(row->PreConditionType));
  return !own || own->AbilityValue < row->PreConditionLevel;
}

double PlayerHero::GetExpScrollValue() const {
  int32 scope = tables().ruleInt("RATING_SCOPE_FOR_MONSTER_PARTY");
  int32 rating = store().RankingProp ? store().RankingProp->Rating : 0;
  int32 battle = rating < scope ? 1 : scope == 0 ? 0 : rating / scope;
  return std::max(player().AbilityOpt().ExpRewardUp, 1.0) *
         static_cast<double>(tables().GetBattleContentsData(battle).Exp) *
         tables().GetRuleServer("PVP_LOSE_REWARD_RATIO");
}
