// The part of the content check that follows materials: where they come from, what takes them, and from which
// stage on.
#pragma once

#include <set>
#include <string>
#include <vector>

class CommonData;

// Returns one line for each price that nobody can pay yet, each item that nothing takes, and each product
// that delivers nothing. `groceries` are the aliases of all materials.
std::vector<std::string> checkEconomy(const CommonData& tables, const std::set<std::string>& groceries);
