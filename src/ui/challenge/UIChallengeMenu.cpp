#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/main/Navigation.h"
#include "ui/shared/Hub.h"

namespace {

class UIChallengeMenu : public Hub {
 public:
  // Opens the tab of the guide's current quest, once for each quest. The guide's hand only points to the
  // button that opens this menu.
  void OnActivated() override {
    const int32 ongoing = player().OngoingTutorialQuestId;
    const AchievementData* quest = tables().GetAchievementData(ongoing, 0);
    if (quest && std::exchange(guidedQuest_, ongoing) != ongoing)
      selectSubMenu(destinationOf(quest->QuestType).tab);
    Hub::OnActivated();
  }
  void OnDeactivated() override { next_ = {}; }

  void frame() override {
    if (next_ && !isOnHisWayBack()) std::exchange(next_, {})();
  }

  static bool isOnHisWayBack() {
    const Battle& battle = *Battle::Instance;
    return !allowsMenus(battle.BattleContentsType()) && allowsMenus(battle.ReservedBattleContentsType());
  }
  void then(std::function<void()> action) { next_ = std::move(action); }

 private:
  std::function<void()> next_;
  int32 guidedQuest_ = 0;
};

COMPONENT(UIChallengeMenu)

}  // namespace

void onceBack(std::function<void()> action) {
  auto* menu = PopupManager::Instance->GetPopup<UIChallengeMenu>("ChallengePopup");
  if (menu && menu->isShown() && menu->isOnHisWayBack()) return menu->then(std::move(action));
  action();
}
