// The shops, products that are paid with Vorn Cash or Vorn Points, and the games of the festival.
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

  // A purchase has three steps: the Buy functions ask the server to confirm it, the Process functions take
  // the price, and FinishPurchase() delivers the product.
  Price GetProductPrice(const IapData& product, IapPurchaseType currency) const;
  bool BuyIapProdcutByCash(const std::string& productId);
  bool BuyIapProdcutByVornPoint(const std::string& productId);
  bool ProcessCashProduct(const std::string& productId);
  bool ProcessVornPointProduct(const std::string& productId);
  void FinishPurchase(bool success, const std::string& productId, IapPurchaseType purchaseType);

  // Draws rewards from the festival's board. Returns the last one, or nothing if the player can't pay. Sets
  // `rewardIndex` to its position on the board.
  std::optional<RewardData> EventDraw(int32 shopId, int32& rewardIndex);
  bool PrizeEntry();
  void GetEventPrize(int32 rewardNo);
  bool GetJackpotReward(int32 ratio);
  void GiveEventDungeonReward(int32 eventDungeonId, int32 wave);
};
