#pragma once

#include "engine/Geometry.h"

// The colour with as much white as it takes to be read within a dark outline.
constexpr Color brightened(Color ink) {
  constexpr float least = 0.55f;
  const float light = 0.3f * ink.r + 0.59f * ink.g + 0.11f * ink.b;
  const float white = light < least ? (least - light) / (1 - light) : 0;
  return {ink.r + white * (1 - ink.r), ink.g + white * (1 - ink.g), ink.b + white * (1 - ink.b), ink.a};
}
