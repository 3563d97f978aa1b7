// A text that shows the game's name.
#include "engine/Templates.h"
#include "engine/widgets/Label.h"

class GameTitle : public Component {
  void created() override { node().get<Label>()->setText(GAME_TITLE); }
};
COMPONENT(GameTitle)
