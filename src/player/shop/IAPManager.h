// Buys products with currencies of the game. The server issues a ticket and confirms the purchase; only then
// does the player pay and get the product. There is only one purchase at a time.
#pragma once

#include <string>

#include "app/SingletonObject.h"
#include "base/Text.h"
#include "records/GameEnums.h"

class IAPManager : public SingletonObject<IAPManager> {
 public:
  void PurchaseRequest(const std::string& product, IapPurchaseType currency);
  bool isBusy() const { return busy_; }  // a purchase is running
  // Charges and delivers the gold rush that the server has started, after its answer was lost.
  void FinishGoldRush(int32 product);

  inline static Event<> PurchaseBegunEvent;
  // Raised when a purchase has ended, successful or not: buttons work again, and screens may have something
  // new to show.
  inline static Event<bool /*success*/, const std::string& /*product*/> PurchaseCompletedEvent;

  void PreInit() override;

 private:
  void Purchase(IapPurchaseType currency, const Text& ticket);
  void FinishPurchase(bool success, const std::string& product, IapPurchaseType currency);

  bool busy_ = false;
};
