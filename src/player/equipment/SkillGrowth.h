// What the next step of one of the hero's skills takes, for the rules and for the screens that show it.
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

// All but the normal attack, in the order of their ids.
std::vector<const SkillData*> heroSkills(SkillType type);
// He has it, or may buy it.
bool isWithinReach(const SkillData& skill);

// Null for a skill that he hasn't got, and for one at its best.
const SkillTranscendenceData* nextTranscendence(SkillType type, int32 skillId);
// What he has for it: spare copies of an active skill, the material of a passive one.
int64 transcendenceMaterial(const SkillData& skill);
bool canTranscend(const SkillData& skill);
// All copies that an active skill can still use, less those that he has; below 0 when he has more.
int64 copiesMissing(int32 skillId);

// The skill that a creature's row names: its next level, which is refused until the player has the skill, and
// the transcendence that says how far it goes.
LevelStep heroSkillStep(const CreatureData& hero);
int32 heroSkillTranscendence(const CreatureData& hero);

Price skillResetPrice();

// Attacks are cast without a place in the deck.
bool needsDeckSlot(const SkillData& skill);

// Passive skills are bought, from a stage on.
const ShopData* passiveSkillOffer(int32 skillId);
int32 stageOfPassiveSkill(int32 skillId);
