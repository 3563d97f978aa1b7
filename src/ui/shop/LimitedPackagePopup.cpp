// The temporary offers of a new league, shown one at a time.
#include <algorithm>

#include "app/PopupManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/shop/IAPManager.h"
#include "player/shop/Products.h"
#include "ui/shared/Seller.h"
#include "ui/shop/ProductCard.h"

namespace {

std::vector<const IapData*> openOffers() {
  std::vector<const IapData*> offers;
  for (const IapData& product : productsOf(IapType::IAP_LEAGUE_PACKAGE))
    if (store().GetItem(ItemType::LEAGUE_PACKAGE, product.DataId) && !isSoldOut(product))
      offers.push_back(&product);
  return offers;
}

class LimitedPackagePopup : public StackPopup {
  ROW(MenuItemWidget, (Button, button, ""), (Label, title, "Text"), (Node, chosen, "On"),
      (Node, bestIcon, "Best"), (Node, newIcon, "New"))
  PARTS((OfferCard, detail), (Label, promotionText), (Node, skeletonFrame))
  ROWS((MenuItemWidget, menuItemList))

  void created() override {
    listen(IAPManager::PurchaseCompletedEvent, [this](bool success, const std::string&) {
      if (success) currentId_.clear();
    });
  }

  void OnActivated() override {
    StackPopup::OnActivated();
    if (!std::ranges::count(openOffers(), currentId_, &IapData::ProductId)) currentId_.clear();
  }

  void redraw() override {
    const std::vector<const IapData*> offers = openOffers();
    // An offer that ends while it is shown stays, with its button disabled. Otherwise the next offer could
    // appear right under the player's finger.
    const IapData* chosen = tables().GetIapData(currentId_);
    if (!chosen && offers.empty()) return Hide();
    const IapData& offer = chosen ? *chosen : *offers.front();
    if (!chosen) ChangeMenu(offer);

    menuItemList.fill(offers,
                      [this](MenuItemWidget& entry, const IapData* product) { draw(entry, *product); });
    detail->show(offerOf(offer));
    promotionText->setText(GetText(offer.PromotionText));
    seller_.offer(*detail->buyBtn, offer);
  }

  void draw(MenuItemWidget& entry, const IapData& product) {
    const bool chosen = product.ProductId == currentId_;
    entry.title->setText(GetText(product.NameAlias));
    entry.title->color = Color::rgb(chosen ? 0xE7CD2F : 0xc9d1f5);
    entry.chosen->setActive(chosen);
    entry.bestIcon->setActive(product.IsBest);
    entry.newIcon->setActive(product.IsNew && !product.IsBest);
    entry.button->clicked = [this, product] {
      ChangeMenu(product);
      dirty();
    };
  }

  // Shows this offer, and restarts the animation of the background.
  void ChangeMenu(const IapData& offer) {
    currentId_ = offer.ProductId;
    if (background_) background_->destroy();
    const std::string& name = packageOf(offer).BackgroundTemplate;
    if (engine().templates->has(name)) background_ = engine().templates->make(name, *skeletonFrame);
  }

  Seller seller_{*this};
  std::string currentId_;
  Weak<Node> background_;
};

}  // namespace

COMPONENT(LimitedPackagePopup)
