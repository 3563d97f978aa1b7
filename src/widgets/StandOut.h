// Shows a text in the colour of an item class so that it can be read on any background: bold, with an
// outline, and brighter if the colour is dark.
//
//   standOut(*row.name, GetGradeColor(frame.Grade));
#pragma once

#include "engine/widgets/Label.h"

void standOut(Label& text, Color ink);
