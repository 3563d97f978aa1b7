// A map that is larger than its window. One finger moves it; two fingers, the wheel or buttons zoom it. It
// can't be moved farther from its start than a radius that grows with the zoom.
//
//   <group class="UIDragZoom" clip="yes" ...><image name="Map" .../></group>
//
// Its first child is the map.
#pragma once

#include "engine/input/Touch.h"

class UIDragZoom : public DragArea {
 public:
  float zoomSpeed = 0.1f;
  float minScale = 0.5f, maxScale = 2.5f;
  float dragLimitRadius = 500;  // at scale 1

  // Both functions do the same: pass 2.5 to zoom in, and -2.5 to zoom out.
  void ZoomIn(float value) { zoomTo(map().scale.x + value * zoomSpeed); }
  void ZoomOut(float value) { ZoomIn(value); }

  void started() override { dragCenter_ = map().position; }
  void dragged(Vec2 by, Vec2 point) override;
  void pinched(float wider, Vec2 middle) override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  Node& map() const { return *node().children().front(); }
  void zoomTo(float scale);
  void ClampToRadius();

  Vec2 dragCenter_;
  float currentScale_ = 1;
};
