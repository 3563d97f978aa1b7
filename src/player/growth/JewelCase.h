// The player's jewels as they lie in his case.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "player/Price.h"
#include "records/GrowthProperties.h"

constexpr int jewelSlots = 3;

// Of the active deck of that kind; null where a slot is empty.
std::array<Ref<JewelProperty>, jewelSlots> wornJewels(JewelType type);
// All, or those of one kind: first what is worn of the kind `worn`, then kind by kind, the best first.
std::vector<Ref<JewelProperty>> sortedJewels(JewelType worn, std::optional<JewelType> only);

// What comes back when one is dismantled.
std::array<Price, 2> jewelPayBack(JewelType type);
