// Fits nodes to the game's window, whatever its shape:
//
//   <group class="AtMostWide" widest="1500" anchor="high"/>   as wide as the window, but not wider than this
//   <image class="ReachesEdges" pivot=".5,0" .../>            a sky or a ground: grows to the window's edges
#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"

namespace {

class AtMostWide : public Component {
  void shown() override { frame(); }
  void frame() override { node().resize({std::min(engine().canvasSize().x, widest_), node().size().y}); }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "widest") return false;
    widest_ = numberOf(value);
    return true;
  }

  float widest_ = 0;
};

class ReachesEdges : public Component {
  void created() override { least_ = node().size(); }
  void lateFrame() override {
    const Placement at = node().onCanvas();
    if (at.determinant() == 0) return;
    const Vec2 half = engine().canvasSize() / 2, low = at.back(half * -1), high = at.back(half);
    const bool rises = node().pivot.y == 0;
    node().resize(
        {std::max({least_.x, -2 * low.x, 2 * high.x}), std::max(least_.y, rises ? high.y : -low.y)});
  }

  Vec2 least_;
};

COMPONENT(AtMostWide)
COMPONENT(ReachesEdges)

}  // namespace
