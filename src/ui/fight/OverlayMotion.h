// Animates overlays and notices when they appear and disappear. Each describes its steps when it appears:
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

  // Cancels the steps that are left. The node is shown in its normal size.
  OverlayMotion& restart(Node& node, float opacity);
  OverlayMotion& hold(double seconds);
  OverlayMotion& fade(float opacity, double seconds);
  OverlayMotion& scale(float scale, double seconds, Ease ease = Ease::Linear);
  OverlayMotion& pop(float scale, double secondsEachWay);
  // Appears at once, with a small jump. Used for results.
  OverlayMotion& popIn();
  OverlayMotion& call(std::function<void()> call);
  // Fades out and hides the node.
  void leave(double seconds);

 private:
  Node* node_ = nullptr;
  Tween tween_;
};
