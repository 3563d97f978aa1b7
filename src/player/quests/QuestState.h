// The progress of an achievement. An achievement without a record hasn't been reached.
#pragma once

#include "player/PlayerAccess.h"

inline REWARD_STATE stateOf(const AchievementProperty& quest) {
  return static_cast<REWARD_STATE>(quest.Finished);
}
inline REWARD_STATE stateOf(int32 achievement) {
  auto own = store().GetAchievement(achievement);
  return own ? stateOf(*own) : REWARD_STATE::NOT_YET;
}

inline bool isRunning(int32 achievement) { return stateOf(achievement) == REWARD_STATE::NOT_YET; }
inline bool isReached(int32 achievement) { return stateOf(achievement) == REWARD_STATE::COMPLETED; }
inline bool isRewarded(int32 achievement) { return stateOf(achievement) == REWARD_STATE::FINISHED; }
