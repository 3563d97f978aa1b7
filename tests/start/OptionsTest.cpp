#include <gtest/gtest.h>

#include "start/Options.h"

TEST(Options, endTheProgramIfASwitchIsWrong) {
  const std::pair<std::vector<std::string>, const char*> mistakes[] = {
      {{"--fly"}, "there is no switch --fly"},
      {{"--days"}, "--days needs N"},
      {{"--days", "1e99"}, "isn't a whole number"},
      {{"--days", "ten"}, "isn't a whole number"},
      {{"--seed", "-1"}, "isn't a seed"},
      {{"--size", "540"}, "isn't a size"},
      {{"--size", "540x"}, "isn't a whole number"},
      {{"--ports", "0,0"}, "needs three numbers"},
      {{"--ports", "0,0,65536"}, "isn't a port"},
      {{"--connect", "localhost"}, "isn't HOST:PORT"},
      {{"--connect", "localhost:x"}, "isn't a port"}};
  for (const auto& [words, why] : mistakes)
    EXPECT_EXIT(Options::read(words), testing::ExitedWithCode(2), why);
}
