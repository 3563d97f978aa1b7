#include "ui/rewards/ItemAcquisitionPopup.h"

#include "app/Amounts.h"
#include "app/DataGame.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/widgets/Arranger.h"

void ItemAcquisitionPopup::Show(const std::vector<RewardData>& rewardList) {
  itemList.fill(rewardList, [](Item& row, const RewardData& reward) {
    row.icon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
    constexpr double allDigits = 1e15;  // from here on a plain number would come with an exponent
    const std::string count =
        reward.Value < allDigits ? formatText("{0}", reward.Value) : amountText(reward.Value);
    row.text->setText(formatText(
        "{0} (x{1})", GetText("TEXT_GETTING_ITEM", GetItemName(reward.ItemType, reward.DataId)), count));
  });
  node().setActive(true);

  // The window is as high as its list, as far as the screen goes.
  constexpr float longestList = 900;
  Arranger::arrangeAll(itemList.node());
  float missing = std::min(itemList.node().size().y, longestList) - scroll->node().size().y;
  window->resize(window->size() + Vec2{0, missing});
  scroll->setPosition(1);
}

COMPONENT(ItemAcquisitionPopup)
