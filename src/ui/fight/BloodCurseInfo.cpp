// Counts down the ten seconds of a blood curse. Its explanation fades earlier.
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Label.h"

namespace {

// frame turns the elapsed time into whole seconds and marks the view dirty at each step; redraw
// then writes the number.
class BloodCurseInfo : public View {
  PARTS((Node, descText), (Label, countText))

  void shown() override {
    timeInterval_ = 0;
    count_ = 10;
    dirty();
    // The previous fade may have left the text invisible.
    descText->opacity = 1;
    fade_ = engine().tweens.play().interval(2.5).append(fadeTo(*descText, 0, 0.5));
  }
  void hidden() override { fade_.kill(); }

  void frame() override {
    timeInterval_ += delta();
    if (timeInterval_ <= 1) return;
    // Keeps the remainder, so late frames don't slow the countdown: 1.02 leaves 0.02 for the next
    // second.
    timeInterval_ -= 1;
    --count_;
    dirty();
  }
  void redraw() override { countText->setText(std::to_string(count_)); }

  float timeInterval_ = 0;
  int count_ = 0;
  Tween fade_;
};

COMPONENT(BloodCurseInfo)

}  // namespace
