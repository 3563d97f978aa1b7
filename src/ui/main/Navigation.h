// Where a quest or a red dot leads: one table for all menus of the game.
#pragma once

#include <string>
#include <string_view>

#include "player/NotificationType.h"
#include "records/GameEnums.h"

enum class Menu { None, Character, Shop, Challenge, MyInfo, Guild, Contents, Territory, Buffs };

struct Destination {
  Menu menu = Menu::None;
  std::string_view tab = {};  // as the menu calls it; empty: where the player has left it
};

Destination destinationOf(TutorialQuestType quest);
// Most red dots lead into the character's menu, to no tab in particular.
Destination destinationOf(NotificationType dot);

// The hunting field and the league are where the player is free to look around.
constexpr bool allowsMenus(BattleContentsType mode) {
  return mode == BattleContentsType::LEAGUE || mode == BattleContentsType::HUNTING;
}
// Challenges can't be left for a menu: during one this tells so and gives false.
bool mayOpenMenu();
// For screens that need nothing but to be opened.
void openPopup(const std::string& name);
// The same on the top canvas, over all other popups.
void openOnTop(const std::string& name);
