// The terms of use and the privacy notice. The player has to accept both before saving to the cloud for the
// first time.
#include "app/Application.h"
#include "app/Popup.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"

namespace {

constexpr double reminderSeconds = 1.3;

// Opens the web page, or shows the game's own text if there is none.
void showDetail(const std::string& address, const std::string& alias) {
  if (!address.empty()) return Application::OpenURL(address);
  Popup::ShowOKCancel(
      {.title = GetText(alias), .content = GetText(alias + "_BODY"), .size = {920, 860}, .align = 0});
}

class UserAgreement : public StackPopup {
  PARTS((Toggle, toggleAgreement), (Toggle, togglePrivacy), (Button, agreementBtn), (Button, privacyBtn),
        (Button, confirmBtn))

  void created() override {
    agreementBtn->clicked = [] { showDetail(Application::addresses().terms, "TEXT_USER_AGREEMENT"); };
    privacyBtn->clicked = [] { showDetail(Application::addresses().privacy, "TEXT_PERSONAL_PRIVACY"); };
    confirmBtn->clicked = [this] { confirmAction(); };
  }

  void confirmAction() {
    if (!toggleAgreement->isOn() || !togglePrivacy->isOn())
      return Popup::ShowNotification(GetText("TEXT_NOTIFICATION_NEED_TO_AGREE"), reminderSeconds);
    store().SetUserAgreement();
    Hide();
  }
};

}  // namespace

COMPONENT(UserAgreement)
