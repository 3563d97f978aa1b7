// Cards of packages and passes, sorted by type. This list is in UIShopGoods, UIShopPackage, UIShopPass,
// UIVornShopPackage, LeaguePackagePopup, EventPopupPackage and EventItemPopup.
#include <algorithm>
#include <sstream>

#include "app/PopupManager.h"
#include "engine/Attributes.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/shop/Products.h"
#include "ui/shared/NamedAttribute.h"
#include "ui/shared/Seller.h"
#include "ui/shop/ProductCard.h"

using enum IapType;

namespace {

class PackageList : public View {
  ROW(ItemWiget, (OfferCard, card, ""), (Node, mask, "Mask"), (Label, applied, "Mask/Applied"))
  ROWS((ItemWiget, itemList, ""))

  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute == "currency") return readName(value, seller_.currency);
    if (attribute == "most") {
      most_ = static_cast<std::size_t>(numberOf(value));
      return true;
    }
    if (attribute != "sells") return false;
    std::istringstream names{std::string(value)};
    for (std::string name; names >> name;)
      if (!readName(name, kinds_.emplace_back())) return false;
    return true;
  }

  // League offers, and the product that removes adverts, disappear from the list when they are sold out. All
  // other products stay, marked as sold out.
  static bool isListed(const IapData& product) {
    const bool leaves = product.IapType == IAP_REMOVE_ADS || product.IapType == IAP_LEAGUE_PACKAGE;
    return isOffered(product) && !(leaves && isSoldOut(product));
  }

  void redraw() override {
    std::vector<const IapData*> products;
    for (IapType kind : kinds_)
      for (const IapData& product : productsOf(kind))
        if (isListed(product) && products.size() < most_) products.push_back(&product);

    // League offers have their own window, which closes when none is left.
    if (products.empty() && std::ranges::count(kinds_, IAP_LEAGUE_PACKAGE))
      node().above<StackPopup>()->Hide();
    itemList.fill(products, [this](ItemWiget& row, const IapData* product) {
      row.card->show(offerOf(*product));
      seller_.offer(*row.card->buyBtn, *product);
      row.mask->setActive(isSoldOut(*product));
      if (isSoldOut(*product)) row.applied->setText(soldOutText(*product));
    });
  }

  static std::string soldOutText(const IapData& product) {
    if (product.IapType != IAP_VIP)
      return GetText(isGift(product) ? "TEXT_SHOP_COME_TOMORROW" : "TEXT_SOLD_OUT");
    const DateTime end = store().GetItem(ItemType::IAP, product.DataId)->Expired;
    const int64 hours = std::max<int64>(whole(end.secondsSince(serverTime()) / 3600), 1);
    return GetText("TEXT_VIP_APPLIED_TEXT", GetText(product.NameAlias), hours / 24, hours % 24);
  }

  Seller seller_{*this};
  std::vector<IapType> kinds_;
  std::size_t most_ = SIZE_MAX;
};

}  // namespace

COMPONENT(PackageList)
