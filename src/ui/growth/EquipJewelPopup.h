// The slots of the active deck of a kind. A tap puts the jewel into an empty one, and empties a full one.
#pragma once

#include "records/GameEnums.h"

void showEquipJewelPopup(JewelType type, int32 instanceId);
