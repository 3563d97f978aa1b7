// What the player may have of the catalogue's products. Screens show it, and a purchase is held to it.
#pragma once

#include "tables/ProductTables.h"

TableRows<IapData> productsOf(IapType type);

// In the period that runs.
int32 timesBought(const IapData& product);
// He has it, or has bought it as often as he may in this period.
bool isSoldOut(const IapData& product);

// The free package of the day, and passes that cost nothing.
bool isGift(const IapData& product);
void claimGift(const IapData& product);
