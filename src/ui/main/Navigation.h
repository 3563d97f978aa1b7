// Which menu a quest or a red dot leads to.
#pragma once

#include "records/GameEnums.h"

enum class Menu { None, Character, Shop, Challenge, MyInfo, Guild, VornShop, Contents, Territory, Buffs };

Menu menuOf(TutorialQuestType quest);

// Challenges can't be left for a menu: outside the hunting field and the league this tells so and gives
// false.
bool mayOpenMenu();
