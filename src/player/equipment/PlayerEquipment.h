// Equipment, its collections, costumes and their frames. The player keeps spare copies of every piece: they
// are what enhances it and what better pieces are made of.
#pragma once

#include "player/Price.h"
#include "records/RewardData.h"

class PlayerEquipment {
 public:
  void UpdateEquipmentCount(EquipmentType type, CreatureType creature, int32 dataId, int32 count);
  // One try, for a copy. Screens make several and tell which is the last one.
  bool UpdateEquipmentntStep(EquipmentType type, CreatureType creature, int32 dataId, bool lastTry);
  bool ProcessAutoEquipmentEnhancement(EquipmentType type);
  void ProcessAutoEnhancement();
  // How many better pieces were made.
  int32 SyntheticEquipment(EquipmentType type, CreatureType creature, ItemGrade grade, bool oneHand);
  bool ProcessAutoEquipmentSynthesis(EquipmentType type);
  void ProcessAutoEquipmentSynthesis();
  // Of the best grade: all that its spare copies make.
  RewardData GetExtractionYield(EquipmentType type, CreatureType creature, ItemGrade grade) const;
  void ExtractEquipment(EquipmentType type, CreatureType creature, ItemGrade grade);
  void ChangeEquipment(EquipmentType type, CreatureType creature, ItemGrade grade, bool oneHand);
  void ProcessAutoEquipmentEquipped(EquipmentType type);  // the best one
  static int32 GetEquipmentIdForHeroType(ItemGrade grade, EquipmentType type, bool oneHand);
  bool IsAllEquipmentMaxEnhancement(EquipmentType type) const;

  void checkEquipmentCollectionAchievement(CollectionType type);
  Price GetEquipmentCollectionPrice(CollectionType type, int32 dataId) const;
  bool UpdateEquipmentCollectionLevel(CollectionType type, int32 dataId);

  void checkCostumeFrameAchievement(AchievementDataId id);  // NONE: all of them
  bool FrameUnlockNotification = false;                     // a new frame hasn't been looked at
  void ChangeCostume(CostumeType type, int32 costumeId);    // 0: takes it off
  void UpdateMounted(int32 costumeId, bool mounted);
  void UpdateAppearanceHair(int16 hair);
  void UpdateAppearanceHead(int16 head);
  void UpdateHelmetVisible(bool visible);
  void ChangeAssist(CreatureType type, int32 dataId);
};
