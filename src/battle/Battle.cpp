#include "battle/Battle.h"

#include "app/DataGame.h"
#include "battle/MonsterSpawner.h"
#include "battle/Soldier.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/Player.h"
#include "player/account/Deposits.h"
#include "player/challenge/WorldBossContext.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

Random& Battle::chance() const { return Player::Instance->chance; }
bool Battle::RankerChallenge() const { return Player::Instance->Fight.rankerChallenge; }
void Battle::SetRankerChallenge(bool on) { Player::Instance->Fight.rankerChallenge = on; }

void Battle::shown() {
  if (!hero_) setUp();
}

void Battle::setUp() {
  field_ = node().child("Field");
  mapParent_ = field_->child("Map");
  earth_ = field_->child("Earth");
  effects_ = field_->child("Effects");
  earth_->drawsByDepth = true;
  spawner_ = node().below<MonsterSpawner>();
  for (auto& unit : units_) unit.reserve(32);
  takeTables();

  listenToReplies();
  listenToPetsAndSoldiers();
  listen(Player::OnRewardEarned, &Battle::AddDropInfo);
  listen(Player::OnRewardDropped, &Battle::ItemDropEffect);

  Player& player = *Player::Instance;
  hero_ = &earth_->child("Hero")->add<Soldier>();
  hero_->SetTag(BattleTag::Character);
  hero_->SetStorage(&player.Storage());
  hero_->Init(CreatureType::KNIGHT, player.Storage().GetEquippedHero(CreatureType::KNIGHT)->DataId,
              {.isPlayer = true});
  hero_->RegisterEvent();
  AddBattleUnit(BattleTag::Character, *hero_);

  makeAIUser();
  StartBattle(true);
  player.CheckCharacterTitleAchievement(AchievementDataId::NONE, 0);
}

// Starting another fight

void Battle::request(::BattleContentsType type) {
  reserved_ = type;
  inBattle_ = false;
  stopRoutines();
}

void Battle::ChallengeBoss(::BattleContentsType type, int32 battleId) {
  if (type == reserved_ || type == type_) return;
  request(type);
  battleId_ = battleId;
  ResetContinuousBattle(false);
  StartBattle(false);
}

void Battle::GoHunting() {
  if (reserved_ == BattleContentsType::HUNTING) return;
  // A challenge that hasn't begun yet gives its entry back. If the player leaves a running challenge, its
  // entry stays paid.
  const bool calledOff = reserved_ != BattleContentsType::NONE && reserved_ != BattleContentsType::LEAGUE;
  if (calledOff)
    Deposits::Instance->entryBack()();
  else if (!worldBoss().IsEntering())  // the server may still refuse that entry
    Deposits::Instance->keepEntryPaid();
  if (reserved_ == BattleContentsType::WORLD_BOSS) worldBoss().Leave(worldBoss().Session().BossId);
  request(BattleContentsType::HUNTING);
  ResetContinuousBattle(false);
  StartBattle(false);
}

void Battle::GoLeagueBattle() {
  if (type_ == BattleContentsType::LEAGUE && battleSetupComplete_) {
    LeagueTimeout = false;
    inBattle_ = true;
  } else if (reserved_ == BattleContentsType::NONE) {
    request(BattleContentsType::LEAGUE);
    StartBattle(false);
  }
}

// The fight

void Battle::frame() {
  if (!inBattle_) return;
  if (hero_->IsDied()) return endFight(mode().heroDied);
  // In modes where new enemies keep coming, `enemiesGone` is null.
  if (mode().enemiesGone && GetAliveBattleUnitCount(BattleTag::Monster) < 1)
    return endFight(mode().enemiesGone);
  if (mode().countdown <= 0) return;
  PassedTime = std::max(PassedTime - delta(), 0.f);
  if (PassedTime > 0) return;
  OnBattleTimeout();
  endFight(mode().timeOver);
}

void Battle::endFight(BattleMode::Step ending) {
  inBattle_ = false;
  hero_->HideUserInfo();
  if (auto* opponent = dynamic_cast<Character*>(GetEnemyBattleUnit())) opponent->HideUserInfo();
  (this->*ending)();
}

void Battle::fixedStep() {
  if (inBattle_ && mode().openField) spreadCrowd();
}

void Battle::lateFrame() {
  if (!inBattle_) return;
  if (mode().openField) spreadSoldiers();
  sortUnits();
  if (type_ == BattleContentsType::HUNTING && !hero_->IsDied()) followHero();
  placeNumberRoom();
}

void Battle::UpdateBattlePower() {
  TotalBattlePower = std::max(hero_ ? hero_->BattlePower() : 0, 1.);
  Player& player = *Player::Instance;
  player.Storage().UpdateBattlePower(TotalBattlePower);
  for (auto frame :
       {AchievementDataId::COSTUME_FRAME_BATTLE_POWER_30B, AchievementDataId::COSTUME_FRAME_BATTLE_POWER_70B,
        AchievementDataId::COSTUME_FRAME_BATTLE_POWER_150B})
    player.checkCostumeFrameAchievement(frame);
}

// The sides

void Battle::AddBattleUnit(BattleTag tag, BattleUnit& unit) { units_[std::size_t(tag)].push_back(&unit); }

void Battle::RemoveBattleUnit(BattleTag tag, const BattleUnit& unit) {
  std::vector<BattleUnit*>& units = units_[std::size_t(tag)];
  auto found = std::ranges::find(units, &unit);
  if (found == units.end()) return;
  enemyPos_ = unit.getCenterPos();
  units.erase(found);
}

BattleUnit* Battle::GetBattleUnit(BattleTag tag, int index) const {
  return index < GetBattleUnitCount(tag) ? units(tag)[static_cast<std::size_t>(index)] : nullptr;
}
int Battle::GetAliveBattleUnitCount(BattleTag tag) const {
  return static_cast<int>(std::ranges::count_if(units(tag), [](auto* unit) { return !unit->IsDied(); }));
}
BattleUnit* Battle::GetBattleUnitByInstanceId(BattleTag tag, int64 instanceId) const {
  auto found = std::ranges::find(units(tag), instanceId, &BattleUnit::InstanceId);
  return found == units(tag).end() ? nullptr : *found;
}
BattleUnit* Battle::GetHeroBattleUnit(CreatureType type) const {
  BattleUnit* first = GetBattleUnit(BattleTag::Character, 0);
  return first && first->Type() == type ? first : nullptr;
}

COMPONENT(Battle)
