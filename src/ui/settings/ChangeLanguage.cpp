// Changes the language and closes the game. After the next start, all windows are in the new language.
#include "app/Application.h"
#include "app/DataGame.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "ui/settings/LanguageChoice.h"

namespace {

class ChangeLanguage : public StackPopup {
  PARTS((LanguageChoice, languages), (Button, confirmBtn))

  void created() override {
    confirmBtn->clicked = [this] {
      DataGame::Instance->SetLanguage(languages->chosen());
      confirmBtn->setInteractable(false);
      Application::Quit();
    };
  }

  void OnActivated() override { languages->choose(DataGame::Instance->clientStoredData.Language); }
};

}  // namespace

COMPONENT(ChangeLanguage)
