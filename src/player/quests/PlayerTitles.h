// Character titles: each is an achievement that counts how far the player has come with one of the game's
// systems.
#pragma once

#include "records/GameEnums.h"

class PlayerTitles {
 public:
  // The group that has the title; NONE: all groups. The value doesn't matter.
  void CheckCharacterTitleAchievement(AchievementDataId id, int32 value = 0);
  void ActivateTitleAchievement(int32 achievementId);
  void PopupCharacterTitleText(int32 achievementId, int32 subId);
};
