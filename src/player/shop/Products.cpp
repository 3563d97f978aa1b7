#include "player/shop/Products.h"

#include <algorithm>

#include "app/Items.h"
#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "tables/CommonData.h"

using enum IapType;

namespace {

Quota doublesOf(const IapData& diamonds) {
  constexpr int32 before = 10;  // the DataIds of diamond products begin at 11, their quotas at 1
  return {ContentQuotaType::SHOP_DIAMOND_BONUS, diamonds.DataId - before};
}

// Puts a reward from a product into the player's mailbox. The mail's title contains the product's name.
void mail(const IapData& product, const RewardData& reward) {
  player().InsertMail(GetText(product.NameAlias) + " - " + GetItemName(reward.ItemType, reward.DataId),
                      reward.ItemType, reward.DataId, reward.Value);
}

void mailContents(const IapData& product) {
  for (int times = product.IsOnePlus ? 2 : 1; times > 0; --times)
    for (const RewardData& reward : contentsOf(product)) mail(product, reward);
  toast("TEXT_PRODUCT_DELIVERED_TO_MAILBOX");
}

void mailDiamonds(Change& change, const IapData& product, int64 bonus) {
  const Quota doubles = doublesOf(product);
  for (int times = change.use(doubles.type, doubles.subType) ? 2 : 1; times > 0; --times)
    player().InsertMail(GetItemName(ItemType::DIAMOND, 0), ItemType::DIAMOND, 0,
                        static_cast<double>(product.Value + bonus));
  toast("TEXT_PRODUCT_DELIVERED_TO_MAILBOX");
}

// Sets the time from which the product can be bought again.
void renewPeriod(const IapData& product, ChargingIntervalType interval) {
  auto owned = store().GetItem(ItemType::IAP, product.DataId);
  if (!owned) return;
  DateTime now = serverTime(), expires = owned->Expired;
  switch (interval) {
    case ChargingIntervalType::CHARGING_INTERVAL_NONE:
      return;
    case ChargingIntervalType::CHARGING_INTERVAL_PERMENANT:
      expires = now.date().addDays(365);
      break;
    case ChargingIntervalType::CHARGING_INTERVAL_DAILY:
      expires = now.date().addDays(1);
      break;
    case ChargingIntervalType::CHARGING_INTERVAL_HOURLY:
      expires = expires.addTicks(
          -(now.minute() * DateTime::ticksPerMinute + now.second() * DateTime::ticksPerSecond));
      break;
    default:  // the start of the next week or month
      expires = GetChargingTime(interval, 0, now);
  }
  store().UpdateItemExpiredTime(ItemType::IAP, product.DataId, expires);
}

void deliverPackage(Change& change, const IapData& product, const PackageData& package) {
  mailContents(product);
  renewPeriod(product, package.ChargingIntervalType);
  if (isGift(product)) change.raise(Player::OnPackageExpired);
  if (product.IapType == IAP_LEAGUE_PACKAGE) {
    change.recount();
    store().RemoveItem(ItemType::LEAGUE_PACKAGE, product.DataId);
  }
}

void removeAds(Change& change) {
  if (auto* quest =
          tables().GetAchievementData(static_cast<int32>(AchievementDataId::TUTORIAL_ADS_BUFF_ITEM), 0))
    change.tutorial(TutorialQuestType::AD_BUFF, quest->RepeatCount);
  player().activatedAdBuffs.fill(true);
  change.recount().raise(Player::OnAdsBuffChanged);
}

}  // namespace

TableRows<IapData> productsOf(IapType type) { return tables().GetIapDatas(GetMarketType(), type); }

const PackageData& packageOf(const IapData& product) {
  static const PackageData none;
  const PackageData* package = tables().GetPackageData(product.DataId);
  return package ? *package : none;
}

int32 timesBought(const IapData& product) {
  auto bought = store().GetItem(ItemType::IAP, product.DataId);
  return bought ? static_cast<int32>(bought->Count) : 0;
}

bool isSoldOut(const IapData& product) {
  const PackageData* package = tables().GetPackageData(product.DataId);
  switch (product.IapType) {
    case IAP_DIAMOND:
      return false;
    case IAP_COSTUME:
      return package && !package->RewardList.empty() &&
             store().GetCostume(CostumeType::COSTUME, package->RewardList.front().DataId);
    case IAP_VIP:
    case IAP_REMOVE_ADS:
    case IAP_DAILY_FREE_PACKAGE:
    case IAP_EVENT_DAILY_FREE_PACKAGE:
    case IAP_PASS_PACKAGE:
    case IAP_EVENT_PASS_PACKAGE:
      return timesBought(product) > 0;
    default:
      return package && timesBought(product) >= package->PurchaseLimit;
  }
}

