// Dims a button that can't do anything now. It can still be tapped, and then shows why.
//
//   showUsable(*row.challengeBtn, entries.left() > 0);
#pragma once

#include "engine/Node.h"

inline void showUsable(const Component& button, bool usable) { button.node().opacity = usable ? 1 : 0.45f; }
