// The reward for completing all quests of the guide.
#include "app/Amounts.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "ui/shared/RewardFlight.h"

namespace {

class TutorialQuestFinished : public StackPopup {
  PARTS((Button, btnOk), (Label, desc), (Label, reward))

  void created() override {
    constexpr auto allFinished = static_cast<int32>(AchievementDataId::TUTORIAL_ALL_QUEST_FINISHED);
    const AchievementData* last = tables().GetAchievementData(allFinished, 0);
    const RewardData gift = last ? last->Reward : RewardData{};
    desc->setText(GetText("TEXT_TUTORIAL_ALL_CLEAR_REWARD_DESC", literal(player().UserName())));
    reward->setText(GetText("TEXT_DIAMOND_COUNT", ToMoneyString(gift.Value)));
    btnOk->clicked = [this, gift] {
      if (player().GetTutorialQuestReward()) showRewardFlight(gift, reward->node().canvasPosition());
      Hide();
      node().destroy();
    };
  }
};

COMPONENT(TutorialQuestFinished)

}  // namespace