bool isOffered(const IapData& product) {
  if (product.IapType == IAP_LEAGUE_PACKAGE) return secondsOfOffer(product) > 0;
  if (isGift(product)) return true;
  const LeagueData* league = tables().GetLeague(account().MaxStageNo);
  return !league || league->DataId >= product.FreeLeagueId;
}

double secondsOfOffer(const IapData& leaguePackage) {
  auto offer = store().GetItem(ItemType::LEAGUE_PACKAGE, leaguePackage.DataId);
  return offer ? std::max(offer->Expired.secondsSince(serverTime()), 0.0) : 0;
}

bool hasEventEnded() {
  const std::optional<DateTime> end = tables().GetRuleServerDate("DAY_EVENT_END");
  return end && *end < serverTime();
}

std::vector<RewardData> contentsOf(const IapData& product) {
  std::vector<RewardData> contents;
  if (product.Value > 0) contents.push_back({ItemType::DIAMOND, 0, static_cast<double>(product.Value)});
  for (const RewardData& reward : packageOf(product).RewardList) {
    if (reward.ItemType == ItemType::NONE || reward.Value < 1) break;
    contents.push_back(reward);
  }
  return contents;
}

int64 bonusDiamonds(const IapData& product) {
  const double percent =
      std::min(tables().GetRuleServer("IAP_DIAMOND_PURCHASE_BONUS_MAX_VALUE"),
               tables().GetRuleServer("IAP_DIAMOND_PURCHASE_BONUS_VALUE") * timesBought(product));
  return whole(percent * product.Value / 100);
}

bool isDoubled(const IapData& diamonds) { return doublesOf(diamonds).left() > 0; }

bool isGift(const IapData& product) {
  return product.IapType == IAP_DAILY_FREE_PACKAGE || product.IapType == IAP_EVENT_DAILY_FREE_PACKAGE ||
         (product.IapType == IAP_VIP && product.FreeLeagueId > 0);
}

void claimGift(const IapData& product) {
  if (isGift(product) && !isSoldOut(product))
    player().FinishPurchase(true, product.ProductId, IapPurchaseType::IN_APP);
}

void deliver(const IapData& product) {
  Change change;
  const int64 bonus = bonusDiamonds(product);  // this purchase doesn't raise it yet
  player().UpdateItem(ItemType::IAP, product.DataId, 1, product.Duration * 24 * 60);
  if (product.ExtraRuby > 0) player().GiveReward({ItemType::VIP, 0, static_cast<double>(product.ExtraRuby)});

  const PackageData* package = tables().GetPackageData(product.DataId);
  switch (product.IapType) {
    case IAP_DIAMOND:
      mailDiamonds(change, product, bonus);
      break;
    case IAP_VIP:
      // The server itself mails the contents of a gold rush. If its answer is lost, the client finds this
      // mail at the next login, and only then charges the player.
      if (tables().GetPremiumBuffData(product.DataId))
        toast("TEXT_PRODUCT_DELIVERED_TO_MAILBOX");
      else
        mailContents(product);
      break;
    case IAP_REMOVE_ADS:
      removeAds(change);
      toast("TEXT_PURCHASE_SUCCESS");
      break;
    case IAP_PASS_PACKAGE:
    case IAP_EVENT_PASS_PACKAGE:
      toast("TEXT_PURCHASE_SUCCESS");
      break;
    case IAP_COSTUME:
      if (package && !package->RewardList.empty()) {
        player().GiveReward(package->RewardList.front());
        change.raise(Player::OnCostumeChanged);
      }
      toast("TEXT_PURCHASE_SUCCESS");
      break;
    case IAP_ADS:
    case IAP_EVENT_ADS:
    case IAP_CASH:
      break;
    default:
      if (package) deliverPackage(change, product, *package);
  }
  change.upload();
}

void mailPassRewards() {
  for (const IapData& pass : productsOf(IAP_VIP)) {
    auto held = store().GetItem(ItemType::IAP, pass.DataId);
    // On its last day the pass gives nothing, or the player would get one day more than paid for.
    if (!held || held->Expired.date() <= serverTime().date()) continue;
    for (const RewardData& reward : packageOf(pass).RewardList) mail(pass, reward);
  }
}
