// The window for one devil: the bonuses that the player gets for damage to the devil, and the buttons to
// fight or to sweep.
#pragma once

#include "base/Types.h"

void showDevil(int32 devil);
