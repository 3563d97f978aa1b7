// Marks something that is new. It is shown while one of its `flags` is on and none of its `unless` flags is,
// or always if it has no `flags`.
//
//   <RedDot name="Notify" flags="MAIL_REMAINED SHOP_ADS_READY"/>
//   <BlueDot flags="SHOP_ADS_READY..EVENT_ADS_READY" unless="MAIL_REMAINED"/>
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/View.h"

class RedDot : public View {
 public:
  // Returns whether a flag is on. CanvasMain sets this function, for all dots.
  inline static std::function<bool(std::string_view flag)> isUp;

  bool isLit() const { return isShown() && node().opacity > 0; }
  const std::vector<std::string>& flags() const { return flags_; }

  bool set(std::string_view attribute, std::string_view value) override;

 private:
  void redraw() override;
  std::vector<std::string> flags_, unless_;
};
