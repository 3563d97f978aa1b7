// A text that shows the game's name.
#include "engine/Label.h"
#include "engine/Templates.h"

class GameTitle : public Component {
  void created() override { node().get<Label>()->setText(GAME_TITLE); }
};
COMPONENT(GameTitle)
