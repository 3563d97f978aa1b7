// What heroes can do in a fight: what their players have grown, and what counts in the mode of the fight
// only.
#include "battle/Battle.h"
#include "battle/BattleParameterCalculator.h"
#include "battle/Character.h"
#include "net/DataServer.h"
#include "player/Bonuses.h"
#include "player/Player.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

namespace {

// The abilities that help in a mode.
struct ModeAbilities {
  BattleContentsType mode;
  AbilityType damage, criticalDamage = AbilityType::NONE, defense = AbilityType::NONE;
  bool daily = false;  // days of the week can help, too
};
constexpr ModeAbilities modeAbilities[] = {
    {BattleContentsType::LEAGUE, AbilityType::LEAGUE_DAMAGE, AbilityType::LEAGUE_CRITICAL_DAMAGE,
     AbilityType::LEAGUE_DEFENSE, true},
    {BattleContentsType::DUEL, AbilityType::PVP_DAMAGE, AbilityType::PVP_CRITICAL_DAMAGE,
     AbilityType::PVP_DEFENSE},
    {.mode = BattleContentsType::DUNGEON, .damage = AbilityType::DUNGEON_DAMAGE, .daily = true},
    {.mode = BattleContentsType::PROMOTION, .damage = AbilityType::PROMOTION_DAMAGE, .daily = true},
    {.mode = BattleContentsType::RAID, .damage = AbilityType::RAID_DAMAGE, .daily = true},
    {.mode = BattleContentsType::DEVILS_WORLD, .damage = AbilityType::DEVILS_WORLD_DAMAGE, .daily = true},
    {.mode = BattleContentsType::TOWER, .damage = AbilityType::TOWER_DAMAGE},
    {.mode = BattleContentsType::DEFENSIVE_BATTLE, .damage = AbilityType::DEFENSIVE_BATTLE_DAMAGE},
};

}  // namespace

// The rows that he keeps are of the tables that the fight goes by.
void Character::takeTables() {
  tables_ = battle().sharedTables();
  creature_ = tables_->GetCreature(creatureId_);
  if (!creature_) throw std::out_of_range("there is no creature " + std::to_string(creatureId_));
}

void Character::initBattleParam() {
  battleParam_ = playBattleParam_ = creature_->BattleParameter;
  playContentsBattleParam_ = {};
  jewelAbilities_.clear();
  battlePower_ = 0;
  if (!role_.dummy) {
    updateBattleParameter(true);
    return updatePlayContentsBattleParameter();
  }
  if (role_.isTerritorySoldier)
    strengthenSoldier();
  else
    takeStageStats();
  mapHp_ = battleParam_.Hp;
}

void Character::updateBattleParameter(bool refill) {
  jewelAbilities_.clear();
  forEachBonus(Player::Instance->Storage(), BonusSource::Jewels,
               [&](AbilityFormulaType, AbilityType ability, double value) {
                 jewelAbilities_[ability] += value * 0.01;
               });
  auto hero = state().GetEquippedHero(type_);
  if (!hero) return;
  double hp = playBattleParam_.Hp;
  battleParam_ = BattleParameterCalculator::Calculate(*hero, state());
  playBattleParam_ = battleParam_;
  if (!refill) playBattleParam_.Hp = hp;
  mapHp_ = battleParam_.Hp;
  battleParameterChanged();
}

