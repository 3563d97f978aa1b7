// Lets a new player choose a language before any other window exists, because windows keep the language that
// they were made in.
#include "app/DataGame.h"
#include "app/PopupManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "net/DataPlay.h"
#include "net/NetworkManager.h"
#include "ui/settings/LanguageChoice.h"

namespace {

bool& isChosen() { return DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::LanguageChosen]; }

class SelectLanguage : public NonStackPopup {
  PARTS((LanguageChoice, languages), (Button, confirmBtn))

  void created() override {
    const Language current = DataGame::Instance->clientStoredData.Language;
    languages->choose(current == Language::NONE ? Language::ENGLISH : current);
    confirmBtn->clicked = [this] {
      isChosen() = true;
      DataGame::Instance->SetLanguage(languages->chosen());
      store().UpdateLanguageCode(static_cast<uint8>(languages->chosen()));
      store().SendAll();
      NetworkManager::Instance->ConnectToServer();
      Hide();
    };
  }

  // Stops the game's time, so that the prologue waits while this window is open.
  void shown() override { timeScale_ = std::exchange(engine().time.scale, 0); }
  void hidden() override { engine().time.scale = timeScale_; }

  double timeScale_ = 1;
};

// A button that opens this window. It is shown until the player has chosen.
class OffersLanguages : public Component {
  void created() override {
    node().get<Button>()->clicked = [] { DataPlay::Instance->CheckLanguageSelection(); };
  }
  void frame() override { node().setActive(!isChosen()); }
};

}  // namespace

COMPONENT(SelectLanguage)
COMPONENT(OffersLanguages)
