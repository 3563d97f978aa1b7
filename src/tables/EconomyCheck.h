// The part of the content check for materials: can players get a material before something costs it, and does
// anything cost it at all?
#pragma once

#include <set>
#include <string>
#include <vector>

class CommonData;

// Returns one line for each price that nobody can pay yet, each item that nothing takes, and each product
// that delivers nothing. `groceries` are the aliases of all materials.
std::vector<std::string> checkEconomy(const CommonData& tables, const std::set<std::string>& groceries);
