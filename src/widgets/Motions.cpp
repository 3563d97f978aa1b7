// Animations for nodes in templates. UISizeScale, PopIn and TextNotifyTween run once each time their node is
// shown, FloatingFont only the first time. All others continue as long as the node is shown.
//
//   <image class="UIFloatObj" .../>                                  moves up and down
//   <image class="SlideObj" direction="1,0" way="40" .../>           slides and jumps back
//   <image class="UIHeadShakeObj" .../>                              nods
//   <image class="UIPositionTween" from="0,0" to="100,0" .../>       moves between two places
//   <image class="UIScaleTween" from="1" to="1.2" .../>              changes its size
//   <text class="FlowText" .../>                                     moves from right to left, like news
//   <image class="FlagWaving" way="20" .../>                         swings
//   <group class="BackgroundScroll" speed="200"> ... </group>        a landscape that passes by without end
//   <text class="UISizeScale" from="40" to="60" .../>                grows for a moment, fades and is hidden
//   <image class="PopIn" .../>                                       opens with a small jump
//   <text class="TextNotifyTween" seconds=".5" .../>                 rises and fades, by default in a second
//   <text class="FloatingFont" .../>                                 rises a little
//
// UIFloatObj and all others down to FlagWaving have these attributes: seconds="shortest,longest" for one way,
// ease (linear, in, out, both), back="no" to jump back, loop="no" to stop at the end, late="s" to start at a
// random point within the first s seconds. UIScaleTween also has children="keep", so that its children keep
// their size.
#include <algorithm>

#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Label.h"

namespace {

class Motion : public Component {
 public:
  void shown() override {
    float seconds = any(seconds_.x, seconds_.y);
    there_ = seconds, back_ = goesBack_ ? seconds : 0;
    time_ = any(0, late_);
    if (!std::exchange(hasRest_, true)) rest_ = now();
    begin();
  }
  void frame() override {
    time_ += step();
    float whole = there_ + back_;
    if (time_ > whole) time_ = loops_ ? std::fmod(time_, whole) : whole;
    float part = time_ < there_ || back_ <= 0 ? time_ / there_ : 1 - (time_ - there_) / back_;
    move(eased(ease_, std::clamp(part, 0.f, 1.f)));
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute == "seconds")
      seconds_ = pairOf(value);
    else if (attribute == "from")
      from_ = pairOf(value);
    else if (attribute == "to")
      to_ = pairOf(value);
    else if (attribute == "direction")
      direction_ = pairOf(value);
    else if (attribute == "way")
      way_ = numberOf(value);
    else if (attribute == "back")
      goesBack_ = isOn(value);
    else if (attribute == "loop")
      loops_ = isOn(value);
    else if (attribute == "late")
      late_ = numberOf(value);
    else if (attribute == "ease")
      ease_ = value == "in"     ? Ease::QuadIn
              : value == "out"  ? Ease::QuadOut
              : value == "both" ? Ease::SineInOut
                                : Ease::Linear;
    else
      return false;
    return true;
  }

 protected:
  virtual Vec2 now() const { return node().position; }
  virtual float step() const { return delta(); }
  virtual void begin() {}
  // `part` goes from 0 to 1. Then it goes back, unless the motion only has one way.
  virtual void move(float part) { node().position = rest_ + direction_ * (way_ * part); }

  float any(float low, float high) {
    return static_cast<float>(engine().visualRandom.range(double(low), double(high)));
  }

  Vec2 seconds_{0.3f, 0.7f}, from_, to_, direction_{0, 1};
  float way_ = 10, late_ = 0, there_ = 1, back_ = 0;
  bool goesBack_ = true, loops_ = true;
  Ease ease_ = Ease::SineInOut;
  Vec2 rest_;  // its position, or for FlagWaving its rotation, when first shown

 private:
  float time_ = 0;
  bool hasRest_ = false;
};

struct UIFloatObj : Motion {};
struct FloatObj : Motion {};
struct SlideObj : Motion {
  SlideObj() { goesBack_ = false, ease_ = Ease::Linear, direction_ = {1, 0}; }
};
struct UIHeadShakeObj : Motion {
  UIHeadShakeObj() { way_ = 30, direction_ = {0, -1}; }
  void begin() override { there_ = seconds_.y, back_ = seconds_.x; }
};

