// The menu and tab to which each quest and red dot leads.
#pragma once

#include <string>
#include <string_view>

#include "player/NotificationType.h"
#include "records/GameEnums.h"

enum class Menu { None, Character, Shop, Challenge, MyInfo, Guild, Contents, Territory, Buffs };

struct Destination {
  Menu menu = Menu::None;
  std::string_view tab = {};  // the menu's name for the tab; empty: the last one
};

Destination destinationOf(TutorialQuestType quest);
// Most red dots lead to the hero's menu, without a certain tab.
Destination destinationOf(NotificationType dot);

// The player can only open menus while hunting or in the league.
constexpr bool allowsMenus(BattleContentsType mode) {
  return mode == BattleContentsType::LEAGUE || mode == BattleContentsType::HUNTING;
}
// Challenges can't be interrupted by a menu. During a challenge, shows a toast and returns false.
bool mayOpenMenuOrToast();
// Opens a window that needs no data.
void openPopup(const std::string& name);
// The same, but on the top canvas, above all other popups.
void openOnTop(const std::string& name);
