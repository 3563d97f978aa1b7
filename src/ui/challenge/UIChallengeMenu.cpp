#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/main/Navigation.h"
#include "ui/shared/Hub.h"

namespace {

class UIChallengeMenu : public Hub {
 public:
  // The guide's hand ends at the menu's button. The first opening after that shows what it has meant.
  void OnActivated() override {
    const int32 ongoing = player().OngoingTutorialQuestId;
    const AchievementData* quest = tables().GetAchievementData(ongoing, 0);
    if (quest && std::exchange(guidedQuest_, ongoing) != ongoing)
      selectSubMenu(destinationOf(quest->QuestType).tab);
    Hub::OnActivated();
  }

 private:
  int32 guidedQuest_ = 0;
};

COMPONENT(UIChallengeMenu)

}  // namespace
