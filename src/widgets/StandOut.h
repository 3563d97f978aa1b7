// Words in one of the colours of the item classes, on whatever ground: they get bold, with an
// outline, a light one around dark colours.
//
//   standOut(*row.name, GetGradeColor(frame.Grade));
#pragma once

#include "engine/widgets/Label.h"

void standOut(Label& text, Color ink);
