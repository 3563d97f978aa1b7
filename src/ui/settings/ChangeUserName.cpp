// Changes the player's name. The first name is free. Later ones cost diamonds, which are taken when the
// server has accepted the name.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "records/GameLogic.h"
#include "records/messages/Account.h"
#include "ui/settings/InputPopup.h"
#include "widgets/PriceButton.h"

namespace {

class ChangeUserName : public InputPopup {
  PARTS((PriceButton, confirmBtn))

  void created() override {
    InputPopup::created();
    confirmBtn->button->clicked = [this] { confirm(); };
    // Names have no spaces, and players see that before they pay.
    inputField->filter = GameLogic::RemoveWhiteSpace;
    listen(received<ChangeNickNameSuccessResPacket>(), [this] { answered(); });
    listen(Player::OnNicknameChanged, [this] { Hide(); });
  }

  void redraw() override { confirmBtn->setPrice(player().GetNicknamePrice()); }

  void confirmAction() override {
    const Price price = player().GetNicknamePrice();
    if (!price.canPay()) return toast("TEXT_NOTIFICATION_NOT_ENOUGH_DIAMOND");
    // Nobody pays for the name that they already have.
    if (!price.isFree() && inputField->text() == store().UserName().str()) return Hide();
    ask(ChangeNickNameReqPacket{inputField->text()});
  }
};

}  // namespace

COMPONENT(ChangeUserName)
