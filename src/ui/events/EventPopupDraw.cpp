// The event's draw, with all possible rewards and their chances.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/shop/PlayerEventGames.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/ItemSlot.h"
#include "widgets/PriceButton.h"

namespace {

constexpr int32 shopId = 1;

class EventPopupDraw : public View {
  ROW(ItemWiget, (Image, icon, "ItemIcon"), (Label, prob, "Text_Prob"), (Label, value, "Text_Value"),
      (Node, drawn, "Drawn"))
  PARTS((PriceButton, btnDraw), (Node, onePlus))
  ROWS((ItemWiget, itemList))

  void created() override {
    btnDraw->button->clicked = [this] { draw(); };
  }

  void shown() override { drawn_ = none; }

  void redraw() override {
    itemList.fill(tables().GetRandomRewardDatas(eventBoard),
                  [this](ItemWiget& row, const RandomRewardData& reward) {
                    row.icon->setSprite(GetItemIconSprite(reward.RewardType, reward.Id));
                    row.prob->setText(formatText("{0:N2}%", reward.Prob / 100.0));
                    row.value->setText(ToMoneyString(reward.ValueMin));
                    row.drawn->setActive(row.node().sibling() == drawn_);
                  });
    if (const ShopData* shop = tables().GetShopData(ShopType::SHOP_EVENT_DRAW, shopId))
      btnDraw->setPrice(player().GetShopPrice(*shop));
    onePlus->setActive(isSwitchedOn("ENABLE_EVENT_DRAW_ONE_PLUS"));
  }

  void draw() {
    int32 place = 0;
    const std::optional<RewardData> reward = player().EventDraw(shopId, place);
    if (!reward) return;
    drawn_ = place;
    ItemWiget& won = itemList[static_cast<std::size_t>(place)];
    CreateEffectFromObjectPool(won.node(), "UIEffect/MagicEnchantYellow", 1.5);
    showRewardFlight(*reward, won.icon->node().canvasPosition());
  }

  static constexpr int32 none = -1;
  int32 drawn_ = none;  // the list row of the last prize
};

}  // namespace

COMPONENT(EventPopupDraw)
