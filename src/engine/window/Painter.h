// Draws pictures and text into the window, in the order of the calls. Neighbours on one atlas page leave in
// one batch, whatever their clips, tints and glows.
//
// Placements map to canvas units: the origin in the middle of the window, y up.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/Geometry.h"
#include "engine/art/Sprite.h"

class ArtPages;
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
  // A part of a page, as it is.
  void picture(SDL_Texture* page, Rect uv, const Placement& at, Rect box, Color tint);
  // Any shape cut from a page: points in the placement, their places in the page.
  struct Corner {
    Vec2 point, uv;
    Color tint;
  };
  void shape(SDL_Texture* page, const Placement& at, std::span<const Corner> corners,
             std::span<const int> triangles, float glow = 0);
  void fill(const Placement& at, Rect box, Color color);

  // False when the box lies outside the clip.
  bool sees(const Placement& at, Rect box) const;

  // Upright rectangles in canvas units; each lies within the one before.
  void pushClip(Rect area);
  void popClip();

  // All that was drawn waits here until the end: pages that change in between would hold the drawing up.
  struct Triangles {
    struct Batch {
      SDL_Texture* page;
      std::size_t corners, order;  // where its own begin
    };
    std::vector<Batch> batches;
    std::vector<SDL_Vertex> corners;
    std::vector<int> order;

    void render(SDL_Renderer* renderer) const;
  };
  const Triangles& waiting() const { return waiting_; }

  // For text
  FontGlyphs& glyphs() { return *glyphs_; }
  float unit() const { return unit_; }
  Vec2 snapped(Vec2 point) const;  // the nearest corner of a pixel

 private:
  Vec2 pixel(Vec2 point) const { return {middle_.x + point.x * unit_, middle_.y - point.y * unit_}; }

  SDL_Renderer* renderer_;
  bool multiplied_;  // colours by their alpha
  std::unique_ptr<ArtPages> plain_;
  std::unique_ptr<FontGlyphs> glyphs_;
  SDL_Texture* white_ = nullptr;

  float unit_ = 1;
  Vec2 middle_;
  std::vector<Rect> clips_;  // pixels, y down

  Triangles waiting_;
};
