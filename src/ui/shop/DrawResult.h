// Draws whose results are shown in a window. From there they can be repeated by hand or automatically.
//
//   summonBtn1->clicked = [] { drawArtifacts(1); };
//
// The price is paid before the draw. If that isn't possible, a toast shows the reason and no window opens.
#pragma once

#include <vector>

#include "records/GameEnums.h"

struct CreatureData;

// Summons equipment, jewellery or skills. `baseId` is the shop's row for the first summon level.
void summon(DrawType kind, int32 baseId);
void drawArtifacts(int32 shopId);
void drawLiandans(int32 shopId);

// Shows heroes that the player has received in another way. They aren't for sale, so drawing again takes
// nothing and gives nothing.
void showDrawnHeroes(const std::vector<const CreatureData*>& heroes, DrawType kind, int32 baseId);
