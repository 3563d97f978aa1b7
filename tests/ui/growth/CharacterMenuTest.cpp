#include "app/Amounts.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "support/RunningGame.h"
#include "ui/main/Navigation.h"
#include "ui/main/UIMainMenu.h"
#include "widgets/RedDot.h"

namespace {

using enum MainSubMenuType;

UIMainMenu& menu() { return *PopupManager::Instance->GetPopup<UIMainMenu>("UIMainMenu"); }
MainSubMenuType shown() { return menu().GetCurrnetSubMenu(menu().currentType()); }

// Reads every flag that a red dot in the template names; an unknown one throws.
void askForFlags(const Blueprint& element) {
  std::istringstream names(std::string(element.attribute("flags")));
  for (std::string name; names >> name;)
    if (name != "no") {
      EXPECT_NO_THROW(RedDot::isUp(name)) << name << " in " << element.place;
    }
  for (const auto& child : element.children) askForFlags(*child);
}

// Compares the tabs of a menu with what the stats window shows for them.
void compareWithStatsWindow(const Blueprint& element) {
  const Destination tab = wayTo(element.attribute("name")).to;
  if (!tab.icon.empty()) {
    const auto icon = std::ranges::find(element.children, "Icon",
                                        [](const auto& child) { return child->attribute("name"); });
    ASSERT_NE(icon, element.children.end()) << tab.tab;
    EXPECT_EQ((*icon)->attribute("sprite"), tab.icon) << tab.tab;
    EXPECT_EQ(element.attribute("rule"),
              tab.limit.empty() ? "" : formatText("CONTENTS_LIMIT_FOR_{0}", tab.limit))
        << tab.tab;
  }
  for (const auto& child : element.children) compareWithStatsWindow(*child);
}

}  // namespace

