#include "player/territory/Buildings.h"
#include "support/PlayerFixture.h"

using enum CommonDataType;

class TerritoryTest : public PlayerFixture {
 protected:
  void beginWithLand() {
    begin({{LEAGUE, "available=y; league=LEAGUE_1; data_id=1; starting_rank=50"},
           {CONTENT_QUOTA, "type=TERRITORY_TAX; sub_type=1; charging_value=2; available=y"},
           {TERRITORY,
            "building_id=1; level=1; available=y; price_value=10; tax_reward_per_min=100\n"
            "building_id=1; level=2; available=y; castle_level=3; league=LEAGUE_2\n"
            "building_id=2; level=1; available=y; price_value=20; tax_reward_per_min=3\n"
            "building_id=2; level=2; available=y; castle_level=2\n"
            "building_id=3; level=1; available=y; castle_level=1; pre_building_id_1=2; "
            "pre_building_level_1=1"}});
    player().initContentQuota();
    account().TerritoryTaxUpdated = serverTime();
  }
};

TEST_F(TerritoryTest, buildingsArePaidAndOpenOneAnother) {
  beginWithLand();
  account().Diamond = 25;
  EXPECT_FALSE(IsBuildingOpenable(3));
  EXPECT_EQ(raised(Player::OnTutorialCompleted, [] { EXPECT_TRUE(player().LevelUpBuilding(2, 1)); }), 1);
  EXPECT_TRUE(IsBuildingOpenable(3)) << "the castle counts as standing";
  EXPECT_EQ(player().GetNextBuildingStep(2), nullptr);

  EXPECT_FALSE(player().LevelUpBuilding(1, 1));
  EXPECT_FALSE(player().LevelUpBuilding(1, 2));
  EXPECT_FALSE(player().LevelUpBuilding(1, 3));
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_DIAMOND\nTEXT_BUILDING_LEAGUE_COND_NOT_MATCHED");
  EXPECT_EQ(account().Diamond, 5);

  const BuildingNeeds needs = needsOf(*tables().GetTerritoryData(1, 2));
  EXPECT_EQ(needs.league, LeagueType::LEAGUE_2);
  EXPECT_EQ(needs.buildingCount, 3);

  player().LevelUpBuilding(3, 1);
  player().LevelUpBuilding(2, 2);
  EXPECT_EQ(player().NewlyBuildingList, (std::vector{2, 3}));
}

TEST_F(TerritoryTest, taxCountsWholeMinutesOfAllButTheCastle) {
  beginWithLand();
  account().Diamond = 30;
  player().LevelUpBuilding(1, 1);
  passTime(90.5 * 60);
  EXPECT_FALSE(player().GetTerritoryTax()) << "and the minutes are kept";

  player().LevelUpBuilding(2, 1);
  EXPECT_TRUE(dot(NotificationType::TERRITORY_TAX_AVAILABLE));
  EXPECT_TRUE(player().GetTerritoryTax());
  EXPECT_EQ(account().Diamond, 270);
  EXPECT_FALSE(dot(NotificationType::TERRITORY_TAX_AVAILABLE));

  passTime(59);
  EXPECT_FALSE(player().GetTerritoryTax());
  passTime(2);
  EXPECT_TRUE(player().GetTerritoryTax());
  passTime(600);
  EXPECT_FALSE(player().GetTerritoryTax()) << "no collection is left";
  EXPECT_EQ(account().Diamond, 273);
}

TEST_F(TerritoryTest, aRelicBossLevelIsPaidInDiamonds) {
  begin();
  account().Diamond = 50;
  player().LevelUpRelicBoss(30);
  EXPECT_EQ(account().Diamond, 20);
}

TEST_F(TerritoryTest, soldiersAreHiredOnceAndFiveGoOut) {
  std::string soldiers, creatures;
  for (int id = 1; id <= 6; ++id) {
    soldiers += formatText(
        "data_id={0}; creature_id=8{0}; available=y; employment_price=1000; max_level=2; "
        "levelup_price_ratio=1.5\n",
        id);
    creatures += formatText("id=8{0}; type=SOLDIER; available=y\n", id);
  }
  begin({{TERRITORY_SOLDIER, soldiers}, {CREATURE, creatures}});
  account().Gold = 10'000;
  EXPECT_FALSE(player().LevelupSoldier(1));
  for (int id : {1, 1, 2, 3, 4, 5, 6}) player().HireSoldier(id);
  EXPECT_EQ(account().Gold, 4000);
  EXPECT_TRUE(player().LevelupSoldier(1) && player().LevelupSoldier(1));
  EXPECT_EQ(account().Gold, 4000 - 1500 - 2250);
  EXPECT_FALSE(player().LevelupSoldier(2)) << "too poor";
  account().Gold = 10'000;
  EXPECT_FALSE(player().LevelupSoldier(1)) << "at his best";

  const auto sendAll = [] {
    for (int id = 6; id >= 1; --id) player().ChangeSoldier(id, 1);
  };
  EXPECT_EQ(raised(Player::OnHeroEquipped, sendAll), 5);
  player().ChangeSoldier(6, 0);
  player().ChangeSoldier(1, 1);
  EXPECT_EQ(store().GetHero(CreatureType::SOLDIER, 81)->EquipState, 1);
}
