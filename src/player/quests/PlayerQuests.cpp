#include "player/quests/PlayerQuests.h"

#include <algorithm>

#include "app/PopupManager.h"
#include "app/SocialManager.h"
#include "net/ClientLogging.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Superfluous.h"
#include "player/quests/QuestState.h"
#include "player/shop/Passes.h"
#include "records/messages/Connection.h"
#include "tables/CommonData.h"

using enum AchievementType;
using enum REWARD_STATE;

namespace {

constexpr auto specialAttendance = static_cast<int32>(AchievementDataId::SPECIAL_EVENT_ATTENDANCE);
// The record with this id isn't a quest. Its SubId is the number of the festival's season.
constexpr int32 eventSeason = specialAttendance - 1;
constexpr auto allTutorialQuests = static_cast<int32>(AchievementDataId::TUTORIAL_ALL_QUEST_FINISHED);

// Keeps the quest's ResetTime, which is the day for which a daily quest counts.
void setState(int32 id, REWARD_STATE state) {
  store().UpdateAchievementReward(id, static_cast<uint8>(state), store().GetAchievement(id)->ResetTime);
}
const AchievementData* stepOf(const AchievementProperty& quest) {
  return tables().GetAchievementData(quest.Id, quest.SubId);
}

// Creates the player's record of a quest. Returns null if the quest before it isn't complete yet, or if the
// guide has already passed this quest. Quests outside the guide start with the progress of the quest before.
// In the guide, the record of the quest before is deleted if its reward was claimed.
Ref<AchievementProperty> begin(const AchievementData& first, int64 count) {
  const bool tutorial = first.Type == ACHIEVEMENT_TUTORIAL_QUEST;
  if (tutorial && first.Id < static_cast<int32>(player().GetCurrentTutorialQuestId())) return nullptr;
  auto preceding = store().GetAchievement(first.PrecedingQuest);
  if (first.PrecedingQuest > 0) {
    if (!preceding || stateOf(*preceding) == NOT_YET) return nullptr;
    if (!tutorial) count = preceding->RepeatCount;
  }
  auto quest = std::make_shared<AchievementProperty>(
      AchievementProperty{player().UserNo(), first.Id, first.SubId, count, 0, serverTime()});
  store().AddAchievement(quest);
  if (tutorial && preceding && stateOf(*preceding) == FINISHED) store().DeleteAchievement(preceding->Id);
  return quest;
}

// Ten points spent at once can be more than the quest asks for.
void tellProgress(std::string_view text, const AchievementData& step, const AchievementProperty& quest) {
  toast(text, GetText(step.NameAlias), std::min<int64>(quest.RepeatCount, step.RepeatCount),
        step.RepeatCount);
}

// Whether to hide messages about the quest's progress. The hero goes on killing monsters while a window is
// open, and messages about this would cover the window's text.
bool isUnseen(const AchievementData& step) {
  return step.QuestType == TutorialQuestType::KILL_MONSTER && PopupManager::Instance->GetPopupCount() > 0;
}

void reach(const AchievementData& step, const AchievementProperty& quest) {
  const bool anew = stateOf(quest) == NOT_YET;
  if (anew && quest.Id == player().CurrentTutorialQuestId)
    tellProgress("TEXT_TUTORIAL_QUEST_COMPLETED", step, quest);
  setState(quest.Id, COMPLETED);
  if (step.Type == ACHIEVEMENT_TITLE && anew) {
    Change().raise(Player::OnCharacterTitleLevelChanged);
    if (std::string id = GooglePlayIds::TryGetAchievement(quest.Id); !id.empty())
      SocialManager::Instance->SetPlatformAchievement(id, 100);
  }
  if (step.Type == ACHIEVEMENT_COSTUME_FRAME) {
    player().GiveAchievementReward(quest.Id, 1);
    player().FrameUnlockNotification = true;
    toast("TEXT_NEW_FRAME_UNLOCK");
  }
  if (step.Type == ACHIEVEMENT_TUTORIAL_QUEST) player().InvalidateTutorialQuestCache();
}

// Everything that is claimed in one call.
struct Claim {
  std::vector<RewardData> rewards;
  List<AchievementAllReqPacket::AchievementInfo> steps;  // steps that gave diamonds
  int64 diamonds = 0;
  int32 count = 0;
  AchievementType type = ACHIEVEMENT_DAILY;  // type of the last quest

