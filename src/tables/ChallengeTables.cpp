#include "tables/ChallengeTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void ChallengeTables::read(TableReader& read) {
  read(DUNGEON, dungeons_, available);
  read(DUNGEON_REWARD, dungeonRewards_, grouped);
  read(EVENT_DUNGEON, eventDungeons_);
  read(RAID, raids_);
  read(RAID_CHALLENGE_REWARD, raidRewards_, enabled);
  read(RAID_RANKING_REWARD, raidRankingRewards_);
  read(DIMENSION_TOWER, tower_, available);
  read(DEFENSIVE_BATTLE, defensiveBattles_);
}

const RewardData* ChallengeTables::GetDungeonReward(int32 regionId, int32 stage, int32 index) const {
  const DungeonRewadData* row = GetDungeonRewardData(regionId).row(int64{stage} - 1);
  return row && index >= 0 && index < std::ssize(row->RewardList)
             ? &row->RewardList[static_cast<std::size_t>(index)]
             : nullptr;
}
