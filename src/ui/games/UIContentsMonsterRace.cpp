// The page before a monster race. The player bets on one of three runners.
#include "base/NumberText.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/games/MonsterRacePopup.h"
#include "ui/games/RememberedToggle.h"
#include "ui/shared/RewardFlight.h"

namespace {

// Each redraw reads the line-up and the bet from player().MonsterRaceInfo, and the view keeps no
// copy. A click therefore only has to call MonsterRace::pick() and mark the page dirty.
class UIContentsMonsterRace : public View {
  ROW(ItemWiget, (Figure, monsterImg), (Label, speed, "Form/Speed"), (Label, mental, "Form/Mental"),
      (Node, backed), (Button, selectBtn, "Button_Select"))
  ROW(Prize, (Label, rank), (Label, value))
  ROWS((ItemWiget, objList), (Prize, prizes))
  PARTS((Button, startBtn), (Label, leftQuota), (Label, refill), (Toggle, toggleRaceOff))

  void created() override {
    startBtn->clicked = [this] { startRace(); };
    remember(*toggleRaceOff, Reserved::SkipMonsterRace);
  }

  void redraw() override {
    // Places count from 0 but ranks from 1, so row 0 shows the prize of rank 1.
    prizes.fill(static_cast<int>(MonsterRace::lanes), [](Prize& prize, int place) {
      prize.rank->setText(GetText("TEXT_RANK_REWARD", place + 1));
      prize.value->setText("x" + ToMoneyString(MonsterRace::prizeOf(place + 1).Value));
    });
    leftQuota->setText(formatText("{0}/{1}", MonsterRace::races.left(), MonsterRace::races.full()));
    refill->setText(MonsterRace::races.left() > 0 ? "" : MonsterRace::races.refillText());

    // This has to come before the line-up is read, because the lanes and the state of the start
    // button are both taken from it.
    player().CreateMonsterRaceInfo();
    const auto& lineUp = player().MonsterRaceInfo;
    objList.fill(lineUp.MonsterIdList, [this](ItemWiget& lane, int32 monster) {
      // A monster id without a table entry leaves its lane undrawn instead of dereferencing null.
      if (const MonsterRaceData* runner = tables().GetMonsterRaceData(monster)) draw(lane, *runner);
    });
    // A negative SelectedIndex means that no runner is backed, and the race can't be started.
    startBtn->setInteractable(lineUp.SelectedIndex >= 0);
  }

  void draw(ItemWiget& lane, const MonsterRaceData& runner) {
    // The lane's position among its siblings serves as the bet index, so the row order must match
    // the order of MonsterIdList.
    const int32 index = lane.node().sibling();
    const bool backed = index == player().MonsterRaceInfo.SelectedIndex;
    dressRunner(*lane.monsterImg, runner);
    lane.speed->setText(GetText("TEXT_SPEED", runner.Speed));
    lane.mental->setText(GetText("TEXT_MENTAL", runner.Mental));
    lane.backed->setActive(backed);
    lane.selectBtn->setInteractable(!backed);
    lane.selectBtn->clicked = [this, index] {
      MonsterRace::pick(index);
      dirty();
    };
  }

  // Nothing happens unless enter() succeeds. With the toggle off, the popup takes over the race
  // along with the receipt; with it on, the race is computed here in one go and the reward is
  // given at once.
  void startRace() {
    Change change;
    if (!MonsterRace::enter()) return;
    if (!toggleRaceOff->isOn())
      return PopupManager::Instance->ShowPopup<MonsterRacePopup>("MonsterRacePopup")
          ->ReadyToRace(change.receipt());

    MonsterRace race(MonsterRace::skipped);
    race.runToTheEnd();
    const int32 rank = race.rankOfPick();
    player().GiveMonsterRaceReward(rank);
    // The reward flies from the row of its own rank: rank 2 starts at prizes[1].
    showRewardFlight(MonsterRace::prizeOf(rank),
                     prizes[static_cast<std::size_t>(rank - 1)].node().canvasPosition());
  }
};

COMPONENT(UIContentsMonsterRace)

}  // namespace
