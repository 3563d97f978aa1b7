// Equipment, its collections, costumes and their frames. The player keeps spare copies of each piece. They
// are used to enhance it and to make better pieces.
#pragma once

#include "player/Price.h"
#include "records/RewardData.h"

class PlayerEquipment {
 public:
  // Adds copies of a piece, or takes them if `count` is negative. With `eventTrigger`, raises
  // OnEquipmentCountChanged, or OnEquipmentChanged if the piece is new.
  void UpdateEquipmentCount(EquipmentType type, CreatureType creature, int32 dataId, int32 count,
                            bool eventTrigger = true);
  // Tries to enhance a piece with one copy, and returns whether that succeeded. If you try several times in a
  // row, pass `lastTry` only with the last try, so that OnEquipmentChanged is raised once for all of them.
  bool UpdateEquipmentntStep(EquipmentType type, CreatureType creature, int32 dataId, bool lastTry);
  bool ProcessAutoEquipmentEnhancement(EquipmentType type);
  void ProcessAutoEnhancement();
  // Merges spare copies of a piece. Returns how many better pieces were made.
  int32 SyntheticEquipment(EquipmentType type, CreatureType creature, ItemGrade grade, bool oneHand);
  bool ProcessAutoEquipmentSynthesis(EquipmentType type);
  void ProcessAutoEquipmentSynthesis();
  // Returns what the spare copies of a piece of the best grade can be exchanged for.
  RewardData GetExtractionYield(EquipmentType type, CreatureType creature, ItemGrade grade) const;
  void ExtractEquipment(EquipmentType type, CreatureType creature, ItemGrade grade);
  void ChangeEquipment(EquipmentType type, CreatureType creature, ItemGrade grade, bool oneHand);
  void ProcessAutoEquipmentEquipped(EquipmentType type);  // puts on the best piece
  static int32 GetEquipmentIdForHeroType(ItemGrade grade, EquipmentType type, bool oneHand);
  bool IsAllEquipmentMaxEnhancement(EquipmentType type) const;

  void checkEquipmentCollectionAchievement(CollectionType type);
  Price GetEquipmentCollectionPrice(CollectionType type, int32 dataId) const;
  bool UpdateEquipmentCollectionLevel(CollectionType type, int32 dataId);

  void checkCostumeFrameAchievement(AchievementDataId id);  // NONE: checks all of them
  bool FrameUnlockNotification = false;                     // the player hasn't seen a new frame yet
  void ChangeCostume(CostumeType type, int32 costumeId);    // 0: takes the costume off
  void UpdateMounted(int32 costumeId, bool mounted);
  void UpdateAppearanceHair(int16 hair);
  void UpdateAppearanceHead(int16 head);
  void UpdateHelmetVisible(bool visible);
  void ChangeAssist(CreatureType type, int32 dataId);
};
