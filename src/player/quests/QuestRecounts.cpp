// Updates achievements whose progress is calculated from the player's state, such as the hero's level.
#include <algorithm>

#include "net/BinaryLog.h"
#include "player/PlayerAccess.h"
#include "player/quests/QuestState.h"
#include "player/shop/DrawKinds.h"
#include "player/shop/Summons.h"
#include "tables/CommonData.h"

using enum AchievementDataId;

namespace {

// A group of achievements, from the first id to the last.
struct Family {
  AchievementDataId first, last;
  void each(AchievementDataId id, auto&& visit) const {
    for (auto next = static_cast<int32>(first); next <= static_cast<int32>(last); ++next)
      if (id == NONE || static_cast<int32>(id) == next) visit(next);
  }
};

void raiseTo(int32 id, int64 value) {
  int64 progress = player().getAchievementRepeatCount(static_cast<AchievementDataId>(id));
  if (progress < value) player().DoQuest(id, value - progress);
}

int64 levelSum(const auto& records) {
  int64 sum = 0;
  for (const auto& [key, own] : records) sum += own->Level;
  return sum;
}

int32 heroLevel() {
  auto hero = player().GetMainHero();
  return hero ? hero->Level : 0;
}

// Completes the quests, passes and summon levels that ask for draws which the player can't make any more,
// because everything of that kind is at its maximum. The player may have paid for the pass.
void countNeedlessDraws(const DrawKind& kind) {
  if (!givesNothing(kind.type)) return;
  auto finish = [](int32 id) {
    if (!tables().GetFirstAchievementData(id)) return;
    for (const AchievementData& step : tables().GetAchievementDatas(id)) raiseTo(id, step.RepeatCount);
  };
  finish(static_cast<int32>(kind.daily));
  finish(static_cast<int32>(kind.level));
  kind.eachPass(finish);
  kind.eachEvent(finish);
}

bool claimLowest(AchievementDataId first, AchievementDataId last) {
  for (auto id = static_cast<int32>(first); id <= static_cast<int32>(last); ++id)
    if (isReached(id) && tables().GetAchievementData(id, 0)) {
      player().GiveAchievementReward(id, 1);
      return true;
    }
  return false;
}

}  // namespace

void PlayerQuests::checkAchievementRepeatCount(AchievementDataId id) {
  if (id == NONE) std::ranges::for_each(drawKinds, countNeedlessDraws);
  Family{PASS_LEVEL_1_FREE, PASS_LEVEL_20_PAID}.each(id, [](int32 pass) { raiseTo(pass, heroLevel()); });
  Family{PASS_STAGE_1_FREE, PASS_STAGE_18_PAID}.each(id,
                                                     [](int32 pass) { raiseTo(pass, account().MaxStageNo); });
  if (auto* medals = store().MedalList.find(MedalType::NORMAL);
      medals && (id == NONE || id == EVENT_MASTERY_MEDAL))
    raiseTo(static_cast<int32>(EVENT_MASTERY_MEDAL), levelSum(*medals));
  if (id == NONE || id == EVENT_MASTERY_ARTIFACT)
    raiseTo(static_cast<int32>(EVENT_MASTERY_ARTIFACT), levelSum(store().ArtifactList));
  for (const DrawKind& kind : drawKinds)
    kind.eachPass([&](int32 pass) {
      if (id == NONE || static_cast<int32>(id) == pass) raiseTo(pass, getAchievementRepeatCount(kind.level));
    });
}

void PlayerQuests::CheckEquipmentDrawAchievement() {
  for (const DrawKind& kind : drawKinds) {
    auto id = static_cast<int32>(kind.level);
    auto level = store().GetAchievement(id);
    if (!level || !isRunning(id)) continue;
    for (const AchievementData& step :
         tables().GetAchievementDatasByType(AchievementType::ACHIEVEMENT_DRAW_REWARD))
      if (step.Id == id && step.SubId >= level->SubId && level->RepeatCount >= step.RepeatCount) {
        store().UpdateAchievementReward(id, static_cast<uint8>(REWARD_STATE::COMPLETED), serverTime());
        break;
      }
  }
  Change().raise(Player::OnEquipmentDrawLevelUp);
}

void PlayerQuests::checkLevelRewardAchievement() {
  Family{LEVEL_REWARD_START, LEVEL_REWARD_END}.each(NONE, [&](int32 id) {
    const AchievementData* reward = tables().GetAchievementData(id, 0);
    if (!reward || !isRunning(id) || reward->TargetCount > heroLevel()) return;
    DoQuest(id, 1);
  });
}

bool PlayerQuests::GetRankerChallengeReward() {
  return claimLowest(RANKER_CHALLENGE_POST_DAEGONG_START, RANKER_CHALLENGE_LEAGUE_WIN_END);
}
bool PlayerQuests::GetContentsOpenReward() {
  return claimLowest(CONTENTS_OPEN_TOWER, CONTENTS_OPEN_DIMENSION_SWORD);
}

void PlayerQuests::deletePrecedingQuest() {
  auto challenges = tables().GetAchievementDatasByType(AchievementType::ACHIEVEMENT_RANKER_CHALLENGE);
  std::vector<int32> passed;
  for (const AchievementData& challenge : challenges) {
    const AchievementData* row = tables().GetFirstAchievementData(challenge.PrecedingQuest);
    if (store().GetAchievement(challenge.Id) && row && row->Type == challenge.Type && isRewarded(row->Id))
      passed.push_back(row->Id);
  }
  for (int32 id : passed) store().DeleteAchievement(id);
  BinaryLog::Instance->snapshots().ForceSaving(store());
}
