// The costume that is only sold in this event.
#include "app/Items.h"
#include "app/Popup.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/AbilityText.h"
#include "widgets/PriceButton.h"
#include "widgets/UICharacterWidget.h"

namespace {

class EventPopupCostume : public View {
  ROW(Ability, (Label, text, ""))
  PARTS((Label, name, "Name"), (Node, soldOut, "SoldOut"), (Figure, onFoot), (Figure, mounted),
        (PriceButton, btnPurchase), (Node, purchased))
  ROWS((Ability, abilityList))

  void redraw() override {
    const ShopData* shop =
        tables().GetShopData(ShopType::SHOP_COSTUME_EVENT, tables().ruleInt("EVENT_COSTUME_SHOP_ID"));
    const CostumeData* costume = shop ? tables().GetCostumeData(shop->Reward.DataId) : nullptr;
    if (!costume) return;

    name->setText(GetText(costume->NameAlias));
    const MountType mount = mountOf(costume, true);
    const bool rides = mount != MountType::NONE;
    onFoot->node().setActive(!rides);
    mounted->node().setActive(rides);
    mounted->skeleton().alwaysWear(formatText("mount/{0}", int(mount)));
    HeroSkins::of(costume).dress(rides ? *mounted : *onFoot);
    abilityList.fill(costume->AbilityList, [](Ability& line, const AbilityInfo& ability) {
      line.text->setText(abilityText(ability));
    });

    const bool owned = store().GetCostume(costume->Type, costume->Id) != nullptr;
    soldOut->setActive(owned);
    purchased->setActive(owned);
    btnPurchase->node().setActive(!owned);
    btnPurchase->setPrice(player().GetShopPrice(*shop));
    btnPurchase->button->clicked = [this, row = *shop] { purchase(row); };
  }

  void purchase(const ShopData& shop) {
    Popup::Confirm(GetText("TEXT_PURCHASE_CONFIRM", name->text(), ToMoneyString(shop.PriceValue),
                           GetItemName(shop.PriceType, shop.PriceDataId)),
                   [type = shop.ShopType, id = shop.DataId] { player().BuyShopItem(type, id); });
  }
};

}  // namespace

COMPONENT(EventPopupCostume)
