// How many things the player gets from what a monster drops.
#pragma once

#include "records/GameEnums.h"

// Returns the amount with the player's bonuses; less than 1 counts as 1. A fraction is the chance of one
// more: most drops are single things, and +10% would never change them if it was rounded.
int64 withDropBonus(ItemType type, double amount);
