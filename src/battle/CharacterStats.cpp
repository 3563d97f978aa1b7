// The stats of heroes in a fight: the player's bonuses, and bonuses that only count in some modes.
#include "app/DataGame.h"
#include "battle/Battle.h"
#include "battle/BattleParameterCalculator.h"
#include "battle/Character.h"
#include "battle/HpSlider.h"
#include "net/DataServer.h"
#include "player/Player.h"
#include "player/growth/Bonuses.h"
#include "player/territory/Buildings.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

namespace {

using enum AbilityType;

// The bonuses for a mode: the abilities of guild buffs, cards and jewels that count, and whether the day of
// the week, emblems and the soldiers' mastery count.
struct ModeBonuses {
  BattleContentsType mode;
  AbilityType guildDamage = NONE, cardDamage = NONE;
  AbilityType jewelDamage = NONE, jewelCriticalDamage = NONE, jewelDefense = NONE;
  bool daily = false, emblems = false, mastery = false;
};
// A mode without a row here gets no bonuses, and if a mode had two rows, only the first would be
// found.
constexpr ModeBonuses modeBonuses[] = {
    {.mode = BattleContentsType::LEAGUE,
     .cardDamage = LEAGUE_DAMAGE,
     .jewelDamage = LEAGUE_DAMAGE,
     .jewelCriticalDamage = LEAGUE_CRITICAL_DAMAGE,
     .jewelDefense = LEAGUE_DEFENSE,
     .daily = true,
     .emblems = true,
     .mastery = true},
    {.mode = BattleContentsType::HUNTING, .emblems = true, .mastery = true},
    {.mode = BattleContentsType::DUNGEON,
     .guildDamage = DUNGEON_DAMAGE,
     .cardDamage = DUNGEON_DAMAGE,
     .daily = true,
     .emblems = true},
    {.mode = BattleContentsType::PROMOTION, .cardDamage = PROMOTION_DAMAGE, .daily = true},
    {.mode = BattleContentsType::DUEL,
     .jewelDamage = PVP_DAMAGE,
     .jewelCriticalDamage = PVP_CRITICAL_DAMAGE,
     .jewelDefense = PVP_DEFENSE,
     .emblems = true},
    {.mode = BattleContentsType::RAID,
     .guildDamage = RAID_DAMAGE,
     .cardDamage = RAID_DAMAGE,
     .daily = true,
     .emblems = true},
    {.mode = BattleContentsType::TOWER, .guildDamage = TOWER_DAMAGE, .emblems = true},
    {.mode = BattleContentsType::DEFENSIVE_BATTLE, .guildDamage = DEFENSIVE_BATTLE_DAMAGE},
    {.mode = BattleContentsType::DEVILS_WORLD,
     .guildDamage = DEVILS_WORLD_DAMAGE,
     .cardDamage = DEVILS_WORLD_DAMAGE,
     .daily = true},
};

// Returns the bonuses as fractions: 0.1 is 10%. Those of guild and soldiers are the player's own, even if
// `state` belongs to an opponent.
BattleParameter bonusesIn(BattleContentsType mode, const PropertyStorage& state, const CommonData& tables) {
  BattleParameter more;
  const ModeBonuses* counts = std::ranges::find(modeBonuses, mode, &ModeBonuses::mode);
  if (counts == std::end(modeBonuses)) return more;
  // The two enums are matched by name, so each mode in the table needs a ContentsType of the same
  // name.
  const ContentsType contents = *valueOf<ContentsType>(nameOf(mode));

  // Adds up one source's bonuses for the wanted ability: 5% and 10% make 0.15.
  auto collect = [&](BonusSource source, AbilityType wanted, double& share) {
    if (wanted == NONE) return;
    forEachBonus(state, source, [&](AbilityFormulaType, AbilityType ability, double percent) {
      if (ability == wanted) share += percent * 0.01;
    });
  };
  collect(BonusSource::GuildBuffs, counts->guildDamage, more.Damage);
  collect(BonusSource::RandomCards, counts->cardDamage, more.Damage);
  collect(BonusSource::Jewels, counts->jewelDamage, more.Damage);
  collect(BonusSource::Jewels, counts->jewelCriticalDamage, more.CriticalDamage);
  collect(BonusSource::Jewels, counts->jewelDefense, more.Defense);

  // Drops bonuses for other contents, and those for abilities other than damage and hit points.
  auto add = [&](ContentsType where, AbilityType ability, double percent) {
    if (where == contents && ability == DAMAGE) more.Damage += percent * 0.01;
    if (where == contents && ability == HP) more.Hp += percent * 0.01;
  };
  // The weekday comes from the server's time, not from the device's clock.
  const DailyBuffData* today = tables.GetDailyBuffData(DataServer::Instance->GetServerTime().weekday());
  if (counts->daily && today && std::ranges::count(today->ContentsTypeList, contents) > 0) {
    add(contents, DAMAGE, today->DamageValue);
    add(contents, HP, today->HpValue);
  }
  if (counts->emblems)
    forEachEmblem(state, EmblemClassType::NORMAL, [&](const EmblemInfoData& emblem, double percent) {
      add(emblem.ContentsType, emblem.AbilityType, percent);
    });
  if (!counts->mastery) return more;
  int32 soldierLevels = Player::Instance->GetTerritorySoldierLevelSum();
  // The rows that are reached add up. They must be sorted by LevelSum, because the loop stops at
  // the first one out of reach: with rows for 10, 20 and 30, a sum of 25 counts the first two.
  for (const TerritorySoldierMasteryData& mastery : tables.GetTerritorySoldierMasteryDatas()) {
    if (mastery.LevelSum > soldierLevels) break;
    if (mastery.AbilityInfo.FormulaType == AbilityFormulaType::NONE)
      add(mastery.ContentsType, mastery.AbilityInfo.Type, mastery.AbilityInfo.Value);
  }
  return more;
}

}  // namespace

