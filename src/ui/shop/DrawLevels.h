// The two windows about summon levels: the odds at each level, and the gifts for reaching it.
#pragma once

#include "records/GameEnums.h"

void showDrawOdds(DrawType kind);
void showDrawGifts(DrawType kind);
