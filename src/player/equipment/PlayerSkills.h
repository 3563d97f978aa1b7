// Skills, their collections and decks. A skill has a level, and a transcendence level that says how far the
// other one can go.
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
  // Of a hero: soul stones raise it as far as he can use it.
  Price GetSkillPrice(SkillType type, CreatureType creature, int32 skillId) const;
  bool EnhanceSkill(SkillType type, CreatureType creature, int32 creatureId, int32 skillId, int32 count);
  bool TranscendSkill(SkillType type, int32 skillId);         // with copies
  bool TranscendPassiveSkill(SkillType type, int32 skillId);  // with its own material
  std::vector<SkillTranscendResult> TranscendSkillAll(SkillType type);

  void checkSkillCollectionAchievement(SkillCollectionType type);
  Price GetSkillCollectionPrice(SkillCollectionType type, int32 dataId) const;
  bool UpdateSkillCollectionLevel(SkillCollectionType type, int32 dataId);

  // Of the deck that is chosen.
  void ChangeSkillDeck(SkillType type, int32 index);
  void ChangeSkillSlot(SkillType type, int32 skillId, int32 slotIndex);
  void UpequipSkill(SkillType type, int32 skillId);
  void ToggleSkillSlotEnabled(SkillType type, int32 slotIndex);
  bool IsSkillSlotEnabled(SkillType type, int32 slotIndex) const;
  bool IsEquippedSkill(SkillType type, int32 skillId) const;

  double GetPassiveSkillValue(int32 skillGroupId) const;
  bool IsAllSkillMaxLevel() const;  // or the player has the copies for it
  int32 GetTotalSkillLevel() const;
  float GetSkillIntegrationLevelAbility() const;
};
