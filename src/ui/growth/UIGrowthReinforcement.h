// Gold becomes abilities.
#pragma once

#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/GameEnums.h"
#include "ui/growth/StepStrip.h"
#include "widgets/LockCover.h"
#include "widgets/PriceButton.h"
#include "widgets/UIButton.h"

class UIGrowthReinforcement : public View {
 public:
  ROW(ItemWiget, (Label, titleText), (Label, levelText), (Label, abilityText),
      (PriceButton, price, "upgradeBtn"), (Node, maxText), (UIButton, upgradeBtn), (LockCover, mask),
      (Image, icon))
  Rows<ItemWiget>& ItemList() { return itemList; }

  void created() override;
  void frame() override;

 protected:
  void redraw() override;

 private:
  PARTS((Button, btnHelp), (TabStrip, scaleFactorList), (LockCover, locked))
  ROWS((ItemWiget, itemList))

  void draw(ItemWiget& row, AbilityType ability);
  StepStrip steps_;
  float updateInterval_ = 0;
};
