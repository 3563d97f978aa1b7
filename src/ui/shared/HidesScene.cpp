#include "engine/Engine.h"
#include "engine/Templates.h"

// Use this class for a background that covers the whole window. The fight and the main screen continue behind
// it, but aren't drawn.
class HidesScene : public Component {
  void shown() override { engine().scene().dim = 0; }
  void lateFrame() override { engine().scene().dim = 0; }  // other such backgrounds reset it when they close
  void hidden() override { engine().scene().dim = 1; }
};

COMPONENT(HidesScene)
