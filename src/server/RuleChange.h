// Single rules of the rule table, without reading all tables for them.
#pragma once

#include <optional>
#include <string_view>

class World;

std::optional<double> readRule(const World& world, std::string_view name);
// The table gets a new version: games fetch it at their next login. False when there is no such rule.
bool changeRule(World& world, std::string_view name, double value);
