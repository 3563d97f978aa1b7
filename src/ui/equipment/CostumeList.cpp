#include "ui/equipment/CostumeList.h"

#include <sstream>

#include "app/Items.h"
#include "app/Popup.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/art/Art.h"
#include "player/PlayerAccess.h"
#include "player/shop/IAPManager.h"
#include "player/shop/PurchaseCondition.h"
#include "ui/shared/AbilityText.h"

namespace {

const CostumeData* costumeOf(const ShopData& offer) { return tables().GetCostumeData(offer.Reward.DataId); }

void lock(LockCover& cover, const std::string& what, const std::string& howMuch, const char* atlas,
          std::string_view icon) {
  Art* art = cover.engine().art;
  cover.lock(GetText("TEXT_SPECIAL_PURCHASE_CONDITION", what, howMuch),
             art ? art->find(atlas, icon) : nullptr);
}

void showCondition(LockCover& cover, const ShopData& offer) {
  const int32 value = offer.ConditionValue;
  if (offer.PurchaseCondition == ShopPurchaseCondition::BATTLE_POWER)
    return lock(cover, GetText("TEXT_BATTLE_POWER"), ToDamageString(value), "UI_CommonIcon",
                "icon_battle_power");
  if (offer.PurchaseCondition == ShopPurchaseCondition::ATTENDANCE)
    return lock(cover, GetText("TEXT_CUMULATIVE_ATTENDANCE"), GetText("TEXT_DAY", value), "UI_CommonIcon",
                "icon_quest");
  const LeagueData* league = tables().GetLeague(value);
  if (!league) return cover.lock("");
  lock(cover, GetText(league->NameAlias), GetText("TEXT_RANK", player().GetLeagueRank(value)),
       "UI_LeagueIcon", league->IconImg);
}

// Locks a festival's costume. Shows that it is sold in the festival's window, or that its sale is over. Its
// festival is still running if the goods in the festival's shop cost the same currency.
void showEvent(LockCover& cover, const ShopData& offer) {
  const ShopData* goods = tables().GetShopDatas(ShopType::SHOP_EVENT_ITEM).row(0);
  const bool running = goods && goods->PriceDataId == offer.PriceDataId;
  cover.lock(GetText(running ? "TEXT_EVENT_COSTUME_PURCHASE_DESC" : "TEXT_EVENT_COSTUME_SALES_FINISHED"),
             GetItemIconSprite(offer.PriceType, offer.PriceDataId));
}

void Purchase(const ShopData& offer) {
  const Price price = player().GetShopPrice(offer);
  auto buy = [shop = offer.ShopType, id = offer.DataId] { player().BuyShopItem(shop, id); };
  if (price.isFree()) return buy();
  Popup::Confirm(GetText("TEXT_PURCHASE_CONFIRM", GetText(offer.NameAlias), ToMoneyString(price.amount),
                         GetItemName(price.currency, price.itemId)),
                 buy);
}

}  // namespace

void CostumeList::created() { seller_.emplace(*this, currency_); }

void CostumeList::redraw() {
  std::vector<const ShopData*> offers;
  for (ShopType shop : shops_)
    for (const ShopData& offer : tables().GetShopDatas(shop))
      if (costumeOf(offer) && (!lists || lists(offer))) offers.push_back(&offer);
  itemList.fill(offers, [this](ItemWiget& row, const ShopData* offer) { draw(row, *offer); });
}

void CostumeList::draw(ItemWiget& row, const ShopData& offer) {
  const CostumeData& costume = *costumeOf(offer);
  row.showCostume(&costume);
  row.name->setAlias(costume.NameAlias);
  std::string abilities;
  for (const AbilityInfo& bonus : costume.AbilityList)
    abilities += (abilities.empty() ? "" : "\n") + abilityText(bonus, {.sign = "+"});
  row.abilities->setText(abilities);

  row.Button_InGamePurchase->node().setActive(false);
  row.Button_InAppPurchase->node().setActive(false);
  if (store().GetCostume(CostumeType::COSTUME, costume.Id))
    row.Locked->open();
  else if (offer.ShopType == ShopType::SHOP_COSTUME_EVENT)
    showEvent(*row.Locked, offer);
  else if (!sellsEarly && !meetsCondition(offer))
    showCondition(*row.Locked, offer);
  else
    drawOffer(row, offer);
}

void CostumeList::drawOffer(ItemWiget& row, const ShopData& offer) {
  row.Locked->open();
  row.Button_InGamePurchase->node().setActive(meetsCondition(offer));
  const Price price = player().GetShopPrice(offer);
  row.Button_InGamePurchase->setPrice(price);
  // While the server confirms a purchase, the player can't begin another one.
  row.Button_InGamePurchase->button->setInteractable(!IAPManager::Instance->isBusy());
  row.Button_InGamePurchase->button->clicked = [offer] { Purchase(offer); };
  if (price.isFree()) return;
  const IapData* product = tables().GetIapDataByDataId(GetMarketType(), offer.IapType, offer.IapId);
  row.Button_InAppPurchase->node().setActive(product);
  if (product) seller_->offer(*row.Button_InAppPurchase, *product);
}

bool CostumeList::set(std::string_view attribute, std::string_view value) {
  if (attribute == "currency") {
    currency_ = valueOf<IapPurchaseType>(value).value_or(currency_);
    return true;
  }
  if (attribute != "shops") return false;
  std::istringstream names{std::string(value)};
  for (std::string name; names >> name;)
    if (auto shop = valueOf<ShopType>(name)) shops_.push_back(*shop);
  return true;
}

COMPONENT(CostumeList)
