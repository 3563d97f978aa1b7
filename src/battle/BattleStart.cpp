// Clears the field of the previous fight, and builds the next one.
#include "app/Application.h"
#include "app/DataGame.h"
#include "battle/Battle.h"
#include "battle/MonsterSpawner.h"
#include "battle/Soldier.h"
#include "engine/Engine.h"
#include "player/Player.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

void Battle::StartBattle(bool firstBattle) {
  startRoutine_.stop();
  startRoutine_ = start(runBattleStart(firstBattle));
}
void Battle::EndBattle() {
  endRoutine_.stop();
  endRoutine_ = start(runBattleEnd());
}

Routine Battle::runBattleStart(bool firstBattle) {
  battleSetupComplete_ = false;
  if (!firstBattle) {
    if (!continuous_) OnBattleCleanUp();
    OnBattleResetEffect();
    co_await seconds(0.7);
    cleanupPreviousBattle();
    co_await seconds(0.2);
    look({});
  }
  if (!initBattle()) co_return;
  if (type_ == BattleContentsType::HUNTING && !isDeadInHunt_) Player::Instance->ResetPlayInfo();
  isDeadInHunt_ = false;
  OnBattleChanged(type_);
  co_await showMap();

  co_await spawner_->fillPools();
  spawner_->SummonMonster();
  hero_->InitialDirectionSetting();
  hero_->ChangeState(CreatureState::IDLE, true);
  if (!validateEnemySpawn()) {
    if (type_ == BattleContentsType::DUEL)
      duelCalledOff();
    else
      logError("fight {} has no enemies", StageNo);
    if (type_ != BattleContentsType::HUNTING) returnToHunting(1);
    co_return;
  }
  updatePet();
  if (soldiersHelp()) initTerritorySoldiers();
  OnBattleReady();

  sortUnits();
  co_await seconds(continuous_ && type_ == BattleContentsType::LEAGUE ? 0.65 : mode().waitingTime);
  LeagueTimeout = false;
  inBattle_ = true;
  OnBattleStarted();
  battleSetupComplete_ = true;
}

Routine Battle::runBattleEnd() {
  if (continuous_ && type_ == BattleContentsType::LEAGUE) {
    co_await seconds(0.3);
    GoLeagueBattle();
    co_return;
  }
  co_await seconds(1.9);
  OnBattleResetEffect();
  OnShowBattleMode();
}

Routine Battle::goHuntingWithDelay(float delay) {
  co_await seconds(delay);
  GoHunting();
}

bool Battle::initBattle() {
  takeTables();
  PrevBattleContentsType = std::exchange(type_, reserved_);
  kills_ = 0;
  PassedTime = mode().countdown;
  StageNo = chooseStage();
  if (type_ == BattleContentsType::LEAGUE) {
    league_ = tables_->GetLeague(StageNo);
    if (!league_) return false;
    updateAIUserInfo();
  }
  hero_->TotalAttackDamage = hero_->TotalDamageReceived = 0;
  contents_ = &tables_->GetBattleContentsData(StageNo);
  if (contents_->Id == 0) {
    logError("there is no fight {}", StageNo);
    Application::Quit();
    return false;
  }
  Player::Instance->Fight.mode = type_;
  Player::Instance->Fight.stageNo = StageNo;

  const Node* place =
      GetHeroPartySpawnPos(isGuildBattle() ? HeroPartySpawnPosType::GUILD_BATTLE : mode().heroPlace);
  if (!place) return false;
  hero_->ResetPos(place->position);
  hero_->Immovable = mode().heroStands;
  hero_->ResetBattleInfo();
  hero_->RefreshScaleAndBox();
  reserved_ = BattleContentsType::NONE;
  return true;
}

void Battle::takeTables() {
  const auto& newest = DataGame::Instance->CommonData();
  if (tables_ == newest) return;
  tables_ = newest;
  contents_ = &tables_->GetBattleContentsData(0);
  league_ = nullptr;
  rules_ = {.eventExp = tables_->ruleInt("EVENT_MONSTER_EXP_UP"),
            .eventShop = tables_->ruleInt("ENABLE_EVENT_ITEM_SHOP") >= 1,
            .eventItemProb = tables_->ruleInt("EVENT_ITEM_DROP_PROB"),
            .petItemProb = tables_->ruleInt("PET_ITEM_DROP_PROB")};
  for (std::size_t step = 0; step < rules_.upperCriticalDamage.size(); ++step)
    rules_.upperCriticalDamage[step] = tables_->GetUpperCriticalDamageMultiple(
        static_cast<AbilityType>(static_cast<int>(AbilityType::CRITICAL_DAMAGE_2) + static_cast<int>(step)));
  if (auto shop = tables_->GetShopDatas(ShopType::SHOP_EVENT_ITEM); !shop.empty())
    rules_.eventItemId = shop[0].PriceDataId;
  if (const GroceryData* item = tables_->GetGroceryData("ITEM_WILD_ESSENCE")) rules_.petItemId = item->Id;
}

int32 Battle::chooseStage() const {
  switch (type_) {
    case BattleContentsType::LEAGUE:
      return chooseLeagueStage();
    case BattleContentsType::DUEL:
      return tables_->GetFirstIdForBattleContents(::ContentsType::DUEL);
    case BattleContentsType::HUNTING:
      if (int32 stage = Player::Instance->GetHuntingStageNo()) return stage;
      return std::max(StageNo, 1);
    default:
      return battleId_;
  }
}

bool Battle::isGuildBattle() const {
  return type_ == BattleContentsType::DUEL &&
         (duelType_ == ::ContentsType::GUILD_ASSAULT || duelType_ == ::ContentsType::GUILD_REVENGE);
}

bool Battle::validateEnemySpawn() const {
  const BattleUnit* first = GetEnemyBattleUnit();
  if (type_ == BattleContentsType::LEAGUE && first && first->State() != CreatureState::IDLE) return false;
  return GetAliveBattleUnitCount(BattleTag::Monster) > 0;
}

void Battle::cleanupPreviousBattle() {
  // Removes all enemies, also dead ones whose fall is still playing.
  for (const std::vector<BattleUnit*> enemies = units(BattleTag::Monster); BattleUnit * enemy : enemies) {
    if (enemy->IsDied())
      enemy->ReturnToObjectPool();
    else
      enemy->ForceKill();
    RemoveBattleUnit(BattleTag::Monster, *enemy);
  }
  returnAllTerritorySoldier();
  spawner_->CleanupWorldBossParticipants();
  if (reserved_ == BattleContentsType::LEAGUE && type_ == BattleContentsType::LEAGUE)
    spawner_->ShiftLeagueLineup();
  else
    spawner_->CleanupLeagueLineup();
  hero_->ChangeState(CreatureState::IDLE, true);
  if (reserved_ != BattleContentsType::LEAGUE) removePets();
}
