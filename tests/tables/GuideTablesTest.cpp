#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(GuideTables, tellWhereAStatGrows) {
  CommonData tables = tablesOf({{"stat_enhance_content",
                                 "ability_source_type=NONE; damage=1\n"
                                 "ability_source_type=GROWTH_PET; damage=1; hp=0.5\n"
                                 "ability_source_type=GROWTH_RING; damage=2; hp=1"}});
  auto damage = tables.GetStatEnhanceContentList(AbilityType::DAMAGE);
  ASSERT_EQ(damage.size(), 2);
  EXPECT_EQ(damage[1].Source, AbilitySourceType::GROWTH_RING);
  EXPECT_EQ(tables.GetStatEnhanceContentList(AbilityType::HP).size(), 1);
  EXPECT_TRUE(tables.GetStatEnhanceContentList(AbilityType::RAID_DAMAGE).empty());
}

TEST(GuideTables, soundsTakeTheLastRowAndFontsTheFirst) {
  CommonData tables = tablesOf({{"sound", "alias=A; path=old\nalias=A; path=new"},
                                {"font", "lang=JAPANESE; alias=first\nlang=JAPANESE; alias=second"}});
  EXPECT_EQ(tables.GetSoundPath("A"), "new");
  EXPECT_EQ(tables.GetFontAlias(Language::JAPANESE), "first");
  EXPECT_EQ(tables.GetFontAlias(Language::NONE), "");
}
