// The red dots. They show the player that something can be claimed, entered or afforded. When a screen reads
// a dot, the dot is calculated again if the player's state has changed or a message has arrived. So no rule
// has to know which dots it changes.
#pragma once

#include <array>

#include "app/SingletonObject.h"
#include "player/NotificationType.h"

class ContentsNotification : public SingletonObject<ContentsNotification> {
 public:
  // The chat begins with greetings from the companion, which aren't new.
  ContentsNotification() { RemoveNotification(NotificationType::NEW_CHATTING); }

  bool IsContentsAvailable(NotificationType type);
  // Hides a dot after the player has seen what it stands for. It stays hidden until there is something new
  // and UpdateNotification() is called.
  void RemoveNotification(NotificationType type);
  void UpdateNotification(NotificationType type);

 private:
  struct Dot {
    bool isOn = false, isHidden = false;
    uint32 seen = 0;  // value of View::changes() at the last calculation
  };
  std::array<Dot, static_cast<std::size_t>(NotificationType::NotificationType_End)> dots_;
};
