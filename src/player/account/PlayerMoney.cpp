#include "player/account/PlayerMoney.h"

#include <cmath>

#include "player/PlayerAccess.h"
#include "tables/CommonData.h"

namespace {

bool addItem(ItemType type, int32 itemId, int64 count, double minutes) {
  DateTime now = serverTime();
  return store().AddItem(std::make_shared<ItemProperty>(
      ItemProperty{player().UserNo(), type, itemId, count, now, now.addMinutes(minutes)}));
}

}  // namespace

void PlayerMoney::UpdateMoney(double gold, int64 diamond) {
  Change change;
  store().UpdateMoney(std::nearbyint(gold), diamond);  // halves are rounded to the even number
  if (gold > 0) {
    change.raise(Player::OnMoneyAcquired, ItemType::GOLD, 0);
    player().PlayInfo.TotalGold += gold;
    player().PlayInfoForLowMode.TotalGold += gold;
  }
  if (diamond > 0) {
    change.raise(Player::OnMoneyAcquired, ItemType::DIAMOND, 0);
    UpdateItem(ItemType::ITEM_LOG, 0, diamond);
  }
}

void PlayerMoney::UpdateHeroExp(CreatureType type, int32 dataId, double exp) {
  auto hero = dataId < 1 ? store().GetEquippedHero(type) : store().GetHero(type, dataId);
  if (!hero || hero->Level >= Player::highestHeroLevel) return;
  Change change;
  store().AddHeroExp(type, hero->DataId, exp);
  player().PlayInfo.TotalExp += exp;
  player().PlayInfoForLowMode.TotalExp += exp;
  player().HeroLevelUp(type, dataId);
}

int64 PlayerMoney::GetItemCount(int32 groceryId) const {
  auto item = store().GetItem(ItemType::GROCERY, groceryId);
  return item ? item->Count : 0;
}

void PlayerMoney::UpdateItem(ItemType type, int32 itemId, int64 value, int32 durationMin, bool replace) {
  Change change;
  bool done = store().GetItem(type, itemId) ? store().UpdateItem(type, itemId, value, replace)
                                            : value >= 0 && addItem(type, itemId, value, durationMin);
  if (done && type == ItemType::DIAMOND) change.raise(Player::OnMoneyAcquired, type, itemId);
  if (!done || type != ItemType::GROCERY || value < 1) return;
  auto eventShop = tables().GetShopDatas(ShopType::SHOP_EVENT_ITEM);
  if (isSwitchedOn("ENABLE_EVENT_ITEM_SHOP") && !eventShop.empty() && eventShop[0].PriceDataId == itemId)
    for (auto quest : {AchievementDataId::EVENT_GET_EVENT_ITEM_1, AchievementDataId::EVENT_GET_EVENT_ITEM_2,
                       AchievementDataId::EVENT_GET_EVENT_ITEM_3})
      change.quest(quest, value);
  UpdateItem(ItemType::ITEM_LOG, itemId, value);  // counts everything that was ever gained
}

Price PlayerMoney::Take(const Price& price) {
  Price taken = price;
  switch (price.currency) {
    case ItemType::GOLD:
      taken.amount = std::nearbyint(price.amount);
      UpdateMoney(-price.amount, 0);
      break;
    case ItemType::DIAMOND:
      UpdateMoney(0, -whole(price.amount));
      break;
    default:
      UpdateItem(price.currency, price.itemId, -whole(price.amount));
  }
  return taken;
}

void PlayerMoney::GiveBack(const Price& taken) {
  Change change;
  int64 count = whole(taken.amount);
  if (taken.currency == ItemType::GOLD) {
    store().UpdateMoney(taken.amount, 0);
  } else if (taken.currency == ItemType::DIAMOND) {
    store().UpdateMoney(0, count);
  } else if (store().GetItem(taken.currency, taken.itemId)) {
    store().UpdateItem(taken.currency, taken.itemId, count, false);
  } else {
    addItem(taken.currency, taken.itemId, count, 0);
  }
}
