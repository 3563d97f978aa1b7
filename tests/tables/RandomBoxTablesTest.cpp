#include <gtest/gtest.h>

#include "base/Format.h"
#include "base/Log.h"
#include "support/TableFixture.h"

namespace {

const TestTables boxes = {
    {RANDOM_BOX,
     "data_id=1; random_reward_group_id=10\n"
     "data_id=2; random_reward_group_id=20\n"
     "data_id=3; draw_type=DRAW_SECONDARY; grade_1=0; grade_2=100; grade_3=50\n"
     "data_id=4; draw_type=DRAW_SKILL\n"
     "data_id=5; random_reward_group_id=50\n"
     "data_id=6; random_reward_group_id=99"},
    {RANDOM_REWARD,
     "group_id=10; reward_type=GOLD; value_min=7; prob=3000\n"
     "group_id=10; reward_type=GROCERY; id=8; value_min=1; prob=3000\n"
     "group_id=20; reward_type=RANDOM_BOX; id=1; value_min=1; value_max=3; prob=10000\n"
     "group_id=50; reward_type=RANDOM_BOX; id=5; value_min=2; value_max=2; prob=10000"},
    {EQUIPMENT,
     "data_id=70; available=y; equipment_type=SHIELD; grade=GRADE_2\n"
     "data_id=71; available=y; equipment_type=HELMET; grade=GRADE_2\n"
     "data_id=72; available=y; equipment_type=SHIELD; grade=GRADE_3; creature_type=KNIGHT\n"
     "data_id=73; available=y; equipment_type=SHIELD; grade=GRADE_2"}};

std::string open(int32 box, std::initializer_list<double> chances) {
  CommonData tables = tablesOf(boxes);
  Random random;
  random.script(chances);
  std::string ids;
  for (const RandomRewardData& reward : CalcRandombox(tables, box, random))
    ids += formatText("{0}:{1} ", reward.RewardType, reward.Id);
  return ids;
}

}  // namespace

TEST(RandomBoxTables, pickByWeight) {
  EXPECT_EQ(open(1, {0.29999}), "GOLD:0 ");
  EXPECT_EQ(open(1, {0.3}), "GROCERY:8 ");
  EXPECT_EQ(open(1, {0.6}), "");
}

TEST(RandomBoxTables, openTheBoxesInThem) {
  EXPECT_EQ(open(2, {0, 0, 0}), "GOLD:0 ");
  EXPECT_EQ(open(2, {0, 0.99, 0, 0.3}), "GOLD:0 GROCERY:8 ");
}

TEST(RandomBoxTables, drawEquipmentOfTheirSlot) {
  EXPECT_EQ(open(3, {0, 0.5}), "EQUIPMENT:73 ");
  EXPECT_EQ(open(3, {0.99, 0}), "EQUIPMENT:72 ");
  EXPECT_EQ(open(4, {}), "");
}

TEST(RandomBoxTables, endWithAnErrorWhenTheyAreWrong) {
  for (int32 box : {5, 6, 7}) {
    int errors = 0;
    LogCapture log([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
    EXPECT_EQ(open(box, {}), "");
    EXPECT_EQ(errors, 1) << box;
  }
}
