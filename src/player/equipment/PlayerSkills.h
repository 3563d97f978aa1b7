// Skills, their collections and decks. A skill has a level and a transcendence level, which limits the level.
#pragma once

#include <vector>

#include "player/Price.h"
#include "records/GameEnums.h"

struct SkillTranscendResult {
  int32 SkillId, PrevTranscendLevel, NewTranscendLevel;
};

class PlayerSkills {
 public:
  void UpdateSkillCount(SkillType type, CreatureType creature, int32 dataId, int32 count);
  // Returns the price of the next level of a skill, in soul stones.
  Price GetSkillPrice(SkillType type, CreatureType creature, int32 skillId) const;
  bool EnhanceSkill(SkillType type, CreatureType creature, int32 creatureId, int32 skillId, int32 count);
  bool TranscendSkill(SkillType type, int32 skillId);         // pays with copies
  bool TranscendPassiveSkill(SkillType type, int32 skillId);  // pays with the skill's own material
  std::vector<SkillTranscendResult> TranscendSkillAll(SkillType type);

  void checkSkillCollectionAchievement(SkillCollectionType type);
  Price GetSkillCollectionPrice(SkillCollectionType type, int32 dataId) const;
  bool UpdateSkillCollectionLevel(SkillCollectionType type, int32 dataId);

  // ChangeSkillDeck() chooses a deck. The other functions work on the chosen deck.
  void ChangeSkillDeck(SkillType type, int32 index);
  void ChangeSkillSlot(SkillType type, int32 skillId, int32 slotIndex);
  void UpequipSkill(SkillType type, int32 skillId);
  void ToggleSkillSlotEnabled(SkillType type, int32 slotIndex);
  bool IsSkillSlotEnabled(SkillType type, int32 slotIndex) const;
  bool IsEquippedSkill(SkillType type, int32 skillId) const;

  double GetPassiveSkillValue(int32 skillGroupId) const;
  bool IsAllSkillMaxLevel() const;  // also true if the player owns enough copies for that
  int32 GetTotalSkillLevel() const;
  float GetSkillIntegrationLevelAbility() const;
};
