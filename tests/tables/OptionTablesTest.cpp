#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(OptionTables, baguaIsNormalUnlessItIsAdvanced) {
  CommonData tables = tablesOf({{BAGUA,
                                 "page=1; data_id=1; grade_1_min=3\n"
                                 "page=1; data_id=1; type=NORMAL\n"
                                 "page=1; data_id=2; type=ADVANCED"}});
  EXPECT_EQ(tables.GetBaguaDatas(BaguaType::NORMAL, 1).size(), 2);
  EXPECT_EQ(tables.GetBaguaData(BaguaType::NORMAL, 1, 1)->GradeMinValueList, std::vector{3});
  EXPECT_EQ(tables.GetBaguaDatas(BaguaType::ADVANCED, 1).size(), 1);
}

TEST(OptionTables, aTypeWithoutOptionsIsAnError) {
  CommonData tables = tablesOf({{TATTOO, "type=NORMAL; data_id=1"}});
  EXPECT_EQ(tables.GetTattooDatas(TattooType::NORMAL).size(), 1);
  EXPECT_EQ(tables.GetTattooData(TattooType::ADVANCED, 1), nullptr);
  EXPECT_THROW(tables.GetTattooDatas(TattooType::ADVANCED), std::out_of_range);
}
