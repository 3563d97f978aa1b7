// Lets touches reach only one of the nodes below its own node, for steps in which the player is guided. All
// touches work again when its own node is hidden.
#pragma once

#include <vector>

#include "engine/Node.h"

class UIOnlyOneEvent : public Component {
 public:
  void Init(Node* ui);
  void hidden() override { release(); }

 private:
  void release();
  std::vector<Weak<Node>> blocked_;
};
