#include "ui/fight/OverlayMotion.h"

#include "engine/Engine.h"
#include "engine/Node.h"

OverlayMotion& OverlayMotion::restart(Node& node, float opacity) {
  tween_.kill();
  node_ = &node;
  node.opacity = opacity;
  node.scale = {1, 1};
  node.setActive(true);
  tween_ = node.engine().tweens.play();
  return *this;
}

OverlayMotion& OverlayMotion::hold(double seconds) {
  tween_.interval(seconds);
  return *this;
}

OverlayMotion& OverlayMotion::fade(float opacity, double seconds) {
  tween_.append(fadeTo(*node_, opacity, seconds));
  return *this;
}

OverlayMotion& OverlayMotion::scale(float scale, double seconds, Ease ease) {
  tween_.append(scaleTo(*node_, {scale, scale}, seconds, ease));
  return *this;
}

OverlayMotion& OverlayMotion::pop(float size, double secondsEachWay) {
  return scale(size, secondsEachWay).scale(1, secondsEachWay);
}

OverlayMotion& OverlayMotion::popIn() {
  return fade(1, 0).scale(1.25f, 0.1, Ease::QuadIn).scale(1, 0.1, Ease::QuadOut);
}

OverlayMotion& OverlayMotion::call(std::function<void()> call) {
  tween_.call(std::move(call));
  return *this;
}

void OverlayMotion::leave(double seconds) {
  fade(0, seconds).call([node = Weak<Node>(node_)] {
    if (node) node->setActive(false);
  });
}
