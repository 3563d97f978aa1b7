// The passes, with a tab for each type.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shop/PassTracks.h"
#include "widgets/TabStrip.h"

namespace {

class PassPackagePopup : public StackPopup {
  ROW(Tab, (Node, notify, "Notify"))
  PARTS((TabStrip, menuList), (PassTracks, tracks), (Label, title, "Window/Title"))
  ROWS((Tab, notificationList, "Window/Content/menuList"))

  void created() override {
    menuList->chosen = [this](int tab) {
      tracks->show(static_cast<PassType>(tab));
      dirty();
    };
  }

  // If the chosen pass has no reward to claim, opens one that has, in the chosen tab if there is one.
  void OnActivated() override {
    if (tracks->canClaim()) return;
    if (hasRewardAt(menuList->current())) return menuList->chosen(menuList->current());
    for (int tab = 0; tab < std::ssize(menuList->tabs); ++tab) {
      if (!hasRewardAt(tab)) continue;
      menuList->choose(tab);
      return menuList->chosen(tab);
    }
  }

  static bool hasRewardAt(int tab) {
    return tables().GetPassData(static_cast<PassType>(tab)).first([](const PassData& pass) {
      return isListed(pass) && hasReward(pass);
    });
  }

  void redraw() override {
    const auto accessories = static_cast<std::size_t>(PassType::PASS_DRAW_ACCESSORY);
    menuList->tabs[accessories].node().setActive(isOpen("CONTENTS_LIMIT_FOR_ACCESSORY"));
    title->setAlias("TEXT_" + nameOf(static_cast<PassType>(menuList->current())));
    int type = 0;
    for (Tab& tab : notificationList)
      tab.notify->setActive(
          tables().GetPassData(static_cast<PassType>(type++)).first([](const PassData& pass) {
            return PassTrack::freeOf(pass).hasReward();
          }));
  }
};

}  // namespace

COMPONENT(PassPackagePopup)
