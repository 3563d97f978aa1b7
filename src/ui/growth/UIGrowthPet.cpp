// The player buys pets, levels them up, and takes one along. Every owned pet gives all its bonuses, even if
// it doesn't come along.
#include "app/Items.h"
#include "app/Popup.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/LevelRow.h"
#include "ui/shared/OpenCondition.h"

namespace {

std::string bonusText(const AbilityInfo& bonus) {
  return abilityText(bonus, {.sign = bonus.FormulaType >= AbilityFormulaType::AMPLIFIER ? "" : "+ "});
}

void askToBuy(int32 petId) {
  const Price price = player().GetPetPrice(petId);
  if (price.currency == ItemType::NONE) return;
  Popup::Confirm(GetText("TEXT_PURCHASE_CONFIRM", GetText(tables().GetPetData(petId).NameAlias),
                         ToMoneyString(price.amount), GetItemName(price.currency, price.itemId)),
                 [petId] { player().BuyPet(petId); });
}

class UIGrowthPet : public GrowthPanel {
  ROW(ItemWiget, (Label, name), (Image, petImg), (Label, level), (Label, equipValue), (Label, holdingValue),
      (Label, holdingValue2), (PriceButton, purchaseBtn), (LevelButton, levelUpBtn), (Button, equipBtn),
      (Button, unequipBtn), (Node, along), (LockCover, mask))
  ROWS((ItemWiget, itemList))

  void created() override {
    describe(
        {.opensAt = "CONTENTS_LIMIT_FOR_PET", .paysWith = groceries("ITEM_WILD_ESSENCE", 0), .help = "pet"});
  }

  void updateItemList() override { itemList.fill(tables().GetPetDatas(), show); }

  static void show(ItemWiget& row, const PetData& pet) {
    const LevelStep step = petStep(pet);
    const PetBonuses bonuses = petBonuses(pet, step.level);
    const bool owned = store().GetPet(pet.Id) != nullptr;
    const bool along = store().GetEquippedPetId() == pet.Id;
    row.name->setAlias(pet.NameAlias);
    row.petImg->setSprite("UI_Pet", pet.IconImg);
    row.level->setText(owned ? formatText("Lv.{0}", step.level) : "");
    row.equipValue->setText(bonusText(bonuses.equipped));
    row.holdingValue->setText(bonusText(bonuses.owned));
    row.holdingValue2->setText(bonusText(bonuses.speed));
    row.along->setActive(along);
    showOpenCondition(*row.mask, pet.OpenStageNo);

    const int32 id = pet.Id;
    row.purchaseBtn->node().setActive(!owned);
    row.purchaseBtn->setPrice(player().GetPetPrice(id));
    row.purchaseBtn->button->clicked = [id] { askToBuy(id); };
    row.levelUpBtn->node().setActive(owned);
    row.levelUpBtn->show(step, LevelButton::WhenPoor::Tell);
    row.levelUpBtn->onHold([id](int count) { player().LevelUpPet(id, count); }, row.petImg->node(),
                           "UIEffect/MagicEnchantGreen");
    row.equipBtn->node().setActive(owned && !along);
    row.equipBtn->clicked = [id] { player().ChangePet(id); };
    row.unequipBtn->node().setActive(along);
    row.unequipBtn->clicked = [] { player().ChangePet(0); };
  }
};

}  // namespace

COMPONENT(UIGrowthPet)
