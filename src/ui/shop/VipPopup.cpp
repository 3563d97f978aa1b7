// The VIP levels with the player's progress, their benefits and their gifts.
#include <algorithm>

#include "app/Amounts.h"
#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "player/quests/QuestState.h"
#include "ui/shared/RewardFlight.h"

namespace {

class VipPopup : public StackPopup {
  ROW(VipMenuWidget, (Button, levelBtn, ""), (Label, vipLevel, "Text"), (Node, own),
      (Node, rewardNotify, "Notify"), (Node, selected, "On"))
  ROW(RewardItemWiget, (Image, rewardIcon, "ItemIcon"), (Label, rewardValue, "Count"))
  ROW(BenefitsItemWiget, (Label, benefits), (Node, applies))
  PARTS((Label, title, "Window/Title"), (Label, currentVipLevel), (Label, nextVipLevel),
        (Slider, vipPointSlider), (Label, vipPoint, "Window/Content/vipPointSlider/Text"),
        (Button, btnGetReward), (Node, rewardMask))
  ROWS((VipMenuWidget, vipMenuItemList), (RewardItemWiget, rewardItemList),
       (BenefitsItemWiget, beneftsItemList))

  void created() override {
    btnGetReward->clicked = [this] { getReward(); };
    player().GiveReward({ItemType::VIP, 0, 0});  // completes levels that need no points
    selected_ = std::max(player().GetVipLevel(), 1);
    for (int32 level = selected_; level >= 1; --level)
      if (isReached(Player::vipAchievement(level))) selected_ = level;
  }

  // Scrolls to the selected level as soon as the buttons exist. Then it calls Component::frame(), so that
  // this function isn't called any more.
  void frame() override {
    if (std::ssize(vipMenuItemList) < selected_) return;
    vipMenuItemList.node().above<ScrollView>()->show(
        vipMenuItemList[static_cast<std::size_t>(selected_ - 1)].node());
    Component::frame();
  }

  void redraw() override {
    const VipData* level = tables().GetVipData(selected_);
    if (!level) return;
    title->setText(formatText("VIP {0}", selected_));
    currentVipLevel->setText(std::to_string(selected_));
    nextVipLevel->setText(selected_ < tables().GetVipDataCount() ? std::to_string(selected_ + 1) : "Max");
    drawLevels();
    drawProgress(*level);
    drawBenefits(*level);
    rewardItemList.fill(level->RewardList, [](RewardItemWiget& slot, const RewardData& reward) {
      slot.rewardIcon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
      slot.rewardValue->setText("x" + ToMoneyString(reward.Value));
    });
    btnGetReward->setInteractable(isReached(Player::vipAchievement(selected_)));
    rewardMask->setActive(isRewarded(Player::vipAchievement(selected_)));
  }

  void drawLevels() {
    vipMenuItemList.fill(tables().GetVipDataCount(), [this](VipMenuWidget& entry, int place) {
      const int32 level = place + 1;
      entry.vipLevel->setText(std::to_string(level));
      entry.own->setActive(level == player().GetVipLevel());
      entry.selected->setActive(level == selected_);
      entry.rewardNotify->setActive(isReached(Player::vipAchievement(level)));
      entry.levelBtn->clicked = [this, level] {
        selected_ = level;
        dirty();
      };
    });
  }

  // Shows the progress from the previous level to this one.
  void drawProgress(const VipData& level) {
    if (player().GetVipLevel() >= level.DataId) {
      vipPointSlider->setValueSilently(1);
      return vipPoint->setText(GetText("TEXT_ACHIEVEMENT_COMPLETED"));
    }
    const VipData* before = tables().GetVipData(level.DataId - 1);
    const int32 from = before ? before->VipPoint : 0;
    const int32 got = std::max(player().GetVipPoint() - from, 0), need = level.VipPoint - from;
    vipPointSlider->setValueSilently(static_cast<float>(got) / static_cast<float>(std::max(need, 1)));
    vipPoint->setText(formatText("{0}/{1}", got, need));
  }

  void drawBenefits(const VipData& level) {
    const bool applies = player().GetVipLevel() >= level.DataId;
    std::vector<AbilityInfo> benefits = level.AbilityList;
    std::erase_if(benefits, [](const AbilityInfo& benefit) { return benefit.Value <= 0; });
    beneftsItemList.fill(benefits, [applies](BenefitsItemWiget& line, const AbilityInfo& benefit) {
      const std::string text = GetText("TEXT_VIP_BENEFTIS_" + nameOf(benefit.Type), benefit.Value);
      line.benefits->setText(applies ? formatText("({0}) {1}", GetText("TEXT_APPLYING"), text) : text);
      line.applies->opacity = applies ? 1 : 0.25f;
    });
  }

  void getReward() {
    if (!isReached(Player::vipAchievement(selected_))) return;
    player().GiveVipReward(selected_);
    for (const RewardData& reward : tables().GetVipData(selected_)->RewardList)
      showRewardFlight(reward, rewardItemList.node().canvasPosition());
  }

  int32 selected_ = 1;
};

}  // namespace

COMPONENT(VipPopup)
