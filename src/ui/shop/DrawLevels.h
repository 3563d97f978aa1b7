// The two windows that explain the summon levels.
#pragma once

#include "records/GameEnums.h"

void showDrawOdds(DrawType kind);
void showDrawGifts(DrawType kind);
