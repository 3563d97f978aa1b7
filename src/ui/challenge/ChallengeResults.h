// Describes what the result window of each challenge shows. Some rewards are paid before the window opens,
// the others when it closes.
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
  BattleContentsType backTo;  // the mode whose menu opens again; NONE: no menu opens
  std::shared_ptr<Stake> claim = {};
  std::string missing = {};  // the damage or the kills that the first reward needs
};

ChallengeResult dungeonResult(int32 clearStage, const RewardData& reward, const RewardData& reward2);
ChallengeResult raidResult(int32 raidId, double damage, int64 diamond, int32 grocery);
ChallengeResult duelResult(int32 prevRank, int32 curRank, int64 diamond);
ChallengeResult devilsWorldResult(double damage, const RewardData& reward, const RewardData& reward2);
// For a revenge, `guildName` is empty and `memberGrade` is 0.
ChallengeResult guildAssaultResult(const std::string& guildName, uint8 memberGrade, int64 contribution,
                                   int64 diamond);
ChallengeResult towerResult(int64 killCount, const RewardData& reward);  // also for sieges
ChallengeResult relicWarResult(double damage, const RewardData& reward);
ChallengeResult relicPlunderResult(int32 regionId, int64 diamond);
