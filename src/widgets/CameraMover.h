// Moves its node to another node of the scene at constant speed.
#pragma once

#include <string>

#include "engine/Node.h"

class CameraMover : public Component {
 public:
  std::string target;  // the name of the node to move to
  float moveTime = 5;

  void StartMove();  // does nothing if it is already moving, or if the target isn't visible
  bool isMoving() const { return isMoving_; }
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  bool isMoving_ = false;
};
