// The player steers the hero by pressing anywhere on the free field and moving the finger or the mouse to the
// left or right. The stick appears below the finger. Meanwhile, the hero doesn't fight.
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "engine/Templates.h"
#include "engine/input/Touch.h"

namespace {

constexpr float deadZone = 24, fullWay = 100;  // canvas units

class Joystick : public TouchArea {
  Node& stick() const { return *node().child("Stick"); }

  void pressed(Vec2 point) override {
    stick().setCanvasPosition(point);
    stick().setActive(true);
    moved(point, true);
  }
  void moved(Vec2 point, bool) override {
    way_ = std::clamp(point.x - stick().canvasPosition().x, -fullWay, fullWay);
    stick().child("Knob")->position.x = way_;
  }
  void released(Vec2, bool) override {
    way_ = 0;
    stick().setActive(false);
  }

  void frame() override {
    Battle::Instance->GetCharacter()->MoveByUser(std::abs(way_) > deadZone, way_ / fullWay);
  }

  float way_ = 0;  // how far the knob has moved
};

COMPONENT(Joystick)

}  // namespace
