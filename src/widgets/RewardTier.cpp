#include "widgets/RewardTier.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"

void RewardTier::show(std::string_view text, const RewardData& reward) { show(text, {}, reward); }

void RewardTier::show(std::string_view text, const RewardData& reward, const RewardData& second) {
  condition->setText(text);
  auto fill = [](Image& icon, Label& amount, const RewardData& what) {
    bool any = what.ItemType != ItemType::NONE;
    icon.setSprite(any ? GetItemIconSprite(what.ItemType, what.DataId) : nullptr);
    amount.setText(any ? amountText(what.Value) : "");
  };
  fill(*icon, *amount, reward);
  fill(*icon2, *amount2, second);
}

COMPONENT(RewardTier)
