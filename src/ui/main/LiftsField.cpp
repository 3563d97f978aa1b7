#include "battle/Battle.h"
#include "engine/Templates.h"

// On a sheet that covers the lower part of the screen: the fight moves up to be seen above the sheet, and
// what stands there on the main screen, tagged "Yields", makes room for it.
class LiftsField : public Component {
  void shown() override {
    constexpr float room = 210;  // from the sheet's edge to the middle of the fight
    float height = std::max(node().canvasPosition().y + node().size().y / 2 + room, 0.f);
    if (Battle::Instance) lift_ = engine().tweens.play(moveY(Battle::Instance->node(), height, 0.2));
    dimYielding(engine().scene(), 0);
  }

  // At once: there is no ground below the sheet.
  void hidden() override {
    lift_.kill();
    if (!Battle::Instance) return;
    Battle::Instance->node().position.y = 0;
    dimYielding(engine().scene(), 1);
  }

  static void dimYielding(Node& node, float dim) {
    if (node.tag == "Yields") node.dim = dim;
    for (Node* child : node.children()) dimYielding(*child, dim);
  }

  Tween lift_;
};

COMPONENT(LiftsField)
