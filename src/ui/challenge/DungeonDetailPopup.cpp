/*
 * Shows one dungeon in a popup and leads from there to a fight or to the sweep window.
 * `showDungeon` opens the popup and hands it the dungeon's id; everything on screen is then
 * derived from that id in `redraw`, out of the data tables, the player's best stage, the quota of
 * entries and the ticket price. The rewards view is a component of its own, because the sweep
 * popup uses it too, with more than one run.
 */
#include "ui/challenge/DungeonDetailPopup.h"

#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "player/growth/Bonuses.h"
#include "widgets/MaterialCounter.h"
#include "widgets/PriceButton.h"

void DungeonRewards::show(int32 dungeonId, int32 runs) {
  const std::array<RewardData, 2> rewards = dungeonRewards(dungeonId, runs);
  rewardItem->show(rewards[0]);
  rewardItem2->show(rewards[1]);
  // The mask goes over the second reward if it has no item type or an amount of zero or less. It
  // is set on each call, so a view that is reused for another dungeon doesn't keep an old mask.
  rewardItem2Mask->setActive(rewards[1].ItemType == ItemType::NONE || rewards[1].Value <= 0);
}

COMPONENT(DungeonRewards)

namespace {

constexpr auto mode = BattleContentsType::DUNGEON;
constexpr int32 mirroredDungeon = 10;  // its boss is shown smaller and mirrored

class DungeonDetailPopup : public StackPopup {
 public:
  void Show(int32 dungeonId) {
    dungeonId_ = dungeonId;
    dirty();
  }

  void created() override {
    // The popup closes when a dungeon battle is announced, not when the button is clicked. If
    // entering fails, the player therefore still has the window in front of them.
    listen(Battle::OnBattleChanged, [this](BattleContentsType type) {
      if (type == mode) Hide();
    });
    // Both buttons start the same fight. `redraw` shows only one of them: the plain one if entry
    // is free, the one with a price if it takes tickets.
    enterBtn->clicked = enterEventBtn->button->clicked = [this] { enterDungeon(); };
    sweepBtn->clicked = [this] { showDungeonSweep(dungeonId_); };
  }

 private:
  PARTS((BossFrame, bossFrame), (Label, bossName, "Window/Title"), (Label, topRecord),
        (Label, constraintsDetail), (Label, rewardStageTitle), (DungeonRewards, rewards), (Label, leftQuota),
        (Button, enterBtn), (PriceButton, enterEventBtn), (Button, sweepBtn), (Node, ticketInfo),
        (MaterialCounter, tickets))

  void redraw() override {
    const DungeonData* dungeon = tables().GetDungeonData(dungeonId_);
    // An id without a table row leaves the window as it was, since nothing has been changed at
    // this point.
    if (!dungeon) return;
    const int32 stage = bestDungeonStage(dungeonId_);
    bossFrame->show(dungeon->BossUITemplate);
    bossFrame->node().scale = dungeonId_ == mirroredDungeon ? Vec2{-1, 1} : Vec2{1.2f, 1.2f};
    bossName->setAlias(dungeon->NameAlias);
    topRecord->setText(GetText("TEXT_DUNGEON_TOP_RECORD", stage));
    constraintsDetail->setAlias(dungeon->ConstraintsDesc);
    rewardStageTitle->setText(GetText("TEXT_DUNGEON_STAGE_CLEAR_REWARD", stage));
    rewards->show(dungeonId_);
    const Quota entries = entriesOf(mode, dungeonId_);
    leftQuota->setText(entries.text("TEXT_DUNGEON_LEFT_QUOTA"));
    // All three ways in depend on the same quota, so with 0 entries left the sweep is marked as
    // unusable along with the fights.
    for (Button* button : {enterBtn.get(), enterEventBtn->button.get(), sweepBtn.get()})
      showUsable(*button, entries.left() > 0);

    const Price ticket = ticketsFor(*dungeon);
    enterBtn->node().setActive(ticket.isFree());
    enterEventBtn->node().setActive(!ticket.isFree());
    ticketInfo->setActive(!ticket.isFree());
    // The price and the ticket counter may keep values from an earlier dungeon here, but the lines
    // above have just hidden them.
    if (ticket.isFree()) return;
    enterEventBtn->setPrice(ticket);
    tickets->show(ticket.currency, ticket.itemId);
    // The callback outlives this method, so it holds its own copy of `ticket`. It asks for the
    // owned amount anew on each call instead of keeping a number.
    tickets->have = [ticket] { return ticket.owned(); };
  }

  void enterDungeon() {
    // The row is looked up again at the click, because only the id is kept between calls.
    if (const DungeonData* dungeon = tables().GetDungeonData(dungeonId_))
      enterChallenge(mode, dungeon->BattleStartId, dungeonId_);
  }

  int32 dungeonId_ = 1;
};

COMPONENT(DungeonDetailPopup)

}  // namespace

void showDungeon(int32 dungeonId) {
  PopupManager::Instance->ShowPopup<DungeonDetailPopup>("DungeonDetailPopup")->Show(dungeonId);
}