void Character::updatePlayContentsBattleParameter() {
  playContentsBattleParam_ = {};
  BattleParameter& more = playContentsBattleParam_;
  const BattleContentsType mode = battle().BattleContentsType();
  const auto contents = valueOf<ContentsType>(nameOf(mode));
  auto own = std::ranges::find(modeAbilities, mode, &ModeAbilities::mode);
  if (own != std::end(modeAbilities)) {
    auto add = [&](AbilityFormulaType, AbilityType ability, double value) {
      if (ability == AbilityType::NONE) return;
      if (ability == own->damage) more.Damage += value * 0.01;
      if (ability == own->criticalDamage) more.CriticalDamage += value * 0.01;
      if (ability == own->defense) more.Defense += value * 0.01;
    };
    for (BonusSource source : {BonusSource::GuildBuffs, BonusSource::RandomCards, BonusSource::Jewels})
      forEachBonus(state(), source, add);
    const DailyBuffData* today = tables_->GetDailyBuffData(DataServer::Instance->GetServerTime().weekday());
    if (own->daily && today &&
        std::ranges::find(today->ContentsTypeList, *contents) != today->ContentsTypeList.end()) {
      more.Damage += today->DamageValue * 0.01;
      more.Hp += today->HpValue * 0.01;
    }
  }
  auto addTo = [&](ContentsType where, AbilityType ability, double value) {
    if (where != contents) return;
    if (ability == AbilityType::DAMAGE) more.Damage += value * 0.01;
    if (ability == AbilityType::HP) more.Hp += value * 0.01;
  };
  forEachEmblem(state(), EmblemClassType::NORMAL, [&](const EmblemInfoData& emblem, double value) {
    addTo(emblem.ContentsType, emblem.AbilityType, value);
  });
  int32 soldierLevels = Player::Instance->GetTerritorySoldierLevelSum();
  for (const TerritorySoldierMasteryData& mastery : tables_->GetTerritorySoldierMasteryDatas()) {
    if (mastery.LevelSum > soldierLevels) break;
    if (mastery.AbilityInfo.FormulaType == AbilityFormulaType::NONE)
      addTo(mastery.ContentsType, mastery.AbilityInfo.Type, mastery.AbilityInfo.Value);
  }

  // Who is unhurt stays so.
  bool unhurt = playBattleParam_.Hp > 0 && std::abs(playBattleParam_.Hp - battleParam_.Hp) < 1;
  battleParam_.Hp = mapHp_ * (1 + std::max(more.Hp, 0.));
  if (unhurt) playBattleParam_.Hp = battleParam_.Hp;
}

void Character::strengthenSoldier() {
  const TerritorySoldierData* soldier = tables_->GetTerritorySoldierData(creatureId_ % 100);
  auto hired = state().GetHero(type_, creatureId_);
  if (!soldier || !hired) return;
  // Each of his levels counts twice.
  double factor = std::pow(1 + soldier->LevelUpAbilityRatio * hired->Level, 2);
  playBattleParam_.Damage *= factor;
  playBattleParam_.CriticalDamage *= factor;
  playBattleParam_.Penetration += 2 * 0.01 * soldier->LevelUpPenetration * hired->Level;
}

// Opponents in the league are as strong as the stage says.
void Character::takeStageStats() {
  double moveSpeed = battleParam_.MoveSpeed;
  static_cast<BattleNumbers&>(battleParam_) = battle().BattleContentsData().BattleParam;
  battleParam_.MoveSpeed = moveSpeed;
  playBattleParam_ = battleParam_;
}

void Character::ResetBattleInfo() {
  monsterKillCount_ = 0;
  if (tables_ != battle().sharedTables()) {
    takeTables();
    initSkill(0);
  }
  ClearSkillEffect();
  blockTime_ = attackTime_ = 0;
  for (SkillGroup& group : skillList_)
    for (SkillInfo& skill : group.skills) {
      skill.restart();
      skill.passedTime = skill.skillData->Cooltime;
    }
  updateBattleParameter(true);
  updatePlayContentsBattleParameter();
}

double Character::GetJewelAbility(AbilityType type) const {
  auto found = jewelAbilities_.find(type);
  return found == jewelAbilities_.end() ? 0 : found->second;
}

double Character::GetSkillDamageCard() const {
  double percent = 0;  // of the first one
  forEachBonus(state(), BonusSource::RandomCards, [&](AbilityFormulaType, AbilityType ability, double value) {
    if (ability == AbilityType::SKILL_DAMAGE && percent == 0) percent = value;
  });
  return percent;
}
