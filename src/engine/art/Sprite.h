// A picture, ready to be drawn.
#pragma once

#include <functional>

#include "engine/Geometry.h"

struct SDL_Texture;

struct PagePlace {
  SDL_Texture* page = nullptr;
  Rect uv;  // of the picture in the page, 0 to 1, y down
};

struct Sprite {
  // Where it lies in this frame; asking puts it on a page. Empty until the picture has been made: nothing is
  // drawn.
  std::function<PagePlace()> place;
  Vec2 size;    // canvas units
  Vec2 corner;  // the left bottom one, seen from the drawing's own origin
  struct Edges {
    float left = 0, bottom = 0, right = 0, top = 0;
  } slices;  // canvas units at the edges that keep their size when the picture is stretched

  Rect box() const { return {corner.x, corner.y, size.x, size.y}; }
};
