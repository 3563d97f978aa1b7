#include "player/growth/Bonuses.h"
#include "support/PlayerFixture.h"
#include "tables/BattleFormula.h"

namespace {

struct RewardBonusTest : PlayerFixture {
  static void ownBought(int32 product) {
    player().UpdateItem(ItemType::IAP, product, 1, 60);
    Change().recount();
  }
};

TEST_F(RewardBonusTest, nothingOwnedChangesNothing) {
  begin();
  const AbilityOption& bonus = player().AbilityOpt();
  for (double factor : {bonus.GoldRewardUp, bonus.ExpRewardUp, bonus.ItemRewardUp, bonus.EquipmentRewardUp,
                        bonus.RaidChallengeRewardUp, bonus.TowerRewardUp, bonus.DefensiveBattleRewardUp,
                        bonus.DevilsRewardUp})
    EXPECT_EQ(factor, 1);
  EXPECT_EQ(bonus.DungeonRewardUp, 0);  // not a factor but an increase
}

TEST_F(RewardBonusTest, anAdBuffGainsItsLevelOnceTheRewardIsTaken) {
  begin();
  for (auto [buff, step, finished, level] : {std::array{1, 3, 1, 2}, {2, 3, 2, 3}, {3, 0, 0, 0}}) {
    store().AddAchievement(std::make_shared<AchievementProperty>(
        AchievementProperty{.UserNo = 1,
                            .Id = static_cast<int32>(AchievementDataId::AD_BUFF_DAMAGE) - 1 + buff,
                            .SubId = step,
                            .Finished = static_cast<uint8>(finished)}));
    EXPECT_EQ(GetAdBuffLevel(buff), level);
  }
  EXPECT_EQ(GetAdBuffLevel(4), 0);
}

TEST_F(RewardBonusTest, onlyTheFirstPackageIsAWholeFactor) {
  begin({{IAP,
          "market=MARKET_GOOGLE; inapp_type=IAP_LEAGUE_PACKAGE; data_id=701; product_id=a; available=y\n"
          "market=MARKET_GOOGLE; inapp_type=IAP_LEAGUE_PACKAGE; data_id=702; product_id=b; available=y"},
         {PACKAGE,
          "iap_data_id=701; ability_type_1=GOLD; ability_value_1=150\n"
          "iap_data_id=702; ability_type_1=GOLD; ability_value_1=150"}});
  ownBought(701);
  EXPECT_DOUBLE_EQ(player().AbilityOpt().GoldRewardUp, 1.5);
  ownBought(702);
  EXPECT_DOUBLE_EQ(player().AbilityOpt().GoldRewardUp, 3);
  passTime(3601);
  Change().recount();
  EXPECT_EQ(player().AbilityOpt().GoldRewardUp, 1);
}

TEST_F(RewardBonusTest, factorsOfAKindAddUpAndKindsAreMultiplied) {
  begin({{PET,
          "data_id=1; available=y; equip_ability_type=GOLD; equip_formula_type=SUM; equip_ability_value=20; "
          "equip_ability_levelup_value=5\n"
          "data_id=2; available=y; equip_ability_type=GOLD; equip_formula_type=AMPLIFIER; "
          "equip_ability_value=10\n"
          "data_id=3; available=y; equip_ability_type=ITEM_DROP_ACQUISITION; equip_formula_type=SUM; "
          "equip_ability_value=30"},
         {TERRITORY,
          "building_id=1; level=1; available=y; ability_type=PET_ABILITY_UP; formula_type=SUM; "
          "ability_value=100\n"
          "building_id=2; level=1; available=y; ability_type=FIELD_REWARD_UP; formula_type=SUM; "
          "ability_value=5"},
         {TERRITORY_SOLDIER, "data_id=1; creature_id=80; available=y"},
         {TERRITORY_SOLDIER_MASTERY,
          "level_sum=10; ability_type=GOLD; formula_type=MULTIPLY; ability_value=7; available=y\n"
          "level_sum=20; ability_type=GOLD; formula_type=AMPLIFIER_3; ability_value=50; available=y\n"
          "level_sum=30; ability_type=GOLD; formula_type=AMPLIFIER_3; ability_value=1000; available=y"},
         {ARTIFACT_ABILITY, "gold=3\ngold=9"},
         {PRIVATE_BUFF, "data_id=4; ability_type=FIELD_REWARD_UP; ability_value=20"},
         {AD_BUFF, "data_id=3; ability_type=GOLD; base_value=10; content_quota=ADS_BUFF"}});
  for (int32 pet : {1, 2, 3})
    store().AddPet(
        std::make_shared<PetProperty>(PetProperty{1, pet, static_cast<int16>(pet == 1 ? 2 : 0), 0}));
  for (int16 building : {1, 2})
    store().AddTerritory(std::make_shared<TerritoryProperty>(TerritoryProperty{1, building, 6}));
  store().AddHero(CreatureType::SOLDIER, std::make_shared<HeroProperty>(HeroProperty{
                                             .UserNo = 1, .Type = 8, .DataId = 80, .Level = 20}));
  store().AddArtifact(
      std::make_shared<ArtifactProperty>(ArtifactProperty{1, static_cast<uint8>(AbilityType::GOLD), 2, 0}));
  player().activatedAdBuffs[2] = true;
  player().UpdateItem(ItemType::PRIVATE_BUFF, 4, 1, 60);
  Change().recount();
  const AbilityOption& bonus = player().AbilityOpt();
  // The first building doubles the bonuses of pets.
  EXPECT_DOUBLE_EQ(bonus.GoldRewardUp, (1 + 0.6 + 0.09 + 0.07) * (1 + 10 * double{0.01F} + 0.2) * 1.5);
  EXPECT_DOUBLE_EQ(bonus.ItemRewardUp, 1 + 0.6 + 0.05 + 0.2);
  EXPECT_DOUBLE_EQ(bonus.EquipmentRewardUp, 1 + 0.05 + 0.2);
  EXPECT_EQ(bonus.ExpRewardUp, 1);
}

TEST_F(RewardBonusTest, aSmallBonusAlsoRaisesSingleDrops) {
  begin({{PET,
          "data_id=1; available=y; equip_ability_type=ITEM_DROP_ACQUISITION; equip_formula_type=SUM; "
          "equip_ability_value=10"},
         {LEAGUE, "league=LEAGUE_1; data_id=1; starting_rank=100; available=y"},
         {BATTLE_CONTENTS, "data_id=1; random_box=1"},
         {RANDOM_BOX, "data_id=1; random_reward_group_id=1"},
         {RANDOM_REWARD, "group_id=1; reward_type=DIAMOND; value_min=1; value_max=1; prob=10000"},
         {RULE_SERVER,
          "id_alias=SMURFING_RANDOM_MAX_REWARD_COUNT; value=2\nid_alias=MAX_OFFLINE_REWARD_TIME; value=1\n"
          "id_alias=OFFLINE_REAWRD_PLAY_TIME_UNIT; value=60\n"
          "id_alias=OFFLINE_REAWRD_DIAMOND_REWARD_RATIO; value=1.5"}});
  player().GiveReward({ItemType::PET, 1});
  // A monster gives 1.1 diamonds on average, and 1.65 while the player is away.
  for (auto [luck, hunting, away] : {std::tuple(0.3, 1, 1), {0.4, 1, 2}, {0.95, 2, 2}}) {
    chance().script({0, 0, 0, luck});
    EXPECT_EQ(player().GiveDrops(1, 0, [](int64) {}).at(0).Value, hunting) << luck;
    chance().script({0, 0, luck});
    player().lastUpdatedTime = serverTime().addSeconds(-60);
    player().GiveOfflineReward();
    EXPECT_EQ(player().offlineReward.results.at(0).Value, away) << luck;
  }
}

}  // namespace
