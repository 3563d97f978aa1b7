// The next step of each of the hero's skills, for the rules and the screens.
#pragma once

#include <vector>

#include "records/GameEnums.h"

struct CreatureData;
struct LevelStep;
struct Price;
struct ShopData;
struct SkillData;
struct SkillTranscendenceData;

constexpr int32 highestTranscendence = 20;

// Returns all skills except the normal attack, in the order of the table.
std::vector<const SkillData*> heroSkills(SkillType type);
// Whether the hero has the skill or can buy it.
bool isWithinReach(const SkillData& skill);

// Returns null if the hero doesn't have the skill or it is at its maximum.
const SkillTranscendenceData* nextTranscendence(SkillType type, int32 skillId);
// Returns what the player has for the next step: spare copies of an active skill, or the material of a
// passive one.
int64 transcendenceMaterial(const SkillData& skill);
bool canTranscend(const SkillData& skill);
// Returns how many copies an active skill still needs to reach its maximum, without those that the player
// owns. Below 0, there are too many.
int64 copiesMissing(int32 skillId);

// `hero` is a row of the table of creatures. Each of these rows names one active skill. heroSkillStep()
// returns the skill's next level, which is refused until the player has the skill. heroSkillTranscendence()
// returns the skill's transcendence level, which limits its level.
LevelStep heroSkillStep(const CreatureData& hero);
int32 heroSkillTranscendence(const CreatureData& hero);

Price skillResetPrice();

// Whether the hero only uses the skill if it is in the deck. Skills whose first effect is damage are always
// used.
bool needsDeckSlot(const SkillData& skill);

// passiveSkillOffer() returns the shop's row for a passive skill. The player can buy the skill after reaching
// the stage that stageOfPassiveSkill() returns.
const ShopData* passiveSkillOffer(int32 skillId);
int32 stageOfPassiveSkill(int32 skillId);
