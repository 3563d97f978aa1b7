// Titles. Each title is an achievement that measures the player's progress in one of the game's systems.
#pragma once

#include "records/GameEnums.h"

class PlayerTitles {
 public:
  // Updates the progress of all titles in the group that contains this title, or in all groups for NONE.
  // `value` isn't used.
  void CheckCharacterTitleAchievement(AchievementDataId id, int32 value = 0);
  void ActivateTitleAchievement(int32 achievementId);
  void PopupCharacterTitleText(int32 achievementId, int32 subId);
};
