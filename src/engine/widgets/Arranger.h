// Sets sizes and positions within its node, in each frame before drawing. Inner nodes come first.
#pragma once

#include "engine/Node.h"

class Arranger : public Component {
 public:
  virtual void arrange() = 0;
  void bind() override { node().arranger = this; }

  // Arranges this node and everything below it now, instead of before drawing.
  static void arrangeAll(Node& node);
};
