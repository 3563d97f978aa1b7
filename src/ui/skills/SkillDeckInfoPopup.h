// The active skills that another player or an opponent has equipped.
#pragma once

#include "app/PopupManager.h"
#include "ui/skills/DeckView.h"
#include "widgets/UICharacterWidget.h"

class SkillDeckInfoPopup : public StackPopup {
 public:
  // Shows the current content of `storage` and doesn't keep a reference to it.
  void SetStorage(const PropertyStorage& storage);

 private:
  PARTS((Label, userName), (DeckView, deck), (UICharacterWidget, figure))
};
