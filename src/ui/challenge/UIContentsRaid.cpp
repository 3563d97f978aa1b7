// The two dragons: the player's damage, and the buttons for fighting, sweeping and claiming rewards.
#include "app/Amounts.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/ContentsNotification.h"
#include "player/challenge/Challenges.h"
#include "records/messages/LoginData.h"
#include "records/messages/RaidAndTower.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/challenge/DamageRewardPopup.h"
#include "ui/challenge/RaidRankingReward.h"
#include "ui/challenge/RankingWindow.h"
#include "ui/shared/OpenCondition.h"
#include "ui/shared/RewardFlight.h"

namespace {

constexpr auto mode = BattleContentsType::RAID;

class UIContentsRaid : public View {
 public:
  void created() override {
    redrawOn(Battle::OnRaidResult);
    listen(reply<RaidResultSuccessResPacket>(), [this](const RaidResultSuccessResPacket& result) {
      const RaidChallengeRewardData* tier = tables().GetRaidChallengeReward(result.RaidId, result.Damage);
      if (result.IsSweep && isShown() && tier)
        showRewardFlight(damageRewards(mode, tier->RewardList)[0], sweepBtn->node().canvasPosition());
    });
    btnChallenge->clicked = [this] {
      if (const RaidData* raid = tables().GetRaidData(raidId_))
        enterChallenge(mode, raid->BattleStartId, raidId_);
    };
    sweepBtn->clicked = [this] { sweepRaid(raidId_); };
    rankingBtn->clicked = [this] { askForRanking("RaidRankingPopup", raidId_); };
    btnChallengeReward->clicked = [this] { showRaidRewards(raidId_); };
    btnGetRankingReward->clicked = [this] { showRaidRankingReward(raidId_); };
    leftArrowBtn->clicked = [this] { moveRaidBoss(1); };
    rightArrowBtn->clicked = [this] {
      if (stageAdmitsOrToast("CONTENTS_LIMIT_FOR_RAID_2")) moveRaidBoss(2);
    };
  }

 private:
  PARTS((Label, title), (Label, currentDamage), (Label, maxDamage), (Label, leftQuota), (Node, redDragon),
        (Node, frostDragon), (Button, btnChallenge), (Button, sweepBtn), (Button, rankingBtn),
        (Button, btnChallengeReward), (Button, btnGetRankingReward), (Node, rankingRewardNotification),
        (Button, leftArrowBtn), (Button, rightArrowBtn))

  void moveRaidBoss(int32 raidId) {
    if (tables().GetRaidData(raidId)) raidId_ = raidId;
    dirty();
  }

  void redraw() override {
    const bool first = raidId_ == 1;
    redDragon->setActive(first);
    frostDragon->setActive(!first);
    leftArrowBtn->node().setActive(!first);
    rightArrowBtn->node().setActive(first);
    if (const RaidData* raid = tables().GetRaidData(raidId_)) title->setAlias(raid->NameAlias);

    auto record = store().GetRaidRanking(raidId_);
    currentDamage->setText(
        GetText("TEXT_RAID_CURRENT_DAMAGE", ToDamageString(record ? record->CurrentDamage : 0)));
    maxDamage->setText(GetText("TEXT_RAID_MAX_DAMAGE", ToDamageString(record ? record->MaxDamage : 0)));
    leftQuota->setText(quotaLine(entriesOf(mode, raidId_)));
    const bool open = entriesOf(mode, raidId_).left() > 0;
    showUsable(*btnChallenge, open);
    showUsable(*sweepBtn, open && canSweep(mode, raidId_));
    rankingRewardNotification->setActive(ContentsNotification::Instance->IsContentsAvailable(
        first ? NotificationType::RAID_RANKING_REWARD_EXIST : NotificationType::RAID_RANKING_REWARD_EXIST_2));
  }

  int32 raidId_ = 1;
};

COMPONENT(UIContentsRaid)

}  // namespace
