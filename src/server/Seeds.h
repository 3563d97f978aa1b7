// The players, guilds and coupons that a new server starts with.
#pragma once

#include <vector>

#include "base/Random.h"
#include "records/PropertyStorage.h"

class CommonData;
class World;
struct Account;

// Creates about a hundred players, ten guilds and three coupons. The players "new", "mid" and "max" show the
// game at its beginning, in its middle and at its end.
void seedWorld(World& world);
void seedGuilds(World& world, const std::vector<Account*>& players);  // the best player first
// Whether the account is an extra: a seeded player whom the server plays.
bool isExtra(World& world, const Account& account);

// Gives a seeded player the levels and things that fit their progress. `way` is the progress through the
// leagues, from 0 to 1.
void grow(PropertyStorage& state, const CommonData& tables, double way, Random& random);
