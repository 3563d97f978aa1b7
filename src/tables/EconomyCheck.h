// The part of the content check that follows the goods: who gives them, who takes them, and from which stage.
#pragma once

#include <set>
#include <string>
#include <vector>

class CommonData;

// One line for a price that nobody can pay yet, an item that nothing takes, a product that delivers nothing.
// The groceries are the aliases of all that there are.
std::vector<std::string> checkEconomy(const CommonData& tables, const std::set<std::string>& groceries);
