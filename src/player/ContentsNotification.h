// The red dots: something can be claimed, entered or afforded. A dot is worked out when somebody looks at it,
// once after each change of the player's state and each message. So no rule has to know which dots it
// changes.
#pragma once

#include <array>

#include "app/SingletonObject.h"
#include "player/NotificationType.h"

class ContentsNotification : public SingletonObject<ContentsNotification> {
 public:
  bool IsContentsAvailable(NotificationType type);

 private:
  struct Dot {
    bool isOn = false;
    uint32 seen = 0;  // View::changes() when it was worked out
  };
  std::array<Dot, static_cast<std::size_t>(NotificationType::NotificationType_End)> dots_;
};
