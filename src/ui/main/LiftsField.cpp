#include "battle/Battle.h"
#include "engine/Templates.h"

// Use this class for a window that covers the lower part of the screen. While the window is shown, the fight
// is moved up and made smaller, so that the hero is always seen above it. Nodes of the main screen with the
// tag "Yields" are hidden.
class LiftsField : public Component {
  void shown() override { dimYielding(engine().scene(), 0); }

  void frame() override {
    constexpr float room = 45;         // between the window's upper edge and the hero's feet
    constexpr float speed = 8;         // a higher value moves the fight faster
    constexpr float smallest = 0.78f;  // a hero on his mount fits below the top bar at this size
    Battle* battle = Battle::Instance;
    const BattleUnit* hero = battle ? battle->GetHeroBattleUnit(CreatureType::KNIGHT) : nullptr;
    if (!hero) return;
    const float step = std::min(delta() * speed, 1.f);
    Node& field = battle->node();
    field.scale = lerp(field.scale, Vec2{smallest, smallest}, step);
    float edge = node().canvasPosition().y + node().size().y / 2;
    float way = edge + room - battle->onCanvas(hero->getCenterPos()).y;
    field.position.y = std::clamp(field.position.y + way * step, 0.f, node().size().y);
  }

  // Moves the fight back at once. Otherwise, the area that the window has covered would be empty for a
  // moment.
  void hidden() override {
    if (!Battle::Instance) return;
    Battle::Instance->node().position.y = 0;
    Battle::Instance->node().scale = {1, 1};
    dimYielding(engine().scene(), 1);
  }

  static void dimYielding(Node& node, float dim) {
    if (node.tag == "Yields") node.dim = dim;
    for (Node* child : node.children()) dimYielding(*child, dim);
  }
};

COMPONENT(LiftsField)
