#include "engine/window/Painter.h"

#include <SDL.h>

#include <algorithm>
#include <array>

#include "engine/art/ArtPages.h"
#include "engine/text/FontGlyphs.h"

namespace {
// The two triangles of a rectangle, with these corners: bottom left, bottom right, top left, top right.
constexpr int rectangle[] = {0, 1, 3, 0, 3, 2};

uint8 byte(float value) { return static_cast<uint8>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); }

SDL_Vertex between(const SDL_Vertex& a, const SDL_Vertex& b, float t) {
  auto mix = [t](uint8 from, uint8 to) {
    return static_cast<uint8>(lerp(static_cast<float>(from), static_cast<float>(to), t) + 0.5f);
  };
  return {{lerp(a.position.x, b.position.x, t), lerp(a.position.y, b.position.y, t)},
          {mix(a.color.r, b.color.r), mix(a.color.g, b.color.g), mix(a.color.b, b.color.b),
           mix(a.color.a, b.color.a)},
          {lerp(a.tex_coord.x, b.tex_coord.x, t), lerp(a.tex_coord.y, b.tex_coord.y, t)}};
}

// A triangle that is cut at the four edges of a clip. Each cut adds at most one corner, so it has seven at
// most.
struct Polygon {
  std::array<SDL_Vertex, 8> corners;
  int count = 0;

  void add(const SDL_Vertex& corner) { corners[static_cast<std::size_t>(count++)] = corner; }
  // Keeps the part with larger coordinates than `limit` if `sign` is 1, and the part with smaller ones if it
  // is -1.
  template <float SDL_FPoint::*axis>
  void cut(float limit, float sign) {
    Polygon kept;
    for (int i = 0; i < count; ++i) {
      const SDL_Vertex& a = corners[static_cast<std::size_t>(i)];
      const SDL_Vertex& b = corners[static_cast<std::size_t>((i + 1) % count)];
      float inA = (a.position.*axis - limit) * sign, inB = (b.position.*axis - limit) * sign;
      if (inA >= 0) kept.add(a);
      if ((inA >= 0) != (inB >= 0)) kept.add(between(a, b, inA / (inA - inB)));
    }
    *this = kept;
  }
};
// Cuts triangles at the edges of the clip, and adds what is left to the last batch.
void addCut(Painter::Triangles& to, std::span<const SDL_Vertex> corners, std::span<const int> triangles,
            const Rect& clip) {
  for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
    Polygon cut;
    for (std::size_t k = i; k < i + 3; ++k) cut.add(corners[static_cast<std::size_t>(triangles[k])]);
    cut.cut<&SDL_FPoint::x>(clip.x, 1);
    cut.cut<&SDL_FPoint::x>(clip.x + clip.w, -1);
    cut.cut<&SDL_FPoint::y>(clip.y, 1);
    cut.cut<&SDL_FPoint::y>(clip.y + clip.h, -1);
    int first = static_cast<int>(to.corners.size() - to.batches.back().corners);
    to.corners.insert(to.corners.end(), cut.corners.begin(), cut.corners.begin() + cut.count);
    for (int corner = 2; corner < cut.count; ++corner)
      to.order.insert(to.order.end(), {first, first + corner - 1, first + corner});
  }
}
}  // namespace

Painter::Painter(SDL_Renderer* renderer)
    : renderer_(renderer),
      multiplied_(ArtPages::multiplied(renderer)),
      plain_(std::make_unique<ArtPages>(renderer, 16)),
      glyphs_(std::make_unique<FontGlyphs>(renderer)) {
  white_ = plain_->add({1, 1, {0xffffffff}}).page;
}

Painter::~Painter() = default;

Vec2 Painter::snapped(Vec2 point) const {
  Vec2 at = pixel(point);
  return {(std::round(at.x) - middle_.x) / unit_, (middle_.y - std::round(at.y)) / unit_};
}

void Painter::begin(int width, int height, float unit) {
  unit_ = unit;
  middle_ = {static_cast<float>(width) / 2, static_cast<float>(height) / 2};
  clips_.assign(1, {0, 0, static_cast<float>(width), static_cast<float>(height)});
  glyphs_->begin();
}

void Painter::Triangles::render(SDL_Renderer* renderer) const {
  for (std::size_t i = 0; i < batches.size(); ++i) {
    Batch batch = batches[i];
    Batch next = i + 1 < batches.size() ? batches[i + 1] : Batch{nullptr, corners.size(), order.size()};
    SDL_RenderGeometry(renderer, batch.page, corners.data() + batch.corners,
                       static_cast<int>(next.corners - batch.corners), order.data() + batch.order,
                       static_cast<int>(next.order - batch.order));
  }
}

void Painter::end() {
  waiting_.render(renderer_);
  waiting_.batches.clear();
  waiting_.corners.clear();
  waiting_.order.clear();
}

void Painter::pushClip(Rect area) {
  Vec2 leftTop = pixel({area.x, area.y + area.h});
  clips_.push_back(clips_.back().intersect({leftTop.x, leftTop.y, area.w * unit_, area.h * unit_}));
}

void Painter::popClip() { clips_.pop_back(); }

