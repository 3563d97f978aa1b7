// General advice, the player's realm, and the link to the community.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/settings/Links.h"
#include "widgets/TabStrip.h"

namespace {

class NoticePopup : public StackPopup {
  enum MenuType { PRECAUTIONS, DIMENSION, UPDATE };
  PARTS((TabStrip, menuList), (Label, dimension))

  void created() override {
    if (communityAddress().empty()) menuList->setCount(UPDATE);
    menuList->mayChoose = [](int tab) {
      if (tab == UPDATE) Application::OpenURL(communityAddress());
      return tab != UPDATE;
    };
  }

  void redraw() override {
    if (const Ref<ServerProperty>& server = player().ServerProp)
      dimension->setText(GetText("TEXT_NOTICE_DIMENSION_HELP", server->ServerLevel, server->ServerLevel,
                                 server->ServerNo, server->Created.text()));
  }
};

}  // namespace

COMPONENT(NoticePopup)
