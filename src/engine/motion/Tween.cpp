#include "engine/motion/Tween.h"

#include <algorithm>

#include "engine/Engine.h"

float eased(Ease ease, float t) {
  constexpr float half = std::numbers::pi_v<float> / 2;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::QuadIn:
      return t * t;
    case Ease::QuadOut:
      return t * (2 - t);
    case Ease::QuadInOut:
      return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case Ease::SineIn:
      return 1 - std::cos(t * half);
    case Ease::SineOut:
      return std::sin(t * half);
    case Ease::SineInOut:
      return (1 - std::cos(t * 2 * half)) / 2;
  }
  return t;
}

TweenStep moveTo(Node& node, Vec2 position, double seconds, Ease ease) {
  return change<Vec2>(
      node, [&] { return node.position; }, [&](Vec2 v) { node.position = v; }, position, seconds, ease);
}
TweenStep moveX(Node& node, float x, double seconds, Ease ease) {
  return change<float>(
      node, [&] { return node.position.x; }, [&](float v) { node.position.x = v; }, x, seconds, ease);
}
TweenStep moveY(Node& node, float y, double seconds, Ease ease) {
  return change<float>(
      node, [&] { return node.position.y; }, [&](float v) { node.position.y = v; }, y, seconds, ease);
}
TweenStep scaleTo(Node& node, Vec2 scale, double seconds, Ease ease) {
  return change<Vec2>(
      node, [&] { return node.scale; }, [&](Vec2 v) { node.scale = v; }, scale, seconds, ease);
}
TweenStep fadeTo(Node& node, float opacity, double seconds, Ease ease) {
  return change<float>(
      node, [&] { return node.opacity; }, [&](float v) { node.opacity = v; }, opacity, seconds, ease);
}
TweenStep rotateTo(Node& node, float degrees, double seconds, Ease ease) {
  return {
      &node, seconds, ease, [&node, degrees] {
        float from = node.rotation, way = std::remainder(degrees - from, 360.f);
        return std::function<void(float)>([&node, from, way](float t) { node.rotation = from + way * t; });
      }};
}
TweenStep shake(Node& node, float degrees, double seconds, int swings) {
  return {&node, seconds, Ease::Linear, [&node, degrees, swings] {
            return std::function<void(float)>([&node, degrees, swings, rest = node.rotation](float t) {
              float swing = std::sin(t * static_cast<float>(swings) * std::numbers::pi_v<float>);
              node.rotation = rest + degrees * (1 - t) * swing;
            });
          }};
}

struct Tween::State {
  struct Placed {
    double at;
    TweenStep step;
    bool onTarget;                     // false: the step only makes a call
    std::function<void(float)> apply;  // set when the step first starts, and kept for later rounds
    bool over;
  };
  std::vector<Placed> steps;
  double length = 0, lastStart = 0, now = 0;
  int rounds = 1;  // below 0: forever
  Loop kind = Loop::Restart;
  bool backward = false, ended = false;
  std::function<void()> finished;

  bool targetGone() const {
    return std::any_of(steps.begin(), steps.end(),
                       [](const Placed& placed) { return placed.onTarget && !placed.step.target; });
  }
  bool onRealTime() const {
    for (const Placed& placed : steps) {
      if (auto* node = dynamic_cast<const Node*>(placed.step.target.get())) return node->runsOnRealTime();
      if (auto* component = dynamic_cast<const Component*>(placed.step.target.get()))
        return component->node().runsOnRealTime();
    }
    return false;
  }

  void apply(std::size_t i, double time) {
    Placed& placed = steps[i];
    double part = placed.step.seconds > 0 ? (time - placed.at) / placed.step.seconds : 1;
    placed.over = backward ? part <= 0 : part >= 1;
    if (!placed.apply) placed.apply = placed.step.begin();
    auto apply = placed.apply;  // a copy: the call may add steps, which moves them in memory
    apply(eased(placed.step.ease, static_cast<float>(std::clamp(part, 0.0, 1.0))));
  }
  void seek(double time) {
    if (backward) {
      for (std::size_t i = steps.size(); i-- > 0 && !ended;)
        if (!steps[i].over && time < steps[i].at + steps[i].step.seconds) apply(i, time);
    } else {
      for (std::size_t i = 0; i < steps.size() && !ended; ++i)
        if (!steps[i].over && time >= steps[i].at) apply(i, time);
    }
  }
  void advance(double seconds) {
    now += seconds;
    while (now >= length && !ended) {
      seek(backward ? 0 : length);
      if (ended) return;
      if (rounds > 0) --rounds;
      if (rounds == 0 || length <= 0) return end();
      now -= length;
      if (kind == Loop::BackAndForth) backward = !backward;
      for (Placed& placed : steps) placed.over = false;
    }
    seek(backward ? length - now : now);
  }
  void end() {
    ended = true;
    if (auto call = std::exchange(finished, nullptr)) call();
  }
};

Tween& Tween::append(TweenStep step) { return insert(state_->length, std::move(step)); }
Tween& Tween::join(TweenStep step) { return insert(state_->lastStart, std::move(step)); }
Tween& Tween::insert(double at, TweenStep step) {
  state_->lastStart = at;
  state_->length = std::max(state_->length, at + step.seconds);
  bool onTarget = static_cast<bool>(step.target);
  state_->steps.push_back({at, std::move(step), onTarget, nullptr, false});
  return *this;
}
Tween& Tween::interval(double seconds) {
  state_->length += seconds;
  return *this;
}
Tween& Tween::call(std::function<void()> call) {
  return append({nullptr, 0, Ease::Linear, [call] { return [call](float) { call(); }; }});
}
Tween& Tween::loop(int times, Loop kind) {
  state_->rounds = times;
  state_->kind = kind;
  return *this;
}
Tween& Tween::then(std::function<void()> call) {
  state_->finished = std::move(call);
  return *this;
}
void Tween::kill() {
  if (state_) state_->ended = true;
}
void Tween::complete() {
  if (!running()) return;
  state_->seek(state_->length);
  state_->end();
}
bool Tween::running() const { return state_ && !state_->ended; }

Tween Tweens::play() {
  Tween tween;
  tween.state_ = all_.emplace_back(std::make_shared<Tween::State>());
  return tween;
}
Tween Tweens::play(TweenStep first) { return play().append(std::move(first)); }

void Tweens::killOf(const Living& target) {
  for (auto& state : all_)
    for (const auto& placed : state->steps)
      if (placed.step.target == &target) state->ended = true;
}

void Tweens::update() {
  for (std::size_t i = 0, count = all_.size(); i < count; ++i) {
    auto state = all_[i];
    if (state->ended) continue;
    if (state->targetGone()) {
      state->ended = true;
      continue;
    }
    double seconds = state->onRealTime() ? time_.realDelta : time_.delta;
    if (seconds > 0) Engine::guard("tween", [&] { state->advance(seconds); });
  }
  std::erase_if(all_, [](const auto& state) { return state->ended; });
}
