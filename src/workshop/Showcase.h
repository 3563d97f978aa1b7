// Shows one template instead of the game, for developing it: --show. Templates that need data get it from the
// table in Showcase.cpp.
#pragma once

#include <string>

#include "engine/Node.h"

class Showcase : public Component {
 public:
  Showcase(std::string wanted, int page) : wanted_(std::move(wanted)), page_(page) {}
  static void open(const std::string& wanted, int page);

  void started() override;
  void frame() override;

 private:
  Routine prepare();
  std::string wanted_;
  int page_;
};
