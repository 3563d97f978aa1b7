// Pages of tattoos and of runes, which share this screen. A draw gives one slot of the page after the other a
// new bonus, except locked slots. After a very good bonus, the draw stops, so that the player can lock that
// slot.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/growth/OptionSlots.h"
#include "ui/growth/DrawnOptions.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "widgets/PriceButton.h"
#include "widgets/StandOut.h"
#include "widgets/TabStrip.h"
#include "widgets/UIButton.h"

namespace {

void showPicture(Image& icon, const TattooData& slot, ItemClass itemClass) {
  constexpr const char* colors[] = {"Grey", "Green", "Blue", "Red", "Purple", "Yellow"};
  const int place = std::min<int>(static_cast<int>(itemClass), std::size(colors) - 1);
  if (slot.Type == TattooType::NORMAL)
    icon.setSprite("UI_Tattoo", formatText("BlackRune{0}_{1}", colors[place], slot.AbilityType));
  else
    icon.setSprite("UI_Rune", formatText("{0}{1}", slot.IconImg, place + 1));
}

AbilityFormulaType formulaOf(const TattooData& slot) {
  const bool added = slot.Type == TattooType::NORMAL || slot.AbilityType == AbilityType::CRITICAL_PROB ||
                     slot.AbilityType == AbilityType::PENETRATION;
  return added ? AbilityFormulaType::SUM : AbilityFormulaType::AMPLIFIER;
}

class UIGrowthTattoo : public GrowthPanel {
  ROW(ItemWiget, (Node, iconFrame), (Node, empty), (Image, icon), (Label, name), (Label, value),
      (SlotLock, actionLock), (DrawnFlash, flash))
  ROWS((ItemWiget, itemList))
  PARTS((TabStrip, pageBtns), (PriceButton, summonBtn1), (UIButton, summonHold, "summonBtn1"))

  TattooType type() const { return twin(TattooType::NORMAL, TattooType::ADVANCED); }
  int32 page() const { return pageBtns->current(); }

  void created() override {
    describe({.opensAt = twin("CONTENTS_LIMIT_FOR_TATTOO", "CONTENTS_LIMIT_FOR_RAID_2"),
              .paysWith = tattooDrawPrice(type(), 0),
              .help = twin("tattoo", "tattoo_2")});
    listen(Player::OnHigherTattooAcquired, &UIGrowthTattoo::checkHigherTattooAcquisition);
    pageBtns->chosen = [this](int) { dirty(); };
    summonHold->SetAction(
        [this](int count) { player().DrawTattoo(type(), page(), tattooShopId(type()), count); });
  }

  void checkHigherTattooAcquisition(TattooType drawn, int32 id, ItemClass itemClass) {
    const TattooData* slot = tables().GetTattooData(drawn, id);
    if (drawn != type() || !slot) return;
    askToLock({.system = "TATTOO",
               .itemClass = itemClass,
               .ability = slot->AbilityType,
               .color = itemClass == ItemClass::CLASS_5 ? "#a34ff1" : "#eeeb09",
               .lock = [drawn, page = page(), id] { lockTattoo(drawn, page, id, true); }});
  }

  void updateItemList() override {
    itemList.fill(tables().GetTattooDatas(type()),
                  [this](ItemWiget& row, const TattooData& slot) { show(row, slot); });
    showOpenPages(*pageBtns, lastOpenPage(type()));
    showDrawPrice(*summonBtn1, ShopType::SHOP_TATTOO_DRAW, tattooShopId(type()),
                  tattooDrawPrice(type(), page()));
  }

  void show(ItemWiget& row, const TattooData& slot) {
    const auto tattoo = store().GetTattoo(type(), page(), slot.Id);
    row.actionLock->show(tattoo && tattoo->Locked,
                         [this, id = slot.Id](bool lock) { lockTattoo(type(), page(), id, lock); });
    row.iconFrame->setActive(tattoo != nullptr);
    row.empty->setActive(!tattoo);
    if (!tattoo) return row.flash->show({page()});

    const ItemClass itemClass = classOf(tattoo->Grade);
    const AbilityInfo bonus{slot.AbilityType, formulaOf(slot), static_cast<double>(tattoo->AbilityValue)};
    showPicture(*row.icon, slot, itemClass);
    row.name->setText(optionText(itemClass, GetAbilityText(bonus.Type, bonus.FormulaType)));
    standOut(*row.name, GetGradeColorByClass(itemClass));
    row.value->setText(abilityText(bonus, {.line = "{1}", .sign = "+"}));
    row.flash->show({page(), slot.Id, itemClass, bonus.Value});
  }
};

}  // namespace

COMPONENT(UIGrowthTattoo)
