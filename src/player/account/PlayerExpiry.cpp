// Removes what has run out. Bonuses are checked in each frame, because the player sees their countdown. All
// other things are checked every ten seconds, and as soon as a day begins.
#include "app/Items.h"
#include "engine/Engine.h"
#include "net/BinaryLog.h"
#include "player/PlayerAccess.h"
#include "player/account/PostOffice.h"
#include "player/social/Guild.h"
#include "tables/CommonData.h"

namespace {

// Removes an item whose time is over. Returns false if there is no such item or it hasn't run out.
bool expire(ItemType type, int32 id, DateTime now) {
  auto item = store().GetItem(type, id);
  return item && item->Expired <= now && store().RemoveItem(type, id);
}

void expirePackages(DateTime now) {
  for (const IapData& product : tables().GetIapDatas(GetMarketType(), IapType::IAP_LEAGUE_PACKAGE))
    if (expire(ItemType::LEAGUE_PACKAGE, product.DataId, now)) Change().raise(Player::OnLeaguePackageExpired);
  for (IapType type :
       {IapType::IAP_GROWING_PACKAGE, IapType::IAP_GROWING_PACKAGE_VORN, IapType::IAP_DAILY_FREE_PACKAGE,
        IapType::IAP_EVENT_DAILY_FREE_PACKAGE, IapType::IAP_EVENT_PACKAGE, IapType::IAP_VIP})
    for (const IapData& product : tables().GetIapDatas(GetMarketType(), type))
      if (expire(ItemType::IAP, product.DataId, now)) Change().raise(Player::OnPackageExpired);
}

void expireAdBuffs(DateTime now) {
  if (player().AdsRemoved()) return;
  for (const AdBuffData& buff : tables().GetAdBuffDatas()) {
    bool& active = player().activatedAdBuffs.at(static_cast<std::size_t>(int64{buff.Id} - 1));
    // The item is kept after the buff has run out, because it shows that the player has used this buff.
    auto item = store().GetItem(ItemType::ADS_BUFF, buff.Id);
    const bool runs = item && item->Expired > now;
    if (std::exchange(active, runs) && !runs) Change().recount().raise(Player::OnAdsBuffChanged);
  }
}

void expireBuffs(DateTime now) {
  expireAdBuffs(now);
  Guild::Instance->CheckGuildBuffExpired(now);
  for (const RandomCardData& card : tables().GetRandomCardDatas())
    if (expire(ItemType::RANDOMCARD_BUFF, card.Id, now)) Change().recount();
  for (const PrivateBuffData& buff : tables().GetPrivateBuffDatas())
    if (expire(ItemType::PRIVATE_BUFF, buff.DataId, now)) Change().recount();

  // The bonuses from a league's package end when the record of its purchase is removed.
  for (const IapData& product : tables().GetIapDatas(GetMarketType(), IapType::IAP_LEAGUE_PACKAGE))
    if (const PackageData* package = tables().GetPackageData(product.DataId);
        package && !package->AbilityList.empty() && expire(ItemType::IAP, product.DataId, now))
      Change().recount();

  // The gold rush may seem to be over while the device's clock is wrong. It goes on once the time is right.
  const bool isRush = player().ServerProp->PremiumBuffExpiredTime >= now;
  if (std::exchange(player().premiumBuffOn, isRush) != isRush) Change().recount();
}

void expireMail(DateTime now) {
  for (const auto& mail : store().GetAllMail())
    if (mail->ExpiredTime < now && !PostOffice::Instance->isClaimed(*mail)) {
      store().RemoveMail(*mail);
      Change().raise(Player::OnMailChanged);
    }
}

}  // namespace

Routine Player::checkExpiredItem() {
  constexpr double sweepInterval = 10;  // seconds
  DateTime sweptDay;
  for (double nextSweep = 0;; co_await nextFrame()) {
    // If the device's clock was set, the game's time is wrong until the game has logged in again.
    if (BinaryLog::Instance->IsResuming()) continue;
    const DateTime today = serverTime().date();
    if (engine().time.now < nextSweep && today == sweptDay) {
      Engine::guard("expiry", [] { expireBuffs(serverTime()); });
    } else {
      nextSweep = engine().time.now + sweepInterval;
      sweptDay = today;
      Engine::guard("expiry", [this] { sweepExpired(); });
    }
  }
}

void Player::sweepExpired() {
  Change change;
  DateTime now = serverTime();
  expirePackages(now);
  expireBuffs(now);
  expireMail(now);
  if (account().BlockReason == static_cast<uint8>(BlockReasonType::CHATBAN) &&
      account().BlockTime.secondsSince(now) < 1)
    storage_->SetBlock(static_cast<uint8>(BlockReasonType::NONE), now);
  checkContentQuotaExpiredTime();
  checkAchievementResetTime();
  if (AdsRemoved()) change.quest(AchievementDataId::DAILY_SHOW_ADS);
}
