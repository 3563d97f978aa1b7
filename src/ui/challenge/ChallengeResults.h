// What the challenges end in. Some have paid by the time their window opens, the others pay on its OK.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "player/account/Stake.h"
#include "records/RewardData.h"

struct ChallengeResult {
  struct Prize {
    RewardData item;  // of no type where there is none, or where the window has a picture of its own
    std::string amount, name = {};
    bool isEmpty() const { return amount == "0"; }
  };
  const char* popup;
  std::string score;
  std::vector<Prize> prizes;
  BattleContentsType backTo;  // whose screen opens again; NONE: only the field
  std::shared_ptr<Stake> claim = {};
  std::string missing = {};  // what the first prize asks for, where it is more than one blow
};

ChallengeResult dungeonResult(int32 clearStage, const RewardData& reward, const RewardData& reward2);
ChallengeResult raidResult(int32 raidId, double damage, int64 diamond, int32 grocery);
ChallengeResult duelResult(int32 prevRank, int32 curRank, int64 diamond);
ChallengeResult devilsWorldResult(double damage, const RewardData& reward, const RewardData& reward2);
// Of a revenge when there is neither a guild nor a grade.
ChallengeResult guildAssaultResult(const std::string& guildName, uint8 memberGrade, int64 contribution,
                                   int64 diamond);
ChallengeResult towerResult(int64 killCount, const RewardData& reward);  // and of a defensive battle
ChallengeResult relicWarResult(double damage, const RewardData& reward);
ChallengeResult relicPlunderResult(int32 regionId, int64 diamond);
