#include "engine/input/Fingers.h"

#include <algorithm>

void Fingers::down(int64 id, Vec2 point) {
  all_.push_back({id, point});
  if (all_.size() > 1) return;
  pressing_ = id;
  lag_ = {};
  input_.press(point);
}

void Fingers::move(int64 id, Vec2 point) {
  auto finger = std::ranges::find(all_, id, &Finger::id);
  if (finger == all_.end()) return;
  auto apart = [this] { return (all_.front().point - all_.back().point).length(); };
  float before = apart();
  Vec2 by = point - std::exchange(finger->point, point);
  if (all_.size() == 2) input_.pinch(apart() - before, (all_[0].point + all_[1].point) / 2);
  if (id != pressing_) return;
  if (all_.size() == 1)
    input_.move(point - lag_);
  else
    lag_ += by;
}

void Fingers::up(int64 id, Vec2 point) {
  std::erase_if(all_, [id](const Finger& finger) { return finger.id == id; });
  if (id != pressing_) return;
  pressing_.reset();
  input_.release(point);
}
