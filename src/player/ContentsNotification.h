// The red dots: something can be claimed, entered or afforded. A dot is put right when a rule says that its
// kind may have changed; screens read what was found then, each frame if they like.
#pragma once

#include <array>

#include "app/SingletonObject.h"
#include "player/NotificationType.h"

class ContentsNotification : public SingletonObject<ContentsNotification> {
 public:
  bool IsContentsAvailable(NotificationType type) const { return dots_.at(static_cast<std::size_t>(type)); }
  void UpdateNotification(NotificationType type);
  // The player has looked.
  void RemoveNotification(NotificationType type) { dots_.at(static_cast<std::size_t>(type)) = false; }

 private:
  std::array<bool, static_cast<std::size_t>(NotificationType::NotificationType_End)> dots_{};
};
