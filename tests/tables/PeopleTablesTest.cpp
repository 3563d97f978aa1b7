#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(PeopleTables, forbiddenWordsInAnyCase) {
  CommonData tables = tablesOf({{INSULT, "insult=dümm\ninsult=\ninsult=바보"}});
  EXPECT_TRUE(tables.IsInsultText("so DÜMMer"));
  EXPECT_TRUE(tables.IsInsultText("이바보야"));
  EXPECT_FALSE(tables.IsInsultText("dumm"));
  EXPECT_FALSE(tables.IsInsultText(""));
}

TEST(PeopleTables, messagesNeedAGrade) {
  CommonData tables = tablesOf({{SYSTEM_CHAT,
                                 "msg_type=TRANSCEND_SKILL; league=LEAGUE_3; item_grade=GRADE_5\n"
                                 "msg_type=TRANSCEND_SKILL; league=LEAGUE_8; item_grade=GRADE_9"}});
  auto grade = [&](LeagueType league) {
    return tables.GetSystemMsgItemGrade(SystemMsgType::TRANSCEND_SKILL, league);
  };
  EXPECT_EQ(grade(LeagueType::LEAGUE_3), ItemGrade::GRADE_5);
  EXPECT_EQ(grade(LeagueType::LEAGUE_5), ItemGrade::GRADE_9);
  EXPECT_EQ(grade(LeagueType::LEAGUE_9), ItemGrade::GRADE_None);
  EXPECT_EQ(tables.GetSystemMsgItemGrade(SystemMsgType::LEVEL_UP_CASTLE, LeagueType::LEAGUE_1),
            ItemGrade::GRADE_None);
}

TEST(PeopleTables, opponentsByPosition) {
  CommonData tables = tablesOf({{DUMMY_NAME, "name=Ann\nname=Bob"}, {DUMMY_INFO, "s_1=4; s_3=6"}});
  EXPECT_EQ(tables.GetDummyNameByIndex(1)->DummyName, "Bob");
  EXPECT_EQ(tables.GetDummyNameByIndex(2), nullptr);
  EXPECT_EQ(tables.GetDummyNameByIndex(-1), nullptr);
  EXPECT_EQ(tables.GetDummyInfoByIndex(0)->SkillList, (std::vector{4, 0, 6, 0, 0}));
}
