// Mastery points and what they are spent on. Three decks have points and nodes of their own; one is active.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

class PlayerMastery {
 public:
  int32 GetCurrentMasteryPoint() const;       // unspent
  int32 GetCurrentTotalMasteryPoint() const;  // with the spent ones, of the deck that has most
  void UpdateMasteryDeck(int32 deckIndex);
  bool LevelUpMastery(int32 groupId, int32 dataId, bool maxTry);  // one level, or as many as can be
  Price GetMasteryResetPrice() const;
  void ResetMastery();
};
