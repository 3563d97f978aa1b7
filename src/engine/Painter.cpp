#include "engine/Painter.h"
Painter::Painter(SDL_Renderer*) {}
