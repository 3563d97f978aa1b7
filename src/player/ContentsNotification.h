// The red dots: something can be claimed, entered or afforded. All are worked out anew after each change of
// the player's state, of which there is one a second at least, so no rule has to know which ones it changes.
// Only the chat tells when something new has been said.
#pragma once

#include <array>

#include "app/SingletonObject.h"
#include "player/NotificationType.h"

class ContentsNotification : public SingletonObject<ContentsNotification> {
 public:
  bool IsContentsAvailable(NotificationType type) const { return dots_.at(static_cast<std::size_t>(type)); }
  void UpdateNotification(NotificationType type);
  void UpdateAll();
  // The player has looked.
  void RemoveNotification(NotificationType type) { dots_.at(static_cast<std::size_t>(type)) = false; }

 private:
  std::array<bool, static_cast<std::size_t>(NotificationType::NotificationType_End)> dots_{};
};
