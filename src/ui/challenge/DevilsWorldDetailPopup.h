// One devil: the abilities that damage on him opens, and the ways to fight him.
#pragma once

#include "base/Types.h"

void showDevil(int32 devil);
