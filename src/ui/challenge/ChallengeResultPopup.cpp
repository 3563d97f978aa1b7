#include "ui/challenge/ChallengeResultPopup.h"

#include "app/Items.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/Player.h"

void ChallengeResultPopup::created() {
  btnOk->clicked = [this] { confirm(); };
}

void ChallengeResultPopup::SetData(ChallengeResult result) {
  result_ = std::move(result);
  score->setText(result_.score);
  prizes.fill(result_.prizes, [](Prize& row, const ChallengeResult::Prize& prize) {
    const RewardData& item = prize.item;
    const bool known = item.ItemType != ItemType::NONE;
    row.ownIcon->setActive(!known);
    row.rewardIcon->setSprite(known ? GetItemIconSprite(item.ItemType, item.DataId) : nullptr);
    row.rewardName->setText(prize.name);
    row.rewardValue->setText(prize.amount);
    row.node().opacity = prize.isEmpty() ? 0.4f : 1;
  });
  if (!result_.missing.empty()) missing->setText(result_.missing);
  tip->setAlias(engine().visualRandom.chance(0.5) ? "TEXT_BATTLE_ADVICE_2" : "TEXT_BATTLE_ADVICE_5");
  showDefeat(std::ranges::all_of(result_.prizes, &ChallengeResult::Prize::isEmpty));
  motion_.restart(node(), 0).hold(0.15).popIn();
}

void ChallengeResultPopup::showDefeat(bool defeat) {
  for (Node* part : {cheer.get(), won.get(), gold.get(), rewardDesc.get(), &prizes.node()})
    part->setActive(!defeat);
  for (Node* part : {lost.get(), silver.get(), nothingWon.get()}) part->setActive(defeat);
}

void ChallengeResultPopup::confirm() {
  Hide();
  if (Battle::Instance && result_.backTo != BattleContentsType::NONE)
    Battle::Instance->GoBackLeague(result_.backTo);
}

// No matter how the window was closed, pays the reward if it is still due, and sends the hero hunting. The
// reward comes first, because the tower's reward depends on the current battle mode.
void ChallengeResultPopup::hidden() {
  if (!Battle::Instance) return;  // the template is shown without a game
  if (result_.claim && result_.claim->isOpen()) {
    result_.claim->settle();
    for (const ChallengeResult::Prize& prize : result_.prizes) Player::OnRewardTold(prize.item);
  }
  Battle::Instance->GoHunting();
}

COMPONENT(ChallengeResultPopup)
