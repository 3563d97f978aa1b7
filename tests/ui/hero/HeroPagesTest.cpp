#include "battle/Battle.h"
#include "player/ContentsNotification.h"
#include "player/quests/QuestState.h"
#include "player/quests/TitleShare.h"
#include "support/OtherPlayer.h"
#include "ui/hero/HeroDetailPopup.h"
#include "ui/hero/StatEnhanceInfoPopup.h"
#include "ui/main/Navigation.h"
#include "ui/main/UIMainMenu.h"

namespace {

bool hasDot(NotificationType type) { return ContentsNotification::Instance->IsContentsAvailable(type); }

}  // namespace

TEST(HeroPages, aStatLeadsToWhereItGrowsAndLooksAreKept) {
  RunningGame game("--account new");
  game.arrive();
  game->tap("btnPartyInfo");
  EXPECT_EQ(game->text("CharacterBattleParameter/row#2/Ability"), "150.00%");
  EXPECT_EQ(game->text("CharacterBattleParameter/row#7/Ability"), "100%");
  EXPECT_EQ(game->text("CharacterBattleParameter/row#10/Ability"), "0.0%");
  game->give("GOLD", 1e9);
  player().UpgradeAbility(AbilityType::CRITICAL_PROB, 50);
  game->wait(0.1);
  EXPECT_EQ(game->text("CharacterBattleParameter/row#3/Ability"), "2.50%");

  game->play(
      "tap btnAppearance; tap hairList/CharacterHairIcon#2; tap FACE; tap faceList/CharacterHairIcon#3; "
      "back");
  EXPECT_EQ(player().GetMainHero()->AppearanceHair, 2);
  EXPECT_EQ(player().GetMainHero()->AppearanceHead, 3);

  // A costume raises the battle power as soon as the player owns it.
  const double power = account().BattlePower;
  game->give("COSTUME 21", 1);
  EXPECT_GT(account().BattlePower, power);

  // The third row in the list of ways to raise damage is the training.
  const int32 training = tables().ruleInt("CONTENTS_LIMIT_FOR_TRAINING");
  game->reachStage(training - 1);
  game.arrive();
  game->play("tap btnPartyInfo; tap CharacterBattleParameter/row");
  EXPECT_TRUE(game->find("StatEnhanceInfoPopup/row#2/Mask"));
  EXPECT_FALSE(game->find("StatEnhanceInfoPopup/row#2/Button_ShortCut"));
  game->reachStage(training);  // won while the window is open
  game->play("tap StatEnhanceInfoPopup/row#2/Button_ShortCut; wait 0.2");
  EXPECT_FALSE(game->find("CharacterInfo"));
  UIMainMenu& menu = *PopupManager::Instance->GetPopup<UIMainMenu>("UIMainMenu");
  EXPECT_EQ(menu.GetCurrnetSubMenu(menu.currentType()), MainSubMenuType::GROWTH_TRAINING);

  account().MaxStageNo = 899;  // every system is open there
  Subscription leaving = Player::OnTutorialQuestShortcut.subscribe(
      [](TutorialQuestType way) { EXPECT_NE(destinationOf(way).menu, Menu::None) << nameOf(way); });
  for (std::size_t place = 0; place < tables().GetStatEnhanceContentList(AbilityType::DAMAGE).size();
       ++place) {
    StatEnhanceInfoPopup::Show(AbilityType::DAMAGE);
    game->wait(0.1);
    Button& go = *game->await("StatEnhanceInfoPopup/itemList").children()[place]->below<Button>();
    if (go.isShown()) go.clicked();
  }

  game.arrive();
  game->tap("btnPartyInfo");
  auto gold = [&] { return game->text("CharacterBattleParameter/row#12/Ability"); };
  const std::string before = gold();
  game->play("server premium 1");
  EXPECT_TRUE(happens(game, [&] { return gold() != before; })) << "a buff begins while he looks";
}

TEST(HeroPages, aLeaguesTitleIsUnlockedAndCounts) {
  RunningGame game("--account new");
  game.arrive();
  game->reachStage(49);
  Change().title(TitleGroup::STAGE);
  game.arrive();
  EXPECT_TRUE(hasDot(NotificationType::CHARACTER_TITLE_UNLOCK));
  EXPECT_EQ(titleShare(AbilityFormulaType::AMPLIFIER, AbilityType::DAMAGE).earned, 2);

  const double damage = player().Fight.hero->Damage;
  game->play("tap btnMainMenu; tap btnTitle; tap CharacterTitlePopup/LEAGUE");
  EXPECT_TRUE(game->find("CharacterTitlePopup/LEAGUE/Notify"));
  EXPECT_EQ(game->text("titleFrame/row/Content"), "Reach rank 1 in the Rookie league");
  game->play("tap Button_Unlock; wait 0.1");
  EXPECT_TRUE(isRewarded(40011));
  EXPECT_GT(player().Fight.hero->Damage, damage);
  EXPECT_FALSE(game->find("CharacterTitlePopup/LEAGUE/Notify"));
  EXPECT_FALSE(hasDot(NotificationType::CHARACTER_TITLE_UNLOCK));
}

