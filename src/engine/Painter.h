// Draws pictures and text into the window, in the order of the calls. Neighbours on one atlas page leave in
// one batch, whatever their clips, tints and glows.
//
// Placements map to canvas units: the origin in the middle of the window, y up.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Sprite.h"

class FontGlyphs;
struct SDL_Renderer;
struct SDL_Vertex;

class Painter {
 public:
  explicit Painter(SDL_Renderer* renderer);
  ~Painter();

  // `unit` is the number of pixels of a canvas unit.
  void begin(int width, int height, float unit);
  void end();

  // The picture fills `box` of the placement; a picture with slices keeps its edges. `glow` goes from 0,
  // which covers what is below, to 1, which only adds light to it.
  void sprite(const Sprite& sprite, const Placement& at, Rect box, Color tint = {}, float glow = 0);
  // Any shape cut from a page: points in the placement, their places in the page.
  struct Corner {
    Vec2 point, uv;
    Color tint;
  };
  void shape(SDL_Texture* page, const Placement& at, std::span<const Corner> corners,
             std::span<const int> triangles, float glow = 0);
  void fill(const Placement& at, Rect box, Color color);

  // Upright rectangles in canvas units; each lies within the one before.
  void pushClip(Rect area);
  void popClip();
};
