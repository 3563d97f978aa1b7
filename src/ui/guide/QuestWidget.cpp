#include "ui/guide/QuestWidget.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "battle/Battle.h"
#include "player/quests/QuestState.h"
#include "ui/main/Navigation.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/ItemSlot.h"

void QuestWidget::created() {
  listen(Battle::OnBattleChanged, [this](BattleContentsType type) {
    hide_ = !allowsMenus(type);
    if (hide_) showAndHide(false);
  });
  getBtn->clicked = [this] { getReward(); };
}

QuestWidget::Standing QuestWidget::standingOf(int32 quest) const {
  auto own = store().GetAchievement(quest);
  return {quest, own ? std::optional(own->RepeatCount) : std::nullopt, stateOf(quest), engine().translations};
}

const AchievementData* QuestWidget::shownQuest() const {
  return tables().GetAchievementData(shown_.quest, 0);
}

void QuestWidget::frame() {
  if (!hide_) update();
}

void QuestWidget::update() {
  showAndHide(!player().ContentsOpenQuestVisible);
  if (shown_.quest != 0 && shown_ == standingOf(shown_.quest)) return;
  const AchievementData* quest = findQuest();
  shown_ = standingOf(quest ? quest->Id : 0);
  if (quest)
    draw(*quest);
  else
    node().destroy();
}

void QuestWidget::draw(const AchievementData& quest) {
  const int64 count = shown_.count.value_or(0);
  const bool counts = count < quest.RepeatCount;
  frameCompleted->setActive(shown_.state == REWARD_STATE::COMPLETED);
  frameProgress->setActive(shown_.state != REWARD_STATE::COMPLETED);
  progress->setValueSilently(counts ? static_cast<float>(count) / static_cast<float>(quest.RepeatCount) : 1);

  const std::string name = nameOfQuest(quest);
  if (name.empty()) return;
  if (!counts)
    nameText->setText(formatText("{0} <color=#00FFF4>({1})</color>", name, GetText("TEXT_COMPLETED")));
  else
    nameText->setText(showsCount(quest) ? formatText("{0} ({1}/{2})", name, count, quest.RepeatCount) : name);
  rewardIcon->setSprite(GetItemIconSprite(quest.Reward.ItemType, quest.Reward.DataId));
  valueText->setText("x" + ToMoneyString(quest.Reward.Value));
}

void QuestWidget::getReward() {
  const AchievementData* quest = shownQuest();
  if (!quest) return;
  if (shown_.state == REWARD_STATE::NOT_YET) return lead(*quest);
  if (!claim()) return;
  CreateEffectFromObjectPool(*completedEffectPos, "UIEffect/MagicCircleBlastYellow", 2.1);
  showRewardFlight(quest->Reward, completedEffectPos->canvasPosition());
  update();
}
