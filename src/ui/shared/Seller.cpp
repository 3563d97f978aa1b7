#include "ui/shared/Seller.h"

#include "player/PlayerAccess.h"
#include "player/shop/IAPManager.h"
#include "player/shop/Products.h"
#include "tables/CommonData.h"
#include "widgets/PriceButton.h"

Seller::Seller(View& screen, IapPurchaseType currency) : currency(currency), screen_(screen) {
  screen.redrawOn(IAPManager::PurchaseBegunEvent);
  screen.redrawOn(IAPManager::PurchaseCompletedEvent);
}

void Seller::offer(PriceButton& button, const IapData& product) {
  const Price price = isGift(product) ? Price{} : player().GetProductPrice(product, currency);
  button.setPrice(price);
  button.button->setInteractable(isOffered(product) && !isSoldOut(product) &&
                                 !IAPManager::Instance->isBusy());
  button.button->clicked = [this, &button, id = product.ProductId] { buy(button, id); };
}

void Seller::buy(const Component& button, const std::string& productId) {
  const IapData* product = tables().GetIapData(productId);
  // When an offer is sold out, its button may sell the next one at once. A double tap must not buy that one
  // too.
  const bool isSecond = doubleTap_.isSecond(button);
  if (!product || (isSecond && lastProduct_ != productId)) return;
  lastProduct_ = productId;
  if (isGift(*product))
    claimGift(*product);
  else if (currency == IapPurchaseType::CASH)
    player().BuyIapProdcutByCash(productId);
  else
    player().BuyIapProdcutByVornPoint(productId);
  screen_.dirty();
}
