// Artifacts, liandans, emblems and ring collections. All are drawn; copies are what raises them, and once
// they can't be raised any more, copies are sold back.
#pragma once

#include <vector>

#include "player/Price.h"
#include "records/RewardData.h"

class PlayerArtifacts {
 public:
  Price GetArtifactDrawPrice(int32 shopId) const;  // VIP discount included
  std::vector<int32> DrawArtifact(int32 shopId);   // what was drawn
  void LevelUpArtifact(AbilityType type, int32 repeatCount);
  bool ExtractArtifact(AbilityType type);
  bool IsAllArtifactMaxLevel() const;

  Price GetLiandanDrawPrice(int32 shopId) const;
  std::vector<int32> DrawLiandan(int32 shopId);
  void LevelUpLiandan(AbilityType type, int32 repeatCount);
  bool ExtractionLiandan(AbilityType type);
  bool IsAllLiandanMaxLevel() const;

  // These give the last thing drawn, of the kind NONE when there was none. A failed try takes a level.
  RewardData DrawEmblem(EmblemClassType classType, EmblemType type, int32 shopId, int32 count);
  bool LevelUpEmblem(EmblemClassType classType, EmblemType type, int32 dataId);
  bool ExtractionEmblem(EmblemClassType classType, EmblemType type, int32 dataId);
  bool IsAllEmblemMaxLevel(EmblemClassType classType, EmblemType type) const;

  // A collection is raised by so many of each of its rings.
  RewardData DrawRing(int32 shopId, int32 count);
  bool LevelUpRing(int32 dataId);
  void ExtractRingCost();
  bool IsAllRingCollectionMaxLevel() const;
};
