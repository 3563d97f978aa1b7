// Animates overlays and notices. When an overlay appears, it lists the steps of its animation, which run one
// after the other:
//
//   motion_.restart(node(), 0).fade(1, 0.1).pop(1.2f, 0.1).hold(0.65).leave(0.2);
#pragma once

#include <functional>

#include "engine/motion/Tween.h"

class OverlayMotion {
 public:
  OverlayMotion() = default;
  OverlayMotion(const OverlayMotion&) = delete;
  ~OverlayMotion() { tween_.kill(); }

  // Starts a new animation: cancels the steps that are left, and shows the node in its normal size.
  OverlayMotion& restart(Node& node, float opacity);
  OverlayMotion& hold(double seconds);
  OverlayMotion& fade(float opacity, double seconds);
  OverlayMotion& scale(float scale, double seconds, Ease ease = Ease::Linear);
  OverlayMotion& pop(float scale, double secondsEachWay);
  // The node appears at once, with a small jump. Used for results.
  OverlayMotion& popIn();
  OverlayMotion& call(std::function<void()> call);
  // Fades out and hides the node.
  void leave(double seconds);

 private:
  Node* node_ = nullptr;
  Tween tween_;
};
