#include "records/messages/Account.h"
#include "server/Areas.h"
#include "server/Mail.h"
#include "server/World.h"
#include "tables/CommonData.h"

using enum PACKET_RESULT;

class ShopArea : public Area {
 public:
  explicit ShopArea(World& world) : world_(world) {
    world.database.run(
        "CREATE TABLE IF NOT EXISTS coupon"
        " (code TEXT PRIMARY KEY, type INTEGER, id INTEGER, value REAL, begins INTEGER, ends INTEGER)");
    world.database.run(
        "CREATE TABLE IF NOT EXISTS coupon_use (code TEXT, account INTEGER, PRIMARY KEY (code, account))");
    world.requests.add(this, &ShopArea::redeem);
    world.requests.add(this, &ShopArea::sellTicket);
    world.requests.add(this, &ShopArea::takeTicket);
    newDay_ = world.dayBegan.subscribe([this] { rushesToday_.clear(); });
    // A gold rush may have begun while the connection was broken. Without a name, no window announces it.
    returning_ = world.returning.subscribe([&world](Account& player) {
      player.session->send(PremiumBuffNotifyPacket{0, "", world.server.PremiumBuffExpiredTime});
    });
  }

 private:
  InstantCouponUseSuccessResPacket redeem(Account& player, const InstantCouponUseReqPacket& request) {
    Ref<RewardData> reward;
    std::string code;  // as the operator has written it: players may type small letters and spaces
    int64 begins = 0, ends = 0, uses = 0;
    world_.database.each(
        "SELECT code, type, id, value, begins, ends FROM coupon WHERE code = trim(?) COLLATE NOCASE",
        [&](std::string_view written, int32 type, int32 id, double value, int64 from, int64 until) {
          code = written;
          reward = std::make_shared<RewardData>(RewardData{static_cast<ItemType>(type), id, value});
          begins = from, ends = until;
        },
        request.Code);
    if (!reward) throw Refusal{INSTANTCOUPON_INVALID_DATA};
    if (world_.now().ticks() < begins) throw Refusal{INSTANTCOUPON_TOO_EARLY};
    if (world_.now().ticks() > ends) throw Refusal{INSTANTCOUPON_EXPIRED};
    world_.database.each(
        "SELECT count(*) FROM coupon_use WHERE code = ? AND account = ?", [&](int64 count) { uses = count; },
        code, player.no());
    if (uses) throw Refusal{INSTANTCOUPON_ALREADY_USED};
    world_.database.run("INSERT INTO coupon_use VALUES (?, ?)", code, player.no());
    mailAnswer(world_, player, PROTOCOL::INSTANTCOUPON_USE_REQ, "TEXT_COUPON_TITLE", *reward);
    return {reward};
  }

  // Returns a ticket for one purchase of this product by this player. The price is paid in the client, after
  // the server has confirmed the purchase.
  GetDeveloperPayloadSuccessResPacket sellTicket(Account& player,
                                                 const GetDeveloperPayloadReqPacket& request) {
    bool known =
        request.PurchaseType == IapPurchaseType::CASH || request.PurchaseType == IapPurchaseType::VORN_POINT;
    if (!known || !world_.tables().GetIapData(request.ProductId)) throw Refusal{IAP_DATA_NULL};
    Ticket& ticket = tickets_[player.no()] = {request.PurchaseType, request.ProductId, makeSecret()};
    return {ticket.type, Secret(ticket.token)};
  }

  VerifyGoogleReceiptSuccessResPacket takeTicket(Account& player,
                                                 const VerifyGoogleReceiptReqPacket& request) {
    auto open = tickets_.find(player.no());
    if (open == tickets_.end()) throw Refusal{IAP_NO_PAYLOAD};
    Ticket ticket = open->second;
    if (request.PurchaseToken.str() != ticket.token || request.ProductId != ticket.product)
      throw Refusal{IAP_INVALID_RECEIPT};
    tickets_.erase(open);
    if (const IapData* product = world_.tables().GetIapData(ticket.product)) startBuff(player, *product);
    return {ticket.type, ticket.product};
  }

  // Starts the gold rush, a buff for all players, if the product contains it. A gold rush that is already
  // running is extended.
  void startBuff(Account& buyer, const IapData& product) {
    const PremiumBuffData* buff = world_.tables().GetPremiumBuffData(product.DataId);
    if (!buff) return;
    // The client sells each player one gold rush a day. The server's limit is for modified clients, because
    // each gold rush opens a window for all players.
    constexpr int32 mostRushes = 3;
    if (rushesToday_[buyer.no()] >= mostRushes) throw Refusal{IAP_NOT_ENOUGH_PURCHASECOUNT};
    ++rushesToday_[buyer.no()];
    const DateTime until =
        std::max(world_.now(), world_.server.PremiumBuffExpiredTime).addMinutes(buff->Duration);
    world_.startPremiumBuff(until);
    mailAnswer(world_, buyer, PROTOCOL::VERIFY_GOOGLE_RECEIPT_REQ, product.NameAlias,
               {ItemType::DIAMOND, 0, static_cast<double>(product.Value)});
    world_.tellAll(PremiumBuffNotifyPacket{product.DataId, buyer.name(), until}, [](auto&) { return true; });
  }

  struct Ticket {
    IapPurchaseType type;
    Text product;
    std::string token;
  };

  World& world_;
  std::unordered_map<int64, Ticket> tickets_;     // by account
  std::unordered_map<int64, int32> rushesToday_;  // by account
  Subscription newDay_, returning_;
};

NewArea makeShopArea(World& world) { return std::make_unique<ShopArea>(world); }
