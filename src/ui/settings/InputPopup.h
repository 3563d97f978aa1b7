// A window with a text field whose text is sent to the server. It can't be sent again until the server has
// answered.
//
//   void confirmAction() override { ask(InstantCouponUseReqPacket{inputField->text()}); }
//   listen(reply<InstantCouponUseSuccessResPacket>(), [this] { answered(); });
//
// A refusal empties the text field.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/TextInput.h"
#include "net/Messages.h"

class InputPopup : public StackPopup {
 public:
  void created() override {
    inputField->entered = [this] { confirm(); };
    listen(failed(), [this](PACKET_RESULT result) {
      if (result != PACKET_RESULT::REQUEST_LEAGUE_BATTLE_FAIL_NO_USER) inputField->setText("");
    });
  }

 protected:
  PARTS((TextInput, inputField))

  // Call this when the window's confirm button is tapped.
  void confirm() {
    if (!locked_ && !inputField->text().empty()) confirmAction();
  }
  virtual void confirmAction() = 0;

  template <class Request>
  void ask(const Request& request) {
    locked_ = true;
    send(request, [self = Weak(this)] {
      if (self) self->locked_ = false;
    });
  }
  void answered() {
    locked_ = false;
    inputField->setText("");
  }

 private:
  bool locked_ = false;
};
