// The slots of the active deck for a type of jewel. A tap puts the jewel into an empty slot, or empties a
// full one.
#pragma once

#include "records/GameEnums.h"

void showEquipJewelPopup(JewelType type, int32 instanceId);
