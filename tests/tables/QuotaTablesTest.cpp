#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(QuotaTables, closeWhatTheyDontHave) {
  CommonData tables = tablesOf({{CONTENT_QUOTA,
                                 "type=SHOP_ITEM; sub_type=2; available=y; charging_value=3\n"
                                 "type=SHOP_ITEM; sub_type=1; available=y; charging_value=5; "
                                 "interval_type=CHARGING_INTERVAL_DAILY; hour=4.5\n"
                                 "type=SHOP_ITEM; sub_type=3; available=Y; charging_value=7\n"
                                 "type=ADS_ITEM; available=n; charging_value=9"}});
  auto quotas = tables.GetContentQuotaDatas(ContentQuotaType::SHOP_ITEM);
  ASSERT_EQ(quotas.size(), 2);
  EXPECT_EQ(quotas[0].SubType, 2);
  EXPECT_EQ(quotas[1].ChargingHour, 4.5f);
  EXPECT_EQ(tables.GetContentQuotaData(ContentQuotaType::SHOP_ITEM, 1).ChargingValue, 5);
  EXPECT_EQ(tables.GetContentQuotaData(ContentQuotaType::SHOP_ITEM, 3).ChargingValue, 0);
  EXPECT_TRUE(tables.GetContentQuotaDatas(ContentQuotaType::ADS_ITEM).empty());
}
