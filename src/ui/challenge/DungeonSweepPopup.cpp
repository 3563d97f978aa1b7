// Gives the rewards for one or more runs of a dungeon at once, without a fight.
#include <algorithm>

#include "app/Amounts.h"
#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "player/growth/Bonuses.h"
#include "ui/challenge/DungeonDetailPopup.h"
#include "ui/shared/RewardFlight.h"

namespace {

class DungeonSweepPopup : public StackPopup {
 public:
  void Show(int32 dungeonId) {
    // The id must be set before `choose`, which limits the runs by the entries left for this
    // dungeon.
    dungeonId_ = dungeonId;
    choose(1);
  }

  void created() override {
    // The four step buttons may ask for numbers out of range, such as -9 runs; `choose` brings
    // them back into it.
    btnLeft->clicked = [this] { choose(runs_ - 1); };
    btnLeft10->clicked = [this] { choose(runs_ - 10); };
    btnRight->clicked = [this] { choose(runs_ + 1); };
    btnRight10->clicked = [this] { choose(runs_ + 10); };
    btnConfrim->clicked = [this] { sweepDungeon(); };
    toggleConsumeQuota->changed = [this](bool on) { toggleAction(on); };
  }

 private:
  PARTS((Label, dungeonName), (Label, topRecord), (Image, bossImg), (DungeonRewards, rewards),
        (Label, countText), (Label, maxSweepPossibleCount), (Node, ticketFrame),
        (Image, ticketIcon, "Window/Content/ticketFrame/Icon"),
        (Label, remainedTicketCountText, "Window/Content/ticketFrame/Text"), (Button, btnLeft),
        (Button, btnLeft10), (Button, btnRight), (Button, btnRight10), (Button, btnConfrim),
        (Toggle, toggleConsumeQuota))

  Quota entries() const { return entriesOf(BattleContentsType::DUNGEON, dungeonId_); }

  void choose(int32 runs) {
    // With 5 entries left, going from 3 runs by +10 gives 13, which is cut to 5; going by -10
    // gives -7, which is raised to 1. The lower limit is applied last, so with no entries left the
    // result is 1 and not 0. `redraw` then finds 0 >= 1 false and shows the confirm button as
    // unusable.
    runs_ = std::max(1, std::min(runs, entries().left()));
    dirty();
  }

  void redraw() override {
    const DungeonData* dungeon = tables().GetDungeonData(dungeonId_);
    if (!dungeon) return;
    dungeonName->setAlias(dungeon->NameAlias);
    bossImg->setSprite("UI_MonsterImg", dungeon->BossImg);
    topRecord->setText(GetText("TEXT_DUNGEON_TOP_RECORD", bestDungeonStage(dungeonId_)));
    rewards->show(dungeonId_, runs_);
    countText->setText(ToMoneyString(runs_));
    maxSweepPossibleCount->setText(entries().text("TEXT_DUNGEON_LEFT_QUOTA"));

    // The price is for all chosen runs together, so it must be worked out again whenever `runs_`
    // changes. `choose` sees to that by marking the window dirty.
    const Price tickets = ticketsFor(*dungeon, runs_);
    // Both limits have to hold: enough entries for the chosen runs, and enough tickets to pay for
    // them.
    showUsable(*btnConfrim, entries().left() >= runs_ && tickets.canPay());
    ticketFrame->setActive(!tickets.isFree());
    if (tickets.isFree()) return;
    ticketIcon->setSprite(GetItemIconSprite(tickets.currency, tickets.itemId));
    // The needed amount comes first and the owned amount second: "3/12" means that the sweep costs
    // 3 of 12 tickets. The text turns red if the player can't pay.
    remainedTicketCountText->setText(
        formatText("{0}/{1}", ToMoneyString(tickets.amount), ToMoneyString(tickets.owned())));
    remainedTicketCountText->color = tickets.canPay() ? Color() : Color::rgb(0xff7a80);
  }

  // Turns the switch on again at once if the player turns it off, because a sweep always needs entries.
  void toggleAction(bool on) {
    DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::DungeonSweepByQuota] = on;
    DataGame::Instance->SaveClientStoredData();
    if (on) return;
    choose(1);
    toggleConsumeQuota->setOn(true);
  }

  void sweepDungeon() {
    // `SweepDungeon` gives no result that is used here, so the quota tells whether the sweep
    // happened. If the count of entries is the same before and after, there is no animation and
    // the chosen number of runs stays.
    const int32 before = entries().left();
    // The reward is worked out before the sweep, while `runs_` still holds the number that is
    // being swept. Only the first of the two rewards is used for the animation.
    const RewardData reward = dungeonRewards(dungeonId_, runs_)[0];
    player().SweepDungeon(dungeonId_, runs_);
    if (entries().left() == before) return;
    showRewardFlight(reward, rewards->node().canvasPosition());
    // The number goes back to 1, since the old choice may now exceed the entries that are left.
    // This also redraws the quota and the tickets.
    choose(1);
  }

  int32 dungeonId_ = 1, runs_ = 1;
};

COMPONENT(DungeonSweepPopup)

}  // namespace

void showDungeonSweep(int32 dungeonId) {
  PopupManager::Instance->ShowPopup<DungeonSweepPopup>("DungeonSweepPopup")->Show(dungeonId);
}
