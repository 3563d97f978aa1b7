#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(ProductTables, productsOfAMarket) {
  using enum MarketType;
  using enum IapType;
  CommonData tables = tablesOf(
      {{IAP,
        "market=MARKET_GOOGLE; inapp_type=IAP_DIAMOND; data_id=5; available=Y; product_id=gems; new=Y\n"
        "market=MARKET_IOS; inapp_type=IAP_DIAMOND; data_id=5; available=y; product_id=apples\n"
        "market=MARKET_GOOGLE; inapp_type=IAP_DIAMOND; data_id=4; available=n; product_id=old"}});
  EXPECT_TRUE(tables.GetIapData("gems")->IsNew);
  EXPECT_EQ(tables.GetIapData("Gems"), nullptr);
  EXPECT_EQ(tables.GetIapDataCount(MARKET_GOOGLE, IAP_DIAMOND), 1);
  EXPECT_EQ(tables.GetIapDataByIndex(MARKET_GOOGLE, IAP_DIAMOND, 0)->DataId, 5);
  EXPECT_EQ(tables.GetIapDataByIndex(MARKET_GOOGLE, IAP_DIAMOND, 1), nullptr);
  EXPECT_EQ(tables.GetIapDataByDataId(MARKET_IOS, IAP_DIAMOND, 5)->ProductId, "apples");
  EXPECT_TRUE(tables.GetIapDatas(MARKET_GOOGLE, IAP_CASH).empty());
}

TEST(ProductTables, passesOpenWithTheirProduct) {
  CommonData tables = tablesOf({{PASS,
                                 "pass_type=PASS_LEVEL; available=y; iap_id=7; free_id=1; paid_id=2\n"
                                 "pass_type=PASS_LEVEL; available=n; iap_id=8; free_id=3; paid_id=4"}});
  EXPECT_EQ(tables.GetIapIdFromPass(2), 7);
  EXPECT_EQ(tables.GetIapIdFromPass(1), 0);
  EXPECT_EQ(tables.GetIapIdFromPass(4), 0);
}

TEST(ProductTables, vipTiersByPoints) {
  CommonData tables = tablesOf({{VIP,
                                 "data_id=1; vip_point=10\n"
                                 "data_id=2; vip_point=100; attendance_reward_up=7; reward_type_1=GOLD\n"
                                 "data_id=3; vip_point=300"}});
  const struct {
    int32 points, tier;
  } cases[] = {{5, 0}, {10, 1}, {99, 1}, {100, 2}, {299, 2}, {1000, 3}};
  for (const auto& [points, tier] : cases) {
    const VipData* reached = tables.GetVipDataByPoint(points);
    EXPECT_EQ(reached ? reached->DataId : 0, tier) << points;
  }
  EXPECT_EQ(tables.GetVipData(1)->AbilityList.size(), tables.GetVipData(2)->AbilityList.size());
  EXPECT_EQ(tables.GetVipData(2)->AbilityList[1].Type, AbilityType::ATTENDANCE_REWARD_UP);
  EXPECT_EQ(tables.GetVipData(2)->AbilityList[1].Value, 7);
  EXPECT_EQ(tables.GetVipData(2)->RewardList.size(), 1);
}
