// Shows a number. It reads the value in each frame, and writes the text when the value has changed.
//
//   gold->value = [] { return double(Player::Instance->UserProperty().Gold); };
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "app/Amounts.h"
#include "engine/Node.h"

class Counter : public Component {
 public:
  std::function<double()> value;
  std::function<std::string(double)> written = amountText;

  void frame() override;

 private:
  std::optional<double> shown_;
};
