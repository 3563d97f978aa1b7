// A skill that a unit can cast, with its cool-down.
#pragma once

#include <vector>

#include "base/Types.h"

struct SkillData;

struct SkillInfo {
  const SkillData* skillData = nullptr;
  int16 level = 0;
  float passedTime = 0;      // ready when this reaches the cool-down
  bool activated = false;    // its last cast is still active
  float activationTime = 0;  // seconds that the cast, or its follow-up skill, has been active
  // Ids of the last cast and of its follow-up skill, or 0. While one is active, the cool-down stands still.
  int64 skillInstanceId = 0, hitSkillInstanceId = 0;

  void restart() {
    passedTime = activationTime = 0;
    activated = false;
    skillInstanceId = hitSkillInstanceId = 0;
  }
};

// The table rows of a skill group. Group 0 is the normal attack. The player sees the cool-down of the first
// row.
struct SkillGroup {
  int32 id = 0;
  std::vector<SkillInfo> skills;
};
