#include "engine/Engine.h"
#include "engine/Templates.h"

// On a backdrop that fills the whole window: the fight and the main screen go on behind it, but aren't drawn.
class HidesScene : public Component {
  void shown() override { engine().scene().dim = 0; }
  void lateFrame() override { engine().scene().dim = 0; }  // another such backdrop may have gone
  void hidden() override { engine().scene().dim = 1; }
};

COMPONENT(HidesScene)
