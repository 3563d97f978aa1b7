// A picture that can be drawn.
#pragma once

#include <functional>

#include "engine/Geometry.h"

struct SDL_Texture;

struct PagePlace {
  SDL_Texture* page = nullptr;
  Rect uv;  // of the picture in the page, 0 to 1, y grows downwards
};

struct Sprite {
  // Returns where the picture is, and puts it on a page if needed. The function is null until the picture has
  // been made, and nothing is drawn until then.
  std::function<PagePlace()> place;
  Vec2 size;    // canvas units
  Vec2 corner;  // bottom left, relative to the drawing's own origin
  struct Edges {
    float left = 0, bottom = 0, right = 0, top = 0;
  } slices;  // canvas units at each edge that aren't stretched with the picture

  Rect box() const { return {corner.x, corner.y, size.x, size.y}; }
};
