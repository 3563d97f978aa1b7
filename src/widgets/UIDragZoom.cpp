#include "widgets/UIDragZoom.h"

#include <algorithm>

#include "engine/Attributes.h"
#include "engine/Templates.h"

void UIDragZoom::zoomTo(float scale) {
  currentScale_ = std::clamp(scale, minScale, maxScale);
  map().scale = {currentScale_, currentScale_};
  ClampToRadius();
}

void UIDragZoom::dragged(Vec2 by, Vec2) {
  map().position += by;
  ClampToRadius();
}

void UIDragZoom::pinched(float wider, Vec2) { zoomTo(map().scale.x + wider * 0.01f); }

void UIDragZoom::ClampToRadius() {
  Vec2 offset = map().position - dragCenter_;
  float radius = dragLimitRadius * std::pow(currentScale_, 4.f), distance = offset.length();
  if (distance > radius) map().position = dragCenter_ + offset * (radius / distance);
}

bool UIDragZoom::set(std::string_view attribute, std::string_view value) {
  if (attribute == "radius")
    dragLimitRadius = numberOf(value);
  else if (attribute == "zoom")
    minScale = pairOf(value).x, maxScale = pairOf(value).y;
  else
    return false;
  return true;
}

COMPONENT(UIDragZoom)
