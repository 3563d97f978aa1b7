// Tests growth that is bought level by level, and growth by tries that can fail.
#include "support/PlayerFixture.h"

namespace {

constexpr auto knight = CreatureType::KNIGHT;
const char* groceriesRows =
    "id=5; idalias=ITEM_SOUL_STONE; item_type=GROCERY\n"
    "id=6; idalias=ITEM_FLAME_ORB; item_type=GROCERY\n"
    "id=7; idalias=ITEM_BLOOD_SOTNE; item_type=GROCERY\n"
    "id=8; idalias=ITEM_KARMA_STONE; item_type=GROCERY\n"
    "id=9; idalias=ITEM_WILD_ESSENCE; item_type=GROCERY";

struct GrowthTest : PlayerFixture {
  static int32 medal() { return store().GetMedal(MedalType::NORMAL, AbilityType::HP)->Level; }
};

TEST_F(GrowthTest, buysLevelsAsFarAsThePlayerCanPay) {
  begin({{GROCERY, groceriesRows},
         {CREATURE, "id=1; type=KNIGHT; available=y"},
         {HERO_TRANSCENDENCE, "hero_id=1; level=0; m_ps_l=5\nhero_id=1; level=1; m_ps_l=5"},
         {HERO_PASSIVE, "creature_id=1; passive_id=3; base_cost=100; level_up_cost=20; max_level=5"},
         {MEDAL_INFO,
          "type=NORMAL; ability_type=HP; base_cost=100; level_up_cost=20; max_level=5\n"
          "type=ADVANCED; ability_type=HP; base_cost=100; level_up_cost=20; max_level=5"},
         {ELIXIR_INFO,
          "elixir_type=NORMAL; creature_type=KNIGHT; ability_type=HP; base_cost=100; level_up_cost=20; "
          "max_level=5\n"
          "elixir_type=ADVANCED; creature_type=KNIGHT; ability_type=HP; base_cost=100; level_up_cost=20; "
          "max_level=5"},
         {PET, "data_id=1; base_cost=100; level_up_cost=20; max_level=5; cost_grocery_id=9; available=y"},
         {DIMENSION_SWORD_INFO,
          "type=DIMENSION_SWORD_FIRE; data_id=1; levelup_base_cost=100; level_up_cost=20; max_level=5; "
          "levelup_item_type=DIAMOND"}});
  store().AddPet(std::make_shared<PetProperty>(PetProperty{1, 1, 0, 0}));
  using Level = int32 (*)();
  const struct {
    int32 grocery;  // 0: costs diamonds
    void (*buy)(int32 count);
    Level level;
    Price (*price)();
  } systems[] = {
      {0, [](int32 count) { player().LevelUpMedal(MedalType::NORMAL, AbilityType::HP, count); },
       [] { return int32{store().GetMedal(MedalType::NORMAL, AbilityType::HP)->Level}; },
       [] { return player().GetMedalPrice(MedalType::NORMAL, AbilityType::HP); }},
      {5, [](int32 count) { player().LevelUpMedal(MedalType::ADVANCED, AbilityType::HP, count); },
       [] { return int32{store().GetMedal(MedalType::ADVANCED, AbilityType::HP)->Level}; },
       [] { return player().GetMedalPrice(MedalType::ADVANCED, AbilityType::HP); }},
      {0, [](int32 count) { player().LevelUpElixir(ElixirType::NORMAL, knight, AbilityType::HP, count); },
       [] { return int32{store().GetElixir(ElixirType::NORMAL, knight, AbilityType::HP)->Level}; },
       [] { return player().GetElixirPrice(ElixirType::NORMAL, knight, AbilityType::HP); }},
      {6, [](int32 count) { player().LevelUpElixir(ElixirType::ADVANCED, knight, AbilityType::HP, count); },
       [] { return int32{store().GetElixir(ElixirType::ADVANCED, knight, AbilityType::HP)->Level}; },
       [] { return player().GetElixirPrice(ElixirType::ADVANCED, knight, AbilityType::HP); }},
      {9, [](int32 count) { player().LevelUpPet(1, count); }, [] { return int32{store().GetPet(1)->Level}; },
       [] { return player().GetPetLevelUpPrice(1); }},
      {5, [](int32 count) { player().LevelUpHeroPassiveSkill(1, 1, count); },
       [] { return int32{store().GetHeroPassive(1, 3)->Level}; },
       [] { return player().GetHeroPassivePrice(1, 1); }},
      {0,
       [](int32 count) {
         player().LevelUpDimensionSword(DimensionSwordType::DIMENSION_SWORD_FIRE, 1, count);
       },
       [] { return int32{store().GetDimensionSword(DimensionSwordType::DIMENSION_SWORD_FIRE, 1)->Level}; },
       [] { return player().GetDimensionSwordPrice(DimensionSwordType::DIMENSION_SWORD_FIRE, 1); }},
  };
  for (const auto& system : systems) {
    auto give = [&](int64 count) {
      system.grocery ? own(system.grocery, count) : void(account().Diamond = count);
    };
    SCOPED_TRACE(&system - systems);
    give(100 + 120 + 139);
    EXPECT_EQ(system.price().amount, 100);
    system.buy(3);
    EXPECT_EQ(system.level(), 2);
    EXPECT_EQ(system.price().amount, 140);
    EXPECT_EQ(system.price().owned(), 139);
    EXPECT_EQ(told(), system.grocery ? "TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY"
                                     : "TEXT_NOTIFICATION_NOT_ENOUGH_DIAMOND");
    give(1000);
    system.buy(10);
    EXPECT_EQ(system.level(), 5);
    EXPECT_EQ(system.price().owned(), 1000 - 140 - 160 - 180);
    told();
  }
}

TEST_F(GrowthTest, aResetPaysBackWhatMedalsHaveCost) {
  begin({{GROCERY, groceriesRows},
         {MEDAL_INFO, "type=NORMAL; ability_type=HP; base_cost=10; level_up_cost=5; max_level=9"},
         {RULE_SERVER, "id_alias=MEDAL_RESET_COST; value=3"}});
  own(7, 3);
  player().ResetMedal();  // there is nothing to pay back
  EXPECT_EQ(player().GetItemCount(7), 3);
  account().Diamond = 45;
  player().LevelUpMedal(MedalType::NORMAL, AbilityType::HP, 3);
  player().ResetMedal();
  EXPECT_EQ(medal(), 0);
  EXPECT_EQ(player().GetItemCount(7), 0);
  EXPECT_EQ(player().GetItemCount(8), 45);
  EXPECT_EQ(told(), "TEXT_MEDAL_RESET_COMPLETED");
}

TEST_F(GrowthTest, aPetIsBoughtOnce) {
  begin(
      {{PET, "data_id=4; available=y\ndata_id=5; available=y"},
       {ACHIEVEMENT, "id=41051; repeat_type=ACHIEVEMENT_TITLE; repeat_count=1; target_count=2; available=y"},
       {SHOP,
        "shop_type=SHOP_PET; data_id=4; price_type=DIAMOND; price_value=50; reward_type=PET; "
        "reward_data_id=4; "
        "reward_value=1; available=y"}});
  account().Diamond = 120;
  player().BuyPet(4);
  player().BuyPet(4);
  EXPECT_NE(store().GetPet(4), nullptr);
  EXPECT_EQ(account().Diamond, 70);
  player().ChangePet(4);
  EXPECT_EQ(store().GetEquippedPetId(), 4);
  EXPECT_EQ(raised(Player::OnEquippedPetChanged, [] { player().ChangePet(5); }), 0);
  EXPECT_EQ(store().GetEquippedPetId(), 0);

  player().GiveReward({ItemType::PET, 5, 1});
  EXPECT_NE(store().GetAchievement(41051), nullptr) << "a pet that was given counts for titles, too";
}

TEST_F(GrowthTest, trainingTakesItsTimeOrAPrice) {
  begin({{TRAINING_INFO, "data_id=1; group_no=1; max_level=2; training_time_start_level=5; available=y"},
         {TRAINING_TIME, "level=5; duration=60\nlevel=6; duration=90"}});
  player().CompleteTraining(1, 10, 0);  // no training is running
  player().StartTraining(1);
  EXPECT_EQ(store().GetTraining(1)->Finished, serverTime().addSeconds(60));
  player().CompleteTraining(1, 10, 0);  // too few diamonds
  EXPECT_EQ(store().GetTraining(1)->Level, 0);
  account().Diamond = 10;
  player().CompleteTraining(1, 10, 60);
  EXPECT_EQ(account().Diamond, 0);
  EXPECT_FALSE(player().IsTrainingFormulaTypeFinished(1));
  player().StartTraining(1);
  player().CompleteTraining(1, 0, 0);
  EXPECT_TRUE(player().IsTrainingFormulaTypeFinished(1));
  player().StartTraining(1);
  EXPECT_EQ(store().GetTraining(1)->Progress, 0);
}

TEST_F(GrowthTest, triesUseUpCopies) {
  begin({{ARTIFACT_INFO, "data_id=1; ability_type=HP; max_level=2"},
         {ARTIFACT_ABILITY,
          "artifact_enhancement_prob=250\nartifact_enhancement_prob=250\nartifact_enhancement_prob=250"},
         {EMBLEM_INFO, "class_type=NORMAL; type=EMBLEM_FIRE; data_id=1; max_level=20; available=y"},
         {EMBLEM_ABILITY, "emblem_enhancement_prob=0\nemblem_enhancement_prob=1000"}});
  auto artifact =
      std::make_shared<ArtifactProperty>(ArtifactProperty{1, static_cast<uint8>(AbilityType::HP), 0, 9});
  store().AddArtifact(artifact);
  chance().script({0.25, 0.2499, 0.9, 0.1});  // the second and the fourth try succeed
  std::vector<bool> tries;
  const Subscription hearing =
      Player::OnArtifactLevelUpChanged.subscribe([&](bool succeeded) { tries.push_back(succeeded); });
  player().LevelUpArtifact(AbilityType::HP, 100);
  EXPECT_EQ(tries, (std::vector{false, true, false, true}));
  EXPECT_EQ(store().GetArtifact(AbilityType::HP)->Level, 2);
  EXPECT_EQ(store().GetArtifact(AbilityType::HP)->Count, 5);

  store().AddEmblem(std::make_shared<EmblemProperty>(EmblemProperty{1, 1, 1, 1, 1, 3}));
  auto emblem = [] { return store().GetEmblem(EmblemClassType::NORMAL, EmblemType::EMBLEM_FIRE, 1); };
  EXPECT_TRUE(player().LevelUpEmblem(EmblemClassType::NORMAL, EmblemType::EMBLEM_FIRE, 1));
  EXPECT_EQ(emblem()->Level, 2);
  EXPECT_FALSE(player().LevelUpEmblem(EmblemClassType::NORMAL, EmblemType::EMBLEM_FIRE, 1));
  EXPECT_EQ(emblem()->Level, 1);
  store().UpdateEmblem(EmblemClassType::NORMAL, EmblemType::EMBLEM_FIRE, 1, 0, 1, true);
  EXPECT_FALSE(player().LevelUpEmblem(EmblemClassType::NORMAL, EmblemType::EMBLEM_FIRE, 1));
  EXPECT_EQ(emblem()->Level, 0);  // the level doesn't fall below 0
  EXPECT_EQ(emblem()->Count, 0);
}

TEST_F(GrowthTest, drawsOnlyWhatCanStillBeUsed) {
  begin({{ARTIFACT_INFO,
          "data_id=1; ability_type=HP; max_level=2\ndata_id=2; ability_type=DAMAGE; max_level=2"},
         {LIANDAN_INFO, "data_id=1; ability_type=HP; max_level=2"},
         {RANDOM_BOX, "data_id=1; random_reward_group_id=1"},
         {RANDOM_REWARD,
          "group_id=1; reward_type=ARTIFACT; id=1; value_min=1; value_max=1; prob=5000\n"
          "group_id=1; reward_type=ARTIFACT; id=2; value_min=1; value_max=1; prob=5000"},
         {SHOP,
          "shop_type=SHOP_ARTIFACT_DRAW; data_id=1; price_type=DIAMOND; price_value=999; "
          "reward_type=RANDOM_BOX; "
          "reward_data_id=1; reward_value=3; available=y"},
         {VIP, "data_id=1; vip_point=0; artifact_draw_cost_down=10"}});
  store().AddArtifact(
      std::make_shared<ArtifactProperty>(ArtifactProperty{1, static_cast<uint8>(AbilityType::HP), 2, 4}));
  account().Diamond = 900;
  EXPECT_EQ(player().DrawArtifact(1), (std::vector<int32>{2, 2, 2}));
  EXPECT_EQ(account().Diamond, 1);
  EXPECT_EQ(store().GetArtifact(AbilityType::DAMAGE)->Count, 3);
  EXPECT_TRUE(player().ExtractArtifact(AbilityType::HP));  // each copy pays a third of the draw, minus 10%
  EXPECT_EQ(account().Diamond, 1 + 4 * 299);
  store().UpdateArtifact(AbilityType::DAMAGE, 2, 0);
  told();
  EXPECT_TRUE(player().DrawArtifact(1).empty());
  EXPECT_EQ(told(), "TEXT_ALL_ARTIFACT_MAX_LEVEL");

  EXPECT_FALSE(player().IsAllLiandanMaxLevel());
  store().AddLiandan(
      std::make_shared<LiandanProperty>(LiandanProperty{1, static_cast<uint8>(AbilityType::HP), 2}));
  EXPECT_TRUE(player().IsAllLiandanMaxLevel());
}

TEST_F(GrowthTest, tellsHowManyOfEachEmblemWereDrawn) {
  begin({{"text_client", "alias=TEXT_GETTING_ITEM_VALUE; en=@0: @1"},
         {EMBLEM_INFO,
          "class_type=NORMAL; type=EMBLEM_FIRE; data_id=1; max_level=9; name_alias=BANNER; available=y\n"
          "class_type=NORMAL; type=EMBLEM_FIRE; data_id=2; max_level=9; name_alias=TRACK; available=y"},
         {RANDOM_BOX, "data_id=1; random_reward_group_id=1"},
         {RANDOM_REWARD,
          "group_id=1; reward_type=EMBLEM; id=1; value_min=1; value_max=1; prob=5000\n"
          "group_id=1; reward_type=EMBLEM; id=2; value_min=1; value_max=1; prob=5000"},
         {SHOP,
          "shop_type=SHOP_EMBLEM; data_id=1; price_type=DIAMOND; price_value=10; reward_type=RANDOM_BOX; "
          "reward_data_id=1; reward_value=1; available=y"}});
  account().Diamond = 30;
  chance().script({0.1, 0.9, 0.9});
  EXPECT_EQ(player().DrawEmblem(EmblemClassType::NORMAL, EmblemType::EMBLEM_FIRE, 1, 3).DataId, 2);
  EXPECT_EQ(told(), "BANNER: 1\nTRACK: 2");
}

TEST_F(GrowthTest, masteryNeedsPointsAndTheGroupBefore) {
  begin({{MASTERY,
          "group_id=1; data_id=1; max_level=10; available=y\n"
          "group_id=2; data_id=1; max_level=5; preceding_group=1; preceding_group_level=9; available=y"},
         {RULE_SERVER,
          "id_alias=RESET_MASTERY_POINT_COST; value=20\nid_alias=CONTENTS_LIMIT_FOR_MASTERY; value=0"}});
  account().MasteryPoint1 = 13;
  account().MasteryPoint2 = 4;
  EXPECT_FALSE(player().LevelUpMastery(2, 1, false));
  EXPECT_EQ(told(), "TEXT_PREVIOUS_MASTERY_LEVEL_INSUFFICIENT");
  EXPECT_TRUE(player().LevelUpMastery(1, 1, false));
  EXPECT_TRUE(player().LevelUpMastery(1, 1, true));
  EXPECT_TRUE(player().LevelUpMastery(1, 1, true));  // changes nothing: the highest level is reached
  EXPECT_EQ(player().GetCurrentMasteryPoint(), 3);
  EXPECT_EQ(player().GetCurrentTotalMasteryPoint(), 13);
  account().Diamond = 20;
  player().ResetMastery();
  EXPECT_EQ(account().Diamond, 0);
  EXPECT_EQ(account().MasteryPoint1, 13);
  EXPECT_EQ(account().MasteryPoint2, 4);
  player().UpdateMasteryDeck(2);  // this deck has no points
  EXPECT_FALSE(dot(NotificationType::MASTERY_AVAILABLE));
  player().LoadPreset(1);  // the preset uses the first deck
  EXPECT_TRUE(dot(NotificationType::MASTERY_AVAILABLE));
}

}  // namespace
