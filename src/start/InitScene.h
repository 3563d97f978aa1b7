// The first scene: the game gathers what it needs until it can talk to a server.
#pragma once

#include <string>

#include "engine/Node.h"

class InitScene : public Component {
 public:
  void started() override;

 private:
  Routine ProcPreload();
  void showErrorPopup(const std::string& what);
};
