// Lets the player choose the abilities and the class at which automatic draws of fates stop.
#pragma once

#include "records/GameEnums.h"

void showLockOption(AssistOptType type);
