// The followers: how many are at home, recruiting new ones, and the quests for them.
#include <algorithm>
#include <utility>

#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "ui/games/FollowerRecruitmentPopup.h"
#include "ui/shared/RewardFlight.h"
#include "ui/shared/ShowUsable.h"
#include "widgets/Countdown.h"
#include "widgets/PriceButton.h"
#include "widgets/StandOut.h"

namespace {

using Progress = FollowerQuestProgressState;

constexpr Quota freeRecruitments{ContentQuotaType::FOLLOWER_RECRUITMENT, Player::freeRecruitment};
constexpr Quota paidRecruitments{ContentQuotaType::FOLLOWER_RECRUITMENT, Player::paidRecruitment};
constexpr Quota errands{ContentQuotaType::FOLLOWER_QUEST};
constexpr int32 gradesOfAClass = 4;
constexpr uint32 enoughColor = 0x7dffa0, tooFewColor = 0xff7a80, plainColor = 0xaeb8e8;

FollowerProperty followersOf(ItemGrade grade) {
  auto own = store().GetFollower(static_cast<int32>(grade));
  return own ? *own : FollowerProperty{};
}

class UIContentsFollower : public View {
  ROW(Stock, (Node, portrait), (Label, count))
  ROW(ItemWiget, (Label, textTitle, "Title"), (Label, textRequiredFollower, "Frame1/Required"),
      (Image, rewardIcon, "Frame2/RewardIcon"), (Label, textRewardValue, "Frame2/RewardValue"),
      (Slider, sliderTime, "Slider"), (Label, textLeftTime, "Slider/Text"),
      (Button, btnAceeptQuest, "Button_Accept"), (Label, textProgress, "Button_Accept/Text"),
      (Button, btnGetReward, "Button_GetReward"), (Node, ready))
  ROWS((Stock, followerCount), (ItemWiget, itemList))
  PARTS((PriceButton, btnRecruitmentFree), (PriceButton, btnRecruitmentPaid), (Label, freeRecruitmentQuota),
        (Label, nextQuestRefreshTime), (Label, leftQuota))

  void created() override {
    btnRecruitmentFree->button->clicked = [] { recruit(true); };
    btnRecruitmentPaid->button->clicked = [] { recruit(false); };
  }

  void shown() override { seeks_ = true; }

  // Scrolls to the first errand whose reward waits.
  Routine showFirstReward() {
    co_await nextFrame();  // the rows have no positions before that
    auto back = std::ranges::find_if(itemList, [](ItemWiget& row) { return row.btnGetReward->isShown(); });
    if (back != itemList.end()) back->node().above<ScrollView>()->show(back->node());
  }

  static void recruit(bool free) {
    Change change;
    if (player().RequestFollowerRecruitment(free))
      PopupManager::Instance->ShowPopup<FollowerRecruitmentPopup>("FollowerRecruitmentPopup")
          ->Show(free, change.receipt());
  }

  void redraw() override {
    for (Stock& stock : followerCount) {
      const auto grade = static_cast<ItemGrade>(stock.node().sibling() * gradesOfAClass);
      const FollowerProperty own = followersOf(grade);
      stock.count->setText(GetText("TEXT_NAMED_VALUE", GetItemClassText(grade),
                                   formatText("{0}/{1}", own.Count, own.MaxCount)));
      standOut(*stock.count, GetGradeColor(grade));
      stock.portrait->opacity = own.MaxCount > 0 ? 1 : 0.5f;
    }

    const bool free = freeRecruitments.left() > 0;
    btnRecruitmentFree->node().setActive(free);
    btnRecruitmentFree->setPrice(Price{});
    btnRecruitmentPaid->node().setActive(!free);
    btnRecruitmentPaid->setPrice(player().GetRecruitmentPrice());
    btnRecruitmentPaid->button->setInteractable(paidRecruitments.left() > 0);
    freeRecruitmentQuota->setText(free ? freeRecruitments.text("TEXT_FREE_RECRUIT_LEFT_QUOTA")
                                       : paidRecruitments.text("TEXT_PAID_RECRUIT_LEFT_QUOTA"));
    leftQuota->setText(errands.text("TEXT_FOLLOWER_QUEST_LEFT_QUOTA"));

    itemList.fill(store().GetFollowerQuestCount(), [](ItemWiget& row, int slot) { drawQuest(row, slot); });
    if (std::exchange(seeks_, false)) start(showFirstReward());
  }

