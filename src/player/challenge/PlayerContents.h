// The rewards of hunting and challenges. Some are given at once. Others are first shown in the result window,
// and given when the player closes it.
#pragma once

#include <functional>
#include <vector>

#include "records/GameEnums.h"
#include "records/RewardData.h"

struct BattleContentsData;

class PlayerContents {
 public:
  // Hunting. `unit` is the monster that drops the reward.
  void KillMonster();
  void GiveHuntingRandomReward(const BattleContentsData& contents, int64 unit);
  // Gives the random drops for a monster or a league fight. `gained` is called for each gain of diamonds.
  std::vector<RewardData> GiveDrops(int32 randomBox, int64 unit,
                                    const std::function<void(int64 diamonds)>& gained);

  // Duels and assaults
  void GetDuelWinningReward(int64 diamond, int32 rank);
  void GetDuelDefeatReward(int64 diamond);
  void GetDuelRankingReward(const RewardData& reward);
  void GetGuildAssaultReward(int64 diamond, ContentsType type);

  // Dungeons. `units` is the number of entries. Each entry gives the reward for the player's best stage.
  void GetDungeonReward(int32 dungeonId, int32 units, bool isSweep);
  void SweepDungeon(int32 dungeonId, int32 count);
  bool ConsumeDungeonTicket(int32 dungeonId, int32 count);
  void UpdateDungeonClear(int32 dungeonId, int32 stage);

  // Raids, the tower and sieges
  void GetRaidReward(int32 raidId, int64 diamond, int32 grocery, double damage);
  void GetRaidRankingReward(int32 raidId, RaidType type, const RewardData& reward);
  void GetTowerReward(const RewardData& reward);
  void UpdateDimensionTowerScore(int32 floor, int32 kills);
  void GiveDefensiveBattleReward(int32 regionId, int32 kills);
  void GetDefensiveBattleReward(const RewardData& reward);

  // Devils and relics. If `stageNo` is 0, the fight was a sweep: the reward is given, but no result is shown.
  void GetDevilChallengeReward(int32 devil, double damage, int32 stageNo);
  void UpdateRelicWarDamaga(int32 regionId, double damage);
  void GetRelicPlunderReward(int32 regionId, int64 diamond);
};