struct UIPositionTween : Motion {
  UIPositionTween() { seconds_ = {0.5f, 0.5f}, ease_ = Ease::Linear; }
  // Continues while the game's time is stopped.
  float step() const override { return static_cast<float>(Time::fixedStep); }
  void move(float part) override { node().position = lerp(from_, to_, part); }
};
struct UIScaleTween : Motion {
  UIScaleTween() { seconds_ = {0.5f, 0.5f}, ease_ = Ease::Linear, from_ = to_ = {1, 1}; }
  void move(float part) override {
    Vec2 scale = node().scale = lerp(from_, to_, part);
    if (!keepsChildren_ || scale.x == 0 || scale.y == 0) return;
    for (Node* child : node().children()) child->scale = {1 / scale.x, 1 / scale.y};
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "children") return Motion::set(attribute, value);
    keepsChildren_ = value == "keep";
    return true;
  }
  bool keepsChildren_ = false;  // its children keep their size
};
struct FlowText : Motion {
  FlowText() {
    seconds_ = {10, 10}, ease_ = Ease::Linear, goesBack_ = false;
    from_.x = 480, to_.x = -1600;
  }
  void move(float part) override { node().position.x = lerp(from_.x, to_.x, part); }
};
struct FlagWaving : Motion {
  FlagWaving() { seconds_ = {0.5f, 0.5f}, way_ = 20; }
  Vec2 now() const override { return {node().rotation, 0}; }
  void move(float part) override { node().rotation = rest_.x + std::remainder(way_ - rest_.x, 360.f) * part; }
};

// Its children are pictures side by side. They move to the left. A picture that has left the screen is placed
// behind the last one.
struct BackgroundScroll : Component {
  void frame() override {
    for (Node* ground : node().children()) {
      ground->position.x -= speed * delta();
      float width = ground->size().x * std::abs(ground->scale.x);
      if (ground->position.x <= -width)
        ground->position.x += width * static_cast<float>(node().children().size());
    }
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "speed") return false;
    speed = numberOf(value);
    return true;
  }
  float speed = 100;
};

// Grows from one size to the other and back, stays, fades and hides its node. For a text it changes the font
// size, for other nodes the scale.
struct UISizeScale : Motion {
  void begin() override {
    Label* label = node().get<Label>();
    auto size = [&](float value, double seconds) {
      return label ? change<float>(
                         *label, [label] { return label->fontSize(); },
                         [label](float v) { label->fontSize() = v; }, value, seconds)
                   : scaleTo(node(), {value, value}, seconds, Ease::Linear);
    };
    engine().tweens.killOf(node());
    node().opacity = 1;
    engine()
        .tweens.play(size(from_.x, 0))
        .append(size(to_.x, 0.08))
        .append(size(from_.x, 0.08))
        .interval(0.25)
        .append(fadeTo(node(), 0, 0.12))
        .then([&node = node()] { node.setActive(false); });
  }
  void frame() override { Component::frame(); }
};

struct PopIn : Component {
  void shown() override {
    engine().tweens.killOf(node());
    node().scale = {0.9f, 0.9f};
    engine().tweens.play(scaleTo(node(), {1.02f, 1.02f}, 0.1)).append(scaleTo(node(), {1, 1}, 0.08));
  }
};

struct TextNotifyTween : Component {
  void shown() override {
    Node& text = node();
    engine().tweens.play({&text, seconds, Ease::Linear, [&text] {
                            return std::function<void(float)>([&text, low = text.position.y](float t) {
                              text.position.y = low + 250 * t;
                              text.opacity = 1 - t;
                            });
                          }});
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "seconds") return false;
    seconds = numberOf(value);
    return true;
  }
  float seconds = 1;
};

struct FloatingFont : Component {
  void started() override { engine().tweens.play(moveY(node(), node().position.y + 5, 1, Ease::Linear)); }
};

COMPONENT(BackgroundScroll)
COMPONENT(TextNotifyTween)
COMPONENT(FloatingFont)
COMPONENT(PopIn)
COMPONENT(UIFloatObj)
COMPONENT(FloatObj)
COMPONENT(SlideObj)
COMPONENT(UIHeadShakeObj)
COMPONENT(UIPositionTween)
COMPONENT(UIScaleTween)
COMPONENT(FlowText)
COMPONENT(FlagWaving)
COMPONENT(UISizeScale)

}  // namespace
