// The red dots. They show the player that something can be claimed, entered or afforded. When a screen reads
// a dot, the dot is calculated again if the player's state has changed or a message has arrived. So no rule
// has to know which dots it changes.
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
    uint32 seen = 0;  // value of View::changes() at the last calculation
  };
  std::array<Dot, static_cast<std::size_t>(NotificationType::NotificationType_End)> dots_;
};
