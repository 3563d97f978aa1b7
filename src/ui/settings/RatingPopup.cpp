// Asks for a rating in the store. Who has gone there is never asked again.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "ui/settings/Links.h"

namespace {

class RatingPopup : public StackPopup {
  PARTS((Button, confirmBtn), (Button, exitBtn))

  void created() override {
    confirmBtn->clicked = [] {
      DataGame::Instance->clientStoredData.ReviewOk = true;
      DataGame::Instance->SaveClientStoredData();
      Application::OpenURL(Application::addresses().storePage);
    };
    exitBtn->clicked = [this] { Hide(); };
  }
};

}  // namespace

COMPONENT(RatingPopup)
