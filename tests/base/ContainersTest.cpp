#include <gtest/gtest.h>

#include "base/Containers.h"
#include "base/Text.h"

TEST(Containers, tellEmptyFromAbsent) {
  List<int32> list;
  EXPECT_TRUE(list.absent());
  EXPECT_TRUE(List<int32>(list).absent());
  list.push_back(1);
  list.clear();
  EXPECT_FALSE(list.absent());
  EXPECT_FALSE(List<int32>(list).absent());
  list = {};
  EXPECT_TRUE(list.absent());

  Map<int32, int32> map;
  EXPECT_TRUE(map.absent());
  map.makePresent();
  EXPECT_FALSE(map.absent() || map.emptied());
  map[1] = 1;
  EXPECT_TRUE(map.erase(1) && map.emptied());
}

TEST(Containers, mapKeepsTheOrderOfItsKeys) {
  Map<int32, int32> map;
  for (int32 key = 100; key > 0; --key) map[key] = key * 2;
  for (int32 key = 1; key <= 100; key += 2) EXPECT_TRUE(map.erase(key));
  map[7] = 14;
  EXPECT_FALSE(map.contains(99));
  EXPECT_EQ(map.size(), 51u);
  EXPECT_EQ(map.begin()->key, 100);
  EXPECT_EQ(std::prev(map.end())->key, 7);
  for (auto& [key, value] : map) EXPECT_EQ(map.find(key), &value);
}

TEST(Text, emptyTextsAreOneObject) {
  Text text = "a", copy = text, other = "a", absent;
  EXPECT_EQ(text.identity(), copy.identity());
  EXPECT_NE(text.identity(), other.identity());
  EXPECT_EQ(Text("").identity(), Text(std::string()).identity());
  EXPECT_NE(absent, Text(""));
  EXPECT_EQ(absent, "");
}
