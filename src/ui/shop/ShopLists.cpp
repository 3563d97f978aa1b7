// The lists that all shops are put together of. Their templates say what they sell: see shop/ShopLists.xml.
#include <algorithm>
#include <sstream>

#include "app/Items.h"
#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "player/Rules.h"
#include "player/account/Quota.h"
#include "player/shop/Products.h"
#include "ui/fight/EquipmentDropInfo.h"
#include "ui/shared/AdOrFree.h"
#include "ui/shared/RewardFlight.h"
#include "ui/shared/Seller.h"
#include "ui/shop/ProductCard.h"

using enum IapType;

namespace {

template <NamedEnum E>
bool readMember(std::string_view name, E& member) {
  const std::optional<E> found = valueOf<E>(name);
  if (found) member = *found;
  return found.has_value();
}

// Cards of packages and passes, kind after kind.
class PackageList : public View {
  ROW(ItemWiget, (OfferCard, card, ""), (Node, mask, "Mask"), (Label, applied, "Mask/Applied"))
  ROWS((ItemWiget, itemList, ""))

  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute == "currency") return readMember(value, seller_.currency);
    if (attribute == "most") return most_ = static_cast<std::size_t>(numberOf(value)), true;
    if (attribute != "sells") return false;
    std::istringstream names{std::string(value)};
    for (std::string name; names >> name;)
      if (!readMember(name, kinds_.emplace_back())) return false;
    return true;
  }

  void created() override {
    redrawOn(Player::OnVipExpired);
    redrawOn(Player::OnIapAbilityGranted);
    redrawOn(Player::OnAdsExpired);
    redrawOn(Player::OnLeagueChanged);
    redrawOn(Player::OnLeaguePackageExpired);
  }

  // Passes and offers of the leagues tell how long they last.
  void frame() override {
    if (!std::ranges::count(kinds_, IAP_VIP) && !std::ranges::count(kinds_, IAP_LEAGUE_PACKAGE))
      return Component::frame();
    if (const int second = serverTime().second(); std::exchange(second_, second) != second) dirty();
  }

  // What can be bought only once in a lifetime leaves the list; the rest stays, sold out.
  static bool isListed(const IapData& product) {
    const bool leaves = product.IapType == IAP_REMOVE_ADS || product.IapType == IAP_LEAGUE_PACKAGE;
    return isOffered(product) && !(leaves && isSoldOut(product));
  }

  void redraw() override {
    std::vector<const IapData*> products;
    for (IapType kind : kinds_)
      for (const IapData& product : productsOf(kind))
        if (isListed(product) && products.size() < most_) products.push_back(&product);

    itemList.fill(products, [this](ItemWiget& row, const IapData* product) {
      row.card->show(offerOf(*product));
      seller_.offer(*row.card->buyBtn, *product);
      row.card->buyBtn->name->setAlias(isGift(*product) ? "TEXT_RECEIVE" : "TEXT_PURCHASE");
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
  int second_ = -1;
};

class DiamondList : public View {
  ROW(ItemWiget, (Image, picture, "IconFrame/Box"), (Node, eventIcon, "IconFrame/OnePlus"),
      (Label, desc, "Desc"), (Label, bonus, "Bonus"), (Node, onePlusBonus, "OnePlusDesc"),
      (Label, vipPoint, "Vip/Text"), (PriceButton, purchaseBtn, "Button_Purchase"))
  ROWS((ItemWiget, itemList, ""))

  bool set(std::string_view attribute, std::string_view value) override {
    return attribute == "currency" && readMember(value, seller_.currency);
  }

  void created() override { redrawOn(Player::OnShopDiamondsBonusQuotaChanged); }

  void redraw() override {
    itemList.fill(productsOf(IAP_DIAMOND), [this](ItemWiget& row, const IapData& product) {
      row.picture->setSprite("UI_CommonIcon", product.IconImg);
      row.desc->setText(GetText(product.NameAlias, ToMoneyString(product.Value), bonusDiamonds(product)));
      row.bonus->setText(GetText(product.DescAlias, tables().ruleInt("IAP_DIAMOND_PURCHASE_BONUS_VALUE")));
      row.eventIcon->setActive(isDoubled(product));
      row.onePlusBonus->setActive(isDoubled(product));
      row.vipPoint->setText(vipPointsText(product));
      seller_.offer(*row.purchaseBtn, product);
    });
  }

  Seller seller_{*this};
};

// Rewards for adverts, so many a day.
class AdList : public View {
  ROW(AdsItemWiget, (Image, itemIcon, "IconFrame/Icon"), (Label, desc, "Desc"),
      (Button, showBtn, "Button_Purchase"), (Label, remained, "Button_Purchase/Text_Value"))
  ROWS((AdsItemWiget, adsList, ""))

  bool set(std::string_view attribute, std::string_view value) override {
    return attribute == "sells" && readMember(value, kind_);
  }

  void created() override { redrawOn(Player::OnAdsRewardChanged); }

  void redraw() override {
    const TableRows<IapData> products = productsOf(kind_);
    adsList.fill(static_cast<int>(products.size()), [&](AdsItemWiget& row, int place) {
      const IapData& product = products[static_cast<std::size_t>(place)];
      const std::vector<RewardData> contents = contentsOf(product);
      const RewardData reward = contents.empty() ? RewardData{} : contents.front();
      const Quota views{kind_ == IAP_ADS ? ContentQuotaType::ADS_ITEM : ContentQuotaType::ADS_EVENT_ITEM,
                        place + 1};
      const std::string amount = ToMoneyString(reward.Value);
      row.itemIcon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
      row.desc->setText(
          kind_ == IAP_ADS ? GetText(product.NameAlias, amount)
                           : GetText(product.NameAlias, GetItemName(reward.ItemType, reward.DataId), amount));
      row.remained->setText(formatText("({0}/{1})", views.left(), views.full()));
      row.showBtn->setInteractable(views.left() > 0);
      row.showBtn->clicked = [this, &row, views, reward] { watch(row, views, reward); };
    });
  }

  void watch(AdsItemWiget& row, const Quota& views, const RewardData& reward) {
    if (!views.admits()) return;
    adOrFree(*this, [this, &row, views, reward] {
      player().GetAdsReward(kind_, views.type, views.subType);
      showRewardFlight(reward, row.itemIcon->node().canvasPosition());
    });
  }

  IapType kind_ = IAP_ADS;
};

// The rows of a shop, which are paid and given at once.
class GoodsList : public View {
  ROW(ItemWiget, (Image, itemIcon, "IconFrame/Icon"), (Node, eventOnePlus, "IconFrame/Event"),
      (Label, desc, "Desc"), (PriceButton, purchaseBtn, "Button_Purchase"))
  ROWS((ItemWiget, itemList, ""))

  bool set(std::string_view attribute, std::string_view value) override {
    return attribute == "sells" && readMember(value, shop_);
  }

  void created() override {
    redrawOn(Player::OnAdsRewardChanged);  // comes with each new day, as the goods do
    listen(Player::OnItemPurchased, &GoodsList::AddEquipmentDropInfo);
  }

  void redraw() override {
    std::vector<const ShopData*> goods;
    for (const ShopData& row : tables().GetShopDatas(shop_))
      if (!player().GetShopPrice(row).isFree()) goods.push_back(&row);  // the others serve the game's gifts
    itemList.fill(goods, [this](ItemWiget& row, const ShopData* good) { draw(row, *good); });
  }

  void draw(ItemWiget& row, const ShopData& good) {
    const RewardData& reward = good.Reward;
    const Quota purchases{good.ContentQuotaType, good.ContentQuotaSubType};
    const bool isBox = reward.ItemType == ItemType::RANDOM_BOX;
    row.itemIcon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
    row.eventOnePlus->setActive(!isBox && shop_ == ShopType::SHOP_EVENT_ITEM &&
                                isSwitchedOn("ENABLE_EVENT_EXCHANGE_ONE_PLUS"));
    row.desc->setText(isBox ? purchases.text(good.NameAlias)
                            : GetText(good.NameAlias, reward.Value, purchases.left(), purchases.full()));
    row.purchaseBtn->setPrice(player().GetShopPrice(good));
    row.purchaseBtn->button->setInteractable(purchases.type == ContentQuotaType::NONE ||
                                             purchases.left() > 0);
    row.purchaseBtn->button->clicked = [this, &row, id = good.DataId, reward,
                                        price = player().GetShopPrice(good)] {
      const double before = price.owned();
      player().BuyShopItem(shop_, id);
      if (price.owned() < before) showRewardFlight(reward, row.itemIcon->node().canvasPosition());
      dirty();
    };
  }

  void AddEquipmentDropInfo(ItemType type, int32 dataId, double value, bool shopPurchase) {
    if (type != ItemType::EQUIPMENT || !shopPurchase || !isShown()) return;
    Node* notice =
        engine().templates->make("EquipmentDropInfo", *node().above<ScrollView>()->node().parent());
    notice->position = {10, 250};
    notice->get<EquipmentDropInfo>()->Show(dataId, static_cast<int32>(value), true);
  }

  ShopType shop_ = ShopType::SHOP_RUBY;
};

}  // namespace

COMPONENT(PackageList)
COMPONENT(DiamondList)
COMPONENT(AdList)
COMPONENT(GoodsList)
