#include "widgets/OfferCard.h"

#include <algorithm>
#include <span>

#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"

void OfferCard::show(const Offer& offer) {
  title->setText(offer.title);
  desc->setText(offer.desc);
  picture->setSprite(offer.picture);
  std::span fitting(offer.contents.data(), std::min(offer.contents.size(), contents.size()));
  contents.fill(fitting, [](Content& content, const RewardData& reward) {
    content.icon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
    content.amount->setText(amountText(reward.Value));
  });
  isNew->setActive(offer.mark == Mark::New);
  isFree->setActive(offer.mark == Mark::Free);
  isOnePlus->setActive(offer.mark == Mark::OnePlus);
  vip->setActive(!offer.vipPoints.empty());
  vipPoint->setText(offer.vipPoints);
}

COMPONENT(OfferCard)
