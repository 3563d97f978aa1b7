// The player's jewels, sorted for the screens.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "player/Price.h"
#include "records/GrowthProperties.h"

constexpr int jewelSlots = 3;

// Returns the jewels in the active deck of this type, with null for empty slots.
std::array<Ref<JewelProperty>, jewelSlots> wornJewels(JewelType type);
// Returns all jewels, or only those of the type `only`. Jewels of the type `worn` that are in use are first.
// The others are sorted by type, with the best jewels first.
std::vector<Ref<JewelProperty>> sortedJewels(JewelType worn, std::optional<JewelType> only);

// Returns what the player gets for dismantling a jewel.
std::array<Price, 2> jewelPayBack(JewelType type);
