#include <gtest/gtest.h>

#include "app/GameRules.h"

TEST(GameRules, knowPagesMountsAndTimes) {
  EXPECT_EQ(GetBaugaPageName(BaguaType::ADVANCED, 3), "N");
  EXPECT_EQ(GetBaugaPageName(BaguaType::ADVANCED, 5), "");
  EXPECT_EQ(GetBaugaPageName(BaguaType::NORMAL, 3), "O");
  EXPECT_TRUE(CheckMountOnly(MountType::REINDEER) && CheckMountOnly(MountType::DATE_MASAMUNE_HORSE));
  EXPECT_FALSE(CheckMountOnly(MountType::ELEPHANT) || CheckMountOnly(MountType::NONE));
  auto [hours, minutes, seconds] = GetTimeFormat(3725);
  EXPECT_EQ(hours * 10000 + minutes * 100 + seconds, 10205);
}
