#include <cmath>

#include "player/growth/LevelStep.h"
#include "player/growth/OptionSlots.h"
#include "support/PlayerFixture.h"

namespace {

using enum NotificationType;

struct DotTest : PlayerFixture {
  static void quota(ContentQuotaType type, int32 subType, int32 left) {
    if (!store().GetContentQuota(type, subType))
      store().AddContentQuota(std::make_shared<ContentQuotaProperty>(
          ContentQuotaProperty{1, static_cast<uint8>(type), static_cast<uint8>(subType), {}, 0}));
    store().UpdateContentQuota(type, subType, {}, left);
  }
  static void achievement(int32 id, REWARD_STATE state) {
    store().AddAchievement(std::make_shared<AchievementProperty>(AchievementProperty{.UserNo = 1, .Id = id}));
    store().UpdateAchievementReward(id, static_cast<uint8>(state), {});
  }
};

// Each case gives the player exactly what turns a dot on. With a little less, the dot is off. If `enough` is
// 0, nothing turns it on.
TEST_F(DotTest, isOnWhenThereIsSomethingToDo) {
  begin(
      {{RULE_SERVER, "id_alias=CONTENTS_LIMIT_FOR_RAID; value=50\nid_alias=CONTENTS_LIMIT_FOR_PET; value=50"},
       {GROCERY,
        "id=7; idalias=ITEM_WILD_ESSENCE; item_type=GROCERY\n"
        "id=101; idalias=ITEM_VORN_POINT; item_type=GROCERY"},
       {PET, "data_id=1; max_level=5; cost_grocery_id=7; base_cost=10; level_up_cost=3; available=y"},
       {IAP,
        "market=MARKET_GOOGLE; inapp_type=IAP_DIAMOND; data_id=11; price_kr=15; available=y\n"
        "market=MARKET_GOOGLE; inapp_type=IAP_DAILY_FREE_PACKAGE; data_id=20; available=y\n"
        "market=MARKET_GOOGLE; inapp_type=IAP_PASS_PACKAGE; data_id=40; available=y"},
       {ACHIEVEMENT,
        "id=1; sub_id=1; repeat_type=ACHIEVEMENT_DAILY; available=y\nid=31002; sub_id=1; "
        "repeat_type=ACHIEVEMENT_PASS; available=y"},
       {PASS, "pass_type=PASS_LEVEL; iap_id=40; paid_id=31002; available=y"},
       {TERRITORY_SOLDIER,
        "data_id=1; creature_id=5; employment_price=100; max_level=3; "
        "levelup_price_ratio=2; available=y"},
       {DUNGEON,
        "region_id=3; open_stage_no=60; available=y\n"
        "region_id=4; open_stage_no=60; ticket_item_type=GROCERY; available=y"},
       {DEVIL_ABILITY, "data_id=1; available=y\ndata_id=2; available=y"},
       {TRAINING_INFO, "data_id=1; max_level=2; available=y"}});
  using enum ContentQuotaType;
  store().AddPet(std::make_shared<PetProperty>(PetProperty{1, 1, 2, 0}));
  store().AddTraining(std::make_shared<TrainingProperty>(TrainingProperty{.UserNo = 1, .DataId = 1}));
  struct Case {
    NotificationType kind;
    const char* what;
    std::function<void(int)> give;
    int enough;
  };
  auto stage = [](int no) { account().MaxStageNo = no; };
  for (const Case& c :
       {Case{MAIL_REMAINED, "a level reward", [](int) { achievement(7006, REWARD_STATE::COMPLETED); }, 1},
        {RAID_FREE_QUOTA_REMAINED, "the stage", [&](int n) { quota(RAID_FREE_ENTRANCE, 1, 1), stage(n); },
         50},
        {RAID_FREE_QUOTA_REMAINED, "entries", [](int n) { quota(RAID_FREE_ENTRANCE, 1, n); }, 1},
        {RAID_RANKING_REWARD_EXIST, "a rank",
         [](int n) {
           store().SetRaidRankingProperty(
               1, std::make_shared<RaidRankingProperty>(RaidRankingProperty{.RaidId = 1, .RewardRank = n}));
         },
         1},
        {ROULETTE_FREE_QUOTA_REMAINED, "a turn", [](int n) { quota(DAILY_ROULETTE, 1, n); }, 1},
        {DUNGEON_FREE_QUOTA_REMAINED, "the stage",
         [&](int n) { quota(DUNGEON_FREE_ENTRANCE, 3, 1), quota(DUNGEON_FREE_ENTRANCE, 4, 0), stage(n); },
         60},
        {DEVILS_WORLD_FREE_QUOTA_REMAINED, "entries for the second devil",
         [](int n) { quota(DEVILS_WORLD_FREE_ENTRANCE, 2, n); }, 1},
        {WORLD_BOSS_QUOTA_REMAINED, "the stage", [&](int n) { quota(WORLD_BOSS_ADS, 0, 1), stage(n); }, 2100},
        {HERO_TRAINING_AVAILABLE, "the last minute of the training",
         [](int n) { store().UpdateTraining(1, 1, serverTime().addMinutes(1 - n), 0); }, 1},
        {PET_LEVEL_UP_AVAILABLE, "essence for level 3", [](int n) { own(7, n); }, 16},
        {TERRITORY_VORN_SHOP_AVAILABLE, "points", [](int n) { own(101, n); }, 1},
        {TERRITORY_SOLDIER_HIRE_AVAILABLE, "gold", [](int n) { account().Gold = n; }, 100},
        {TERRITORY_TAX_AVAILABLE, "nothing built", [](int) {}, 0},
        {PET_AVAILABLE, "no rule", [](int) {}, 0}}) {
    for (int less : {1, 0}) {
      if (c.enough == 1 && less && c.kind == MAIL_REMAINED) continue;
      c.give(c.enough - less);
      EXPECT_EQ(dot(c.kind), c.enough > 0 && !less) << nameOf(c.kind) << ", " << c.what << " less " << less;
    }
  }

  achievement(31002, REWARD_STATE::COMPLETED);
  auto pass = [] { return ContentsNotification::Instance->IsContentsAvailable(ACHIEVEMENT_PASS_COMPLETED); };
  Change();
  EXPECT_FALSE(pass());
  player().UpdateItem(ItemType::IAP, 40, 1);  // the player buys the pass
  EXPECT_TRUE(pass()) << "a change puts the dots right";
}

// With the game's own tables, each dot goes on as soon as the player can pay the cheapest step that it
// announces.
TEST_F(DotTest, goesOnWithThePriceThatIsCharged) {
  beginWith({.assets = folder, .data = folder / "data", .language = "en"});
  constexpr int32 knight = 1, firstBuilding = 2;
  account().MaxStageNo = tables().MaxStageNo();
  player().GetMainHero()->Level = 10'000;
  const PetData& pet = tables().GetPetDatas()[0];
  store().AddPet(std::make_shared<PetProperty>(PetProperty{1, pet.Id}));
  const auto& collection = tables().GetEquipmentCollections(CollectionType::EQUIPMENT)[0];
  store().AddEquipmentCollection(std::make_shared<EquipmentCollectionProperty>(
      EquipmentCollectionProperty{1, static_cast<uint8>(collection.Type), collection.Id}));
  achievement(collection.AchievementId, REWARD_STATE::FINISHED);

  auto elixirs = [](ElixirType type) {
    for (const ElixirInfoData& row : tables().GetElixirInfoDatas(type))
      player().LevelUpElixir(type, row.CreatureType, row.AbilityType, 1);
  };
  struct Case {
    NotificationType kind;
    Price currency;
    std::function<void()> buy;
  };
  for (const Case& c :
       {Case{HERO_ENHANCEMENT_AVAILABLE, gold(0),
             [] {
               for (AbilityType ability : reinforcedAbilities()) player().UpgradeAbility(ability, 1);
             }},
        {MEDAL_PROMOTION_AVAILABLE, medalStep(tables().GetMedalInfoDatas(MedalType::NORMAL)[0]).price,
         [] {
           for (const MedalInfoData& row : tables().GetMedalInfoDatas(MedalType::NORMAL))
             player().LevelUpMedal(MedalType::NORMAL, row.AbilityType, 1);
         }},
        {ELIXIR_LEVEL_UP_AVAILABLE, elixirStep(tables().GetElixirInfoDatas(ElixirType::NORMAL)[0]).price,
         [&] { elixirs(ElixirType::NORMAL); }},
        {ELIXIR_2_LEVEL_UP_AVAILABLE, elixirStep(tables().GetElixirInfoDatas(ElixirType::ADVANCED)[0]).price,
         [&] { elixirs(ElixirType::ADVANCED); }},
        {PET_LEVEL_UP_AVAILABLE, player().GetPetLevelUpPrice(pet.Id),
         [&] { player().LevelUpPet(pet.Id, 1); }},
        {HERO_PASSIVE_LEVEL_UP_AVAILABLE, player().GetHeroPassivePrice(knight, 1),
         [] { player().LevelUpHeroPassiveSkill(knight, 1, 1); }},
        {BAGUA_2_DRAW_AVAILABLE, baguaDrawPrice(BaguaType::ADVANCED, 0),
         [] { player().DrawBaguaAdvanced(0, 1, baguaShopId(BaguaType::ADVANCED, 0), 1); }},
        {EQUIPMENT_COLLECTION_LEVEL_UP, groceries(collection.LevelUpItemId, 0),
         [&] { player().UpdateEquipmentCollectionLevel(collection.Type, collection.Id); }},
        {TERRITORY_SOLDIER_HIRE_AVAILABLE, gold(0), [] { player().HireSoldier(1); }},
        {TERRITORY_BUILDING_LEVEL_UP_AVAILABLE, diamonds(0),
         [] { player().LevelUpBuilding(firstBuilding, 1); }}}) {
    SCOPED_TRACE(nameOf(c.kind));
    auto isOnWith = [&](int64 amount) {
      if (c.currency.currency == ItemType::GROCERY)
        own(c.currency.itemId, amount);
      else if (c.currency.currency == ItemType::GOLD)
        account().Gold = static_cast<double>(amount);
      else
        account().Diamond = amount;
      return dot(c.kind);
    };
    int64 tooLittle = 0, least = 1'000'000'000'000'000;
    EXPECT_FALSE(isOnWith(tooLittle));
    while (tooLittle + 1 < least) {
      const int64 middle = (tooLittle + least) / 2;
      (isOnWith(middle) ? least : tooLittle) = middle;
    }
    ASSERT_TRUE(isOnWith(least));
    double paid = 0;
    Subscription hearing = Change::OnPaid.subscribe([&](const Price& price) { paid += price.amount; });
    c.buy();
    EXPECT_EQ(std::ceil(paid), least);
  }
}

}  // namespace
