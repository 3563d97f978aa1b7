/*
 * Lets the player pick a mode for the next league fight and starts that fight, by the button or by
 * a countdown. updateMenu applies the chosen tab to the running battle and to the stored flags,
 * while updateAutoBattle switches between button and countdown. The button and the countdown both
 * end in confirmAction, which uses the button's interactable state as its lock; shown releases
 * that lock. frame moves the countdown on and hides the view as soon as the battle is no longer a
 * league fight.
 */
#include "ui/fight/BattleModePopup.h"

#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/shop/IAPManager.h"

namespace {
ReservedBools& flags() { return DataGame::Instance->clientStoredData.ReservedBoolValues; }
// The text starts at 2, shows 1 after one second, and at 0 the fight starts.
constexpr int secondsToStart = 2;
}  // namespace

void BattleModePopup::created() {
  // While ads are removed, a completed purchase sets the countdown back to its full length.
  listen(IAPManager::PurchaseCompletedEvent, [this](bool, const std::string&) {
    if (player().AdsRemoved()) updateAutoBattle();
  });
  tabSmurfing->clicked = [this] { ChangeMenu(MenuType::SMURFING); };
  tabRanker->clicked = [this] { ChangeMenu(MenuType::RANKER); };
  battleStartBtn->clicked = [this] { confirmAction(); };
  huntingBtn->clicked = [this] {
    Battle::Instance->GoHunting();
    hide();
  };
  autoBattleToggle->changed = [this](bool on) {
    flags()[Reserved::AutoLeagueBattle] = on;
    DataGame::Instance->SaveClientStoredData();
    updateAutoBattle();
  };
  autoBattleToggle->setOnSilently(flags()[Reserved::AutoLeagueBattle]);
  // Applies the default tab to the battle and overwrites the stored flag, without a toast because
  // the player has not chosen anything yet.
  updateMenu(true);
}

void BattleModePopup::shown() {
  // confirmAction leaves the button locked. Without this line, neither the button nor the
  // countdown could start another fight.
  battleStartBtn->setInteractable(true);
  updateAutoBattle();
  makeWayForMenu();
}

// Hides the window while the hero's menu would cover its lower half. The countdown goes on.
void BattleModePopup::makeWayForMenu() {
  // Only the inner window is switched, not the view's own node, so frame can keep counting and
  // bring the window back.
  window->setActive(!PopupManager::Instance->IsPopupOpen("UIMainMenu"));
}

void BattleModePopup::PlayShow() {
  constexpr float from = 813, to = 161;
  Node& panel = node();
  // The factor t * t * (3 - 2 * t) starts and ends slowly: t = 0.25 gives about 0.16, so y is
  // about 711, and t = 0.5 gives 487, the middle. The curve is already in here, so the tween
  // itself runs linearly.
  auto slide = [&panel](float t) { panel.position = {0, lerp(from, to, t * t * (3 - 2 * t))}; };
  slide(0);
  // Stops an earlier slide, so that two tweens never move the panel at once.
  slide_.kill();
  slide_ = engine().tweens.play({&panel, 0.4, Ease::Linear, [slide] { return slide; }});
}

void BattleModePopup::ChangeMenu(MenuType type) {
  if (type == MenuType::SMURFING) {
    const LeagueData* league = tables().GetLeague(account().MaxStageNo);
    if (!league) return;
    // The first league and anything below it are refused with a toast, and the current tab stays.
    if (league->League <= LeagueType::LEAGUE_1) return toast("TEXT_BATTLE_MODE_SUMRFING_AVAILABLE");
  }
  currentType_ = type;
  // Each accepted tap on a tab ends the winning streak, even a tap on the tab that is already
  // chosen.
  Battle::Instance->NumberOfConsecutiveWins = 0;
  updateMenu(false);
}

void BattleModePopup::updateMenu(bool silent) {
  bool ranker = currentType_ == MenuType::RANKER;
  smurfingText->color = ranker ? Color() : Color::rgb(0xFFF000);
  rankerText->color = ranker ? Color::rgb(0xFFF000) : Color();
  smurfingOn->setActive(!ranker);
  rankerOn->setActive(ranker);
  if (!silent) toast(ranker ? "TEXT_BATTLE_MODE_RANKER_CHALLENGE" : "TEXT_BATTLE_MODE_SUMRFING");
  descText->setAlias(ranker ? "TEXT_BATTLE_MODE_DESC_RANKER" : "TEXT_BATTLE_MODE_DESC_SMURFING");
  Battle::Instance->SetRankerChallenge(ranker);
  flags()[Reserved::RankerChallenge] = ranker;
  DataGame::Instance->SaveClientStoredData();
}

// Restarts the countdown from the beginning. The countdown text and the start button replace each
// other, so just one of them is active.
void BattleModePopup::updateAutoBattle() {
  bool automatic = autoBattleToggle->isOn();
  timeInterval_ = 0;
  leftStartTime_ = automatic ? secondsToStart : 0;
  autoStartText->node().setActive(automatic);
  battleStartBtn->node().setActive(!automatic);
  autoStartText->setText(GetText("TEXT_AUTO_BATTLE_DESC", leftStartTime_));
}

void BattleModePopup::frame() {
  if (Battle::Instance->BattleContentsType() != BattleContentsType::LEAGUE) return hide();
  makeWayForMenu();
  if (!autoBattleToggle->isOn()) return;
  timeInterval_ += delta();
  if (timeInterval_ < 1) return;
  // Starting again from 0 drops the surplus, so a frame of 3 seconds still counts as a single
  // step.
  timeInterval_ = 0;
  autoStartText->setText(GetText("TEXT_AUTO_BATTLE_DESC", --leftStartTime_));
  if (leftStartTime_ <= 0) confirmAction();
}

// Starts the next fight, but only once: the player may tap the button just when the countdown ends.
void BattleModePopup::confirmAction() {
  if (!battleStartBtn->interactable()) return;
  // The lock comes before the start of the fight, so a second call returns at the check above.
  battleStartBtn->setInteractable(false);
  Battle::Instance->GoLeagueBattle();
  hide();
}

COMPONENT(BattleModePopup)
