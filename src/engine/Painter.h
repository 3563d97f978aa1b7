// Draws pictures and text into the window, in the order of the calls. Neighbours on one atlas page leave in
// one batch.
//
// Placements map to canvas units: the origin in the middle of the window, y up.
#pragma once

#include <span>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Sprite.h"

struct SDL_Renderer;

class Painter {
 public:
  explicit Painter(SDL_Renderer* renderer);

  // `unit` is the number of pixels of a canvas unit.
  void begin(int width, int height, float unit);
  void end();

  // The picture fills `box` of the placement; a picture with slices keeps its edges.
  void sprite(const Sprite& sprite, const Placement& at, Rect box, Color tint);
  // Any shape cut from a page: points in the placement, their places in the page.
  struct Corner {
    Vec2 point, uv;
    Color tint;
  };
  void shape(SDL_Texture* page, const Placement& at, std::span<const Corner> corners,
             std::span<const int> triangles);
  void fill(const Placement& at, Rect box, Color color);

  // Upright rectangles in canvas units; each lies within the one before.
  void pushClip(Rect area);
  void popClip();
};