bool Painter::sees(const Placement& at, Rect box) const {
  const Rect& clip = clips_.back();
  Vec2 away = pixel(at(box.center())) - clip.center();
  Vec2 reach{std::abs(at.a * box.w) + std::abs(at.c * box.h),
             std::abs(at.b * box.w) + std::abs(at.d * box.h)};
  return 2 * std::abs(away.x) < reach.x * unit_ + clip.w && 2 * std::abs(away.y) < reach.y * unit_ + clip.h;
}

void Painter::shape(SDL_Texture* page, const Placement& at, std::span<const Corner> corners,
                    std::span<const int> triangles, float glow) {
  if (!page || corners.empty()) return;
  const Rect& clip = clips_.back();
  float left = 1e9f, right = -1e9f, top = 1e9f, bottom = -1e9f;
  std::size_t first = waiting_.corners.size();
  for (const Corner& corner : corners) {
    Vec2 point = pixel(at(corner.point));
    left = std::min(left, point.x), right = std::max(right, point.x);
    top = std::min(top, point.y), bottom = std::max(bottom, point.y);
    Color tint = corner.tint;
    float light = multiplied_ ? tint.a : 1;
    waiting_.corners.push_back({{point.x, point.y},
                                {byte(tint.r * light), byte(tint.g * light), byte(tint.b * light),
                                 byte(multiplied_ ? tint.a * (1 - glow) : tint.a)},
                                {corner.uv.x, corner.uv.y}});
  }
  bool outside = right <= clip.x || bottom <= clip.y || left >= clip.x + clip.w || top >= clip.y + clip.h;
  if (outside) return waiting_.corners.resize(first);
  if (waiting_.batches.empty() || waiting_.batches.back().page != page)
    waiting_.batches.push_back({page, first, waiting_.order.size()});
  bool inside = clips_.size() == 1 ||
                (left >= clip.x && top >= clip.y && right <= clip.x + clip.w && bottom <= clip.y + clip.h);
  if (inside) {
    // The indices count from the first corner of the batch.
    const int start = static_cast<int>(first - waiting_.batches.back().corners);
    for (int corner : triangles) waiting_.order.push_back(start + corner);
    return;
  }
  const std::vector<SDL_Vertex> whole(waiting_.corners.begin() + static_cast<std::ptrdiff_t>(first),
                                      waiting_.corners.end());
  waiting_.corners.resize(first);
  addCut(waiting_, whole, triangles, clip);
}

void Painter::sprite(const Sprite& sprite, const Placement& at, Rect box, Color tint, float glow) {
  if (!sprite.place || sprite.size.x <= 0 || sprite.size.y <= 0 || tint.a <= 0 || !sees(at, box)) return;
  PagePlace place = sprite.place();
  // A sliced picture has three columns and three rows, and only the middle ones stretch. Calculates the four
  // lines at their borders, in the box (`at`) and in the picture (`uv`). Edges that are too large for the box
  // shrink.
  auto lines = [](float low, float length, float lowEdge, float highEdge, float natural, float* at,
                  float* uv) {
    float shrink = std::min(1.f, length / std::max(lowEdge + highEdge, 1e-6f));
    at[0] = low, at[1] = low + lowEdge * shrink, at[2] = low + length - highEdge * shrink,
    at[3] = low + length;
    uv[0] = 0, uv[1] = lowEdge / natural, uv[2] = 1 - highEdge / natural, uv[3] = 1;
  };
  const Sprite::Edges& edges = sprite.slices;
  float x[4], u[4], y[4], v[4];
  lines(box.x, box.w, edges.left, edges.right, sprite.size.x, x, u);
  lines(box.y, box.h, edges.bottom, edges.top, sprite.size.y, y, v);

  std::array<Corner, 16> corners;
  std::size_t count = 0;
  bool sliced = edges.left + edges.right + edges.bottom + edges.top > 0;
  for (int row = 0; row < 4; row += sliced ? 1 : 3)
    for (int column = 0; column < 4; column += sliced ? 1 : 3)
      corners[count++] = {{x[column], y[row]},
                          {place.uv.x + place.uv.w * u[column], place.uv.y + place.uv.h * (1 - v[row])},
                          tint};

  static const std::vector<int> nine = [] {
    std::vector<int> all;
    for (int row = 0; row < 3; ++row)
      for (int column = 0; column < 3; ++column)
        for (int corner : {0, 1, 5, 0, 5, 4}) all.push_back(row * 4 + column + corner);
    return all;
  }();
  shape(place.page, at, std::span(corners.data(), count), sliced ? std::span<const int>(nine) : rectangle,
        glow);
}

void Painter::picture(SDL_Texture* page, Rect uv, const Placement& at, Rect box, Color tint) {
  Corner corners[] = {{{box.x, box.y}, {uv.x, uv.y + uv.h}, tint},
                      {{box.x + box.w, box.y}, {uv.x + uv.w, uv.y + uv.h}, tint},
                      {{box.x, box.y + box.h}, {uv.x, uv.y}, tint},
                      {{box.x + box.w, box.y + box.h}, {uv.x + uv.w, uv.y}, tint}};
  shape(page, at, corners, rectangle);
}

void Painter::fill(const Placement& at, Rect box, Color color) {
  picture(waiting_.batches.empty() ? white_ : waiting_.batches.back().page, {}, at, box, color);
}
