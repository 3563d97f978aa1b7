// A picture on an atlas page, ready to be drawn.
#pragma once

#include "engine/Geometry.h"

struct SDL_Texture;

struct Sprite {
  SDL_Texture* page = nullptr;
  Rect uv;          // in the page, 0 to 1, y down
  Vec2 size;        // canvas units
  float slice = 0;  // canvas units at each edge that keep their size when the picture is stretched
};
