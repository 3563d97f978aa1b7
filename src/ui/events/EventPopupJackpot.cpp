// A bet for diamonds. The player chooses by how much the prize is multiplied: the more, the lower the chance
// to win.
#include "engine/Templates.h"
#include "engine/widgets/Slider.h"
#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "widgets/PriceButton.h"

namespace {

class EventPopupJackpot : public View {
  PARTS((PriceButton, btnDraw), (Slider, jackpotSlider), (Label, jackpotRatio), (Label, jackpotProb),
        (Label, jackpotReward), (Label, leftQuota), (Label, quotaDesc))

  void created() override {
    jackpotSlider->changed = [this](float) { dirty(); };
    btnDraw->button->clicked = [this] { player().GetJackpotReward(ratio()); };
  }

  int32 ratio() const { return static_cast<int32>(jackpotSlider->value()); }

  void redraw() override {
    const ShopData* shop = tables().GetShopData(ShopType::SHOP_EVENT_JACKPOT, 1);
    if (!shop) return;
    const Quota bets{shop->ContentQuotaType, shop->ContentQuotaSubType};
    jackpotRatio->setText(GetText("TEXT_EVENT_JACKPOT_RATIO", ratio()));
    jackpotProb->setText(GetText("TEXT_EVENT_JACKPOT_PROB", tables().GetEventJackpotRatio(ratio())));
    jackpotReward->setText(ToMoneyString(std::trunc(shop->Reward.Value * ratio())));
    leftQuota->setText(bets.text("TEXT_ROULETTE_LEFT_QUOTA"));
    quotaDesc->setText(bets.refillText());
    btnDraw->setPrice(player().GetShopPrice(*shop));
  }
};

}  // namespace

COMPONENT(EventPopupJackpot)
