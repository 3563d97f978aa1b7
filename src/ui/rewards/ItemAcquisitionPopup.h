// Shows the rewards that were just claimed from quests or mail.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "records/RewardData.h"

class ItemAcquisitionPopup : public StackPopup {
 public:
  void Show(const std::vector<RewardData>& rewardList);

 private:
  ROW(Item, (Image, icon, "IconFrame/Icon"), (Label, text, "Text"))
  ROWS((Item, itemList))
  PARTS((Node, window, "Window"), (ScrollView, scroll))
  void showAmounts(float part);

  std::vector<RewardData> rewards_;
};
