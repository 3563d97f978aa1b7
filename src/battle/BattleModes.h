// The battle modes, a row each: what a fight takes, how it ends and what follows. Nobody else asks which mode
// it is to know such things.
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

  // Seconds. Without a countdown the fight goes on until somebody falls.
  float countdown = 30, waitingTime = 2;
  HeroPartySpawnPosType heroPlace = HeroPartySpawnPosType::LEAGUE;
  std::string (Battle::*mapTemplate)() const = nullptr;

  // Who comes. A single boss stands still at his place.
  void (MonsterSpawner::*summon)() = nullptr;
  int32 (*boss)(const CommonData& tables, int32 battleId) = nullptr;  // his creature; 0: none
  CreatureType bossType = CreatureType::FIELD_BOSS;
  MonsterPartySpawnPosType enemyPlace = MonsterPartySpawnPosType::DUNGEON;

  // How it ends. Null: it goes on.
  Step heroDied = nullptr, enemiesGone = nullptr, timeOver = nullptr;
  // What a victory and a defeat bring, after what all of them have in common. Either goes back to hunting by
  // itself, or the screen that shows the result does.
  Step won = nullptr, lost = nullptr;

  bool openField = false;     // everybody walks up and down, too; numbers fly over their units; no pets
  bool heroStands = false;    // he doesn't walk
  bool soldiersHelp = false;  // those that the player has sent out
  bool heroBar = false;       // his hit points are shown over him
  bool opponentHasPet = false;
  bool enemiesWander = false;  // rather than walk to the hero
  bool enemiesFall = true;     // false: only the server knows when the boss is dead
  enum class Climb { None, Stages, Phases } climb = Climb::None;  // how a defeated boss comes back
  float heroScale = 0.85f, petScale = 1;
  const char* powerUpAlias = nullptr;  // the news that a boss comes back stronger
};

const BattleMode& battleMode(BattleContentsType type);
