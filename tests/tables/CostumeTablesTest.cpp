#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(CostumeTables, costumesOfEitherType) {
  CommonData tables = tablesOf({{COSTUME,
                                 "type=COSTUME_FRAME; data_id=1; available=y; body=frame\n"
                                 "type=COSTUME_FRAME; data_id=2; available=y\n"
                                 "type=COSTUME; data_id=1; available=y; body=costume; ability_type_1=HP; "
                                 "formula_type_1=SUM; ability_value_1=5; ability_type_2=DAMAGE; "
                                 "ability_value_2=5"}});
  const CostumeData* costume = tables.GetCostumeData(1);
  EXPECT_EQ(costume->Body, "costume");
  ASSERT_EQ(costume->AbilityList.size(), 1);
  EXPECT_EQ(costume->AbilityList[0].FormulaType, AbilityFormulaType::SUM);
  EXPECT_EQ(tables.GetCostumeData(2)->Type, CostumeType::COSTUME_FRAME);
  EXPECT_EQ(tables.GetCostumeData(3), nullptr);
  EXPECT_EQ(tables.GetCostumeDataByIndex(CostumeType::COSTUME_FRAME, 1)->Id, 2);
}

TEST(CostumeTables, titlesByAchievement) {
  CommonData tables = tablesOf({{CHARACTER_TITLE,
                                 "title_type=SKILL; achievement_id=5; available=y; level_1=12.9\n"
                                 "title_type=LEAGUE; achievement_id=6; available=y\n"
                                 "title_type=SKILL; achievement_id=6; available=y; level_1=3"}});
  EXPECT_EQ(tables.GetCharacterTitleDataByAchievementId(5)->LevelValueList, std::vector{12.0});
  EXPECT_EQ(tables.GetCharacterTitleDataByAchievementId(6)->TitleType, CharacterTitleType::SKILL);
  EXPECT_TRUE(tables.GetCharacterTitleData(CharacterTitleType::GROWTH).empty());
}