TEST(CharacterMenu, hasEveryTabAndIsReachedByQuestsAndDots) {
  RunningGame game("--account max");
  game.arrive();
  Player::OnTutorialQuestShortcut(TutorialQuestType::PET);  // before the menu was ever opened
  game->wait(0.1);
  EXPECT_EQ(shown(), GROWTH_PET);
  game->play("tap menuObjList/SKILL; tap menuObjList/GROWTH");
  EXPECT_EQ(shown(), GROWTH_PET);
  EXPECT_EQ(game->await("GROWTH_LEVEL/Notify").opacity > 0,
            store().GetHeroStatus(CreatureType::KNIGHT)->StatPoint > 0);

  for (auto [subMenu, name] : members<MainSubMenuType>()) {
    if (subMenu == NONE) continue;
    game->play(formatText("tap menuObjList/{0}; tap subMenuObjList/{1}", UIMainMenu::menuOf(subMenu), name));
    EXPECT_EQ(shown(), subMenu);
    EXPECT_EQ(game->text("UIMainMenu/title"), GetText(formatText("TEXT_SUB_MENU_{0}", name)));
    for (auto [other, otherName] : members<MainSubMenuType>())
      EXPECT_EQ(other != NONE && menu().GetPanel(other)->shown(), other == subMenu) << otherName;
    EXPECT_EQ(game->find("GoldInfo") != nullptr, subMenu == GROWTH_REINFORCEMENT);
    EXPECT_EQ(game->find("CashInfo") != nullptr, subMenu == EQUIPMENT_COSTUME);
    EXPECT_EQ(game->find("GroceryInfo") != nullptr, name.ends_with("_COLLECTION"));
    EXPECT_EQ(!game->find("DiamondInfo"), subMenu == GROWTH_REINFORCEMENT || subMenu == SKILL_COLLECTION);
  }

  // The hero must stay visible between the menu and the player's name.
  const Battle& battle = *Battle::Instance;
  auto isHidden = [&] {
    const BattleUnit* hero = battle.GetHeroBattleUnit(CreatureType::KNIGHT);
    return hero && std::abs(battle.onCanvas(hero->getCenterPos()).y - 440) > 90;
  };
  game->wait(1);
  EXPECT_FALSE(game->comes(isHidden, 5));
  game->play("tap btnTitle; tap CharacterTitlePopup/btnExit; tap btnExit2");
  EXPECT_FALSE(game->find("UIMainMenu"));
  EXPECT_EQ(game->await("BattleField").position.y, 0);

  // Each kind of quest opens its window, except those that are listed at the end.
  const std::map<Menu, const char*> popups = {
      {Menu::Character, "UIMainMenu"},     {Menu::Shop, "ShopPopup"},
      {Menu::Challenge, "ChallengePopup"}, {Menu::MyInfo, "CharacterInfo"},
      {Menu::Guild, "GuildPopup"},         {Menu::Contents, "ContentsPopup"},
      {Menu::Buffs, "BuffItemPopup"},      {Menu::Territory, "TerritoryPopup"}};
  std::string lost;
  for (auto [quest, name] : members<TutorialQuestType>()) {
    PopupManager::Instance->HideAllPopups();
    Player::OnTutorialQuestShortcut(quest);
    Destination to = destinationOf(quest);
    if (to.menu == Menu::None) {
      lost += formatText("{0} ", name);
      continue;
    }
    EXPECT_TRUE(PopupManager::Instance->IsPopupOpen(popups.at(to.menu))) << name;
    if (to.menu == Menu::Character) {
      EXPECT_EQ(nameOf(shown()), to.tab);
    }
  }
  EXPECT_EQ(lost, "NONE EMBLEM KILL_MONSTER ");

  // When the player closes the news of a new system, the system's page opens.
  PopupManager::Instance->HideAllPopups();
  Player::OnSpecialReleased("Training!", NotificationType::HERO_TRAINING_AVAILABLE);
  game->play("back");
  EXPECT_TRUE(menu().isShown());
  EXPECT_EQ(shown(), GROWTH_TRAINING);
  Player::OnContentsOpen(NotificationType::SKILL_SLOT_OPEN);
  EXPECT_EQ(UIMainMenu::menuOf(shown()), MainMenuType::SKILL);

  // A challenge closes the menu, but no other window. If a quest asks for a tab meanwhile, the menu shows
  // that tab later.
  game->play("open MailPopup");
  Battle::Instance->Try(BattleContentsType::RAID);
  ASSERT_TRUE(game->comes([] { return menu().currentType() == MainMenuType::NONE; }));
  EXPECT_FALSE(menu().isShown());
  EXPECT_EQ(PopupManager::Instance->GetPopupCount(), 1);
  Player::OnTutorialQuestShortcut(TutorialQuestType::TATTOO);
  EXPECT_EQ(menu().currentType(), MainMenuType::NONE);
  Battle::Instance->GoHunting();
  ASSERT_TRUE(game->comes([] { return menu().currentType() == MainMenuType::SKILL; }));
  menu().ChangeMenu(MainMenuType::GROWTH);
  EXPECT_EQ(shown(), GROWTH_TATTOO);

  Templates& templates = *menu().engine().templates;
  for (const std::string& name : templates.names())
    if (templates.find(name)->place.starts_with("ui/")) askForFlags(*templates.find(name));
  for (const char* name : {"UIMainMenu", "ChallengePopup"}) compareWithStatsWindow(*templates.find(name));
}

TEST(CharacterMenu, locksWhatIsAheadAndMarksWhatIsNew) {
  RunningGame game("--account new");
  game.arrive();
  const int32 training = tables().ruleInt("CONTENTS_LIMIT_FOR_TRAINING");
  store().UpdateMaxStage(training - 1);
  game->play("tap btnMainMenu; tap GROWTH_TRAINING; tap btnTitle");
  EXPECT_EQ(shown(), GROWTH_LEVEL);
  EXPECT_EQ(PopupManager::Instance->GetPopupCount(), 1);
  EXPECT_FALSE(game->find("AWAKENING"));
  store().UpdateMaxStage(training);
  Change().raise(Player::OnStageReached);
  game->wait(0.1);
  EXPECT_FALSE(game->find("GROWTH_TRAINING/Mask"));
  EXPECT_TRUE(game->find("GROWTH_MEDAL/Mask"));

  store().UpdateMaxStage(tables().ruleInt("CONTENTS_LIMIT_FOR_AWAKENING_SHOW"));
  game->play("back; tap btnMainMenu; tap AWAKENING");
  EXPECT_TRUE(game->find("AWAKENING/Mask"));
  EXPECT_EQ(menu().currentType(), MainMenuType::GROWTH);
  store().UpdateMaxStage(training);

  // If both the red and the blue dot are on, only the red one is visible.
  auto dots = [&](const std::string& on) {
    return std::string(game->await(on + "/Notify").opacity > 0 ? "red" : "") +
           (game->await(on + "/Notify2").opacity > 0 ? "blue" : "");
  };
  player().UpdateMoney(1e6, 0);
  store().UpdateSP(CreatureType::KNIGHT, 3);
  Change();
  game->wait(0.1);
  EXPECT_EQ(dots("menuObjList/GROWTH"), "red");
  EXPECT_EQ(dots("btnMainMenu"), "red");
  EXPECT_GT(game->await("GROWTH_LEVEL/Notify").opacity, 0);
  EXPECT_GT(game->await("GROWTH_REINFORCEMENT/Notify2").opacity, 0);
  store().UpdateSP(CreatureType::KNIGHT, -3);
  store().UpdateMaxStage(training - 1);
  Change();
  game->play("tap GROWTH_LEVEL");
  EXPECT_EQ(dots("menuObjList/GROWTH"), "blue");
}

