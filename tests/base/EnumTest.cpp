#include <gtest/gtest.h>

#include "base/Enum.h"

ENUM(Fruit, uint8, NONE, PEAR = 7, PLUM, FIG = 8, LAST = 200)
ENUM(Depth, int32, BELOW = -1, SURFACE, ABOVE)

TEST(Enum, goesBetweenNamesAndValues) {
  EXPECT_EQ(nameOf(Fruit::LAST), "LAST");
  EXPECT_EQ(nameOf(Fruit::FIG), "PLUM");  // of two names for a value, the first
  EXPECT_EQ(nameOf(Fruit(9)), "9");
  EXPECT_EQ(valueOf<Fruit>("FIG"), Fruit::PLUM);
  EXPECT_EQ(valueOf<Fruit>("fig"), std::nullopt);
  EXPECT_EQ(valueOf<Depth>("BELOW"), Depth(-1));
  EXPECT_EQ(members<Fruit>().size(), 5u);
  EXPECT_EQ(members<Depth>()[1].value, Depth::SURFACE);
  EXPECT_EQ(members<Depth>()[2].name, "ABOVE");
  EXPECT_EQ(testing::PrintToString(Fruit::PEAR), "PEAR") << "in what a failed test says";
}
