#include "ui/challenge/ChallengeResultPopup.h"

#include "app/Items.h"
#include "battle/Battle.h"
#include "engine/Templates.h"

void ChallengeResultPopup::created() {
  btnOk->clicked = [this] { confirm(); };
}

void ChallengeResultPopup::SetData(ChallengeResult result) {
  result_ = std::move(result);
  score->setText(result_.score);
  prizes.fill(result_.prizes, [](Prize& row, const ChallengeResult::Prize& prize) {
    const RewardData& item = prize.item;
    const bool known = item.ItemType != ItemType::NONE;
    row.rewardIcon->setSprite(known ? GetItemIconSprite(item.ItemType, item.DataId) : nullptr);
    row.rewardName->setText(prize.name);
    row.rewardValue->setText(prize.amount);
    row.node().opacity = prize.isEmpty() ? 0.4f : 1;
  });
  const bool empty = std::ranges::all_of(result_.prizes, &ChallengeResult::Prize::isEmpty);
  cheer->setActive(!empty);
  nothingWon->setActive(empty);
  motion_.restart(node(), 0).hold(0.15).popIn();
}

// The claim comes first: the tower's asks which mode is on.
void ChallengeResultPopup::confirm() {
  if (!Battle::Instance) return Hide();  // shown by itself, without a game
  if (result_.claim) result_.claim->settle();
  Battle::Instance->GoHunting();
  if (result_.backTo != BattleContentsType::NONE) Battle::Instance->GoBackLeague(result_.backTo);
  Hide();
}

COMPONENT(ChallengeResultPopup)
