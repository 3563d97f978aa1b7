// The warning before a boss appears. It removes itself.
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"

namespace {

// Two independent tweens run from creation: the icon pulses without end, and a sequence moves the
// texts, fades the view and finally destroys it.
class BossWarning : public View {
 public:
  void created() override {
    Tweens& tweens = engine().tweens;
    tweens.play(scaleTo(*WarningIconCenter, {1.2f, 1.2f}, 0.5, Ease::SineInOut))
        .loop(-1, Tween::Loop::BackAndForth);
    // The two texts move 540 in opposite directions at the same time. The view is destroyed after
    // 1.5 + 0.5 + 0.3 = 2.3 seconds.
    tweens.play(moveX(*WarningTextTop, WarningTextTop->position.x - 540, 1.5, Ease::Linear))
        .join(moveX(*WarningTextBottom, WarningTextBottom->position.x + 540, 1.5, Ease::Linear))
        .append(fadeTo(node(), 0, 0.5))
        .interval(0.3)
        .then([banner = Weak<Node>(&node())] {
          // The node may already be gone when the sequence ends, so it is held weakly and checked.
          if (banner) banner->destroy();
        });
  }

 private:
  PARTS((Node, WarningTextTop), (Node, WarningTextBottom), (Node, WarningIconCenter))
};

COMPONENT(BossWarning)

}  // namespace
