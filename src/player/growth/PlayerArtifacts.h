// Artifacts, pills (Liandan in code), emblems and orbs (Ring in code). The player draws them at random and
// uses up copies to raise their levels. At the highest level, the player can sell copies that are left.
#pragma once

#include <vector>

#include "player/Price.h"
#include "records/RewardData.h"

class PlayerArtifacts {
 public:
  Price GetArtifactDrawPrice(int32 shopId) const;  // with the VIP discount
  std::vector<int32> DrawArtifact(int32 shopId);   // returns what was drawn
  void LevelUpArtifact(AbilityType type, int32 repeatCount);
  bool ExtractArtifact(AbilityType type);
  bool IsAllArtifactMaxLevel() const;

  Price GetLiandanDrawPrice(int32 shopId) const;
  std::vector<int32> DrawLiandan(int32 shopId);
  void LevelUpLiandan(AbilityType type, int32 repeatCount);
  bool ExtractionLiandan(AbilityType type);
  bool IsAllLiandanMaxLevel() const;

  // DrawEmblem() returns the last emblem that was drawn. If none was drawn, the reward's ItemType is NONE.
  // LevelUpEmblem() uses up a copy of the emblem. By chance, the emblem then gains a level or loses one.
  RewardData DrawEmblem(EmblemClassType classType, EmblemType type, int32 shopId, int32 count);
  bool LevelUpEmblem(EmblemClassType classType, EmblemType type, int32 dataId);
  bool ExtractionEmblem(EmblemClassType classType, EmblemType type, int32 dataId);
  bool IsAllEmblemMaxLevel(EmblemClassType classType, EmblemType type) const;

  // Orbs belong to collections. LevelUpRing() raises a collection's level and uses up copies of all its orbs.
  RewardData DrawRing(int32 shopId, int32 count);
  bool LevelUpRing(int32 dataId);
  void ExtractRingCost();
  bool IsAllRingCollectionMaxLevel() const;
};
