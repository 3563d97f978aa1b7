// Mastery points and masteries. The player has three decks, each with its own points. Only the masteries in
// the active deck count.
#pragma once

#include "player/Price.h"
#include "records/GameEnums.h"

class PlayerMastery {
 public:
  int32 GetCurrentMasteryPoint() const;       // points that haven't been spent
  int32 GetCurrentTotalMasteryPoint() const;  // including spent points, for the deck with the most points
  void UpdateMasteryDeck(int32 deckIndex);
  bool LevelUpMastery(int32 groupId, int32 dataId, bool maxTry);  // buys one level, or as many as possible
  Price GetMasteryResetPrice() const;
  void ResetMastery();
};
