// The rules that apply: the table's own, then the changes of the festival's season, then the operator's
// changes. Clients download changed rules at their next login.
#pragma once

#include <optional>
#include <string_view>

class World;

// Call this when the server starts and when a day begins.
void layRules(World& world);
// Changes a rule. Without a value, table and season apply again. Returns false if there is no such rule.
bool changeRule(World& world, std::string_view name, std::optional<double> value);
