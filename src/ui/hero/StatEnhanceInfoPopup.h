// A window that lists all ways to raise a stat. Most rows have a button that opens the right page, or say
// what unlocks that page.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "tables/GuideTables.h"

class StatEnhanceInfoPopup : public StackPopup {
 public:
  static void Show(AbilityType ability);

 protected:
  void redraw() override;

 private:
  ROW(Item, (Image, icon, "SourceIcon"), (Label, name, "ContentName"), (Node, mask, "Mask"),
      (Label, condition, "Mask/Text"), (Button, shortCut, "Button_ShortCut"))
  ROWS((Item, itemList))
  PARTS((Label, titleText, "Window/Title"), (Image, abilityIcon))

  static void show(Item& row, AbilitySourceType source);

  AbilityType ability_ = AbilityType::DAMAGE;
};
