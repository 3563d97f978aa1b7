// Artifacts, pills (liandan), emblems and collections of rings. All are drawn at random and enhanced with
// copies. When they can't be enhanced any more, copies are sold.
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

  // DrawEmblem() returns the last emblem that was drawn, or a reward of the kind NONE. LevelUpEmblem() tries
  // to raise an emblem's level. If the try fails, the emblem loses a level.
  RewardData DrawEmblem(EmblemClassType classType, EmblemType type, int32 shopId, int32 count);
  bool LevelUpEmblem(EmblemClassType classType, EmblemType type, int32 dataId);
  bool ExtractionEmblem(EmblemClassType classType, EmblemType type, int32 dataId);
  bool IsAllEmblemMaxLevel(EmblemClassType classType, EmblemType type) const;

  // The next level of a ring collection costs the same number of copies of each of its rings.
  RewardData DrawRing(int32 shopId, int32 count);
  bool LevelUpRing(int32 dataId);
  void ExtractRingCost();
  bool IsAllRingCollectionMaxLevel() const;
};
