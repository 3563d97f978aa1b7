// Sends the code of a coupon. The reward arrives with the server's answer.
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "records/messages/Account.h"
#include "ui/settings/InputPopup.h"

namespace {

class CouponPopup : public InputPopup {
  PARTS((Button, confirmBtn))

  void created() override {
    InputPopup::created();
    confirmBtn->clicked = [this] { confirm(); };
    listen(reply<InstantCouponUseSuccessResPacket>(), [this] { answered(); });
  }

  void confirmAction() override { ask(InstantCouponUseReqPacket{inputField->text()}); }
};

}  // namespace

COMPONENT(CouponPopup)
