// The base class of components that set sizes and positions within their node, in each frame before drawing.
// Inner nodes are arranged before outer ones.
#pragma once

#include "engine/Node.h"

class Arranger : public Component {
 public:
  virtual void arrange() = 0;
  void bind() override { node().arranger = this; }

  // Arranges this node and everything below it now, instead of before drawing.
  static void arrangeAll(Node& node);
};
