// Marks something that is new. It is shown while one of its `flags` is on and none of its `unless` flags is,
// or always if it has no `flags`.
//
//   <RedDot name="Notify" flags="MAIL_REMAINED SHOP_ADS_READY"/>
//   <BlueDot flags="SHOP_ADS_READY..EVENT_ADS_READY" unless="MAIL_REMAINED"/>
#pragma once

#include <string>
#include <vector>

#include "engine/View.h"

class RedDot : public View {
 public:
  // Whether there is something new of this kind. `flag` is a NotificationType such as "MAIL_REMAINED", or
  // "FIRST..LAST" for any type in that range.
  static bool isUp(std::string_view flag);

  bool isLit() const { return isShown() && node().opacity > 0; }
  const std::vector<std::string>& flags() const { return flags_; }

  bool set(std::string_view attribute, std::string_view value) override;

 private:
  void redraw() override;
  std::vector<std::string> flags_, unless_;
};
