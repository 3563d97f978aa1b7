#include "player/account/PlayerAds.h"

#include <algorithm>

#include "app/Items.h"
#include "net/ClientLogging.h"
#include "player/PlayerAccess.h"
#include "player/quests/QuestState.h"
#include "tables/CommonData.h"

int32 PlayerAds::GetVipPoint() const {
  auto points = store().GetAchievement(vipAchievement(vipLevels));
  return points ? static_cast<int32>(points->RepeatCount) : 0;
}

int32 PlayerAds::GetVipLevel() const {
  const VipData* level = tables().GetVipDataByPoint(GetVipPoint());
  return level ? level->DataId : 0;
}

double PlayerAds::GetVipBenefits(AbilityType type) const {
  if (const VipData* level = tables().GetVipDataByPoint(GetVipPoint()))
    for (const AbilityInfo& benefit : level->AbilityList)
      if (benefit.Type == type) return benefit.Value * 0.01;
  return 0;
}

void PlayerAds::GiveVipReward(int32 vipLevel) {
  if (!isReached(vipAchievement(vipLevel))) return;
  Change change;
  if (const VipData* level = tables().GetVipData(vipLevel))
    for (const RewardData& reward : level->RewardList) {
      player().GiveReward(reward);
      player().ShowItemAcquisitionNotification(reward);
      auditReward(reward, "AD, VIP, val:{0}, cur:{1}, vipLevel:{2}",
                  "AG, VIP, dataId:{0}, val:{1}, cul:{2}, vipLevel:{3}", vipLevel);
    }
  player().GiveAchievementReward(vipAchievement(vipLevel), 1);
}

bool PlayerAds::AdsRemoved() const {
  constexpr int32 removal = 201;  // the product that removes adverts
  return DataGame::Instance->IsTestMode || store().GetItem(ItemType::IAP, removal);
}

bool PlayerAds::AdBuffActivated(int32 dataId) const {
  return activatedAdBuffs.at(static_cast<std::size_t>(int64{dataId} - 1));
}

void PlayerAds::ApplyAdBuff(int32 dataId) {
  auto* buff = tables().GetAdBuffDatas().first([&](auto& row) { return row.Id == dataId; });
  Change change;
  if (!buff || !change.use(buff->ContentQuotaType, dataId)) return;

  store().RemoveItem(ItemType::ADS_BUFF, dataId);  // the buff starts again with its full time
  player().UpdateItem(ItemType::ADS_BUFF, dataId, 1, buff->Duration);
  activatedAdBuffs.at(static_cast<std::size_t>(int64{dataId} - 1)) = true;
  auditUse(
      buff->ContentQuotaType, dataId,
      formatText("UQ, ADB, cur:{0}, id:{1}", player().GetQuotaLeft(buff->ContentQuotaType, dataId), dataId));
  change.quest(AchievementDataId::DAILY_SHOW_ADS)
      .tutorial(TutorialQuestType::AD_BUFF)
      .recount()
      .raise(Player::OnAdsBuffChanged);
}

void PlayerAds::GetAdsReward(IapType iapType, ContentQuotaType quotaType, int32 subType) {
  const IapData* product = tables().GetIapDatas(GetMarketType(), iapType).row(int64{subType} - 1);
  Change change;
  if (!product || !change.use(quotaType, subType)) return;
  auditUse(quotaType, subType,
           formatText("UQ, ADI, cur:{0}, sub:{1}", player().GetQuotaLeft(quotaType, subType), subType));

  if (const PackageData* package = tables().GetPackageData(product->DataId))
    for (const RewardData& reward : package->RewardList) {
      if (reward.ItemType == ItemType::NONE || reward.Value < 1) break;
      player().GiveReward(reward);
      if (reward.ItemType == ItemType::DIAMOND)
        ClientLogging::Send(formatText("AD, AD, val:{0}, cur:{1}", whole(reward.Value), account().Diamond),
                            ClientLoggingType::AD_Get_Ads_Reward, product->DataId, whole(reward.Value));
      else if (reward.ItemType == ItemType::GROCERY)
        audit("AG, AD, dataId:{0}, val:{1}, cul:{2}", reward.DataId, reward.Value,
              player().GetItemCount(reward.DataId));
      else
        audit("GetAdsReward, type:{0}, dataId:{1}, val:{2}", reward.ItemType, reward.DataId, reward.Value);
      player().ShowItemAcquisitionNotification(reward.ItemType, reward.DataId,
                                               static_cast<double>(whole(reward.Value)));
    }
  change.quest(AchievementDataId::DAILY_SHOW_ADS).raise(Player::OnAdsRewardChanged);
}
