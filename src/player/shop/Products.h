// The products that the player can buy, and their contents. Screens show them, and purchases check and
// deliver them.
#pragma once

#include <vector>

#include "tables/ProductTables.h"

TableRows<IapData> productsOf(IapType type);
const PackageData& packageOf(const IapData& product);  // an empty one when it has none

// In the current period.
int32 timesBought(const IapData& product);
// Whether the player owns the product, or has bought it as often as allowed in this period.
bool isSoldOut(const IapData& product);
// Some packages are offered from a certain league on. League packages are only offered for a few days after
// reaching their league.
bool isOffered(const IapData& product);
double secondsOfOffer(const IapData& leaguePackage);
// On the last day of the event, its packages and passes are no longer sold.
bool hasEventEnded();

// Returns the diamonds, then all rewards before the first empty one. Products with "one plus" contain
// everything twice.
std::vector<RewardData> contentsOf(const IapData& product);
// Returns the extra diamonds in the next purchase of this product. The more often it was bought, the more
// there are.
int64 bonusDiamonds(const IapData& product);
bool isDoubled(const IapData& diamonds);  // the first purchases of each month

// The free package of the day, and passes that cost nothing.
bool isGift(const IapData& product);
void claimGift(const IapData& product);

// Gives the player a product that was paid for, partly by mail.
void deliver(const IapData& product);
// Sends the daily rewards of the player's VIP passes.
void mailPassRewards();
