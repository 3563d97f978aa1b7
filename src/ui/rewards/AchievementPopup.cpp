#include "ui/rewards/AchievementPopup.h"

#include <algorithm>

#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "player/quests/QuestState.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/ItemSlot.h"

using enum REWARD_STATE;

void AchievementPopup::created() {
  redrawOn(Player::OnDailyAchievementReset);
  menuList->chosen = [this](int tab) { ChangeMenu(static_cast<MenuType>(tab)); };
  btnGetAll->clicked = [this] { getAllReward(); };
}

void AchievementPopup::ChangeMenu(MenuType type) {
  menuList->choose(static_cast<int>(type));
  itemList.node().above<ScrollView>()->setPosition(1);
  dirty();
}

AchievementType AchievementPopup::shownType() const {
  using enum AchievementType;
  constexpr AchievementType types[] = {ACHIEVEMENT_DAILY, ACHIEVEMENT_REPEAT, ACHIEVEMENT_PERMANENT};
  return types[menuList->current()];
}

std::vector<AchievementPopup::Quest> AchievementPopup::quests() const {
  std::vector<Quest> list;
  for (const AchievementData& step : tables().GetAchievementDatasByType(shownType())) {
    auto own = store().GetAchievement(step.Id);
    const Quest quest{&step, stateOf(step.Id), own ? own->RepeatCount : 0, own ? own->SubId : 1};
    if (step.SubId < 1 || step.SubId == quest.tier) list.push_back(quest);
  }
  std::ranges::stable_sort(list, {}, [](const Quest& quest) {
    return quest.state == COMPLETED ? 0 : quest.state == NOT_YET ? 1 : 2;
  });
  return list;
}

void AchievementPopup::redraw() {
  const std::vector<Quest> list = quests();
  itemList.fill(list, [this](ItemWiget& row, const Quest& quest) { draw(row, quest); });
  btnGetAll->setInteractable(!list.empty() && list.front().state == COMPLETED);
}

void AchievementPopup::draw(ItemWiget& row, const Quest& quest) {
  const AchievementData& step = *quest.data;
  row.level->node().setActive(step.Type == AchievementType::ACHIEVEMENT_REPEAT);
  row.level->setText(formatText("Lv.{0}", std::max(quest.tier, 1)));  // 0 where there are no tiers
  row.name->setText(GetText(step.NameAlias));
  row.slider->setValueSilently(
      quest.progress < 1 ? 0 : static_cast<float>(quest.progress) / static_cast<float>(step.RepeatCount));
  row.repeatCount->setText(formatText("{0}/{1}", quest.progress, step.RepeatCount));
  row.rewardIcon->setSprite(GetItemIconSprite(step.Reward.ItemType, step.Reward.DataId));
  row.rewardValue->setText(ToMoneyString(step.Reward.Value));
  row.mask->setActive(quest.state == FINISHED);
  row.ready->setActive(quest.state == COMPLETED);
  row.rewardBtn->setInteractable(quest.state == COMPLETED);
  row.rewardBtn->SetAction([this, id = step.Id](int count) {
    player().GiveAchievementReward(id, count);
    dirty();
  });
  row.rewardBtn->SetEffect([&row, reward = step.Reward] {
    CreateEffectFromObjectPool(row.rewardIcon->node(), "UIEffect/MagicCircleBlastYellow", 2.1);
    showRewardFlight(reward, row.rewardIcon->node().canvasPosition());
  });
}

void AchievementPopup::getAllReward() {
  std::vector<RewardData> rewards;
  for (const Quest& quest : quests())
    if (quest.state == COMPLETED) addReward(rewards, quest.data->Reward);
  player().GiveAllAchievementReward(shownType());
  for (const RewardData& reward : rewards) showRewardFlight(reward, btnGetAll->node().canvasPosition());
  dirty();
}

COMPONENT(AchievementPopup)