TEST(HeroPages, anEarnedFrameIsBoughtAndWorn) {
  constexpr int32 fiveHundredthStage = 4;
  RunningGame game("--account new");
  game.arrive();
  game->play("give DIAMOND 5000; tap btnPartyInfo; tap FRAME");
  EXPECT_FALSE(game->isReachable(game->await("CostumeBorderFrame/row#3/Button_Purchase")));

  game->play("back; stage 500; arrive");
  player().checkCostumeFrameAchievement(AchievementDataId::NONE);
  EXPECT_TRUE(player().FrameUnlockNotification);
  game->play("tap btnPartyInfo; wait 0.1");
  EXPECT_FALSE(player().FrameUnlockNotification);

  const int64 before = account().Diamond;
  EXPECT_EQ(game->text("CostumeBorderFrame/row#3/Text_Value"), "2,000");
  game->play("tap CostumeBorderFrame/row#3/Button_Purchase; wait 0.5");
  game->play("tap CostumeBorderFrame/row#3/Button_Equip");
  EXPECT_EQ(account().Diamond, before - 2000);
  EXPECT_EQ(store().GetEquippedCostumeId(CostumeType::COSTUME_FRAME), fiveHundredthStage);
}

TEST(HeroPages, soulStonesRaiseSkillAndTalents) {
  RunningGame game("--account mid");
  game.arrive();
  store().UpdateSkillLevel(SkillType::ACTIVE, CreatureType::KNIGHT, 1, 4, 1);
  game->play("give ITEM_SOUL_STONE 10000; tap btnPartyInfo");
  const std::string hitPoints = game->text("CharacterBattleParameter/row#1/Ability");
  game->tap("btnDetail");
  EXPECT_EQ(game->text("HeroDetailPopup/row#1/Ability"), hitPoints) << "without the hunt's bonuses";
  game->tap("ACTIVE_SKILL");
  const Price price = player().GetSkillPrice(SkillType::ACTIVE, CreatureType::KNIGHT, 1);
  const double stones = price.owned();
  game->play("hold enhancementBtn 1");
  EXPECT_EQ(game->text("enhancementLevelText"), "Lv.5 (Max 5)");
  EXPECT_EQ(price.owned(), stones - price.amount);
  EXPECT_EQ(game->text("HeroActiveSkill/mask"), "Transcendence 2 raises the limit");

  store().UpdateHeroPassive(1, 1, 1);
  game->play("tap PASSIVE_SKILL; hold HeroPassiveSkill/row/actionBtn 5");
  const int32 heroLevel = player().GetMainHero()->Level;
  EXPECT_EQ(store().GetHeroPassive(1, 1)->Level, tables().GetCurrentMaxPassiveSkill(1, heroLevel));
  EXPECT_TRUE(game->find("HeroPassiveSkill/row/Mask"));
}

TEST(HeroPages, theHiddenFrameOffersTheNextStepOfAHero) {
  RunningGame game("--account new");
  game.arrive();
  game->play("tap btnPartyInfo; tap btnDetail");
  EXPECT_FALSE(game->find("transcendenceFrame"));
  auto& window = *PopupManager::Instance->GetPopup<HeroDetailPopup>("HeroDetailPopup");
  window.node().find("transcendenceFrame")->setActive(true);

  const int32 toMerge = tables().ruleInt("EQUIPMENT_SYNTHESIS_AVAILABLE_COUNT");
  const struct {
    uint8 transcendence;
    int32 copies;
    const char *button, *dot;
    bool possible;
  } cases[] = {
      {6, 0, "transcendenceBtn", "transcendenceNotification", true},
      {7, toMerge - 1, "synthesisBtn", "synthesisNotification", false},
      {7, toMerge, "synthesisBtn", "synthesisNotification", true},
  };
  for (const auto& [transcendence, copies, button, dot, possible] : cases) {
    player().GetMainHero()->TranscendenceLevel = transcendence;
    player().GetMainHero()->Count = copies;
    Change();
    game->wait(3);  // until the last effect has ended
    EXPECT_EQ(game.isOn(button), possible) << button << copies;
    EXPECT_EQ(game->find(dot) != nullptr, possible) << button << copies;
    EXPECT_EQ(game->find("autoSynthesis") != nullptr, transcendence == 7);
    game->tap(button);
    EXPECT_EQ(game->await("materialHeroIcon").children().size(), possible ? 1u : 0u) << "its effect";
    EXPECT_EQ(player().GetMainHero()->Count, copies);
  }
  EXPECT_FALSE(game.isOn("btnEquip")) << "he fights already";
}

TEST(HeroPages, askForARatingOnce) {
  RunningGame game("--account mid --address storePage=https://store.example");
  game.arrive();
  game->play("tap btnPartyInfo; back; tap RatingPopup/exitBtn; tap btnPartyInfo; back");
  EXPECT_FALSE(game->find("RatingPopup"));
}
