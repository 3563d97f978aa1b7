// The soldiers. They are hired and levelled up with gold, and sent out to fight beside the hero.
#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/territory/Buildings.h"
#include "ui/main/Navigation.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/LevelRow.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/Counter.h"
#include "widgets/ItemSlot.h"
#include "widgets/LockCover.h"
#include "widgets/StandOut.h"
#include "widgets/UICharacterWidget.h"

namespace {

// The order matters: draw writes the values by index into the children of abilityList. A further
// value here needs a further label in the template.
std::vector<std::string> combatValues(const BattleParameter& strength) {
  using enum AbilityType;
  auto percent = [](AbilityType ability, double value) {
    return abilityText({ability, AbilityFormulaType::NONE, value}, {.sign = ""});
  };
  // The factors bring the values to percent: a CriticalDamage of 1.5 is written as 150, a
  // CriticalProb of 2500 as 25. Damage is written as an amount instead, with its own "+".
  return {formatText("{0} +{1}", GetAbilityText(DAMAGE, AbilityFormulaType::NONE),
                     ToDamageString(strength.Damage)),
          percent(CRITICAL_DAMAGE, strength.CriticalDamage * 100),
          percent(CRITICAL_PROB, strength.CriticalProb * 0.01),
          percent(PENETRATION, strength.Penetration * 100)};
}

// To train the soldier, the player must have completed an equipment collection. Returns the name of the
// costume that belongs to that collection.
std::string costumeName(const TerritorySoldierData& soldier) {
  // Either lookup may find nothing. The name is then empty, and the condition text is still
  // written, without a costume.
  auto* collection =
      tables().GetEquipmentCollectionData(CollectionType::EQUIPMENT, soldier.EquipmentCollectionId);
  auto* costume = collection ? tables().GetCostumeData(CostumeType::COSTUME, collection->CostumeId) : nullptr;
  return costume ? GetText(costume->NameAlias) : "";
}

// The rows are filled from the same table in two ways. setUp runs when the popup is created and
// attaches what stays the same: figure, handlers and number formats. draw runs at each redraw and
// writes what depends on the player, so handlers don't belong there.
class TerritorySoldierPopup : public StackPopup {
  ROW(ItemWiget, (Node, uiCharacterFrame, "UICharacterFrame"), (UICharacterWidget, uiChar),
      (Node, dispatched), (Label, name, "TitleFrame/Title"), (Label, level, "Level"),
      (Node, abilityList, "Abilities"), (Button, equipBtn, "Button_Equip"),
      (Button, unequipBtn, "Button_UnEquip"), (PriceButton, purchaseBtn, "Button_Purchase"),
      (LevelButton, levelupBtn, "Button_LevelUp"), (Node, levelupLocked, "Button_Disabled"),
      (Label, levelupOpenCondition, "Button_Disabled/Condition"), (LockCover, locked, "Locked"))
  ROWS((ItemWiget, itemList))
  PARTS((Counter, textGold), (Button, btnMastery), (Label, soldierTotalLevel), (Label, currentDeployed))

  void created() override {
    textGold->value = [] { return account().Gold; };
    btnMastery->clicked = [] { openPopup("TerritorySoldierMasteryPopup"); };
    itemList.fill(tables().GetTerritorySoldierDatas(), setUp);
  }

  // The handlers run long after this call, so they capture the id by value and not the references
  // to row and soldier.
  static void setUp(ItemWiget& row, const TerritorySoldierData& soldier) {
    const int32 id = soldier.DataId;
    row.uiChar->ChangeSkinForCreature(soldier.CreatureId, UICharacterWidget::Facing::Left);
    row.purchaseBtn->button->clicked = [id] { player().HireSoldier(id); };
    row.equipBtn->clicked = [id] { player().ChangeSoldier(id, 1); };
    row.unequipBtn->clicked = [id] { player().ChangeSoldier(id, 0); };
    row.purchaseBtn->written = row.levelupBtn->written = ToDamageString;
    // The button passes the number of levels to buy, which train works off one by one. The
    // character frame is handed over as the place for the effect.
    row.levelupBtn->onHold([id](int levels) { train(id, levels); }, *row.uiCharacterFrame,
                           "UIEffect/MagicEnchantRed");
  }

