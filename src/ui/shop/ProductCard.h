// The texts and pictures of a product, wherever it is sold.
#pragma once

#include <string>

#include "widgets/OfferCard.h"

struct IapData;

OfferCard::Offer offerOf(const IapData& product);
std::string vipPointsText(const IapData& product);  // "+1,500"
