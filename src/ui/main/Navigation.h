// The menu and tab to which each quest and each announcement of new content leads.
#pragma once

#include <string>
#include <string_view>

#include "player/NotificationType.h"
#include "records/GameEnums.h"

enum class Menu { None, Character, Shop, Challenge, MyInfo, Guild, Contents, Territory, Buffs };

struct Destination {
  Menu menu = Menu::None;
  std::string_view tab = {};  // empty: the tab that was chosen last
};

Destination destinationOf(TutorialQuestType quest);
// Returns the menu that opens after an announcement of new content, by the red dot of that content. If no
// menu is set for it, returns the hero's menu without a certain tab.
Destination destinationOf(NotificationType dot);

// The player can only open menus while hunting or in the league.
constexpr bool allowsMenus(BattleContentsType mode) {
  return mode == BattleContentsType::LEAGUE || mode == BattleContentsType::HUNTING;
}
// Returns whether a menu may open. During a challenge it may not, and a toast says so.
bool mayOpenMenuOrToast();
// Opens a window that needs no data.
void openPopup(const std::string& name);
// Opens a window that needs no data on the top canvas, above all other windows.
void openOnTop(const std::string& name);
