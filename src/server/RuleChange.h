// The rules that count: those of the sheet, over them what the festival's season says, and over both what an
// operator has changed. Games fetch changed ones at their next login.
#pragma once

#include <optional>
#include <string_view>

class World;

// When the server starts, and with each day.
void layRules(World& world);
// Without a value, sheet and season count again. False when there is no such rule.
bool changeRule(World& world, std::string_view name, std::optional<double> value);
