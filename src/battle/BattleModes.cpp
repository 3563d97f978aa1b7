#include "battle/BattleModes.h"

#include <array>

#include "battle/Battle.h"
#include "battle/MonsterSpawner.h"
#include "tables/CommonData.h"

namespace {
using Place = MonsterPartySpawnPosType;

template <auto find, auto creature>
int32 bossOf(const CommonData& tables, int32 battleId) {
  auto* row = (tables.*find)(battleId);
  return row ? row->*creature : 0;
}
}  // namespace

// One row for each value of BattleContentsType, in the same order.
struct BattleModeRows {
  inline static const std::array<BattleMode, 13> rows{{
      {},
      // LEAGUE
      {.mapTemplate = &Battle::leagueMap,
       .summon = &MonsterSpawner::SummonLeagueMonster,
       .heroDied = &Battle::Defeat,
       .enemiesGone = &Battle::Victory,
       .timeOver = &Battle::timedOutStanding,
       .won = &Battle::leagueWon,
       .lost = &Battle::leagueLost,
       .opponentHasPet = true},
      // HUNTING
      {.countdown = 0,
       .waitingTime = 0.6f,
       .heroPlace = HeroPartySpawnPosType::TOWER,
       .mapTemplate = &Battle::huntingMap,
       .summon = &MonsterSpawner::SummonCrowd,
       .heroDied = &Battle::Defeat,
       .lost = &Battle::huntLost,
       .openField = true,
       .soldiersHelp = true,
       .heroBar = true,
       .heroScale = 0.55f},
      // DUNGEON
      {.countdown = 20,
       .mapTemplate = &Battle::dungeonMap,
       .summon = &MonsterSpawner::SummonBoss,
       .boss = bossOf<&CommonData::GetDungeonDataByBattleId, &DungeonData::BossId>,
       .heroDied = &Battle::FinishDungeon,
       .enemiesGone = &Battle::Victory,
       .timeOver = &Battle::FinishDungeon,
       .won = &Battle::FinishDungeon,
       .climb = BattleMode::Climb::Stages,
       .powerUpAlias = "TEXT_DUNGEON_BOSS_POWER_UP"},
      // PROMOTION
      {.mapTemplate = &Battle::promotionMap,
       .summon = &MonsterSpawner::SummonPromotionMonster,
       .heroDied = &Battle::Defeat,
       .enemiesGone = &Battle::Victory,
       .timeOver = &Battle::timedOut,
       .won = &Battle::promoted,
       .lost = &Battle::endAndHunt},
      // DUEL
      {.mapTemplate = &Battle::duelMap,
       .summon = &MonsterSpawner::SummonDuelUser,
       .heroDied = &Battle::duelLost,
       .enemiesGone = &Battle::Victory,
       .timeOver = &Battle::duelTimedOut,
       .won = &Battle::duelWon,
       .lost = &Battle::endAndHunt,
       .opponentHasPet = true},
      // RAID
      {.countdown = 45,
       .mapTemplate = &Battle::raidMap,
       .summon = &MonsterSpawner::SummonBoss,
       .boss = bossOf<&CommonData::GetRaidDataByBattleId, &RaidData::BossId>,
       .bossType = CreatureType::RAID_BOSS,
       .enemyPlace = Place::RAID,
       .heroDied = &Battle::FinishRaid,
       .enemiesGone = &Battle::Victory,
       .timeOver = &Battle::FinishRaid,
       .won = &Battle::FinishRaid,
       .climb = BattleMode::Climb::Phases,
       .heroScale = 0.4f,
       .petScale = 0.5f},
      // TOWER
      {.waitingTime = 1.2f,
       .heroPlace = HeroPartySpawnPosType::TOWER,
       .mapTemplate = &Battle::towerMap,
       .summon = &MonsterSpawner::SummonCrowd,
       .heroDied = &Battle::FinishTower,
       .timeOver = &Battle::FinishTower,
       .openField = true,
       .enemiesWander = true,
       .heroScale = 0.55f},
      // DEFENSIVE_BATTLE
      {.mapTemplate = &Battle::defensiveMap,
       .summon = &MonsterSpawner::SummonCrowd,
       .heroDied = &Battle::FinishDefensiveBattle,
       .timeOver = &Battle::FinishDefensiveBattle,
       .heroStands = true},
      // DEVILS_WORLD
      {.mapTemplate = &Battle::devilsMap,
       .summon = &MonsterSpawner::SummonBoss,
       .boss = bossOf<&CommonData::GetDevilAbilitydDataByBattleId, &DevilAbilityData::BossId>,
       .enemyPlace = Place::DEVILS_WORLD,
       .heroDied = &Battle::FinishDevilsWorld,
       .enemiesGone = &Battle::Victory,
       .timeOver = &Battle::FinishDevilsWorld,
       .won = &Battle::FinishDevilsWorld,
       .climb = BattleMode::Climb::Stages,
       .powerUpAlias = "TEXT_DEVILS_WORLD_BOSS_POWER_UP"},
      // RELIC_WAR
      {.mapTemplate = &Battle::relicMap,
       .summon = &MonsterSpawner::SummonBoss,
       .boss = bossOf<&CommonData::GetRelicWarDataByBattleId, &RelicWarData::BossId>,
       .heroDied = &Battle::FinishRelicWar,
       .enemiesGone = &Battle::Victory,
       .timeOver = &Battle::FinishRelicWar,
       .won = &Battle::FinishRelicWar,
       .climb = BattleMode::Climb::Stages,
       .powerUpAlias = "TEXT_RELIC_BOSS_POWER_UP"},
      // DIMENSION_PLUNDER
      {.countdown = 20,
       .mapTemplate = &Battle::plunderMap,
       .summon = &MonsterSpawner::SummonBoss,
       .boss = bossOf<&CommonData::GetDimensionPlunderDataByBattleId, &DimensionPlunderData::BossId>,
       .heroDied = &Battle::Defeat,
       .enemiesGone = &Battle::Victory,
       .timeOver = &Battle::timedOut,
       .won = &Battle::FinishDimensionPlunder,
       .lost = &Battle::endAndHunt},
      // WORLD_BOSS: the client can't kill the boss
      {.countdown = 120,
       .heroPlace = HeroPartySpawnPosType::WORLD_BOSS,
       .mapTemplate = &Battle::worldBossMap,
       .summon = &MonsterSpawner::SummonWorldBoss,
       .boss = bossOf<&CommonData::GetWorldBossDataByBattleId, &WorldBossData::CreatureId>,
       .bossType = CreatureType::RAID_BOSS,
       .enemyPlace = Place::WORLD_BOSS,
       .heroDied = &Battle::worldBossLeft,
       .enemiesGone = &Battle::waitForServerNews,
       .timeOver = &Battle::timedOut,
       .lost = &Battle::worldBossLost,
       .heroBar = true,
       .enemiesFall = false,
       .heroScale = 0.4f,
       .petScale = 0.5f},
  }};
};

const BattleMode& battleMode(BattleContentsType type) { return BattleModeRows::rows[static_cast<int>(type)]; }
