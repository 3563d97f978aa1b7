/*
 * Shows the rewards for places in a raid's rankings, with one tab for players and one for guilds,
 * and lets players claim their own. `showRaidRankingReward` opens the popup with the raid's id.
 * Choosing a tab, opening the window and claiming all just mark it dirty, and `redraw` builds the
 * whole view from the current tab and the player's stored record for that raid. A claim goes to
 * the server, and its reply starts the reward animation.
 */
#include "ui/challenge/RaidRankingReward.h"

#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "records/messages/LoginData.h"
#include "records/messages/RaidAndTower.h"
#include "ui/challenge/RankBands.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/RankingList.h"
#include "widgets/TabStrip.h"

namespace {

class RaidRankingReward : public StackPopup {
 public:
  void Show(int32 raidId) {
    raidId_ = raidId;
    dirty();
  }

  void created() override {
    listen(reply<GetRaidRankingRewardSuccessResPacket>(),
           [this](const GetRaidRankingRewardSuccessResPacket& paid) {
             // A reply may come without a reward, and then there is nothing to animate.
             if (paid.Reward) showRewardFlight(*paid.Reward, btnGetReward->node().canvasPosition());
           });
    menuList->chosen = [this](int) { dirty(); };
    btnGetReward->clicked = [this] { getReward(); };
  }

 private:
  PARTS((TabStrip, menuList), (RankBands, bands), (Label, myRank), (Label, refreshInfo),
        (Button, btnGetReward))

  // Players claim their own reward here. Rewards for guilds are sent by mail, so their tab has no button.
  void redraw() override {
    // Tab 0 is for players; the other one is for guilds.
    const bool personal = menuList->current() == 0;
    auto record = store().GetRaidRanking(raidId_);
    // Without a record both tabs show rank 0, so no band is marked.
    const int32 rank = !record ? 0 : personal ? record->RewardRank : record->GuildRewardRank;
    bands->show(
        tables().GetRaidRankingRewards(raidOfRewards, personal ? RaidType::PERSONAL : RaidType::GUILD), rank);
    myRank->setText(rankText(rank));
    refreshInfo->setAlias(personal ? "TEXT_RAID_RANKING_REWARD_RESET_INFO"
                                   : "TEXT_RAID_RANKING_REWARD_RESET_INFO_2");
    btnGetReward->node().setActive(personal);
    // `rank >= 1` is only possible with a record, so it guards the access to `record->GetReward`
    // and must come first. On the guilds' tab this state has no visible effect, as the button is
    // hidden.
    btnGetReward->setInteractable(rank >= 1 && !record->GetReward &&
                                  !isAsked<GetRaidRankingRewardReqPacket>());
  }

  void getReward() {
    // The type is fixed, since the button is only shown on the players' tab.
    send(GetRaidRankingRewardReqPacket{raidId_, static_cast<uint8>(RaidType::PERSONAL)});
    // Redrawing right after sending disables the button while `isAsked` reports the request.
    dirty();
  }

  int32 raidId_ = 1;
};

COMPONENT(RaidRankingReward)

}  // namespace

void showRaidRankingReward(int32 raidId) {
  PopupManager::Instance->ShowPopup<RaidRankingReward>("RaidRankingReward")->Show(raidId);
}
