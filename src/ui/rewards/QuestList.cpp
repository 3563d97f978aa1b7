#include "ui/rewards/QuestList.h"

#include <algorithm>

#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/quests/QuestState.h"
#include "ui/shared/NamedAttribute.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/ItemSlot.h"

using enum REWARD_STATE;

bool QuestList::set(std::string_view attribute, std::string_view value) {
  return attribute == "type" && readName(value, type_);
}

void QuestList::show(AchievementType type) {
  type_ = type;
  dirty();
}

bool QuestList::hasReward() const { return std::ranges::count(quests(), COMPLETED, &Quest::state) > 0; }

std::vector<QuestList::Quest> QuestList::quests() const {
  std::vector<Quest> list;
  for (const AchievementData& step : tables().GetAchievementDatasByType(type_)) {
    auto own = store().GetAchievement(step.Id);
    const Quest quest{&step, stateOf(step.Id), own ? own->RepeatCount : 0, own ? own->SubId : 1};
    if (step.SubId < 1 || step.SubId == quest.tier) list.push_back(quest);
  }
  std::ranges::stable_sort(list, {}, [this](const Quest& quest) { return rank(quest); });
  return list;
}

int QuestList::rank(const Quest& quest) const {
  return quest.state == COMPLETED ? 0 : quest.state == NOT_YET ? 1 : 2;
}

void QuestList::redraw() {
  itemList.fill(quests(), [this](ItemWiget& row, const Quest& quest) { drawRow(row, quest); });
}

void QuestList::drawRow(ItemWiget& row, const Quest& quest) {
  const AchievementData& step = *quest.data;
  row.level->node().setActive(step.Type == AchievementType::ACHIEVEMENT_REPEAT);
  row.level->setText(
      formatText("Lv.{0}", std::max(quest.tier, 1)));  // the tier is 0 for quests without tiers
  row.name->setText(GetText(step.NameAlias));
  row.slider->setValueSilently(
      quest.progress < 1 ? 0 : static_cast<float>(quest.progress) / static_cast<float>(step.RepeatCount));
  row.repeatCount->setText(formatText("{0}/{1}", quest.progress, step.RepeatCount));
  row.rewardIcon->setSprite(GetItemIconSprite(step.Reward.ItemType, step.Reward.DataId));
  row.rewardValue->setText(ToMoneyString(step.Reward.Value));
  row.mask->setActive(quest.state == FINISHED);
  row.ready->setActive(quest.state == COMPLETED);
  row.rewardBtn->setInteractable(quest.state == COMPLETED);
  row.rewardBtn->SetAction([id = step.Id](int count) { player().GiveAchievementReward(id, count); });
  row.rewardBtn->SetEffect([&row, reward = step.Reward] {
    CreateEffectFromObjectPool(row.rewardIcon->node(), "UIEffect/MagicCircleBlastYellow", 2.1);
    showRewardFlight(reward, row.rewardIcon->node().canvasPosition());
  });
}

void QuestList::claimAll(const Node& from) {
  std::vector<RewardData> rewards;
  for (const Quest& quest : quests())
    if (quest.state == COMPLETED) addReward(rewards, quest.data->Reward);
  player().GiveAllAchievementReward(type_);
  for (const RewardData& reward : rewards) showRewardFlight(reward, from.canvasPosition());
}

COMPONENT(QuestList)
