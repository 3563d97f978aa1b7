// The five slots of a skill deck, of the player or of anybody else.
//
//   <DeckView name="deck" at="0,-200"/>                 900 by 210; names="no" leaves the names out
//   deck->show(*opponent, SkillType::ACTIVE);
#pragma once

#include <functional>

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/GameEnums.h"

class PropertyStorage;

// The deck of that type that its owner has chosen.
int32 chosenDeck(const PropertyStorage& owner, SkillType type);
// The skill's group; 0 for an empty slot, and for a deck that its owner hasn't got.
int32 skillInSlot(const PropertyStorage& owner, SkillType type, int32 deck, int slot);
// Puts one of the player's decks into use. Shows a toast if the deck is empty.
void equipDeck(SkillType type, int32 deck);
// "[league]\nrank" that opens one of the player's own slots.
std::string slotCondition(int slot);

class DeckView : public View {
 public:
  static constexpr int slotCount = 5, deckCount = 5;

  void show(const PropertyStorage& owner, SkillType type) { show(owner, type, chosenDeck(owner, type)); }
  void show(const PropertyStorage& owner, SkillType type, int32 deck);
  // Of the player's own deck: slots that his stage hasn't opened say when it will.
  void showLocks();
  // Slots with kind="button" can be tapped, and those that hold a skill get the mark for taking it out.
  std::function<void(int slot)> tapped;

 private:
  ROW(ItemWiget, (Image, frame, ""), (Image, iconImg, "IconImg"), (Label, title, "Title"),
      (Node, removeIcon, "RemoveFrame"), (Node, lockImg, "Locked"), (Label, levelLimit, "Locked/LevelLimit"))
  ROWS((ItemWiget, slots, ""))
};
