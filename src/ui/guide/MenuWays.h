// Finds widgets on the screen, and the ways through the hero's menu and the summon shop. Both the guide's
// quests (TutorialWays.h) and a hero who has to get stronger (GrowthWays.h) need them.
//
// Functions that return a Node* return the widget to tap next, or null if there is none now.
#pragma once

#include <functional>
#include <string_view>

#include "ui/main/UIMainMenu.h"

struct SkillData;

// What is on the screen

// Returns the window's node, or null if the window isn't open.
Node* shownWindow(std::string_view name);
// Returns the part with this name. It may be null, because screens are made when they are first opened, and
// lists when they are first drawn.
Node* partOf(const Node* screen, std::string_view name);
Node* rowOf(const Node* screen, int row);
// Returns the button of this tab, or null if the tab is already chosen.
Node* tabToChoose(const Node* screen, std::string_view strip, int tab);
// Returns a button of the main screen, or null if the button is hidden. The hero's menu may cover the button.
Node* mainButton(std::string_view name);
// Returns the cheapest of the buttons with this name that can be pressed. Prefers those that the player can
// pay for, but if there are none, they see what to save for.
Node* cheapestButton(const Node* screen, std::string_view name);
bool isMenuOpen();
// Returns the exit of a window that covers the hero's menu, or null if there is none.
Node* exitOfDetail();
// Returns a button in the window of a single piece or skill, or the window's exit if that button is hidden or
// disabled.
Node* partOfDetail(const Node* detail, std::string_view name);

// The hero's menu

MainSubMenuType openPage();  // NONE if the menu is closed
// Leads to a page of the hero's menu. If the page is open, returns what `onPage` finds there.
Node* throughHeroMenu(MainSubMenuType page, const std::function<Node*(const Node* page)>& onPage);

// Returns the tab for pieces of this type. Jewellery has a page of its own.
constexpr int tabOf(EquipmentType type) {
  using enum EquipmentType;
  return static_cast<int>(type) - static_cast<int>(type < RING ? MAIN_WEAPON : RING);
}
// Leads to wearing the best piece of this type.
Node* wearBest(const Node* page, EquipmentType type);

bool hasSkillToEquip();  // also true if the player has to take it off first
// Whether the deck has an empty slot, and the player a skill for it, apart from `kept` skills.
bool hasFreeSkillSlot(int kept);
// Leads to equipping a skill. If the player has already equipped all skills, leads to taking one off first,
// so that it can be equipped again for a quest.
Node* equipSkill(const Node* page);
// Returns the button for the details of the first skill that passes the test.
Node* detailOfSkill(const Node* page, bool (*test)(const SkillData*));

// Leads to a collection of orbs that can be levelled up, or to the next draw if copies are missing.
Node* raiseOrbs(const Node* page);
// Returns the button of the first training that can be started.
Node* startTraining(const Node* page);
// Each page of masteries has its own points. Leads to a page with points, then to a mastery, and then to the
// button that spends as many points on it as possible.
Node* raiseMastery(const Node* page);

// The summon shop

// Leads from the main screen to the button for the larger summon of this kind, such as DRAW_WEAPON. If the
// player can't pay it, or if `isSmall`, leads to the smaller one.
Node* throughShop(TutorialQuestType kind, bool isSmall = false);
// Leads out of the hero's menu first.
Node* leaveMenuForShop(TutorialQuestType kind);
