// A picture on an atlas page, ready to be drawn.
#pragma once

#include "engine/Geometry.h"

struct SDL_Texture;

struct Sprite {
  SDL_Texture* page = nullptr;  // none until the picture has been loaded: nothing is drawn
  Rect uv;                      // in the page, 0 to 1, y down
  Vec2 size;                    // canvas units
  Vec2 corner;                  // the left bottom one, seen from the drawing's own origin
  struct Edges {
    float left = 0, bottom = 0, right = 0, top = 0;
  } slices;  // canvas units at the edges that keep their size when the picture is stretched

  Rect box() const { return {corner.x, corner.y, size.x, size.y}; }
};
