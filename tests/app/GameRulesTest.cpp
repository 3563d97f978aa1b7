#include <gtest/gtest.h>

#include "app/DataGame.h"
#include "app/GameRules.h"
#include "base/Files.h"
#include "records/PropertyStorage.h"
#include "support/SmallGame.h"

TEST(GameRules, countBuffLevelsOnceTheirRewardIsTaken) {
  PropertyStorage state;
  for (auto [id, subId, finished, level] : {std::array{1, 3, 1, 2}, {2, 3, 2, 3}, {3, 0, 0, 0}}) {
    auto watched = std::make_shared<AchievementProperty>();
    watched->Id = id, watched->SubId = subId, watched->Finished = static_cast<uint8>(finished);
    state.AddAchievement(watched);
    EXPECT_EQ(GetAdBuffLevel(state, id), level);
  }
  EXPECT_EQ(GetAdBuffLevel(state, 4), 0);
}

TEST(GameRules, knowPagesMountsAndTimes) {
  EXPECT_EQ(GetBaugaPageName(BaguaType::ADVANCED, 3), "N");
  EXPECT_EQ(GetBaugaPageName(BaguaType::ADVANCED, 5), "");
  EXPECT_EQ(GetBaugaPageName(BaguaType::NORMAL, 3), "O");
  EXPECT_TRUE(CheckMountOnly(MountType::REINDEER) && CheckMountOnly(MountType::DATE_MASAMUNE_HORSE));
  EXPECT_FALSE(CheckMountOnly(MountType::ELEPHANT) || CheckMountOnly(MountType::NONE));
  auto [hours, minutes, seconds] = GetTimeFormat(3725);
  EXPECT_EQ(hours * 10000 + minutes * 100 + seconds, 10205);
}

TEST(GameRules, goRoundTheFieldsWithTheLeagues) {
  SmallGame game;
  std::filesystem::create_directories(game.data / "tables");
  std::string rows;
  for (int i = 1; i <= 30; ++i)
    rows +=
        formatText("<item><version>1</version><region_id>{0}</region_id><available>y</available></item>", i);
  for (const char* table : {"hunting", "text_preload", "text_client"})
    writeFile(game.data / formatText("tables/{0}.xml", table), "<root>" + rows + "</root>");
  game.add<DataGame>().Load();
  EXPECT_EQ(GetHuntingId(1, 7), 6);
  EXPECT_EQ(GetHuntingId(27, 5), 17);
}
