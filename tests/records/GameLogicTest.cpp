#include <gtest/gtest.h>

#include "records/GameLogic.h"

TEST(GameLogic, knowsPlayerNames) {
  for (const char* name : {"ab", "Mira_7", "가나다", "가나다라마바사아", "日本", "ヴォルン", "Zoë<b>", "€-."})
    EXPECT_TRUE(GameLogic::IsValidName(name)) << name;
  for (const char* name : {"", "a", "abcdefghi", "a!b", "a#b", "a b", "ab~", "🦁ab", "ab\xFF", "ab\xE3"})
    EXPECT_FALSE(GameLogic::IsValidName(name)) << name;
}

TEST(GameLogic, removesEveryKindOfSpace) {
  EXPECT_EQ(GameLogic::RemoveWhiteSpace(" A\tB\r\n　\u00A0\u2009가 "), "AB가");
  EXPECT_EQ(GameLogic::RemoveWhiteSpace(""), "");
}
