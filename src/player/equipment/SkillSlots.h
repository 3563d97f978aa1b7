// The slots of a deck unlock one after the other, at the same stages for active and passive skills.
#pragma once

#include "player/PlayerAccess.h"

inline int32 stageOfSkillSlot(int slot) {
  return slot == 0 ? 0 : tables().ruleInt(formatText("SKILL_SLOT_{0}_OPEN_LEVEL_LIMIT", slot + 1));
}
inline bool isSkillSlotOpen(int slot) { return account().MaxStageNo >= stageOfSkillSlot(slot); }
