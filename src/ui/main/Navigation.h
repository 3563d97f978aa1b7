// The menu and tab to which each quest and each announcement of new content leads, and functions that open
// windows.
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
// Returns the menu and tab for the new content that has this red dot. If none are listed for it, returns the
// hero's menu without a tab.
Destination destinationOf(NotificationType dot);

// Whether the player can open menus in this mode: only in the league and while hunting.
constexpr bool allowsMenus(BattleContentsType mode) {
  return mode == BattleContentsType::LEAGUE || mode == BattleContentsType::HUNTING;
}
// Returns whether a menu may open. During a challenge it may not, and a toast says so.
bool mayOpenMenuOrToast();
// Opens a window that needs no data from its caller.
void openPopup(const std::string& name);
// Opens a window as openPopup() does, but on the top canvas, above all other windows.
void openOnTop(const std::string& name);
