// The event's mission for one growth system. The rule ENABLE_EVENT_MASTERY chooses the mission.
#include "app/Amounts.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "player/quests/QuestState.h"
#include "ui/shared/RewardFlight.h"

namespace {

class EventPopupMastery : public View {
  PARTS((Slider, slider), (Label, sliderText, "slider/Text"), (Label, mission), (Label, masteryReward),
        (Button, btnReward), (Node, done))

  void redraw() override {
    const EventMasteryData* mastery = tables().GetEventMastery(tables().ruleInt("ENABLE_EVENT_MASTERY"));
    const AchievementData* step = mastery ? tables().GetAchievementData(mastery->AchievementId, 0) : nullptr;
    btnReward->setInteractable(step && isReached(step->Id));
    if (!step) return;

    const int64 progress = player().getAchievementRepeatCount(static_cast<AchievementDataId>(step->Id));
    mission->setText(GetText(mastery->MissionAlias));
    masteryReward->setText(ToMoneyString(step->Reward.Value));
    slider->setValueSilently(static_cast<float>(progress) /
                             static_cast<float>(std::max<int64>(step->RepeatCount, 1)));
    sliderText->setText(formatText("{0} / {1}", progress, step->RepeatCount));
    done->setActive(isRewarded(step->Id));
    btnReward->node().setActive(!isRewarded(step->Id));
    btnReward->clicked = [this, id = step->Id, reward = step->Reward] { getReward(id, reward); };
  }

  void getReward(int32 id, const RewardData& reward) {
    if (!isReached(id)) return;
    player().GiveAchievementReward(id, 1);
    showRewardFlight(reward, masteryReward->node().canvasPosition());
  }
};

}  // namespace

COMPONENT(EventPopupMastery)
