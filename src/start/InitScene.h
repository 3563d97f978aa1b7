// The first scene. It loads what the game needs to connect to a server.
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
