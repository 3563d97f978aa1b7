// Draws pictures and text into the window, in the order of the calls. A page is a texture that many pictures
// share. Pictures that follow each other and are on the same page are drawn in one batch, whatever their
// clips, tints and glows.
//
// Placements convert to canvas units: the origin is in the middle of the window, and y grows upwards.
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

  // `unit` is the number of pixels per canvas unit.
  void begin(int width, int height, float unit);
  void end();

  // Draws the sprite so that it fills `box`, a rectangle in the units of `at`. If the sprite has slices, its
  // edges keep their width, unless the box is too small. A `glow` of 0 covers what is below, and 1 only adds
  // light to it.
  void sprite(const Sprite& sprite, const Placement& at, Rect box, Color tint = {}, float glow = 0);
  // Draws the rectangle `uv` of a page so that it fills `box`.
  void picture(SDL_Texture* page, Rect uv, const Placement& at, Rect box, Color tint);
  // Draws any shape that is cut from a page. Each corner has its point in the units of `at`, and its place in
  // the page.
  struct Corner {
    Vec2 point, uv;
    Color tint;
  };
  void shape(SDL_Texture* page, const Placement& at, std::span<const Corner> corners,
             std::span<const int> triangles, float glow = 0);
  void fill(const Placement& at, Rect box, Color color);

  // Returns false if the box is outside the clip.
  bool sees(const Placement& at, Rect box) const;

  // Until popClip(), draws only what is inside `area`, an upright rectangle in canvas units. Inside another
  // clip, only the area that both have in common is drawn.
  void pushClip(Rect area);
  void popClip();

  // Collects all triangles until the end of the frame. Pictures are added to pages while the frame is put
  // together, and doing that between two drawing commands would be slow.
  struct Triangles {
    struct Batch {
      SDL_Texture* page;
      std::size_t corners, order;  // where its own entries start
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
  bool multiplied_;  // whether colours are multiplied by their alpha
  std::unique_ptr<ArtPages> plain_;
  std::unique_ptr<FontGlyphs> glyphs_;
  SDL_Texture* white_ = nullptr;

  float unit_ = 1;
  Vec2 middle_;
  std::vector<Rect> clips_;  // pixels, y grows downwards

  Triangles waiting_;
};
