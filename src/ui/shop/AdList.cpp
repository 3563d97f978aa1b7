// Rewards for adverts, with a daily limit. UIShopGoods and EventPopupExchange contain this list.
#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "player/shop/Products.h"
#include "ui/shared/AdOrFree.h"
#include "ui/shared/NamedAttribute.h"
#include "ui/shared/RewardFlight.h"

using enum IapType;

namespace {

class AdList : public View {
  ROW(AdsItemWiget, (Image, itemIcon, "IconFrame/Icon"), (Label, desc, "Desc"),
      (Button, showBtn, "Button_Purchase"), (Label, watchText, "Button_Purchase/Text_Name"),
      (Label, remained, "Button_Purchase/Text_Value"))
  ROWS((AdsItemWiget, adsList, ""))

  bool set(std::string_view attribute, std::string_view value) override {
    return attribute == "sells" && readName(value, kind_);
  }

  void redraw() override {
    const TableRows<IapData> products = productsOf(kind_);
    adsList.fill(static_cast<int>(products.size()), [&](AdsItemWiget& row, int place) {
      const IapData& product = products[static_cast<std::size_t>(place)];
      const std::vector<RewardData> contents = contentsOf(product);
      const RewardData reward = contents.empty() ? RewardData{} : contents.front();
      const Quota views{kind_ == IAP_ADS ? ContentQuotaType::ADS_ITEM : ContentQuotaType::ADS_EVENT_ITEM,
                        place + 1};
      const std::string amount = ToMoneyString(reward.Value);
      row.itemIcon->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
      row.desc->setText(
          kind_ == IAP_ADS ? GetText(product.NameAlias, amount)
                           : GetText(product.NameAlias, GetItemName(reward.ItemType, reward.DataId), amount));
      row.watchText->setAlias(player().AdsRemoved() ? "TEXT_RECEIVE" : "TEXT_WATCHING_ADS");
      row.remained->setText(formatText("({0}/{1})", views.left(), views.full()));
      row.showBtn->setInteractable(views.left() > 0);
      row.showBtn->clicked = [this, &row, views, reward] { watch(row, views, reward); };
    });
  }

  void watch(AdsItemWiget& row, const Quota& views, const RewardData& reward) {
    if (!views.admitsOrToast()) return;
    adOrFree(*this, [this, &row, views, reward] {
      player().GetAdsReward(kind_, views.type, views.subType);
      showRewardFlight(reward, row.itemIcon->node().canvasPosition());
    });
  }

  IapType kind_ = IAP_ADS;
};

}  // namespace

COMPONENT(AdList)