TEST(GrowthPanels, spendPointsAndGoldInSteps) {
  RunningGame game("--account new");
  DataGame::Instance->clientStoredData.ReservedIntValues[Reserved::StatPointStep] = 7;  // invalid: means x1
  game.arrive();
  Battle::Instance->node().setActive(false);  // nothing is earned meanwhile
  store().UpdateSP(CreatureType::KNIGHT, 31 - store().GetHeroStatus(CreatureType::KNIGHT)->StatPoint);
  game->play("tap btnMainMenu; tap row#0/upgradeBtn");
  EXPECT_EQ(player().GetStatLevel(StatType::STR), 1);
  EXPECT_EQ(game->text("row#0/abilityText"), "Damage 5 -> <color=#7dffa0>10</color>");
  EXPECT_EQ(game->text("row#2/abilityText"), "Critical damage 0.00% -> <color=#7dffa0>0.10%</color>");
  EXPECT_FALSE(game->find("UIGrowthLevel/row#4"));
  game->play("tap x100; tap row#1/upgradeBtn");
  EXPECT_EQ(game->text("row#1/levelText"), "LV30");
  EXPECT_EQ(game->text("textStatPoint"), "STAT POINT : 0");
  EXPECT_FALSE(game.isOn("row#0/upgradeBtn"));

  const int32 price = tables().ruleInt("RESET_STATUS_POINT_COST");
  player().UpdateMoney(0, price - 1 - account().Diamond);
  game->play("tap btnReset; tap btnConfrim");
  EXPECT_TRUE(game->find("ResetStatPoint"));
  player().UpdateMoney(0, 1);
  game->play("tap btnConfrim");
  EXPECT_EQ(game->text("textStatPoint"), "STAT POINT : 31");
  EXPECT_EQ(account().Diamond, 0);
  EXPECT_EQ(PopupManager::Instance->GetPopupCount(), 1);

  // At this level, a second group of stats opens above the first group, which gets a cover.
  store().AddHeroLevel(CreatureType::KNIGHT, 1, 10'000 - player().GetMainHero()->Level);
  game->play("tap x1");
  EXPECT_EQ(game->text("row#0/titleText"), "Strength II");
  EXPECT_FALSE(game->find("row#3/complete"));
  EXPECT_TRUE(game->find("row#4/complete"));

  // The button shows the price of the whole step, and takes exactly that.
  double ten = 0;
  for (int level = 0; level < 10; ++level) ten += tables().GetLevelAbilityCost(AbilityType::HP, level);
  player().UpdateMoney(std::ceil(ten) - 1 - account().Gold, 0);
  game->play("tap GROWTH_REINFORCEMENT; tap x10");
  EXPECT_EQ(game->text("row#1/Text_Value"), ToDamageString(ten));
  EXPECT_EQ(game->text("row#1/abilityText"), "0 -> <color=#7dffa0>3750</color>");
  EXPECT_FALSE(game.isOn("row#1/upgradeBtn"));
  player().UpdateMoney(1, 0);
  game->play("wait 0.1; tap row#1/upgradeBtn");
  EXPECT_EQ(player().GetAbilityLevel(AbilityType::HP), 10);
  EXPECT_LT(account().Gold, 10);
  EXPECT_TRUE(game->find("row#3/mask"));
  EXPECT_EQ(DataGame::Instance->clientStoredData.ReservedIntValues[Reserved::ReinforcementStep], 1);
}
