// The products that the player can buy, and their contents. Screens show them, and purchases check and
// deliver them.
#pragma once

#include <vector>

#include "tables/ProductTables.h"

TableRows<IapData> productsOf(IapType type);
const PackageData& packageOf(const IapData& product);  // an empty package if the product has none

// Returns how often the player has bought the product. Purchases that have expired don't count.
int32 timesBought(const IapData& product);
// Whether the player owns the product, or has bought it as often as allowed in this period.
bool isSoldOut(const IapData& product);
// Whether the product is offered to the player. Some packages require a league. League packages are only
// offered for a few days after the player has reached their league.
bool isOffered(const IapData& product);
double secondsOfOffer(const IapData& leaguePackage);
// Whether the event's packages and passes are no longer sold. This begins on the last day of the event.
bool hasEventEnded();

// Returns the contents of a product: its diamonds, and then all rewards before the first empty one. If the
// product's IsOnePlus is set, it contains everything twice.
std::vector<RewardData> contentsOf(const IapData& product);
// Returns the extra diamonds in the next purchase of this product. They grow with each purchase, up to a
// limit.
int64 bonusDiamonds(const IapData& product);
bool isDoubled(const IapData& diamonds);  // whether the next purchase gives everything twice

// Gifts are the free package of the day and passes that cost nothing.
bool isGift(const IapData& product);
void claimGift(const IapData& product);

// Gives the player a bought product or a gift, partly by mail.
void deliver(const IapData& product);
// Sends the daily rewards of the player's VIP passes.
void mailPassRewards();
