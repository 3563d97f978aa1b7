// The two windows that explain the levels of a kind of draw.
#pragma once

#include "records/GameEnums.h"

void showDrawOdds(DrawType kind);
void showDrawGifts(DrawType kind);
