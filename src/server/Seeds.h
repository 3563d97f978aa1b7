// Who is there before the first player comes.
#pragma once

#include <vector>

#include "base/Random.h"
#include "records/PropertyStorage.h"

class CommonData;
class World;
struct Account;

// Some hundred players in ten guilds, the coupons of the season, and the accounts "new", "mid" and "max",
// which show the game at its beginning, in its middle and at its end.
void seedWorld(World& world);
void seedGuilds(World& world, const std::vector<Account*>& players);  // the best player first
// One of those hundred whom nobody plays: the server acts for him.
bool isExtra(World& world, const Account& account);

// Gives a new player what one has who has come so far, from 0 to 1, on the way through the leagues: of every
// system that is open by then a fitting part of what the tables hold.
void grow(PropertyStorage& state, const CommonData& tables, double way, Random& random);
