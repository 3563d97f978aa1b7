#include "player/shop/IAPManager.h"

#include "app/Items.h"
#include "net/Messages.h"
#include "net/NetworkManager.h"
#include "player/PlayerAccess.h"
#include "records/messages/Account.h"
#include "tables/CommonData.h"

void IAPManager::PreInit() {
  listen(received<GetDeveloperPayloadSuccessResPacket>(),
         [this](const GetDeveloperPayloadSuccessResPacket& answer) {
           Purchase(answer.PurchaseType, answer.PurchaseToken);
         });
  listen(received<VerifyGoogleReceiptSuccessResPacket>(),
         [this](const VerifyGoogleReceiptSuccessResPacket& answer) {
           if (busy_) FinishPurchase(true, answer.ProductId, answer.PurchaseType);
         });
}

void IAPManager::PurchaseRequest(const std::string& product, IapPurchaseType currency) {
  if (DataGame::Instance->IsTestMode) {
    toast("TEXT_PURCHASES_NOT_AVAILABLE");
    return PurchaseCompletedEvent(false, product);
  }
  if (!isConnected()) toast("TEXT_PURCHASE_NO_CONNECTION");
  busy_ = true;
  PurchaseBegunEvent();
  DataGame::Instance->clientStoredData.PurchaseProductId = product;
  send(GetDeveloperPayloadReqPacket{currency, product}, [this] { FinishPurchase(false, "", {}); });
}

void IAPManager::Purchase(IapPurchaseType currency, const Text& ticket) {
  if (currency == IapPurchaseType::IN_APP) return FinishPurchase(false, "", {});
  const std::string& product = DataGame::Instance->clientStoredData.PurchaseProductId;
  const char* order = currency == IapPurchaseType::CASH ? "cash" : "vorn_point";
  send(VerifyGoogleReceiptReqPacket{product, ticket, ticket, order, {}, 0},
       [this] { FinishPurchase(false, "", {}); });
}

void IAPManager::FinishGoldRush(int32 product) {
  if (const IapData* rush = tables().GetIapDataByDataId(GetMarketType(), IapType::IAP_VIP, product))
    FinishPurchase(true, rush->ProductId, IapPurchaseType::CASH);
}

void IAPManager::FinishPurchase(bool success, const std::string& product, IapPurchaseType currency) {
  if (success && currency == IapPurchaseType::CASH) success = player().ProcessCashProduct(product);
  if (success && currency == IapPurchaseType::VORN_POINT) success = player().ProcessVornPointProduct(product);
  busy_ = false;
  DataGame::Instance->ClearPurchaseData();
  player().FinishPurchase(success, product, currency);
  PurchaseCompletedEvent(success, product);
  if (NetworkManager::Instance) NetworkManager::Instance->Loading(false);
}
