#include "player/shop/Passes.h"

#include "app/Items.h"
#include "player/quests/QuestState.h"
#include "player/shop/Products.h"
#include "tables/CommonData.h"

PassTrack PassTrack::freeOf(const PassData& pass) { return {pass.FreePassAchievementId, true}; }

PassTrack PassTrack::paidOf(const PassData& pass) {
  const IapData* product = productOf(pass);
  return {pass.PaidPassAchievementId, product && timesBought(*product) > 0};
}

TableRows<AchievementData> PassTrack::steps() const { return tables().GetAchievementDatas(achievement); }

int64 PassTrack::progress() const {
  return player().getAchievementRepeatCount(static_cast<AchievementDataId>(achievement));
}

PassTrack::Step PassTrack::stateOf(const AchievementData& step) const {
  auto own = store().GetAchievement(achievement);
  if (!open || !own || step.SubId > own->SubId) return Step::Ahead;
  if (step.SubId < own->SubId || isRewarded(achievement)) return Step::Claimed;
  return isReached(achievement) ? Step::Reached : Step::Ahead;
}

bool PassTrack::hasReward() const { return open && isReached(achievement); }

std::vector<RewardData> PassTrack::claim(std::size_t mostSteps) const {
  if (!hasReward()) return {};
  const int32 first = store().GetAchievement(achievement)->SubId;
  player().GiveAchievementReward(achievement, static_cast<int32>(mostSteps));
  std::vector<RewardData> given;
  for (const AchievementData& step : steps())
    if (step.SubId >= first && stateOf(step) == Step::Claimed) addReward(given, step.Reward);
  return given;
}

const IapData* productOf(const PassData& pass) {
  const IapType kind =
      pass.Type == PassType::PASS_EVENT ? IapType::IAP_EVENT_PASS_PACKAGE : IapType::IAP_PASS_PACKAGE;
  return tables().GetIapDataByDataId(GetMarketType(), kind, pass.IapId);
}

bool isListed(const PassData& pass) {
  return pass.Type == PassType::PASS_EVENT || pass.PrecedingAchievementId <= 0 ||
         isRewarded(pass.PrecedingAchievementId);
}

bool hasReward(const PassData& pass) {
  return PassTrack::freeOf(pass).hasReward() || PassTrack::paidOf(pass).hasReward();
}
