// The ladder of leagues: one stage number runs through all of them. And promotions, which have their own
// steps.
#pragma once

#include "records/GameEnums.h"

struct BattleContentsData;
struct LeagueData;

class PlayerLeague {
 public:
  // In its league. The rank falls to 1, which is the last stage; the other number counts up from 0.
  int32 GetLeagueRank(int32 stageNo) const;
  int32 GetLeagueStageNo(int32 stageNo) const;
  // The first and the last stage of a league.
  int32 GetMinStageNo(int32 leagueId) const;
  int32 GetMaxStageNo(int32 leagueId) const;
  // Returns the stage in which the hero hunts: the best one, or the last of an earlier league that the player
  // has gone back to. 0 behind the last league.
  int32 GetHuntingStageNo() const;
  // Of the best stage; 0 behind the last league.
  int32 GetCurrentLeagueId() const;
  LeagueType GetCurrentLeague() const;

  void UpdateStage();
  // Hunts in a lower or a higher league, up to the one that was reached. False when it stays the same.
  bool ChangeCurrentLanguage(int32 count);  // nothing about languages
  // `enemyStageNo` is the stage of a beaten opponent.
  void UpdateLeagueBattleResult(const BattleContentsData& contents, const LeagueData& league,
                                BattleResult result, int32 enemyStageNo);

  // 0 when there is none.
  int32 GetNextPromotionId(int32 groupId) const;
  int32 GetCurrentPromotionId(int32 groupId) const;
  // The next promotion of the group was won. Its reward waits to be claimed.
  void GetPromoted(int32 groupId);
};
