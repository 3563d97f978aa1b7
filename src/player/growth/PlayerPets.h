// Hero passives, pets and dimension swords.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

class PlayerPets {
 public:
  // `passiveId` is the number of a passive skill in the hero's list, starting at 1.
  Price GetHeroPassivePrice(int32 creatureId, int32 passiveId) const;
  bool LevelUpHeroPassiveSkill(int32 creatureId, int32 passiveId, int32 count);
  bool IsAllHeroPassiveMaxLevel(int32 creatureId) const;

  Price GetPetPrice(int32 petId) const;
  void BuyPet(int32 petId);
  Price GetPetLevelUpPrice(int32 petId) const;
  void LevelUpPet(int32 petId, int32 count);
  void ChangePet(int32 petId);  // 0: no pet

  Price GetDimensionSwordPrice(DimensionSwordType type, int32 dataId) const;
  void LevelUpDimensionSword(DimensionSwordType type, int32 dataId, int32 count);
};
