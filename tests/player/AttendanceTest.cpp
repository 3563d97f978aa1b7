#include "support/PlayerFixture.h"

namespace {

struct AttendanceTest : PlayerFixture {};

TEST_F(AttendanceTest, aBookIsAPageADay) {
  begin(
      {{ATTENDANCE, "day=1; reward_type=GOLD; reward_value=10\nday=2; reward_type=GOLD; reward_value=100"}});
  struct Case {
    DateTime now;
    double gold;
    const char* told;
  };
  for (const auto& [now, gold, text] : {Case{{2026, 3, 14, 23, 59, 59}, 10, "TEXT_GETTING_ITEM_VALUE"},
                                        {{2026, 3, 14, 23, 59, 59}, 10, "TEXT_ALREADY_GET_ATTENDANCE_REWARD"},
                                        {{2026, 3, 15}, 110, "TEXT_GETTING_ITEM_VALUE"},
                                        {{2026, 3, 20}, 120, "TEXT_GETTING_ITEM_VALUE"}}) {
    setTime(now);
    player().GiveAttendanceReward();
    EXPECT_EQ(account().Gold, gold) << now.text();
    EXPECT_EQ(told(), text) << now.text();
  }
}

// The tables contain no weapons, so all weapons count as fully enhanced, and the book gives diamonds instead
// of a weapon.
TEST_F(AttendanceTest, theWeeklyBookGivesWhatItShows) {
  begin({{WEEKLY_ATTENDANCE,
          "day=1; reward_type=RANDOM_BOX; reward_value=1\nday=2; reward_type=DIAMOND; reward_value=7"},
         {RULE_SERVER, "id_alias=WEEKEND_DIA_COUNT; value=40"}});
  for (auto [day, diamonds] : {std::pair(1, 40), {2, 7}}) {
    EXPECT_EQ(player().GetWeeklyAttendanceReward(day).Value, diamonds);
    const int64 before = account().Diamond;
    passTime(24 * 60 * 60);
    player().GiveWeeklyAttendanceReward();
    EXPECT_EQ(account().Diamond - before, diamonds);
  }
}

TEST_F(AttendanceTest, theGuildGivesUpToHalfMore) {
  begin({{LEAGUE, "league=LEAGUE_1; data_id=1; starting_rank=100; available=y"},
         {BONUS_GAME_REWARD, "league_id=1; reward_type_1=GOLD; reward_value_1=10"},
         {CONTENT_QUOTA,
          "type=GUILD_ATTENDANCE; sub_type=1; interval_type=CHARGING_INTERVAL_DAILY; "
          "charging_value=2; available=y"}});
  player().initContentQuota();
  for (auto [roll, gold] : {std::pair(0.0, 10), {0.99, 24}, {0.5, 24}}) {  // the third time, no use is left
    chance().script({0, roll});
    player().GiveGuildAttendanceReward();
    EXPECT_EQ(account().Gold, gold);
  }
}

}  // namespace
