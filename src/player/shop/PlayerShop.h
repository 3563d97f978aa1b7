// Shops, products that are paid with currencies of the game, and the games of events.
#pragma once

#include <optional>
#include <string>

#include "player/Price.h"
#include "records/RewardData.h"

struct IapData;
struct ShopData;

class PlayerShop {
 public:
  Price GetShopPrice(const ShopData& shop) const;
  void BuyShopItem(ShopType shopType, int32 shopId);

  // A product is paid when the server has confirmed the purchase, and delivered after that.
  Price GetProductPrice(const IapData& product, IapPurchaseType currency) const;
  bool BuyIapProdcutByCash(const std::string& productId);
  bool BuyIapProdcutByVornPoint(const std::string& productId);
  bool ProcessCashProduct(const std::string& productId);
  bool ProcessVornPointProduct(const std::string& productId);
  void FinishPurchase(bool success, const std::string& productId, IapPurchaseType purchaseType);

  // Returns the last reward of the draw, or nothing if the player can't pay. Sets `rewardIndex` to the
  // reward's position on the event's board.
  std::optional<RewardData> EventDraw(int32 shopId, int32& rewardIndex);
  bool PrizeEntry();
  void GetEventPrize(int32 rewardNo);
  bool GetJackpotReward(int32 ratio);
  void GiveEventDungeonReward(int32 eventDungeonId, int32 wave);
};
