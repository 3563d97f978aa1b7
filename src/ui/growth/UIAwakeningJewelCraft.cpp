// The page on which the player crafts jewels. It shows the price and the possible bonuses for the chosen
// type.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/GrowthEffects.h"
#include "ui/shared/GrowthPanel.h"
#include "widgets/TabStrip.h"

namespace {

// The effects for a new jewel, indexed by JewelType.
constexpr const char* effects[] = {"UIEffect/MagicEnchantRed", "UIEffect/MagicEnchantGreen",
                                   "UIEffect/MagicEnchantBlue", "UIEffect/MagicEnchantYellow"};

class UIAwakeningJewelCraft : public GrowthPanel {
  ROW(ItemWiget, (Label, abilityName, "Name"), (Label, abilityValueRange, "Ability"))
  ROW(Material, (Image, icon, "Icon"), (Label, desc, "Text"))
  ROWS((ItemWiget, itemList), (Material, materials))
  PARTS((TabStrip, menuList), (Button, craftJewelBtn))

  JewelType type() const { return static_cast<JewelType>(menuList->current()); }

  void created() override {
    describe({.help = "jewel_craft"});
    menuList->chosen = [this](int) { dirty(); };
    craftJewelBtn->clicked = [this] {
      const auto tab = static_cast<std::size_t>(menuList->current());
      if (player().CraftJewel(type()))
        CreateEffectFromObjectPool(menuList->tabs[tab].node(), effects[tab], blastSeconds);
    };
  }

  void updateItemList() override {
    const auto prices = player().GetJewelPrices(type());
    setPaysWith(prices.back());
    materials.fill(prices, [](Material& row, const Price& price) {
      row.icon->setSprite(GetItemIconSprite(price.currency, price.itemId));
      row.desc->setText(formatText("{0} x {1:N0}", GetItemName(price.currency, price.itemId), price.amount));
      row.desc->color = price.canPay() ? Color() : Color::rgb(0xff7a80);
    });
    itemList.fill(tables().GetJewelAbilityDatas(type()), [](ItemWiget& row, const JewelAbilityData& ability) {
      const std::string name = GetAbilityText(ability.OptionType, AbilityFormulaType::NONE);
      row.abilityName->setText(
          ability.FormulaType < AbilityFormulaType::AMPLIFIER
              ? name
              : GetText("TEXT_JEWEL_ABILITY", name, GetAmplifierText(ability.FormulaType)));
      row.abilityValueRange->setText(
          formatText("{0:F1} ~ {1:F1}", ability.GradeMinValueList.front(), ability.GradeMaxValueList.back()));
    });
  }
};

}  // namespace

COMPONENT(UIAwakeningJewelCraft)
