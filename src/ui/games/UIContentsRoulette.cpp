// The daily wheel. It turns for a moment and gives the reward under the pointer.
#include "app/Items.h"
#include "app/SoundManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "player/account/Stake.h"
#include "player/territory/Roulette.h"
#include "ui/games/RememberedToggle.h"
#include "ui/shared/AdOrFree.h"
#include "ui/shared/RewardFlight.h"

namespace {

constexpr double restSeconds = 0.75, lockInSeconds = 0.2;
constexpr float pointerDegrees = 14;
constexpr int pointerShakes = 8;

std::string countText(double value) { return formatText("x{0:N0}", value); }

// A spin goes through Roll(), which spends the entry and places the payout in spin_, then turn(),
// which moves the wheel and settles the stake, and finally reset(), which shuffles new rewards. If
// the page is closed midway, hidden() settles the stake instead.
class UIContentsRoulette : public View {
  ROW(ItemWiget, (Image, icon, "ItemIcon"), (Label, count, "Text"))
  ROWS((ItemWiget, objList))
  PARTS((Node, wheel), (Node, arrow), (Node, winnerLight), (Node, lastPrize), (Image, lastIcon),
        (Label, lastCount), (Button, btnRolling), (Button, btnRollingAd), (Toggle, claimAllOff),
        (Label, leftQuota), (Label, refill))

  void created() override {
    btnRolling->clicked = [this] { Roll(false); };
    btnRollingAd->clicked = [this] { RollAd(); };
    remember(*claimAllOff, Reserved::RouletteAtOnce);
  }

  void shown() override {
    // completed is false before the first reset() and during a spin, so opening the page in either
    // case sets up a new wheel. A change of league does the same, because the rewards belong to a
    // league.
    if (!completed || league_ != player().GetCurrentLeagueId()) reset();
  }
  void hidden() override { spin_.settle(); }

  void redraw() override {
    leftQuota->setText(Roulette::spins.text("TEXT_ROULETTE_LEFT_QUOTA"));
    refill->setText(Roulette::spins.left() > 0 ? "" : Roulette::spins.refillText());
    // One of the two buttons is visible at a time: the free one while free spins are left, then
    // the advert one.
    const bool free = Roulette::freeSpinsLeft() > 0;
    btnRolling->node().setActive(free);
    btnRollingAd->node().setActive(!free);
    btnRolling->setInteractable(completed);
    btnRollingAd->setInteractable(completed);
  }

  void reset() {
    league_ = player().GetCurrentLeagueId();
    roulette_.shuffle();
    objList.fill(roulette_.rewards(), [](ItemWiget& slot, const RewardData& reward) {
      slot.icon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
      slot.count->setText(countText(reward.Value));
    });
    // A tween still running on the wheel would overwrite the rotation of 0 set next.
    engine().tweens.killOf(*wheel);
    wheel->rotation = 0;
    winnerLight->setActive(false);
    completed = true;
    dirty();
  }

  void RollAd() {
    if (!Roulette::spins.admitsOrToast()) return;
    adOrFree(*this, [this] {
      // When adverts have been removed this passes false, so the spin counts as one without an
      // advert and claimAllOff applies to it.
      Roll(!player().AdsRemoved());
      Change().quest(AchievementDataId::DAILY_SHOW_ADS);
    });
  }

  void Roll(bool ads) {
    Change change;
    // An open stake is tested first, so a second press during a spin spends nothing. The argument
    // of spend() is true only for a spin without an advert while claimAllOff is on.
    if (spin_.isOpen() || !roulette_.spend(!ads && claimAllOff->isOn())) return;
    completed = false;
    lastPrize->setActive(false);
    // The payout is placed before the wheel moves, so it can be settled from turn(), from hidden()
    // or right below.
    spin_.place(change.receipt(), [this] { payOut(); });
    if (isShown())
      start(turn(Roulette::spinSeconds()));
    else
      spin_.settle();  // the panel was closed during the advert: pay the prize at once
  }

  Routine turn(float stopDelay) {
    engine().tweens.play(shake(*arrow, pointerDegrees, stopDelay, pointerShakes));
    // The wheel turns at constant speed until the time is used up. The shake above received the
    // full stopDelay before this loop counts it down.
    for (; stopDelay > 0; stopDelay -= delta()) {
      co_await nextFrame();
      wheel->rotation += delta() * Roulette::degreesPerSecond;
    }
    // The angle to snap to and the reward in payOut() are both found from the same rotation.
    // Settling therefore comes before the tween that moves the wheel.
    const float winner = roulette_.angleOf(roulette_.slotAt(wheel->rotation));
    spin_.settle();
    engine().tweens.play(rotateTo(*wheel, winner, lockInSeconds));
    winnerLight->setActive(true);
    SoundManager::Instance->PlaySFX("SOUND_EFFECT_GET_ITEM");
    // The rest of 0.75 seconds outlasts the 0.2 seconds of the snap, so the wheel reaches the
    // winner before reset() turns it back to 0.
    co_await seconds(restSeconds);
    reset();
  }

  // Pays the reward under the pointer, and shows it in the middle of the wheel until the next spin.
  void payOut() {
    const RewardData won = roulette_.payOut(roulette_.slotAt(wheel->rotation));
    lastIcon->setSprite(GetItemIconSprite(won.ItemType, won.DataId));
    lastCount->setText(countText(won.Value));
    lastPrize->setActive(true);
    // A stake settled while the page is closed still pays; only the flight is left out.
    if (isShown()) showRewardFlight(won, winnerLight->canvasPosition());
  }

  Roulette roulette_;
  Stake spin_;
  int32 league_ = 0;       // the league whose rewards are on the wheel
  bool completed = false;  // the wheel can be used
};

COMPONENT(UIContentsRoulette)

}  // namespace
