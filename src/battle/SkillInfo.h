// A skill that a unit can cast, with its clock.
#pragma once

#include <vector>

#include "base/Types.h"

struct SkillData;

struct SkillInfo {
  const SkillData* skillData = nullptr;
  int16 level = 0;
  float passedTime = 0;      // the clock: ready when it reaches the cool-down
  bool activated = false;    // its cast is alive
  float activationTime = 0;  // seconds that the cast, or its hit skill, has lived
  // What the clock waits for: the cast, and what it has left on a target. 0: none.
  int64 skillInstanceId = 0, hitSkillInstanceId = 0;

  void restart() {
    passedTime = activationTime = 0;
    activated = false;
    skillInstanceId = hitSkillInstanceId = 0;
  }
};

// The rows of one group; group 0 is the normal attack. The first one carries the cool-down that is shown.
struct SkillGroup {
  int32 id = 0;
  std::vector<SkillInfo> skills;
};
