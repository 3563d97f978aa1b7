// The results of challenges. Some rewards are paid before the window opens, the others when the player taps
// OK.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "player/account/Stake.h"
#include "records/RewardData.h"

struct ChallengeResult {
  struct Prize {
    RewardData item;  // has no type if there is no reward, or if the window has its own picture
    std::string amount, name = {};
    bool isEmpty() const { return amount == "0"; }
  };
  const char* popup;
  std::string score;
  std::vector<Prize> prizes;
  BattleContentsType backTo;  // the mode whose screen opens again; NONE: only the field
  std::shared_ptr<Stake> claim = {};
  std::string missing = {};  // what the first reward needs, if that is more than one attack
};

ChallengeResult dungeonResult(int32 clearStage, const RewardData& reward, const RewardData& reward2);
ChallengeResult raidResult(int32 raidId, double damage, int64 diamond, int32 grocery);
ChallengeResult duelResult(int32 prevRank, int32 curRank, int64 diamond);
ChallengeResult devilsWorldResult(double damage, const RewardData& reward, const RewardData& reward2);
// A revenge has neither a guild nor a grade.
ChallengeResult guildAssaultResult(const std::string& guildName, uint8 memberGrade, int64 contribution,
                                   int64 diamond);
ChallengeResult towerResult(int64 killCount, const RewardData& reward);  // also for defensive battles
ChallengeResult relicWarResult(double damage, const RewardData& reward);
ChallengeResult relicPlunderResult(int32 regionId, int64 diamond);
