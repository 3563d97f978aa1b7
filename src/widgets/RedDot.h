// Marks what has something new. It is seen while one of its flags is up, and always when it has none.
//
//   <RedDot name="Notify" flags="MAIL_AVAILABLE COUPON_AVAILABLE"/>
//   <BlueDot flags="NEW_SERVER_CHATTING..NEW_SYSTEM_CHATTING" unless="MAIL_AVAILABLE"/>
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Node.h"

class RedDot : public Component {
 public:
  // Whoever keeps the flags answers for all dots.
  inline static std::function<bool(std::string_view flag)> isUp;

  bool isLit() const { return isShown() && node().opacity > 0; }
  const std::vector<std::string>& flags() const { return flags_; }

  void frame() override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  std::vector<std::string> flags_, unless_;
};
