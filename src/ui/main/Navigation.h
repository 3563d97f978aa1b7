// The tabs of the menus, the quests and announcements that lead to each, and functions that open windows.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "player/NotificationType.h"
#include "records/GameEnums.h"

enum class Menu { None, Character, Shop, Challenge, MyInfo, Guild, Contents, Territory, Buffs };

struct Destination {
  Menu menu = Menu::None;
  std::string_view tab = {};  // empty: the tab that was chosen last
  // How the stats window shows a tab that makes the hero stronger: with the icon and the lock that the tab
  // has in its menu. Other tabs have no icon here.
  std::string_view icon = {};
  std::string_view limit = {};  // the unlocking rule's name, without CONTENTS_LIMIT_FOR_
};

struct Way {
  Destination to;
  std::vector<TutorialQuestType> quests;  // the stats window uses the first
  std::vector<NotificationType> dots = {};
};

// Returns the way to the tab with this name. If there is none, it leads nowhere.
const Way& wayTo(std::string_view tab);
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
