#include "GrowingHero.h"
#include "player/growth/TrainingLine.h"
#include "support/OtherPlayer.h"
#include "ui/growth/ResetContentsLevelUp.h"
#include "ui/main/Navigation.h"
#include "ui/main/UIMainMenu.h"
#include "ui/shared/GrowthPanel.h"

namespace {

using LevelPanels = GrowingHero;

TEST_F(LevelPanels, takeThePriceThatTheyShowFromTheFirstLevelToTheLast) {
  game->give("EXP", 1e18);
  game->wait(0.1);
  const struct {
    const char *tab, *button, *goods;
    BonusSource source;
  } panels[] = {
      {"GROWTH_MEDAL", "row/actionBtn", "DIAMOND", BonusSource::Medals},
      {"GROWTH_ELIXIR", "row/actionBtn", "DIAMOND", BonusSource::Elixirs},
      {"GROWTH_DIMENSION_SWORD", "row/levelUpBtn", "ITEM_SWORD_SHARD", BonusSource::DimensionSwords},
      {"GROWTH_HERO_PASSIVE", "row/Button_LevelUp", "ITEM_SOUL_STONE", BonusSource::HeroPassives},
      {"AWAKENING_MEDAL_2", "row/actionBtn", "ITEM_SOUL_STONE", BonusSource::AdvancedMedals},
      {"AWAKENING_ELIXIR_2", "actionBtn", "ITEM_FLAME_ORB", BonusSource::AdvancedElixirs}};
  for (const auto& panel : panels) {
    SCOPED_TRACE(panel.tab);
    const std::string button = panel.button;
    player().UpdateMoney(0, -account().Diamond);
    player().UpdateItem(ItemType::GROCERY, groceries("ITEM_SOUL_STONE", 0).itemId, 0, 0, true);
    open(panel.tab);
    const double before = power();

    game->give(panel.goods, priceOn(button) - 1);
    game->tap(button);
    EXPECT_EQ(gainOf(panel.source), 0);
    game->give(panel.goods, 1);
    game->tap(button);
    EXPECT_GT(gainOf(panel.source), 0);
    EXPECT_EQ(owned(panel.goods), 0);

    game->give(panel.goods, 1e6);
    EXPECT_TRUE(repeat(
        "hold " + button + " 4", [&] { return game->find(button + "/Text_Max"); }, 10));
    EXPECT_FALSE(game.isOn(button));
    EXPECT_GT(power(), before);
  }
  EXPECT_TRUE(store().GetAchievement(static_cast<int32>(TitleGroup::HERO_PASSIVE)));

  // The last panel has one button for all its abilities. It raises the one that the player has chosen.
  game->play("tap itemList/entry; tap actionBtn; wait 0.1");
  EXPECT_EQ(game->text("detailLevel"), "Lv. 1");
}

TEST_F(LevelPanels, aDotComesWithItsMaterialAndGoesWithIt) {
  const auto hasDot = [&](std::string tab) { return game->await(tab + "/Notify").opacity > 0; };
  open("GROWTH_HERO_PASSIVE");
  player().GiveReward(ItemType::GROCERY, groceries("ITEM_SOUL_STONE", 0).itemId, 10, false);
  game->wait(0.1);
  EXPECT_FALSE(hasDot("GROWTH_HERO_PASSIVE"));
  const int32 opensAt = tables().GetHeroPassiveData(1, 1)->OpenLevel;
  player().UpdateHeroExp(CreatureType::KNIGHT, 1, tables().GetLevelTotalEXP(opensAt));
  game->wait(0.1);
  EXPECT_TRUE(hasDot("GROWTH_HERO_PASSIVE"));

  open("AWAKENING_MEDAL_2");
  EXPECT_FALSE(hasDot("AWAKENING_ELIXIR_2"));
  player().GiveReward(ItemType::GROCERY, groceries("ITEM_FLAME_ORB", 0).itemId, 5, false);
  game->tap("row/actionBtn");  // a beast costs the same stones as the talents
  EXPECT_TRUE(hasDot("AWAKENING_ELIXIR_2"));
  open("GROWTH_HERO_PASSIVE");
  EXPECT_FALSE(hasDot("GROWTH_HERO_PASSIVE"));

  const auto canSip = [&] { return game->await("GROWTH_ELIXIR/Notify2").opacity > 0; };
  open("GROWTH_MEDAL");
  player().UpdateMoney(0, 50 - account().Diamond);
  game->wait(0.1);
  EXPECT_TRUE(canSip());
  game->play("tap row/actionBtn; wait 0.1");  // medals cost diamonds, too
  EXPECT_FALSE(canSip()) << account().Diamond;
}

TEST_F(LevelPanels, meltedMedalsBecomeDiamondsAgainThroughTheShop) {
  constexpr int32 bloodStone = 9, fiveHundred = 12, single = 10;
  open("GROWTH_MEDAL");
  game->play("give DIAMOND 2000; hold row/actionBtn 3");
  const int64 spent = 2000 - account().Diamond;
  game->play("tap btnReset; tap btnConfrim; await ResetContentsLevelUp");
  EXPECT_GT(gainOf(BonusSource::Medals), 0);

  game->give("DIAMOND", tables().GetShopData(ShopType::SHOP_RUBY, bloodStone)->PriceValue);
  player().BuyShopItem(ShopType::SHOP_RUBY, bloodStone);
  game->tap("btnConfrim");
  EXPECT_EQ(gainOf(BonusSource::Medals), 0);
  EXPECT_EQ(owned("ITEM_KARMA_STONE"), spent);
  for (int32 row : {fiveHundred, single})
    while (player().GetShopPrice(*tables().GetShopData(ShopType::SHOP_RUBY, row)).canPay())
      player().BuyShopItem(ShopType::SHOP_RUBY, row);
  EXPECT_EQ(owned("ITEM_KARMA_STONE"), 0);
  EXPECT_EQ(owned("DIAMOND"), 2000);
}

TEST_F(LevelPanels, theResetOfSkillsAsksForItsPriceAndTakesNothing) {
  game->play("give ITEM_BLOOD_SOTNE 999");
  showResetContentsLevelUp(ResettableContents::SKILL);
  EXPECT_EQ(priceOn("btnConfrim"), 1000);
  EXPECT_EQ(game->text("ResetContentsLevelUp/info"), GetText("TEXT_SKILL_RESET_INFO"));
  game->play("tap btnConfrim; await ResetContentsLevelUp; give ITEM_BLOOD_SOTNE 1; tap btnConfrim");
  EXPECT_FALSE(game->find("ResetContentsLevelUp"));
  EXPECT_EQ(owned("ITEM_BLOOD_SOTNE"), 1000);
}

TEST_F(LevelPanels, theTalentsAreThoseOfTheHeroThatIsAskedFor) {
  open("GROWTH_HERO_PASSIVE");
  GrowthPanel& panel = *game->await("UIGrowthHeroPassive").get<GrowthPanel>();
  for (auto [hero, hasTalents] : {std::pair("2", false), {"1", true}}) {
    panel.set("creatureId", hero);
    game->wait(0.1);
    EXPECT_EQ(game->find("UIGrowthHeroPassive/row") != nullptr, hasTalents) << hero;
  }

  // The hero's level limits the talents, and the button tells which level he needs next.
  game->give("ITEM_SOUL_STONE", 1e6);
  store().AddHeroLevel(CreatureType::KNIGHT, 1, tables().GetHeroPassiveData(1, 1)->OpenLevel);
  const int32 level = player().GetMainHero()->Level;
  game->hold("row/Button_LevelUp", 4);
  EXPECT_EQ(store().GetHeroPassive(1, 1)->Level, tables().GetCurrentMaxPassiveSkill(1, level));
  EXPECT_EQ(game->text("row/Text_Value"),
            formatText("Lv.{0}", tables().GetNextHeroLevelToExpandPassiveSkillMaxLevel(1, level)));
  EXPECT_FALSE(game.isOn("row/Button_LevelUp"));

  game->give("EXP", 1e18);
  for (std::size_t place = 1; place <= tables().GetHeroPassiveDatas(1).size(); ++place) {
    EXPECT_FALSE(player().IsAllHeroPassiveMaxLevel(1));
    player().LevelUpHeroPassiveSkill(1, static_cast<int32>(place), 100);
  }
  EXPECT_TRUE(player().IsAllHeroPassiveMaxLevel(1));
}

TEST_F(LevelPanels, aTitleComesWithTheSwordsThatEarnIt) {
  const auto title = static_cast<int32>(TitleGroup::DIMENSION_SWORD);
  game->give("ITEM_SWORD_SHARD", 1e6);
  for (const DimensionSwordInfoData& sword :
       tables().GetDimensionSwordInfoDatas(DimensionSwordType::DIMENSION_SWORD_HOLY))
    player().LevelUpDimensionSword(sword.Type, sword.Id, sword.MaxLevel);
  ASSERT_TRUE(store().GetAchievement(title));
  EXPECT_TRUE(store().GetAchievement(title)->Finished);

  open("GROWTH_DIMENSION_SWORD");
  EXPECT_FALSE(game->find("row/Text_Max"));
  game->play("tap menuList/HOLY; wait 0.1");
  EXPECT_TRUE(game->find("row/Text_Max"));
}

TEST_F(LevelPanels, aPetIsBoughtRaisedAndTakenAlong) {
  open("GROWTH_PET");
  game->give("DIAMOND", priceOn("row/purchaseBtn"));
  game->give("ITEM_WILD_ESSENCE", player().GetPetLevelUpPrice(1).amount);
  const double before = power();
  game->play("tap row/purchaseBtn; tap btnConfrim");
  EXPECT_EQ(account().Diamond, 0);
  EXPECT_EQ(game->text("row/level"), "Lv.0");
  EXPECT_GT(game->await("GROWTH_PET/Notify2").opacity, 0);  // the pet can be raised at once

  game->play("tap row/levelUpBtn; tap row/levelUpBtn");
  EXPECT_EQ(game->text("row/level"), "Lv.1");
  EXPECT_EQ(owned("ITEM_WILD_ESSENCE"), 0);
  game->play("give ITEM_WILD_ESSENCE 1e5; hold row/levelUpBtn 6; await row/Text_Max");
  EXPECT_GT(power(), before);

  game->play("tap row/equipBtn; tap row/unequipBtn");
  EXPECT_EQ(store().GetEquippedPetId(), 1) << "a double tap doesn't send the pet home";
  game->play("wait 0.5; tap row/unequipBtn");
  EXPECT_EQ(store().GetEquippedPetId(), 0);
}

TEST_F(LevelPanels, trainingTakesTimeOrDiamondsAndOpensTheNextGroup) {
  open("GROWTH_TRAINING");
  EXPECT_TRUE(game->find("row#3/frameMask"));  // of the locked lines, only the next one is shown
  EXPECT_FALSE(game->find("UIGrowthTraining/row#4"));
  const double before = power();
  const TrainingLine first(tables().GetTrainingInfoData(1));
  game->play("tap row#0/btnTraining; tap row#0/btnInstantComplete");
  EXPECT_TRUE(first.isRunning()) << "a double tap doesn't finish it, too";
  game->play("away 1; await row#0/btnTraining");
  ASSERT_TRUE(happens(game, [] { return account().Diamond > 0; })) << "the reward for the hour";
  PopupManager::Instance->HidePopup("OfflineRewardPopup");
  EXPECT_EQ(game->text("row/textLevel"), "Lv1");
  EXPECT_GT(power(), before);

  // A training step can only be finished at once for free if little time is left. Otherwise that costs
  // diamonds.
  player().UpdateMoney(0, -account().Diamond);
  EXPECT_TRUE(repeat("wait 0.5; tap row#0/btnTraining; wait 0.5; tap row#0/btnInstantComplete",
                     [&] { return first.isRunning(); }));
  const int32 level = first.level();
  game->give("DIAMOND", 1);
  game->tap("row#0/btnInstantComplete");
  EXPECT_EQ(first.level(), level + 1);
  EXPECT_EQ(account().Diamond, 0);

  for (int16 reached : {4, 5}) {  // the third line needs the fifth level of the first
    store().UpdateTraining(1, reached, serverTime(), 0);
    game->wait(0.1);
    EXPECT_EQ(game.isOn("row#2/btnTraining"), reached == 5) << reached;
  }

  const auto finishAll = [this](int32 row) {
    const TrainingLine line(tables().GetTrainingInfoData(row + 1));
    return repeat(formatText("tap row#{0}/btnInstantComplete", row), [&] {
      if (!line.isAtMaximum()) line.start();
      return line.isAtMaximum();
    });
  };
  game->give("DIAMOND", 1000);
  for (int32 row = 0; row < 3; ++row) EXPECT_TRUE(finishAll(row));
  EXPECT_EQ(game->text("row#0/btnTraining"), "MAX");
  EXPECT_FALSE(game->find("row#3/frameMask"));
  EXPECT_TRUE(game->find("row#6/frameMask"));
  game->give("DIAMOND", 1e6);
  for (int32 row = 3; row < tables().GetTrainingInfoDataCount(); ++row) {
    scrollTo(formatText("row#{0}/btnTraining", row));
    ASSERT_TRUE(finishAll(row));
  }
}

TEST_F(LevelPanels, masteriesOpenOneAnotherAndAreResetDeckByDeck) {
  store().UpdateMasteryPoint(0, 11 - player().GetCurrentMasteryPoint());
  open("GROWTH_MASTERY");
  const double before = power();
  game->play("tap row#1/node; await selectedWholeMask; tap row/node; tap levelUpBtn");
  EXPECT_EQ(game->text("levelUpFrame/slider"), "1/5");
  game->play("tap maxLevelUpBtn; tap row/node#1; tap maxLevelUpBtn; tap row#1/node; tap maxLevelUpBtn");
  EXPECT_EQ(game->text("levelUpFrame/slider"), "1/5");
  EXPECT_EQ(game->text("masteryPoint"), "Mastery points : 0");
  EXPECT_GT(power(), before);

  game->tap("deck2");
  EXPECT_FALSE(game->find("levelUpFrame"));
  EXPECT_EQ(power(), before);
  game->play("tap deck1; tap resetBtn");
  game->give("DIAMOND", priceOn("btnConfrim"));
  game->tap("btnConfrim");
  EXPECT_EQ(game->text("masteryPoint"), "Mastery points : 11");
  EXPECT_EQ(account().Diamond, 0);
}

TEST_F(LevelPanels, openTogetherWithTheirTabs) {
  for (auto [subMenu, name] : members<MainSubMenuType>()) {
    const std::string limit(wayTo(name).to.limit);
    if (limit.empty() || !(name.starts_with("GROWTH") || name.starts_with("AWAKENING"))) continue;
    store().UpdateMaxStage(tables().ruleInt("CONTENTS_LIMIT_FOR_" + limit));
    open(name);
    game->wait(0.1);
    EXPECT_FALSE(game->find("UIMainMenu/locked")) << name;
  }
}

TEST_F(LevelPanels, nothingOfTheAwakeningOpensBeforeItsTab) {
  const int32 tab = tables().ruleInt("CONTENTS_LIMIT_FOR_DUNGEON_3");
  for (std::string panel :
       {"DEVILS_WORLD", "RAID_2", "EMBLEM_2", "JEWEL_OPEN", "DIMENSION_PLUNDER", "ELIXIR_2", "BAGUA_2"})
    EXPECT_GE(tables().ruleInt("CONTENTS_LIMIT_FOR_" + panel), tab) << panel;
}

}  // namespace
