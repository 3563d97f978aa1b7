// Creates an account with a chosen name, or loads an account from the cloud. No part of the game opens this
// window now, because new players start without a name.
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "net/DataPlay.h"
#include "ui/settings/InputPopup.h"

namespace {

class CreateUserName : public InputPopup {
  PARTS((Button, confirmBtn), (Button, recoverBtn))

  void created() override {
    InputPopup::created();
    confirmBtn->clicked = [this] { confirm(); };
    recoverBtn->clicked = [] { DataPlay::Instance->LoadDataFromCloud(); };
    listen(received<ConnectSuccessResPacket>(), [this] { Hide(); });
  }

  void confirmAction() override { ask(DataPlay::newAccount(inputField->text())); }
};

}  // namespace

COMPONENT(CreateUserName)
