// Shows words in one of the colours of the item classes so that they can be read on any ground: bold, with an
// outline, and dark colours brighter.
//
//   standOut(*row.name, GetGradeColor(frame.Grade));
#pragma once

#include "engine/widgets/Label.h"

void standOut(Label& text, Color ink);
