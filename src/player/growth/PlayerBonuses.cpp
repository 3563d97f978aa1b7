#include "player/growth/PlayerBonuses.h"

#include <algorithm>
#include <initializer_list>

#include "player/PlayerAccess.h"
#include "player/growth/Bonuses.h"
#include "player/growth/Shares.h"
#include "player/social/Guild.h"
#include "tables/CommonData.h"

using enum AbilityFormulaType;

namespace {

enum class Together {
  Add,
  LastCounts,
  // Only for league packages. The first value of all is a factor in percent: 150 means +50%. The other values
  // are increases: 50 means +50%.
  FactorFirst,
};

struct Part {
  BonusSource source;
  AbilityFormulaType formula = NONE;  // NONE: bonuses with any formula
  Together together = Together::Add;
  double percent = 0.01;
};

// Each row is a factor: 1 plus the sum of its parts. The multipliers for gold and for experience are the
// product of all factors.
const std::initializer_list<Part> factors[] = {
    {{BonusSource::PetRewards, SUM},
     {BonusSource::HeroPassives},
     {BonusSource::Artifacts},
     {BonusSource::Tattoos},
     {BonusSource::AssistOptions},
     {BonusSource::Baguas},
     {BonusSource::RingCollections},
     {BonusSource::Territory, SUM},
     {BonusSource::Mastery},
     {BonusSource::SoldierMastery, MULTIPLY}},
    {{BonusSource::AdBuffs, NONE, Together::Add, 0.01F},
     {BonusSource::GuildBuffs, NONE, Together::LastCounts},
     {BonusSource::PetRewards, AMPLIFIER},
     {BonusSource::AdvancedAssistOptions},
     {BonusSource::AdvancedMedals},
     {BonusSource::Costumes, AMPLIFIER},
     {BonusSource::CostumeFrames, AMPLIFIER},
     {BonusSource::OwnedAccessories, AMPLIFIER},
     {BonusSource::Titles, AMPLIFIER},
     {BonusSource::AdvancedTattoos},
     {BonusSource::Territory, AMPLIFIER},
     {BonusSource::SoldierMastery, AMPLIFIER}},
    {{BonusSource::LeaguePackages, NONE, Together::FactorFirst},
     {BonusSource::PremiumBuffs, NONE, Together::LastCounts},
     {BonusSource::RandomCards},
     {BonusSource::AdvancedEmblems},
     {BonusSource::CostumeFrames, AMPLIFIER_2},
     {BonusSource::SoldierMastery, AMPLIFIER_2},
     {BonusSource::Liandans},
     {BonusSource::PetRewards, AMPLIFIER_2}},
    {{BonusSource::SoldierMastery, AMPLIFIER_3}, {BonusSource::AdvancedBaguas, AMPLIFIER_3}},
};

double sumOf(const Part& part, AbilityType wanted) {
  double sum = 0, asInTables = 0;
  forEachBonus(store(), part.source, [&](AbilityFormulaType formula, AbilityType ability, double value) {
    if (ability != wanted || (part.formula != NONE && formula != part.formula)) return;
    if (part.together == Together::LastCounts) sum = asInTables = 0;
    asInTables += value;
    value *= part.percent;
    if (part.together == Together::FactorFirst && sum == 0) value -= 1;
    sum += value;
  });
  noteShare(DataGame::Instance->battleFormula, part.source, part.formula, wanted, asInTables);
  return sum;
}

double factorOf(std::initializer_list<Part> parts, AbilityType ability) {
  double factor = 1;
  for (const Part& part : parts) factor += sumOf(part, ability);
  return factor;
}

double productOf(AbilityType ability) {
  double product = 1;
  for (auto parts : factors) product *= factorOf(parts, ability);
  return product;
}

}  // namespace

const AbilityOption& PlayerBonuses::AbilityOpt() {
  if (!stale_) return option_;
  stale_ = false;
  DataGame::Instance->battleFormula.ResetAbilityOption();
  const double territory = sumOf({BonusSource::Territory, SUM}, AbilityType::FIELD_REWARD_UP);
  const double buffs = sumOf({BonusSource::PrivateBuffs}, AbilityType::FIELD_REWARD_UP);
  auto drops = [&](AbilityType ability) {
    return factorOf({{BonusSource::PetRewards, SUM}}, ability) + territory + buffs +
           sumOf({BonusSource::SoldierMastery, MULTIPLY}, ability);
  };
  auto challenge = [this](AbilityType ability) {
    return factorOf({{BonusSource::PetRewards, SUM}}, ability) + GetRelicBuff(ability);
  };
  option_.GoldRewardUp = productOf(AbilityType::GOLD);
  option_.ExpRewardUp = productOf(AbilityType::EXP);
  option_.ItemRewardUp = drops(AbilityType::ITEM_DROP_ACQUISITION);
  option_.EquipmentRewardUp = drops(AbilityType::EQUIPMENT_DROP_ACQUISITION);
  option_.RaidChallengeRewardUp = challenge(AbilityType::RAID_CHALLENGE_REWARD_UP);
  option_.TowerRewardUp = challenge(AbilityType::TOWER_REWARD_UP);
  option_.DefensiveBattleRewardUp =
      factorOf({{BonusSource::PetRewards, SUM}}, AbilityType::DEFENSIVE_BATTLE_REWARD_UP);
  option_.DevilsRewardUp = 1 + GetRelicBuff(AbilityType::DEVILS_REWARD_UP);
  option_.DungeonRewardUp = GetRelicBuff(AbilityType::DUNGEON_REWARD_UP);
  return option_;
}

double PlayerBonuses::GetRelicBuff(AbilityType type) const {
  if (account().GuildNo < 1) return 0;
  double sum = 0;
  for (const auto& rank : Guild::Instance->RelicBuffRankList) {
    const RelicWarData* relic = tables().GetRelicWarData(rank->RegionId);
    if (!relic || rank->Rank < 1 || relic->BuffTypeList.empty() || relic->BuffTypeList[0] != type) continue;
    if (const RelicBuffData* buff = tables().GetRelicBuff(relic->Grade, rank->Rank)) sum += buff->BuffValue;
  }
  return sum * 0.01;
}

int32 PlayerBonuses::GetTerritorySoldierLevelSum() const {
  int32 sum = 0;
  for (const TerritorySoldierData& row : tables().GetTerritorySoldierDatas())
    if (auto soldier = store().GetHero(CreatureType::SOLDIER, row.CreatureId)) sum += soldier->Level;
  return sum;
}
