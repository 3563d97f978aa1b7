#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(EventTables, prizesCardsAndQuests) {
  CommonData tables = tablesOf({{EVENT_PRIZE,
                                 "day=1; reward_no=2; reward_value=5.5\n"
                                 "day=1; reward_no=2; reward_value=9"},
                                {EVENT_JACKPOT, "ratio=3; prob=12.5"},
                                {RANDOM_CARD, "data_id=1; ability_value=12.9"},
                                {FOLLOWER_QUEST,
                                 "data_id=1; available=y; quest_grade=NORMAL; required_follower=3\n"
                                 "data_id=2; available=n"}});
  EXPECT_EQ(tables.GetEventPrizeData(1, 2)->Reward.Value, 5);
  EXPECT_EQ(tables.GetEventPrizeData(2, 2), nullptr);
  EXPECT_EQ(tables.GetEventJackpotRatio(3), 12.5);
  EXPECT_EQ(tables.GetEventJackpotRatio(4), 0);
  EXPECT_EQ(tables.GetRandomCardData(1).Value, 12);
  EXPECT_THROW(tables.GetRandomCardData(2), std::out_of_range);
  EXPECT_EQ(tables.GetFollowerQuestData(1)->QuestGrade, FollowerQuestGrade::LOW);
  EXPECT_EQ(tables.GetFollowerQuestData(1)->RequiredFellower, 3);
  EXPECT_EQ(tables.GetFollowerQuestData(2), nullptr);
}
