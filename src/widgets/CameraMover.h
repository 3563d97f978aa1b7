// Takes its node to another one of the scene, at constant speed.
#pragma once

#include <string>

#include "engine/Node.h"

class CameraMover : public Component {
 public:
  std::string target;  // its name
  float moveTime = 5;

  void StartMove();  // nothing while it moves already
  bool isMoving() const { return isMoving_; }
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  bool isMoving_ = false;
};
