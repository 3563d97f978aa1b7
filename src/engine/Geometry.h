// Points, colours, rectangles and placements. x grows to the right, y grows upwards, and angles are in
// degrees, counterclockwise.
#pragma once

#include <cmath>
#include <numbers>

#include "base/Types.h"

struct Vec2 {
  float x = 0, y = 0;
  friend constexpr bool operator==(Vec2, Vec2) = default;
  friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
  friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend constexpr Vec2 operator*(Vec2 a, float b) { return {a.x * b, a.y * b}; }
  friend constexpr Vec2 operator/(Vec2 a, float b) { return {a.x / b, a.y / b}; }
  constexpr Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  constexpr Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  float length() const { return std::sqrt(x * x + y * y); }
};

using std::lerp;
constexpr Vec2 lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  friend constexpr bool operator==(Color, Color) = default;
  static constexpr Color rgb(uint32 value, float alpha = 1) {
    return {float(value >> 16 & 255) / 255, float(value >> 8 & 255) / 255, float(value & 255) / 255, alpha};
  }
  constexpr Color fade(float alpha) const { return {r, g, b, a * alpha}; }
  friend constexpr Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
};

// A rectangle: its bottom left corner and its size.
struct Rect {
  float x = 0, y = 0, w = 0, h = 0;
  friend constexpr bool operator==(Rect, Rect) = default;
  constexpr Vec2 center() const { return {x + w / 2, y + h / 2}; }
  constexpr bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
  constexpr Rect intersect(Rect o) const {
    float left = x > o.x ? x : o.x, low = y > o.y ? y : o.y;
    float right = x + w < o.x + o.w ? x + w : o.x + o.w, high = y + h < o.y + o.h ? y + h : o.y + o.h;
    return {left, low, right > left ? right - left : 0, high > low ? high - low : 0};
  }
};

// Position, rotation and scale: converts a node's own points to those of its parent, or of the canvas.
struct Placement {
  float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;  // columns (a, b), (c, d) and the origin

  static Placement of(Vec2 position, float degrees = 0, Vec2 scale = {1, 1}) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
    float angle = degrees * std::numbers::pi_v<float> / 180;
    float sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
  }
  constexpr Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
  friend constexpr Placement operator*(const Placement& o, const Placement& i) {
    return {o.a * i.a + o.c * i.b, o.b * i.a + o.d * i.b,       o.a * i.c + o.c * i.d,
            o.b * i.c + o.d * i.d, o.a * i.x + o.c * i.y + o.x, o.b * i.x + o.d * i.y + o.y};
  }
  constexpr float determinant() const { return a * d - b * c; }
  // Returns the point that would be converted to `p`. determinant() must not be 0.
  constexpr Vec2 back(Vec2 p) const {
    float dx = p.x - x, dy = p.y - y, det = determinant();
    return {(d * dx - c * dy) / det, (a * dy - b * dx) / det};
  }
};
