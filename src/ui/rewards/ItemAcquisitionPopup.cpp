#include "ui/rewards/ItemAcquisitionPopup.h"

#include <cmath>

#include "app/Amounts.h"
#include "app/DataGame.h"
#include "app/Items.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Arranger.h"

void ItemAcquisitionPopup::Show(const std::vector<RewardData>& rewardList) {
  rewards_ = rewardList;
  showAmounts(1);
  node().setActive(true);

  // The window is as high as its list, up to a limit.
  constexpr float longestList = 900;
  Arranger::arrangeAll(itemList.node());
  float missing = std::min(itemList.node().size().y, longestList) - scroll->node().size().y;
  window->resize(window->size() + Vec2{0, missing});
  scroll->setPosition(1);

  engine().tweens.killOf(*this);
  engine().tweens.play(change<float>(
      *this, [] { return 0.f; }, [this](float part) { showAmounts(part); }, 1, 0.7, Ease::QuadOut));
}

// Shows a part of each amount. `part` rises from 0 to 1, so the amounts count up.
void ItemAcquisitionPopup::showAmounts(float part) {
  itemList.fill(rewards_, [part](Item& row, const RewardData& reward) {
    row.icon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
    row.text->setText(formatText("{0} (x{1})",
                                 GetText("TEXT_GETTING_ITEM", GetItemName(reward.ItemType, reward.DataId)),
                                 amountText(std::trunc(reward.Value * part))));
  });
}

COMPONENT(ItemAcquisitionPopup)
