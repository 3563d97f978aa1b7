// Lets the player choose the abilities and the class that a draw of fates stops at.
#pragma once

#include "records/GameEnums.h"

void showLockOption(AssistOptType type);
