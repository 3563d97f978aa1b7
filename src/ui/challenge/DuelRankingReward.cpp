// The daily rewards for places in the duel ranking, and the claim for the player's own place.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "records/messages/Duel.h"
#include "records/messages/LoginData.h"
#include "ui/challenge/RankBands.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/RankingList.h"

namespace {

constexpr Quota claims{ContentQuotaType::DAILY_DUEL_REWARD};

class DuelRankingReward : public StackPopup {
 public:
  void created() override {
    // The reward animation starts only from the server's reply, not from the click, and takes off
    // from the claim button. A reply without a reward shows nothing.
    listen(reply<GetDuelRankingRewardSuccessResPacket>(),
           [this](const GetDuelRankingRewardSuccessResPacket& paid) {
             if (paid.Reward) showRewardFlight(*paid.Reward, btnGetReward->node().canvasPosition());
           });
    btnGetReward->clicked = [this] { claim(); };
  }

 private:
  PARTS((RankBands, bands), (Label, myRank), (Label, remainedQuota), (Button, btnGetReward))

  void redraw() override {
    auto record = store().GetRankingProperty();
    // Without a ranking record the rank is 0. The check `rank >= 1` further down then also keeps
    // the null `record` from being dereferenced, so it has to stay first in that condition.
    const int32 rank = record ? record->RewardRank : 0;
    bands->show(tables().GetDuelRankingRewards(), rank);
    myRank->setText(rankText(rank));
    remainedQuota->setText(formatText("({0}/{1})", claims.left(), claims.full()));
    btnGetReward->setInteractable(rank >= 1 && !record->GetReward &&
                                  !isAsked<GetDuelRankingRewardReqPacket>());
  }

  void claim() {
    // The quota is checked before the request goes out; if it is used up, nothing is sent.
    if (!claims.admitsOrToast()) return;
    send(GetDuelRankingRewardReqPacket());
    // The redraw after sending lets `isAsked` disable the button, so that a second click can't
    // send the same claim again.
    dirty();
  }
};

COMPONENT(DuelRankingReward)

}  // namespace
