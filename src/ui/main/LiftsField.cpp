#include "battle/Battle.h"
#include "engine/Templates.h"

// On a sheet that covers the lower part of the screen: the fight moves up, so that the hero is seen above the
// sheet wherever he walks, and what stands there on the main screen, tagged "Yields", makes room for it.
class LiftsField : public Component {
  void shown() override { dimYielding(engine().scene(), 0); }

  void frame() override {
    constexpr float room = 45;  // from the sheet's edge to the hero's feet
    constexpr float speed = 8;  // of the way that is left, in a second
    Battle* battle = Battle::Instance;
    const BattleUnit* hero = battle ? battle->GetHeroBattleUnit(CreatureType::KNIGHT) : nullptr;
    if (!hero) return;
    float edge = node().canvasPosition().y + node().size().y / 2;
    float way = edge + room - battle->onCanvas(hero->getCenterPos()).y;
    float& lift = battle->node().position.y;
    lift = std::clamp(lift + way * std::min(delta() * speed, 1.f), 0.f, node().size().y);
  }

  // At once: there is no ground below the sheet.
  void hidden() override {
    if (!Battle::Instance) return;
    Battle::Instance->node().position.y = 0;
    dimYielding(engine().scene(), 1);
  }

  static void dimYielding(Node& node, float dim) {
    if (node.tag == "Yields") node.dim = dim;
    for (Node* child : node.children()) dimYielding(*child, dim);
  }
};

COMPONENT(LiftsField)
