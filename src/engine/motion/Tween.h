// Animates nodes and other values over time.
//
//   engine().tweens.play(scaleTo(node(), {1.3f, 1.3f}, 0.1, Ease::QuadIn))
//       .append(scaleTo(node(), {1, 1}, 0.2, Ease::QuadOut))
//       .interval(1).append(fadeTo(node(), 0, 0.5)).then([this] { close(); });
//
// A step reads its start value when it first starts. If its target is destroyed, the whole tween ends without
// an error.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Living.h"

class Node;
struct Time;

enum class Ease { Linear, QuadIn, QuadOut, QuadInOut, SineIn, SineOut, SineInOut };
float eased(Ease ease, float t);

// One step of a tween. `begin` runs when the step first starts. It returns a function that changes the
// target, which is then called in each frame with values from 0 to 1.
struct TweenStep {
  Weak<Living> target;
  double seconds = 0;
  Ease ease = Ease::Linear;
  std::function<std::function<void(float)>()> begin;
};

TweenStep moveTo(Node& node, Vec2 position, double seconds, Ease ease = Ease::QuadOut);
TweenStep moveX(Node& node, float x, double seconds, Ease ease = Ease::QuadOut);
TweenStep moveY(Node& node, float y, double seconds, Ease ease = Ease::QuadOut);
TweenStep scaleTo(Node& node, Vec2 scale, double seconds, Ease ease = Ease::QuadOut);
// Turns the node to this angle, in the shorter direction.
TweenStep rotateTo(Node& node, float degrees, double seconds, Ease ease = Ease::QuadOut);
TweenStep fadeTo(Node& node, float opacity, double seconds, Ease ease = Ease::Linear);
// Turns the node to both sides, less and less, until it is at its old angle again.
TweenStep shake(Node& node, float degrees, double seconds, int swings);

// Animates any value of a target: `get` is called at the start, `set` in each frame.
template <class T, class Get, class Set>
TweenStep change(Living& target, Get get, Set set, T to, double seconds, Ease ease = Ease::Linear) {
  return {
      &target, seconds, ease, [get, set, to] {
        return std::function<void(float)>([set, from = T(get()), to](float t) { set(lerp(from, to, t)); });
      }};
}

class Tween {
 public:
  enum class Loop { Restart, BackAndForth };

  Tween() = default;
  Tween& append(TweenStep step);             // after everything added so far
  Tween& join(TweenStep step);               // starts together with the step that was added last
  Tween& insert(double at, TweenStep step);  // seconds from the start
  Tween& interval(double seconds);
  Tween& call(std::function<void()> call);            // when the tween gets here
  Tween& loop(int times, Loop kind = Loop::Restart);  // -1: forever
  Tween& then(std::function<void()> call);            // when everything is done; not after kill()
  void kill();                                        // stops where it is
  void complete();                                    // jumps to the end
  bool running() const;

 private:
  friend class Tweens;
  struct State;
  std::shared_ptr<State> state_;
};

class Tweens {
 public:
  explicit Tweens(const Time& time) : time_(time) {}
  Tween play(TweenStep first);
  Tween play();  // an empty tween: add its steps in the same frame
  void killOf(const Living& target);
  void update();
  std::size_t count() const { return all_.size(); }

 private:
  const Time& time_;
  std::vector<std::shared_ptr<Tween::State>> all_;
};
