// Changes the values in the server's table of rules. The festival's season replaces some of the table's
// values, and the operator's changes replace both. Clients download changed rules at midnight or at their
// next login.
#pragma once

#include <optional>
#include <string_view>

class World;

// Applies the changes of the season and of the operator. Call this at the server's start, when a day begins
// and after a table was replaced.
void applyRuleChanges(World& world);
// Sets a rule to the operator's value. Without a value, removes the operator's earlier change. Returns false
// if there is no such rule.
bool changeRule(World& world, std::string_view name, std::optional<double> value);
