// The skills that somebody else fights with.
#pragma once

#include "app/PopupManager.h"
#include "ui/skills/DeckView.h"
#include "widgets/UICharacterWidget.h"

class SkillDeckInfoPopup : public StackPopup {
 public:
  // It shows what the store holds now, and doesn't keep it.
  void SetStorage(const PropertyStorage& storage);

 private:
  PARTS((Label, userName), (DeckView, deck), (UICharacterWidget, figure))
};
