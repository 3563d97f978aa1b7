// Stat points become stats. Four stats come in four bands, one for each ten thousand levels of the hero.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "ui/growth/StepStrip.h"
#include "widgets/UIButton.h"

class UIGrowthLevel : public View {
 public:
  ROW(ItemWiget, (Label, titleText), (Label, levelText), (Label, abilityText), (UIButton, upgradeBtn),
      (Node, mask), (Image, icon))
  Rows<ItemWiget>& ItemList() { return itemList; }  // the highest band first

  void created() override;

 protected:
  void redraw() override;

 private:
  PARTS((Label, textStatPoint), (Button, btnReset), (TabStrip, scaleFactorList))
  ROWS((ItemWiget, itemList))

  void draw(ItemWiget& row, int place);
  StepStrip steps_;
};

class ResetStatPoint : public StackPopup {
 public:
  void created() override;

 private:
  PARTS((Button, btnConfrim), (Label, price, "Window/Content/btnConfrim/Text_Value"))
};
