// SVG into pixels. Any thread may ask. An image's address may be 'emoji:' and the sign.
#pragma once

#include <string>

#include "engine/art/ArtCache.h"

// A whole document at this size. When it can't be drawn, `error` says why and the picture is empty.
Picture rasterize(const std::string& document, int width, int height, std::string& error);

// Elements around an origin, as large as what is seen of them, `density` pixels for one of their units.
Picture rasterizeInk(const std::string& elements, float density, std::string& error);
