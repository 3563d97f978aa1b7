// A window that lists all titles which raise the same ability in the same way.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "tables/Table.h"

class CharacterTitleAbilityDetailPopup : public StackPopup {
 public:
  static void Show(AbilityFormulaType formula, AbilityType ability);

 protected:
  void redraw() override;

 private:
  ROW(Item, (Label, text, "Text"), (Label, value, "Value"))
  ROWS((Item, itemList))
  PARTS((Label, title, "Window/Title"), (ScrollView, scroll))

  AbilityFormulaType formula_ = AbilityFormulaType::AMPLIFIER;
  AbilityType ability_ = AbilityType::DAMAGE;
};
