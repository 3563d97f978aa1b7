#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(BuffTables, advertBuffsGrow) {
  CommonData tables = tablesOf({{AD_BUFF,
                                 "data_id=1; ability_type=HP; base_value=1; level_up_value=0.5\n"
                                 "data_id=1; ability_type=GOLD; base_value=100\n"
                                 "data_id=2; ability_type=HP"}});
  EXPECT_EQ(tables.GetAdBuffData(AbilityType::GOLD), nullptr);
  EXPECT_EQ(adBuffValue(*tables.GetAdBuffData(AbilityType::HP), 3), 2.5);
  EXPECT_EQ(tables.GetAdBuffDataByIndex(1)->Id, 2);
  EXPECT_EQ(tables.GetAdBuffDataByIndex(tables.GetAdBuffDataCount()), nullptr);
  EXPECT_THROW(tables.GetAdBuffData(3), std::out_of_range);
}

TEST(BuffTables, listsEndAtTheirFirstGap) {
  CommonData tables =
      tablesOf({{PREMIUM_BUFF, "iap_data_id=5; ability_type_1=GOLD; ability_value_1=3; ability_value_2=4"},
                {DAILY_BUFF,
                 "day_of_week=6; contents_type_1=RAID; contents_type_2=DUEL; "
                 "contents_type_4=TOWER"},
                {BONUS_GAME_REWARD, "league_id=1; reward_type_1=GOLD; reward_value_2=1"}});
  EXPECT_EQ(tables.GetPremiumBuffData(5)->AbilityList.size(), 1);
  EXPECT_EQ(tables.GetDailyBuffData(Weekday::Saturday)->ContentsTypeList,
            (std::vector{ContentsType::RAID, ContentsType::DUEL}));
  EXPECT_EQ(tables.GetDailyBuffData(Weekday::Sunday), nullptr);
  EXPECT_EQ(tables.GetBonusGameRewardDatas(1).size(), 1);
}
