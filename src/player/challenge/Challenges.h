// What the challenges cost, and what they can be swept for. A mode's `id` is its dungeon, devil or raid; the
// others have one quota for all their fights.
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
// The use, a dungeon's tickets, the audit line and the guide's quest. False when something is missing: then
// the player is told, and nothing is taken.
bool takeEntry(BattleContentsType mode, int32 id = 1);
// The same for a fight, which begins now.
bool enterFight(BattleContentsType mode, int32 id);

// Dungeons. Only those of events take tickets.
Price ticketsFor(const DungeonData& dungeon, int32 runs = 1);
bool hasTicketsFor(const DungeonData& dungeon, int32 runs);  // if not, the player is told
int32 bestDungeonStage(int32 dungeonId);                     // 0 before the first one is cleared
// Of so many runs to the best stage.
std::array<RewardData, 2> dungeonRewards(int32 dungeonId, int32 runs = 1);

// What the player's bonuses make of a plain reward, for offers and payment alike. For damage, raids and
// devils pay; for kills, the tower and the walls. What a single kill is worth may have a fraction.
std::array<RewardData, 2> damageRewards(BattleContentsType mode, const std::vector<RewardData>& plain);
RewardData killReward(BattleContentsType mode, RewardData plain);
RewardData rewardPerKill(BattleContentsType mode, RewardData plain);

// An entry without a fight, for what an earlier one there has reached, if that pays anything. `id` is the
// devil, the raid or the floor of the tower.
bool canSweep(BattleContentsType mode, int32 id);
void sweepDevil(int32 devil);
void sweepRaid(int32 raidId);
void sweepTower(int32 floor);

int32 bestKills(int32 floor);
bool isFloorOpen(const DimensionTowerData& floor);

// The least and the most that one plunder yields.
std::pair<int32, int32> plunderRange(const DimensionPlunderData& dimension, int32 level);
LevelStep developStep(const DimensionPlunderData& dimension, int32 level);
