#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(ChallengeTables, rowsByTheirFights) {
  CommonData tables =
      tablesOf({{DUNGEON, "region_id=1; available=y; battle_start_id=5001; battle_end_id=5010"},
                {DEFENSIVE_BATTLE, "region_id=4; battle_id=9"}});
  EXPECT_TRUE(tables.GetDungeonDataByBattleId(5001));
  EXPECT_TRUE(tables.GetDungeonDataByBattleId(5010));
  EXPECT_EQ(tables.GetDungeonDataByBattleId(5011), nullptr);
  EXPECT_EQ(tables.GetDefensiveBattleDataByBattleId(9)->RegionId, 4);
}

TEST(ChallengeTables, dungeonRewardsByStage) {
  CommonData tables = tablesOf({{DUNGEON_REWARD,
                                 "region_id=1; reward_type_1=GOLD; reward_value_1=5\n"
                                 "region_id=2; reward_type_1=GOLD; reward_value_1=6\n"
                                 "region_id=1; reward_type_1=EXP; reward_value_1=7"}});
  EXPECT_EQ(tables.GetDungeonReward(1, 2, 0)->Value, 7);
  EXPECT_EQ(tables.GetDungeonReward(1, 2, 1)->ItemType, ItemType::NONE);
  for (auto [region, stage, index] : {std::array{1, 0, 0}, {1, 3, 0}, {1, 1, 2}, {1, 1, -1}, {3, 1, 0}})
    EXPECT_EQ(tables.GetDungeonReward(region, stage, index), nullptr) << region << stage << index;
}

// The world boss pays the reward of a tier if the player's damage is at least the tier's damage. For raids
// and the devils' world, it must be higher.
TEST(ChallengeTables, rewardTiers) {
  auto tablesWith = [](std::array<int, 3> tiers) {
    std::string rows;
    for (int tier : tiers)
      rows += "raid_id=1; data_id=1; enable=y; available=y; damage=" + std::to_string(tier) + "\n";
    return tablesOf(
        {{RAID_CHALLENGE_REWARD, rows}, {DEVIL_CHALLENGE_REWARD, rows}, {WORLD_BOSS_CHALLENGE_REWARD, rows}});
  };
  auto reached = [](auto* tier) { return tier ? tier->Damage : 0; };

  CommonData rising = tablesWith({100, 200, 300});
  const struct {
    double damage, exceeded, equalled;
  } cases[] = {{99, 0, 0},      {100, 0, 100},   {100.5, 100, 100},
               {200, 100, 200}, {250, 200, 200}, {1e9, 300, 300}};
  for (const auto& [damage, exceeded, equalled] : cases) {
    EXPECT_EQ(reached(rising.GetRaidChallengeReward(1, damage)), exceeded) << damage;
    EXPECT_EQ(reached(rising.GetDevilChallengeReward(1, damage)), exceeded) << damage;
    EXPECT_EQ(reached(rising.GetWorldBossChallengeReward(damage)), equalled) << damage;
  }

  CommonData mixed = tablesWith({200, 100, 300});
  EXPECT_EQ(reached(mixed.GetRaidChallengeReward(1, 150)), 0);
  EXPECT_EQ(reached(mixed.GetWorldBossChallengeReward(150)), 100);
}
