// A row in a table of rewards: the condition, and one or two rewards.
#pragma once

#include <string_view>

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/RewardData.h"

class RewardTier : public View {
 public:
  void show(std::string_view condition, const RewardData& reward);  // the reward is in the second column
  // Shows two rewards, each in its own column. The second one may be empty.
  void show(std::string_view condition, const RewardData& reward, const RewardData& second);

 private:
  PARTS((Label, condition, "Text_Damage"), (Image, icon, "Item_Icon"), (Label, amount, "Text_Reward"),
        (Image, icon2, "Item_Icon2"), (Label, amount2, "Text_Reward2"))
};