  bool next(int32 id);
  void all(int32 id) {
    while (next(id)) {
    }
  }
  void give(std::string_view groceryLine, int32 id, int32 subId);
};

// Claims the current step if it was reached.
bool Claim::next(int32 id) {
  auto quest = store().GetAchievement(id);
  const AchievementData* step = quest && stateOf(*quest) == COMPLETED ? stepOf(*quest) : nullptr;
  if (!step) return false;
  const int32 claimed = quest->SubId;
  if (claimed >= 1) {
    const AchievementData* following = tables().GetAchievementData(id, claimed + 1);
    if (following) store().UpdateAchievementSubId(id, following->SubId);
    setState(id, !following ? FINISHED : quest->RepeatCount >= following->RepeatCount ? COMPLETED : NOT_YET);
  } else if (step->Type == ACHIEVEMENT_REPEAT) {
    int64 rest = quest->RepeatCount - step->RepeatCount;
    store().UpdateAchievementRepeatCount(id, rest);
    setState(id, step->RepeatCount > 0 && rest >= step->RepeatCount ? COMPLETED : NOT_YET);
  } else {
    setState(id, FINISHED);
  }
  if (step->Reward.ItemType != ItemType::NONE) addReward(rewards, step->Reward);
  if (step->Reward.ItemType == ItemType::DIAMOND) {
    steps.push_back({id, claimed, whole(step->Reward.Value)});
    diamonds += steps.back().Value;
  }
  type = step->Type;
  ++count;
  return true;
}

void Claim::give(std::string_view groceryLine, int32 id, int32 subId) {
  std::erase_if(rewards, isSuperfluous);
  auto quest = store().GetAchievement(id);
  for (const RewardData& reward : rewards) {
    player().GiveReward(reward);
    if (reward.ItemType == ItemType::GROCERY)
      audit(groceryLine, reward.DataId, reward.Value, player().GetItemCount(reward.DataId), type, id, subId,
            quest ? quest->RepeatCount : 0);
  }
  if (rewards.size() == 1)
    player().ShowItemAcquisitionNotification(rewards[0]);
  else if (!rewards.empty())
    Change().raise(Player::OnItemAcquired, rewards);
}

}  // namespace

void PlayerQuests::DoQuest(int32 id, int64 count) {
  const AchievementData* first = tables().GetFirstAchievementData(id);
  if (!first) return;
  const bool tutorial = first->Type == ACHIEVEMENT_TUTORIAL_QUEST;
  if (tutorial && id != allTutorialQuests && player().IsTutorialQuestFinished()) return;
  auto quest = store().GetAchievement(id);
  if (quest) {
    const bool stops = first->Type == ACHIEVEMENT_DAILY || first->Type == ACHIEVEMENT_EVENT_PLAYTIME;
    if (stateOf(*quest) == FINISHED || (stops && stateOf(*quest) == COMPLETED)) return;
    store().UpdateAchievementRepeatCount(id, quest->RepeatCount + count);
  } else {
    quest = begin(*first, count);
  }
  const AchievementData* step = quest ? stepOf(*quest) : nullptr;
  if (!step) return;
  if (quest->RepeatCount >= step->RepeatCount)
    reach(*step, *quest);
  else if (tutorial && id == player().OngoingTutorialQuestId && !isUnseen(*step))
    tellProgress("TEXT_TUTORIAL_QUEST_IN_PROGRESS", *step, *quest);
  if (id != static_cast<int32>(AchievementDataId::DAILY_ALL_CLEAR)) CheckAchievementCompleted();
}

void PlayerQuests::GiveAchievementReward(int32 id, int32 count) {
  auto quest = store().GetAchievement(id);
  if (!quest) return;
  const int32 subId = quest->SubId;
  Change change;
  Claim claim;
  // This quest only counts the days of the festival. Its steps have no rewards.
  if (id == specialAttendance) {
    if (count > 0) claim.next(id);
    return;
  }
  while (claim.count < count && claim.next(id))
    if (claim.type == ACHIEVEMENT_DRAW_REWARD) CheckEquipmentDrawAchievement();
  if (claim.type == ACHIEVEMENT_AD_BUFF) change.recount().raise(Player::OnAdsBuffChanged);
  if (claim.type == ACHIEVEMENT_RANK_PROMOTION)
    change.title(TitleGroup::PROMOTION);  // titles for promotions count claimed rewards
  if (claim.rewards.empty()) return;

  claim.give(claim.count == 1
                 ? "AG, ACR, dataId:{0}, val:{1}, cur:{2}, type:{3}, AcvId:{4}, subId:{5}, repeat:{6}"
                 : "AG, ACR, dataId:{0}, val:{1}, cur:{2}, type:{3}, AcvId:{4}",
             id, subId);
  change.raise(Player::OnEquipmentCollected)
      .raise(Player::OnAccessoryCollected)
      .raise(Player::OnPromotionChanged);
  if (claim.diamonds < 1) return;
  if (claim.count == 1) {
    ClientLogging::Send(
        formatText("AD, ACR, val:{0}, cur:{1}, type:{2}, dataId:{3}, subId:{4}, repeat:{5}", claim.diamonds,
                   account().Diamond, claim.type, id, subId, quest->RepeatCount),
        ClientLoggingType::AD_Give_Achievement_Reward, id, subId, claim.diamonds);
  } else {
    audit("AD, ACR, val:{0}, cur:{1}, type:{2}, dataId:{3}", claim.diamonds, account().Diamond, claim.type,
          id);
    send(AchievementAllReqPacket{claim.steps});
  }
}

