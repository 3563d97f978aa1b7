// The slots of the active deck for a type of jewel. A tap puts the selected jewel into an empty slot, or
// takes the jewel out of a full one.
#pragma once

#include "records/GameEnums.h"

void showEquipJewelPopup(JewelType type, int32 instanceId);