// Other units have a formula of their own, so calculating an opponent's stats doesn't overwrite
// the hero's.
BattleFormula& Character::battleFormula() {
  return role_.isPlayer ? DataGame::Instance->battleFormula : ownFormula_;
}

// Keeps the fight's tables in memory, because `creature_` points to a row in them.
void Character::takeTables() {
  tables_ = battle().sharedTables();
  creature_ = tables_->GetCreature(creatureId_);
  if (!creature_) throw std::out_of_range("there is no creature " + std::to_string(creatureId_));
}

// Starts from the creature's table row, so takeTables() must have run before. A unit with a hero's
// stats continues in updateBattleParameter(); a dummy gets the stats of a hired soldier or of the
// stage.
void Character::initBattleParam() {
  battleParam_ = playBattleParam_ = creature_->BattleParameter;
  playContentsBattleParam_ = {};
  jewelAbilities_.clear();
  battlePower_ = 0;
  if (!role_.dummy) return updateBattleParameter(true);
  if (role_.isTerritorySoldier)
    strengthenSoldier();
  else
    takeStageStats();
  mapHp_ = battleParam_.Hp;
}

// `battleParam_` holds the full values, `playBattleParam_` the current ones. If no hero of this
// type is equipped, both stay as they are.
void Character::updateBattleParameter(bool refill) {
  // These abilities come from the player's jewels, even for an opponent in a duel.
  jewelAbilities_.clear();
  forEachBonus(Player::Instance->Storage(), BonusSource::Jewels,
               [&](AbilityFormulaType, AbilityType ability, double value) {
                 jewelAbilities_[ability] += value * 0.01;
               });
  auto hero = state().GetEquippedHero(type_);
  if (!hero) return;
  // Saved because the whole struct is replaced below. Without `refill`, 300 of 500 hit points
  // become 300 of 600 when the maximum rises to 600.
  double hp = playBattleParam_.Hp;
  battleFormula().ResetBattleParameter();
  battleParam_ = BattleParameterCalculator::Calculate(*hero, state(), &battleFormula());
  playBattleParam_ = battleParam_;
  if (!refill) playBattleParam_.Hp = hp;
  mapHp_ = battleParam_.Hp;
  // This runs before the mode's bonuses are added, so `battleParam_.Hp` is still the maximum
  // without them.
  battleParameterChanged();
  updatePlayContentsBattleParameter();
}

void Character::updatePlayContentsBattleParameter() {
  battleFormula().ResetPlayBattleContents();
  // Only the bonus for hit points goes into `battleParam_`. The others stay separate and are
  // applied during the fight, as Enemy::Attacked() does with Defense.
  playContentsBattleParam_ = bonusesIn(battle().BattleContentsType(), state(), *tables_);
  // A fighter with full hit points keeps them full when the maximum changes.
  bool unhurt = playBattleParam_.Hp > 0 && std::abs(playBattleParam_.Hp - battleParam_.Hp) < 1;
  // Starts from `mapHp_`, the maximum without the mode's bonus, so that repeated calls don't pile
  // up: 1000 with a bonus of 0.2 gives 1200 each time, not 1440 the second time. A unit with 0 hit
  // points isn't unhurt and stays at 0.
  battleParam_.Hp = mapHp_ * (1 + std::max(playContentsBattleParam_.Hp, 0.));
  if (unhurt) playBattleParam_.Hp = battleParam_.Hp;
}

void Character::strengthenSoldier() {
  // The last two digits of the id select the row: 305 uses row 5. If the row or the hired soldier
  // is missing, the creature's own stats remain.
  const TerritorySoldierData* soldier = tables_->GetTerritorySoldierData(creatureId_ % 100);
  auto hired = state().GetHero(type_, creatureId_);
  if (soldier && hired) playBattleParam_ = strengthOf(*soldier, *creature_, hired->Level);
}

// Gives an opponent in the league the stats of the stage, except the walking speed.
void Character::takeStageStats() {
  double moveSpeed = battleParam_.MoveSpeed;
  // Replaces only the BattleNumbers part of the stats. The walking speed belongs to it, so it is
  // saved before and put back after.
  static_cast<BattleNumbers&>(battleParam_) = battle().BattleContentsData().BattleParam;
  battleParam_.MoveSpeed = moveSpeed;
  playBattleParam_ = battleParam_;
}

// The tables come first, because the skills and stats below are read from them. Since the list of
// skills is emptied, they start ready for use.
void Character::ResetBattleInfo() {
  monsterKillCount_ = 0;
  if (hpSlider_) hpSlider_->HideImmediate();
  takeTables();
  skillList_.clear();  // otherwise initSkill() would keep the cool-downs
  initSkill(0);
  ClearSkillEffect();
  blockTime_ = attackTime_ = 0;
  updateBattleParameter(true);
}

// Returns a fraction, or 0 for an ability that no jewel gives.
double Character::GetJewelAbility(AbilityType type) const {
  auto found = jewelAbilities_.find(type);
  return found == jewelAbilities_.end() ? 0 : found->second;
}

// Returns a percentage, unlike GetJewelAbility(): 15 means 15%. Once a card has given a value,
// later cards are ignored.
double Character::GetSkillDamageCard() const {
  double percent = 0;  // of the first card for skill damage
  forEachBonus(state(), BonusSource::RandomCards, [&](AbilityFormulaType, AbilityType ability, double value) {
    if (ability == AbilityType::SKILL_DAMAGE && percent == 0) percent = value;
  });
  return percent;
}
