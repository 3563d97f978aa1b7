#include "ui/main/UIMainMenu.h"

#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/main/CanvasMain.h"
#include "ui/main/Navigation.h"

namespace {

using enum MainSubMenuType;

// The first sub-tab of each tab.
constexpr MainSubMenuType firstSubMenus[] = {GROWTH_LEVEL, EQUIPMENT_EQUIPMENT, SKILL_SKILL,
                                             AWAKENING_MEDAL_2};
int firstOf(MainMenuType menu) { return static_cast<int>(firstSubMenus[static_cast<int>(menu)]); }

Node& tabOf(TabStrip& strip, int tab) { return strip.tabs[static_cast<std::size_t>(tab)].node(); }

}  // namespace

UIMainMenu::MenuType UIMainMenu::menuOf(SubMenuType subMenu) {
  return static_cast<MenuType>(std::ranges::upper_bound(firstSubMenus, subMenu) - firstSubMenus - 1);
}

int UIMainMenu::GetSubMenuIndex(MenuType menu, SubMenuType subMenu) {
  return subMenu != NONE && menuOf(subMenu) == menu ? static_cast<int>(subMenu) - firstOf(menu) : 0;
}

UIMainMenu::SubMenuType UIMainMenu::GetCurrnetSubMenu(MenuType menu) {
  if (menu == MenuType::NONE) return NONE;
  return static_cast<SubMenuType>(firstOf(menu) + GetCurrentSubMenuIndex(menu));
}

Node& UIMainMenu::menuButton(MenuType menu) { return tabOf(*menuObjList, static_cast<int>(menu)); }

Node& UIMainMenu::subMenuButton(SubMenuType subMenu) {
  MenuType menu = menuOf(subMenu);
  return tabOf(*pageOf(menu).subMenuObjList, GetSubMenuIndex(menu, subMenu));
}

Node* UIMainMenu::GetPanel(SubMenuType subMenu) {
  MenuType menu = menuOf(subMenu);
  if (menu == MenuType::NONE) return nullptr;
  const std::vector<Node*>& panels = pageOf(menu).frameParent->children();
  auto index = static_cast<std::size_t>(GetSubMenuIndex(menu, subMenu));
  return index < panels.size() ? panels[index] : nullptr;
}

void UIMainMenu::created() {
  listen(Battle::OnBattleChanged, &UIMainMenu::BattleChanged);
  listen(CanvasMain::TutorialShortcutEvent,
         [this](TutorialQuestType quest) { goTo(destinationOf(quest).tab); });
  listen(CanvasMain::ContentsMoveEvent, [this](NotificationType dot) { goTo(destinationOf(dot).tab); });

  btnTitle->clicked = [this] {
    if (titleLock->admitsOrToast()) openPopup("CharacterTitlePopup");
  };
  menuObjList->mayChoose = [this](int tab) {
    return tabOf(*menuObjList, tab).get<StageLock>()->admitsOrToast() && mayOpenMenuOrToast();
  };
  menuObjList->chosen = [this](int tab) { ChangeMenu(static_cast<MenuType>(tab)); };
  for (Page& page : pages) {
    TabStrip& strip = *page.subMenuObjList;
    for (TabStrip::Tab& tab : strip.tabs) tab.text->setAlias("TEXT_SUB_MENU_" + tab.node().name);
    strip.mayChoose = [this, &strip](int tab) {
      return currentType_ != MenuType::NONE && tabOf(strip, tab).get<StageLock>()->admitsOrToast();
    };
    strip.chosen = [this](int tab) { selectSubMenu(tab); };
  }
  GoldInfo->value = [] { return account().Gold; };
  updateMenu();
}

void UIMainMenu::frame() {
  updateMoney();
  menuButton(MenuType::AWAKENING).setActive(isOpen("CONTENTS_LIMIT_FOR_AWAKENING_SHOW"));
}

// Opens the tab or sub-tab with this name. During a challenge the menu stays closed, but remembers the
// sub-tab.
void UIMainMenu::goTo(std::string_view tab) {
  if (auto menu = valueOf<MenuType>(tab)) return ChangeMenu(*menu);
  auto subMenu = valueOf<SubMenuType>(tab);
  if (!subMenu) return;
  MenuType menu = menuOf(*subMenu);
  pageOf(menu).subMenuObjList->choose(GetSubMenuIndex(menu, *subMenu));
  ChangeMenu(menu);
}

void UIMainMenu::ChangeMenu(MenuType menu) {
  if (!mayOpenMenuOrToast()) return;
  currentType_ = menu;
  updateMenu();
}

void UIMainMenu::updateMenu() {
  menuObjList->choose(static_cast<int>(currentType_));
  selectSubMenu(GetCurrentSubMenuIndex(currentType_));
}

void UIMainMenu::selectSubMenu(int index) {
  if (currentType_ == MenuType::NONE) return;
  pageOf(currentType_).subMenuObjList->choose(index);
  title->setAlias("TEXT_SUB_MENU_" + nameOf(GetCurrnetSubMenu(currentType_)));
  updateMoney();
}

// Updates the menu's top bar. It shows the currency that the open panel needs.
void UIMainMenu::updateMoney() {
  SubMenuType shown = GetCurrnetSubMenu(currentType_);
  DiamondInfo->setActive(shown != GROWTH_REINFORCEMENT && shown != SKILL_COLLECTION);
  GoldInfo->node().setActive(shown == GROWTH_REINFORCEMENT);
  CashInfo->setActive(shown == EQUIPMENT_COSTUME);
  if (shown == SKILL_COLLECTION) GroceryInfo->SetGrocery("ITEM_AWAKENING_STONE");
  if (shown == EQUIPMENT_COLLECTION)
    GroceryInfo->SetGrocery(collectionPage == CollectionType::EQUIPMENT ? "ITEM_REFINING_STONE"
                                                                        : "ITEM_DRAGONS_BLOOD");
  GroceryInfo->node().setActive(shown == EQUIPMENT_COLLECTION || shown == SKILL_COLLECTION);
}

// Closes the menu when a challenge starts. After the challenge, chooses the last tab again, but doesn't open
// the menu.
void UIMainMenu::BattleChanged(BattleContentsType type) {
  if (!allowsMenus(type)) {
    currentType_ = MenuType::NONE;
    Hide();
  } else if (currentType_ == MenuType::NONE) {
    currentType_ = static_cast<MenuType>(menuObjList->current());
    updateMenu();
  }
}

COMPONENT(UIMainMenu)
