// Mastery points and masteries. The player has three decks, each with its own points. Only the masteries in
// the active deck give bonuses.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

class PlayerMastery {
 public:
  int32 GetCurrentMasteryPoint() const;       // points that haven't been spent
  int32 GetCurrentTotalMasteryPoint() const;  // all points, spent or not, of the deck that has the most
  void UpdateMasteryDeck(int32 deckIndex);
  bool LevelUpMastery(int32 groupId, int32 dataId, bool maxTry);  // buys one level, or as many as possible
  Price GetMasteryResetPrice() const;
  void ResetMastery();
};
