// The leagues and the promotions. Stages are numbered from the first league to the last one.
#pragma once

#include "records/GameEnums.h"

struct BattleContentsData;
struct LeagueData;

class PlayerLeague {
 public:
  // These return the position of a stage in its league. GetLeagueRank() counts down to 1, which is the last
  // stage. GetLeagueStageNo() counts up from 0. After the last league, both count up.
  int32 GetLeagueRank(int32 stageNo) const;
  int32 GetLeagueStageNo(int32 stageNo) const;
  // These return the first and the last stage of a league.
  int32 GetMinStageNo(int32 leagueId) const;
  int32 GetMaxStageNo(int32 leagueId) const;
  // Returns the stage in which the hero hunts: the best stage, or the last stage of an earlier league that
  // the player has gone back to. Returns 0 after the last league.
  int32 GetHuntingStageNo() const;
  // Returns the league of the best stage, or 0 after the last league.
  int32 GetCurrentLeagueId() const;
  LeagueType GetCurrentLeague() const;

  void UpdateStage();
  int64 GetBossKillDiamonds() const;  // the reward for reaching the best stage
  // Moves the hero's hunt up by `count` leagues, or down if `count` is negative. The hero can't hunt in a
  // higher league than the player has reached. Returns false if the league stays the same.
  bool ChangeCurrentLanguage(int32 count);  // changes the league: the name is misleading
  // Gives the rewards of a league fight. After a victory over the next stage's opponent, the player reaches
  // that stage. `enemyStageNo` is the opponent's stage.
  void UpdateLeagueBattleResult(const BattleContentsData& contents, const LeagueData& league,
                                BattleResult result, int32 enemyStageNo);

  // These return the next and the current promotion of a group, or 0 if there is none.
  int32 GetNextPromotionId(int32 groupId) const;
  int32 GetCurrentPromotionId(int32 groupId) const;
  // Called when the next promotion of the group was won. The player has to claim the reward.
  void GetPromoted(int32 groupId);
};
