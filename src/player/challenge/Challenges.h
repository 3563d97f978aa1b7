// Entries to challenges, and sweeps, which give a challenge's reward without a fight. `id` is the dungeon,
// devil or raid. Other modes have one quota for all their fights.
//
//   leftQuota->setText(entriesOf(BattleContentsType::RAID, raidId).text());
//   if (enterFight(BattleContentsType::RAID, raidId)) Battle::Instance->ChallengeBoss(...);
#pragma once

#include <array>
#include <utility>
#include <vector>

#include "player/account/Quota.h"
#include "player/growth/LevelStep.h"
#include "records/RewardData.h"

struct DimensionPlunderData;
struct DimensionTowerData;
struct DungeonData;

Quota entriesOf(BattleContentsType mode, int32 id = 1);
constexpr Quota duelEntries{ContentQuotaType::DUEL_FREE_ENTRANCE};
constexpr Quota worldBossEntries{ContentQuotaType::WORLD_BOSS_CHALLENGE, 0};
constexpr Quota worldBossAdverts{ContentQuotaType::WORLD_BOSS_ADS, 0};
// Takes one use of the quota and a dungeon's tickets, writes the audit line and counts the guide's quest. If
// something is missing, shows a toast, takes nothing and returns false.
bool takeEntry(BattleContentsType mode, int32 id = 1);
// Takes an entry as takeEntry() does, for a fight that begins now. The entry is given back if the game ends
// before the fight is over.
bool enterFight(BattleContentsType mode, int32 id);

// Dungeons. Only event dungeons need tickets.
Price ticketsFor(const DungeonData& dungeon, int32 runs = 1);
bool hasTicketsOrToast(const DungeonData& dungeon, int32 runs);  // if not, shows a toast
int32 bestDungeonStage(int32 dungeonId);                         // 0 if no stage has been cleared
// Returns the rewards for `runs` entries. Each entry pays for the player's best stage.
std::array<RewardData, 2> dungeonRewards(int32 dungeonId, int32 runs = 1);

// These apply the player's bonuses to a reward from the tables, and round it down. Screens and rules both use
// them. Raids and devils pay for damage, the tower and sieges for kills. A fight is paid for all its kills
// together, so it never pays less than the screen promises for each of them.
std::array<RewardData, 2> damageRewards(BattleContentsType mode, const std::vector<RewardData>& plain);
RewardData killReward(BattleContentsType mode, RewardData plain);

// A sweep takes an entry and pays without a fight: in raids for the last result, otherwise for the best one.
// It is only possible if that result pays something. `id` is the devil, the raid or the floor of the tower.
bool canSweep(BattleContentsType mode, int32 id);
void sweepDevil(int32 devil);
void sweepRaid(int32 raidId);
void sweepTower(int32 floor);

int32 bestKills(int32 floor);
bool isFloorOpen(const DimensionTowerData& floor);

// Returns the smallest and the largest amount of one plunder.
std::pair<int32, int32> plunderRange(const DimensionPlunderData& dimension, int32 level);
LevelStep developStep(const DimensionPlunderData& dimension, int32 level);
