// The length of the effects that show a success. Each constant contains the word from the effect's name:
//
//   CreateEffectFromObjectPool(icon, "UIEffect/MagicEnchantRed", enchantSeconds);
#pragma once

#include "widgets/ItemSlot.h"

constexpr double enchantSeconds = 1.5, blastSeconds = 2.1;
