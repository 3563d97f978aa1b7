// The battle modes, with a row for each: what a fight needs, how it ends and what follows.
#pragma once

#include <string>

#include "records/GameEnums.h"

class Battle;
class CommonData;
class MonsterSpawner;

enum class HeroPartySpawnPosType { LEAGUE, TOWER, GUILD_BATTLE, WORLD_BOSS, RESERVED };
enum class MonsterPartySpawnPosType { LEAGUE, RAID, DUNGEON, DEVILS_WORLD, TOWER, WORLD_BOSS };

struct BattleMode {
  using Step = void (Battle::*)();

  // Seconds. `countdown`: how long the fight may last; 0: no limit. `waitingTime`: from the moment when all
  // fighters are in place to the start of the fight; league fights in a row start sooner.
  float countdown = 30, waitingTime = 2;
  HeroPartySpawnPosType heroPlace = HeroPartySpawnPosType::LEAGUE;
  std::string (Battle::*mapTemplate)() const = nullptr;

  // The enemies. The boss that `boss` returns never walks.
  void (MonsterSpawner::*summon)() = nullptr;
  int32 (*boss)(const CommonData& tables, int32 battleId) = nullptr;  // returns the boss's creature; 0: none
  CreatureType bossType = CreatureType::FIELD_BOSS;
  MonsterPartySpawnPosType enemyPlace = MonsterPartySpawnPosType::DUNGEON;

  // The functions that are called when the hero dies, when all enemies are dead, and when the time is over.
  // If `enemiesGone` is null, the fight goes on without enemies, and new ones come.
  Step heroDied = nullptr, enemiesGone = nullptr, timeOver = nullptr;
  // Functions that Battle::Victory() and Battle::Defeat() call at their end: what follows in this mode.
  Step won = nullptr, lost = nullptr;

  // On an open field, units can also move up and down, damage numbers are closer together, and there are no
  // pets.
  bool openField = false;
  bool heroStands = false;    // the hero doesn't walk
  bool soldiersHelp = false;  // the soldiers that the player has sent out fight, too
  bool heroBar = false;       // the hero's hit points are shown above him
  bool opponentHasPet = false;
  bool enemiesWander = false;  // they walk around, and not to the hero
  bool enemiesFall = true;     // false: only the server knows when the boss is dead
  // How a boss continues after its defeat: not at all, as the boss of the next stage, or in its next phase.
  enum class Climb { None, Stages, Phases } climb = Climb::None;
  float heroScale = 0.85f, petScale = 1;
  const char* powerUpAlias = nullptr;  // shown when a boss comes back stronger
};

const BattleMode& battleMode(BattleContentsType type);
