// The pace of the game, as a model of a player meets it. build/balance-pace shows what is behind a failure.
#include <gtest/gtest.h>

#include "base/Files.h"
#include "pace/Player.h"
#include "tables/TableStore.h"

TEST(Pace, LeadsFromOneGoalToTheNext) {
  constexpr double minute = 60, hour = 60 * minute;
  TableStore store(builtFolder("tables"));
  auto tables = store.load();
  Player player(*tables);
  double lastNews = 0;
  std::vector<double> skillsToSword;  // at the end of each league
  while (player.stage < tables->MaxStageNo()) {
    player.spend();
    double fight = player.fight(player.enemy(player.stage + 1));
    if (fight == never) {
      ASSERT_LT(player.seconds, 1000 * hour) << "He never wins stage " << player.stage + 1;
      player.hunt(std::max(10., player.seconds * .003));
      continue;
    }
    player.win(fight);
    if (player.seconds < hour && !player.opens().empty()) {
      EXPECT_LT(player.seconds - lastNews, 15 * minute) << "until stage " << player.stage;
      lastNews = player.seconds;
    }
    if (player.stage == 50) {
      EXPECT_GT(player.seconds, 20 * minute);
      EXPECT_LT(player.seconds, hour);
    }
    if (player.stage % 50 == 0) skillsToSword.push_back(player.skillsToSword());
    auto canGrow = [](const Growth& one) { return one.next() < never; };
    EXPECT_GT(std::ranges::count_if(player.growth, canGrow), 50) << player.stage;
  }
  EXPECT_GT(player.seconds, 300 * hour);

  // Skills always count, and mostly about as much as the sword. One that is found early outshines it for a
  // while.
  std::ranges::sort(skillsToSword);
  EXPECT_GT(skillsToSword.front(), 1 / 4.);
  EXPECT_GT(skillsToSword[skillsToSword.size() / 2], 1 / 2.);
  EXPECT_LT(skillsToSword[skillsToSword.size() / 2], 2);

  // The best of the draws were within his reach, and so was the powder for all passive skills.
  constexpr int32 bestWeapon = 1024, bestGrade = 24, lastTranscendence = 20;
  EXPECT_GE(player.pieces[bestWeapon],
            tables->GetEquipmentCollectionData(CollectionType::EQUIPMENT, bestGrade)->EnhancementStep);
  EXPECT_EQ(player.skills[bestGrade].first, lastTranscendence);
  double powder = 0;
  for (const ShopData& passive : tables->GetShopDatas(ShopType::SHOP_PASSIVE_SKILL)) {
    powder += passive.PriceValue;
    for (int32 level = 2; level <= lastTranscendence; ++level)
      powder +=
          tables->GetSkillTranscendenceData(SkillType::PASSIVE, passive.DataId, level)->RequiredSkillCount;
  }
  EXPECT_GT(player.earned[tables->GetGroceryData("ITEM_ADVANCED_SOUL_POWDER")->Id], powder);
}
