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
  // When an offer is sold out, its button may sell the next one at once.
  button.button->doubleTap = Button::DoubleTap::No;
  button.button->clicked = [this, id = product.ProductId] { buy(id); };
}

void Seller::buy(const std::string& productId) {
  const IapData* product = tables().GetIapData(productId);
  if (!product) return;
  if (isGift(*product))
    claimGift(*product);
  else if (currency == IapPurchaseType::CASH)
    player().BuyIapProdcutByCash(productId);
  else
    player().BuyIapProdcutByVornPoint(productId);
  screen_.dirty();
}
