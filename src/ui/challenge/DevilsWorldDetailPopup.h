// One devil: the abilities for damage on it, and the ways to fight it.
#pragma once

#include "base/Types.h"

void showDevil(int32 devil);