void PlayerQuests::GiveAllAchievementReward(AchievementType type) {
  Change change;
  Claim claim;
  for (const AchievementData& step : tables().GetAchievementDatasByType(type)) claim.all(step.Id);
  claim.type = type;
  claim.give("AG, ACR, dataId:{0}, val:{1}, cur:{2}, type:{3}", 0, 0);
  if (claim.diamonds < 1) return;
  audit("AD, ACR, val:{0}, cur:{1}, type:{2}", claim.diamonds, account().Diamond, type);
  send(AchievementAllReqPacket{claim.steps});
}

int64 PlayerQuests::getAchievementRepeatCount(AchievementDataId id) const {
  auto quest = store().GetAchievement(static_cast<int32>(id));
  return quest ? quest->RepeatCount : 0;
}

int64 PlayerQuests::GetAchievementTargetCount(AchievementDataId id) const {
  const AchievementData* step = tables().GetAchievementData(static_cast<int32>(id), 0);
  return step ? step->TargetCount : 0;
}

void PlayerQuests::CheckAchievementCompleted() {
  constexpr auto all = static_cast<int32>(AchievementDataId::DAILY_ALL_CLEAR);
  constexpr auto end = static_cast<int32>(AchievementDataId::DAILY_ACHIEVEMENT_END);
  if (!isRunning(all)) return;
  for (int32 id = all + 1; id < end; ++id)
    if (isRunning(id)) return;
  DoQuest(all, 1);
}

void PlayerQuests::checkAchievementResetTime() {
  const DateTime today = serverTime().date();
  bool any = false;
  auto reset = [&](int32 id) {
    auto quest = store().GetAchievement(id);
    const AchievementData* first = tables().GetFirstAchievementData(id);
    if (!quest || !first) return;
    // Corrects a reset time in the future, which was saved while the clock was set wrong.
    if (quest->ResetTime.date() > today) store().UpdateAchievementReward(id, quest->Finished, today);
    if (today.secondsSince(quest->ResetTime) <= 1) return;
    store().UpdateAchievementRepeatCount(id, 0);
    store().UpdateAchievementReward(id, static_cast<uint8>(NOT_YET), today);
    store().UpdateAchievementSubId(id, first->SubId);
    any = true;
  };
  for (const AchievementData& step : tables().GetAchievementDatasByType(ACHIEVEMENT_DAILY)) reset(step.Id);
  reset(static_cast<int32>(AchievementDataId::PASS_DAILY_LEAGUE_MATCH_WIN_FREE));
  reset(static_cast<int32>(AchievementDataId::PASS_DAILY_LEAGUE_MATCH_WIN_PAID));
  if (!any) return;
  checkAchievementRepeatCount(AchievementDataId::NONE);
  Change().raise(Player::OnDailyAchievementReset);
}

// Restarts the festival's quests when a new season has begun. Rewards that were reached but not claimed are
// sent by mail.
void PlayerQuests::checkEventSeason() {
  const int32 season = tables().ruleInt("EVENT_SEASON");
  auto known = store().GetAchievement(eventSeason);
  if (season < 1 || (known && known->SubId == season)) return;

  Claim left;
  for (const PassData& pass : tables().GetPassData(PassType::PASS_EVENT)) {
    if (!PassTrack::paidOf(pass).open) store().DeleteAchievement(pass.PaidPassAchievementId);
    if (const IapData* product = productOf(pass)) store().RemoveItem(ItemType::IAP, product->DataId);
  }
  for (AchievementType type : {ACHIEVEMENT_EVENT, ACHIEVEMENT_EVENT_PASS, ACHIEVEMENT_EVENT_PLAYTIME})
    for (const AchievementData& step : tables().GetAchievementDatasByType(type)) {
      left.all(step.Id);
      store().DeleteAchievement(step.Id);
    }
  for (const RewardData& reward : left.rewards)
    player().InsertMail(GetText("TEXT_EVENT_SEASON_MAIL"), reward.ItemType, reward.DataId, reward.Value);

  for (int32 id : {specialAttendance, eventSeason}) store().DeleteAchievement(id);
  store().AddAchievement(std::make_shared<AchievementProperty>(
      AchievementProperty{player().UserNo(), eventSeason, season, 0, 0, serverTime()}));
  countEventDay();
}

void PlayerQuests::countEventDay() {
  DoQuest(specialAttendance, 1);
  GiveAchievementReward(specialAttendance, 1);
}

void PlayerQuests::InvokeContentsOpen(NotificationType type) { Player::OnContentsOpen(type); }
