// Tests the check of the economy on a copy of the shipped tables with wrong values.
#include <gtest/gtest.h>

#include <filesystem>

#include "base/Files.h"
#include "support/TestFolder.h"
#include "tables/ContentCheck.h"
#include "tables/TableStore.h"

TEST(EconomyCheck, namesWhatCannotBePaidSpentOrReceived) {
  const TestFolder folder{"vorn-economy"};
  std::filesystem::copy(builtFolder("tables"), folder);
  auto spoil = [&](const char* table, const std::string& from, const std::string& to) {
    std::string text = readFile(folder / table).value();
    ASSERT_NE(text.find(from), text.npos) << from;
    for (auto at = text.find(from); at != text.npos; at = text.find(from, at + to.size()))
      text.replace(at, from.size(), to);
    writeFile(folder / table, text);
  };
  // The wrong values: monsters drop scrolls instead of tickets.
  spoil("random_reward.xml", "<id>32<", "<id>17<");
  // Pets cost a material that only a late dungeon gives.
  spoil("pet.xml", "<cost_grocery_id>10<", "<cost_grocery_id>5<");
  // Ether stones are still sold, but jewels need another material ...
  spoil("jewel_craft.xml", "<price_data_id_2>9<", "<price_data_id_2>13<");
  // ... which is sold only for the tickets that nothing drops any more.
  spoil("shop.xml", "</root>",
        "<item><available>y</available><shop_type>SHOP_RUBY</shop_type><data_id>99</data_id>"
        "<price_type>GROCERY</price_type><price_data_id>32</price_data_id><price_value>1</price_value>"
        "<reward_type>GROCERY</reward_type><reward_data_id>13</reward_data_id><reward_value>1</reward_value>"
        "</item></root>");
  spoil("package.xml", "<iap_data_id>751<", "<iap_data_id>7510<");
  spoil("pass.xml", "<iap_id>501<", "<iap_id>502<");

  std::string faults;
  for (const std::string& fault : checkContent(TableStore(folder))) faults += fault + "\n";
  for (const char* named : {"takes ITEM_DUNGEON_TICKET, which has no source",
                            "nothing takes ITEM_EXP_SCROLL, yet it is handed out",
                            "pet: takes ITEM_FLAME_ORB from stage", "nothing takes ITEM_ETHER_STONE",
                            "jewel_craft: takes ITEM_ADVANCED_GRINDING_STONE, which has no source",
                            "iap 751: delivers nothing", "iap 501: delivers nothing"})
    EXPECT_NE(faults.find(named), faults.npos) << named << " in\n" << faults;
}
