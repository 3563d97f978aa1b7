#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/main/Navigation.h"
#include "ui/shared/Hub.h"

namespace {

class UIChallengeMenu : public Hub {
 public:
  void OnActivated() override {
    openTabOfGuide();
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
};

COMPONENT(UIChallengeMenu)

}  // namespace

void onceBack(std::function<void()> action) {
  auto* menu = PopupManager::Instance->GetPopup<UIChallengeMenu>("ChallengePopup");
  if (menu && menu->isShown() && menu->isOnHisWayBack()) return menu->then(std::move(action));
  action();
}
