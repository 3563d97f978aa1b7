// A component that settles sizes and places within its node, each frame before drawing, inner nodes first.
#pragma once

#include "engine/Node.h"

class Arranger : public Component {
 public:
  virtual void arrange() = 0;
  void bind() override { node().arranger = this; }

  // Here and below, now instead of before drawing.
  static void arrangeAll(Node& node);
};
