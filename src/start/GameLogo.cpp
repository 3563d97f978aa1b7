// Shows the game's name: in Korean letters for Korean players, in Latin letters for all others. For Japanese
// and Chinese players, a seal with the word "throne" is added.
#include "app/DataGame.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Label.h"

namespace {

class GameLogo : public View {
  PARTS((Label, gameLogoEN), (Node, gameLogoKR), (Node, gameLogoCN))

  void redraw() override {
    using enum Language;
    const Language language = DataGame::Instance->clientStoredData.Language;
    gameLogoEN->setText(GAME_TITLE);
    gameLogoEN->node().setActive(language != KOREAN);
    gameLogoKR->setActive(language == KOREAN);
    gameLogoCN->setActive(language == JAPANESE || language == CHINESE_SIMPLIFIED ||
                          language == CHINESE_TRADITIONAL);
  }
};

}  // namespace

COMPONENT(GameLogo)
