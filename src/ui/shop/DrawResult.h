// Draws that end in a window of results, from which they can be repeated by hand or automatically.
//
//   summonBtn1->clicked = [] { drawArtifacts(1); };
//
// Each of these pays and draws. When the draw is refused, the player is told why and no window opens.
#pragma once

#include <vector>

#include "records/GameEnums.h"

struct CreatureData;

// Equipment, accessories and skills, by the row of their first draw level.
void summon(DrawType kind, int32 baseId);
void drawArtifacts(int32 shopId);
void drawLiandans(int32 shopId);

// Heroes that the player has got in another way. They aren't for sale: a further draw takes and yields
// nothing.
void showDrawnHeroes(const std::vector<const CreatureData*>& heroes, DrawType kind, int32 baseId);
