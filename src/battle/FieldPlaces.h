// Positions on the field.
#pragma once

#include <algorithm>

#include "base/Random.h"
#include "engine/Geometry.h"

// Margin of an open field, in world units. Units that wander never choose a place in it, and in the hunt no
// monster appears there.
constexpr float fieldRim = 2;

// Returns the area without a margin of `rim` on each side, or its middle if nothing is left.
inline Rect inset(Rect area, float rim) {
  Vec2 cut{std::min(rim, area.w / 2), std::min(rim, area.h / 2)};
  return {area.x + cut.x, area.y + cut.y, area.w - 2 * cut.x, area.h - 2 * cut.y};
}

inline Vec2 clampTo(const Rect& area, Vec2 point) {
  return {std::clamp(point.x, area.x, area.x + area.w), std::clamp(point.y, area.y, area.y + area.h)};
}

inline Vec2 anyIn(const Rect& area, Random& chance) {
  return {static_cast<float>(chance.range(area.x, double(area.x) + area.w)),
          static_cast<float>(chance.range(area.y, double(area.y) + area.h))};
}

inline Vec2 anyInCircle(Random& chance) {
  auto angle = static_cast<float>(chance.range(0., 2 * std::numbers::pi));
  auto radius = static_cast<float>(std::sqrt(chance.unit()));
  return Vec2{std::cos(angle), std::sin(angle)} * radius;
}

// Returns a random number from `low` to `high`. Rounding can make it exactly `high`.
inline float anyBetween(float low, float high, Random& chance) {
  return low + (high - low) * static_cast<float>(chance.unit());
}
