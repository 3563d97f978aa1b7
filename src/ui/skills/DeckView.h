// The five slots of a skill deck, which may belong to another player.
//
//   <DeckView name="deck" at="0,-190"/>    900 by 210 units; names="no" hides the names
//   deck->show(*opponent, SkillType::ACTIVE);
#pragma once

#include <functional>

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/GameEnums.h"

class PropertyStorage;

// Returns the deck of this type that its owner has chosen.
int32 chosenDeck(const PropertyStorage& owner, SkillType type);
// Returns the skill's group, or 0 if the slot is empty or the deck doesn't exist.
int32 skillInSlot(const PropertyStorage& owner, SkillType type, int32 deck, int slot);
// Puts one of the player's decks into use. Shows a toast if the deck is empty.
void equipDeck(SkillType type, int32 deck);
// Returns a text with the league and the rank at which the player's slot is unlocked.
std::string slotCondition(int slot);

class DeckView : public View {
 public:
  static constexpr int slotCount = 5, deckCount = 5;

  void show(const PropertyStorage& owner, SkillType type) { show(owner, type, chosenDeck(owner, type)); }
  void show(const PropertyStorage& owner, SkillType type, int32 deck);
  // Shows what unlocks the slots that are still locked. Only call this for the player's own deck.
  void showLocks();
  // Called when the player taps a slot, if the template has kind="button". Slots with a skill then show an
  // icon for removing it.
  std::function<void(int slot)> tapped;

 private:
  ROW(ItemWiget, (Image, frame, ""), (Image, iconImg, "IconImg"), (Label, title, "Title"),
      (Node, removeIcon, "RemoveFrame"), (Node, lockImg, "Locked"), (Label, levelLimit, "Locked/LevelLimit"))
  ROWS((ItemWiget, slots, ""))
};
