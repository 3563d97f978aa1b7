#include "engine/Painter.h"
Painter::Painter(SDL_Renderer*) {}

void Painter::pushClip(Rect) {}
void Painter::popClip() {}
