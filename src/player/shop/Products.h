// What the player may have of the catalogue's products, and what is in them. Screens show it; a purchase is
// held to it, and delivers it.
#pragma once

#include <vector>

#include "tables/ProductTables.h"

TableRows<IapData> productsOf(IapType type);
const PackageData& packageOf(const IapData& product);  // an empty one when it has none

// In the period that runs.
int32 timesBought(const IapData& product);
// He has it, or has bought it as often as he may in this period.
bool isSoldOut(const IapData& product);
// Some packages wait for a league; those of the leagues themselves are there for some days after it is
// reached.
bool isOffered(const IapData& product);
double secondsOfOffer(const IapData& leaguePackage);
// The event's packages and passes aren't sold from the first moment of its last day on.
bool hasEventEnded();

// The diamonds first, then the rewards up to their first gap. A one-plus product gives all of it twice.
std::vector<RewardData> contentsOf(const IapData& product);
// What the next purchase of a diamond product adds to it: the more often it was bought, the more.
int64 bonusDiamonds(const IapData& product);
bool isDoubled(const IapData& diamonds);  // the first purchases of a month

// The free package of the day, and passes that cost nothing.
bool isGift(const IapData& product);
void claimGift(const IapData& product);

// Puts a product that was paid for into the player's hands or his mailbox.
void deliver(const IapData& product);
// The VIP passes that he holds bring their rewards anew on each day that he plays.
void mailPassRewards();
