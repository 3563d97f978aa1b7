// Turns SVG into pixels. Any thread may call these functions. Images in the SVG can have the address 'emoji:'
// followed by a character.
#pragma once

#include <string>

#include "engine/art/ArtCache.h"

// Draws a whole document in this size. If that fails, `error` says why and the picture is empty.
Picture rasterize(const std::string& document, int width, int height, std::string& error);

// Draws SVG elements that have no document. They may be on all sides of the point (0, 0). The picture is cut
// to its visible part, and has `density` pixels per unit.
Picture rasterizeInk(const std::string& elements, float density, std::string& error);
