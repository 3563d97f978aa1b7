#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(ShopTables, goodsByAliasAndId) {
  CommonData tables = tablesOf({{GROCERY, "idalias=ORE; id=1\nidalias=KEY; id=3\nidalias=ORE; id=2"}});
  EXPECT_EQ(tables.GetGroceryData("ORE")->Id, 2);
  EXPECT_EQ(tables.GetGroceryData(1), nullptr);
  EXPECT_EQ(tables.GetGroceryData(3)->IdAlias, "KEY");
  EXPECT_THROW(tablesOf({{GROCERY, "id=1"}}), TableError);
}

TEST(ShopTables, offerWhatIsAvailable) {
  CommonData tables =
      tablesOf({{SHOP,
                 "shop_type=SHOP_PET; data_id=1; available=Y; reward_type=PET; reward_value=1\n"
                 "shop_type=SHOP_PET; data_id=1; available=n\n"
                 "shop_type=SHOP_RING; data_id=1; available=n"}});
  EXPECT_EQ(tables.GetShopData(ShopType::SHOP_PET, 1)->Reward.ItemType, ItemType::PET);
  EXPECT_TRUE(tables.GetShopDatas(ShopType::SHOP_RING).empty());
}
