// How long the effects play that show that something has grown, by the word in their names:
//
//   CreateEffectFromObjectPool(icon, "UIEffect/MagicEnchantRed", enchantSeconds);
#pragma once

#include "widgets/ItemSlot.h"

constexpr double enchantSeconds = 1.5, blastSeconds = 2.1;