  static void drawQuest(ItemWiget& row, int32 slot) {
    const auto own = store().GetFollowerQuest(slot);
    const FollowerQuestData* quest = tables().GetFollowerQuestData(own->DataId);
    if (!quest) return;
    const auto progress = static_cast<Progress>(own->Progress);
    const bool offered = progress == Progress::NOT_CONFIRM, back = progress == Progress::GET_REWARD;
    const bool enough = followersOf(quest->FellowerGrade).Count >= quest->RequiredFellower;

    row.textTitle->setText(formatText("<color=#DAFF00>[{0} Lv.{1}]</color> {2}",
                                      GetText("TEXT_QUEST_GRADE_" + nameOf(quest->QuestGrade)), quest->Level,
                                      GetText(quest->NameAlias)));
    row.textRequiredFollower->setText(GetText(
        "TEXT_REQUIRED_FELLOWER_INFO", GetItemClassText(quest->FellowerGrade), quest->RequiredFellower));
    row.textRequiredFollower->color = Color::rgb(!offered ? plainColor : enough ? enoughColor : tooFewColor);
    row.rewardIcon->setSprite(GetItemIconSprite(quest->Reward.ItemType, quest->Reward.DataId));
    row.textRewardValue->setText(ToMoneyString(quest->Reward.Value));

    row.ready->setActive(back);
    row.btnAceeptQuest->node().setActive(!back);
    showUsable(*row.btnAceeptQuest, enough || !offered);
    row.btnAceeptQuest->setInteractable(offered);
    row.btnAceeptQuest->clicked = [slot] { player().AcceptFollowerQuest(slot); };
    row.textProgress->setAlias(offered                          ? "TEXT_FOLLOWER_QUEST_ACCETP"
                               : progress == Progress::ON_GOING ? "TEXT_ON_GOING"
                                                                : "TEXT_COMPLETED");
    row.btnGetReward->node().setActive(back);
    row.btnGetReward->clicked = [&row, slot, reward = quest->Reward] {
      player().GetFollowerQuestReward(slot);
      showRewardFlight(reward, row.rewardIcon->node().canvasPosition());
    };
  }

  void frame() override {  // shows the seconds left
    const DateTime now = serverTime(), nextHour = now.date().addHours(now.hour() + 1);
    nextQuestRefreshTime->setText(
        GetText("TEXT_NEXT_QUEST_REFRESH_TIME", timeText(nextHour.secondsSince(now))));
    itemList.fill(store().GetFollowerQuestCount(), [now](ItemWiget& row, int slot) {
      const auto own = store().GetFollowerQuest(slot);
      const FollowerQuestData* quest = tables().GetFollowerQuestData(own->DataId);
      const auto progress = static_cast<Progress>(own->Progress);
      const double all = quest ? quest->RequiredTime * 60.0 : 0;
      const double left =
          progress == Progress::ON_GOING ? std::max(own->Finished.secondsSince(now), 0.0) : all;
      const bool back = progress == Progress::GET_REWARD;
      row.sliderTime->setValue(back ? 1 : left < all ? static_cast<float>(1 - left / all) : 0);
      row.textLeftTime->setText(back ? GetText("TEXT_QUEST_FINISHED") : durationText(left));
    });
  }

  bool seeks_ = false;  // when it is drawn next, the list scrolls to a reward
};

COMPONENT(UIContentsFollower)

}  // namespace
