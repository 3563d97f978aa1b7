// The skill bar: the five slots of the chosen deck, whose skills are cast with a tap, the buttons for
// choosing a deck, and the switches for automatic casting.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

struct SkillInfo;

class EquippedSkills : public View {
 public:
  void created() override;
  void frame() override;

 protected:
  void redraw() override;

 private:
  ROW(ItemWiget, (Button, actionBtn, ""), (Image, frame, ""), (Image, iconImg, "IconImg"),
      (Image, mask, "Mask"), (Label, remainedTime, "Mask/Cooltime"), (Node, lockImg, "Mask/Lock"),
      (Label, levelLimit, "Mask/LevelLimit"), (Node, activation, "Activation"),
      (Button, toggleBtn, "ToggleBtn"), (Node, on, "ToggleBtn/On"), (Node, off, "ToggleBtn/Off"))
  ROW(DeckButton, (Button, button, ""), (Label, text, "Text"))
  ROWS((ItemWiget, itemList), (DeckButton, deckList))
  PARTS((Button, autoSkillOn), (Button, autoSkillOff), (Button, skillShortCut), (Button, presetShortCut))

  void drawLock(ItemWiget& slot, int index);
  void drawSkill(ItemWiget& slot, int index);
  void drawClock(ItemWiget& slot, const SkillInfo& skill);
  void changeAutoMode(bool autoMode);
  void useSkill(int index);
  void toggleSlot(int index);
  void chooseDeck(int index);
};