  // Buys up to this number of levels, as long as the gold lasts.
  static void train(int32 id, int levels) {
    // This object lives until the function returns, so it spans all purchases of the loop. The
    // loop ends at the first level that is refused: if 10 are asked for and the fourth call
    // returns false, 3 have been bought.
    Change all;
    while (levels > 0 && player().LevelupSoldier(id)) --levels;
  }

  void redraw() override {
    // A soldier whose creature isn't in the tables is skipped, because name, grade and strength
    // can't be worked out without it.
    itemList.fill(tables().GetTerritorySoldierDatas(),
                  [](ItemWiget& row, const TerritorySoldierData& soldier) {
                    if (const CreatureData* creature = tables().GetCreature(soldier.CreatureId))
                      draw(row, soldier, *creature);
                  });
    soldierTotalLevel->setText(
        formatText("[{0}]", GetText("TEXT_SODLIER_TOTAL_LEVEL", player().GetTerritorySoldierLevelSum())));
    currentDeployed->setText(GetText("TEXT_SOLDIER_CURRENT_DEPLOYED",
                                     store().GetHeroEquippedCount(CreatureType::SOLDIER),
                                     Player::mostSoldiersDispatched));
  }

  static void draw(ItemWiget& row, const TerritorySoldierData& soldier, const CreatureData& creature) {
    // This is null for a soldier who isn't hired. Everything below that reads from it must check
    // it first.
    const auto hired = store().GetHero(CreatureType::SOLDIER, creature.Id);
    // Level 0 stands for "not hired". The strength is then worked out for level 0, so the player
    // sees values before buying, while the level label stays empty.
    const int32 level = hired ? hired->Level : 0;
    const bool out = hired && hired->EquipState;
    row.name->setText(GetText(creature.NameAlias));
    standOut(*row.name, GetGradeColor(creature.Grade));
    row.level->setText(hired ? formatText("Lv.{0}", level) : "");
    const std::vector<std::string> values = combatValues(strengthOf(soldier, creature, level));
    // The template needs at least as many children as there are values, each with a Label, in the
    // order of combatValues.
    for (std::size_t i = 0; i < values.size(); ++i)
      row.abilityList->children()[i]->get<Label>()->setText(values[i]);

    row.dispatched->setActive(out);
    row.unequipBtn->node().setActive(out);
    // The equip button also shows for a soldier who isn't hired, but can't be pressed then. Once
    // he is sent out, the unequip button takes its place.
    row.equipBtn->node().setActive(!out);
    row.equipBtn->setInteractable(hired != nullptr);

    // One price serves both buttons, since only one of them is shown at a time: hiring before the
    // soldier is hired, levelling up afterwards.
    const Price price = player().GetSoldierPrice(soldier);
    // This gives three cases. Not hired shows the purchase button, hired and trainable shows the
    // level-up button, and hired without the costume's collection shows the disabled button with
    // its condition.
    const bool trains = hired && mayBeTrained(soldier);
    row.purchaseBtn->node().setActive(!hired);
    row.purchaseBtn->setPrice(price);
    row.levelupBtn->node().setActive(trains);
    row.levelupBtn->show({.level = level, .highest = soldier.MaxLevel, .price = price},
                         LevelButton::WhenPoor::Tell);
    row.levelupLocked->setActive(hired && !trains);
    row.levelupOpenCondition->setText(GetText("TEXT_SOLDIER_LEVEL_UP_OPEN_CONDITION", costumeName(soldier)));
    // Once the soldier is hired, his OpenStageNo no longer counts, and 0 is passed in its place.
    showOpenCondition(*row.locked, hired ? 0 : soldier.OpenStageNo);
  }
};

COMPONENT(TerritorySoldierPopup)

}  // namespace
