#include <gtest/gtest.h>

#include "base/EventableType.h"

TEST(EventableType, tellsTheOldAndTheNewValue) {
  EventableType<int> value = 1;
  std::vector<int> heard;
  auto note = [&](int said) { heard.insert(heard.end(), {said, value.Value()}); };
  for (int i = 0; i < 2; ++i) {
    value.AddChangedBeforeEvent(&heard, note);
    value.AddChangedAfterEvent(&heard, note);
  }
  value.Dirty(2);
  value.Dirty(2);
  EXPECT_EQ(heard, (std::vector{1, 1, 2, 2, 2, 2, 2, 2}));
  value.ClearEvent();
  value.Dirty(3);
  EXPECT_EQ(heard.size(), 8u);
  EXPECT_EQ(value + value.OldValue(), 5);
}
