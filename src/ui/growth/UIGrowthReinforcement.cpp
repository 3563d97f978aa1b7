// The player raises the hero's basic abilities with gold here.
#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/growth/StepStrip.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/LevelRow.h"

namespace {

struct Look {
  const char* icon;
  const char* number;
  bool isChance = false;
};

Look lookOf(AbilityType ability) {
  if (ability == AbilityType::DAMAGE) return {"sword", "N1"};
  if (ability == AbilityType::HP) return {"heart", ""};
  if (ability == AbilityType::CRITICAL_PROB) return {"target", "N2"};
  return {"bolt", "N2", true};
}

std::string nameText(AbilityType ability) { return GetAbilityText(ability, AbilityFormulaType::NONE); }

std::string titleText(AbilityType ability, int32 highest) {
  const std::string name = nameText(ability);
  return formatText(
      "{0} <size=23><color=#E7E7E7>Max Lv.{1}</color></size>",
      lookOf(ability).isChance ? GetText("TEXT_ABILITY_AND_WORD", name, GetText("TEXT_PROB")) : name,
      highest);
}

class UIGrowthReinforcement : public GrowthPanel {
  ROWS((LevelRow, itemList))
  PARTS((StepStrip, scaleFactorList))

  void created() override {
    describe({.opensAt = "CONTENTS_LIMIT_FOR_REINFORCEMENT", .paysWith = gold(0), .help = "character"});
    scaleFactorList->rememberAt(Reserved::ReinforcementStep);
  }

  void updateItemList() override {
    itemList.fill(reinforcedAbilities(), [this](LevelRow& row, AbilityType ability) { show(row, ability); });
  }

  void show(LevelRow& row, AbilityType ability) {
    const LevelStep step = reinforcementStep(ability, scaleFactorList->step());
    const Look look = lookOf(ability);
    row.icon->setSprite("UI_Common", look.icon);
    row.button().written = ToDamageString;
    // A locked row leaves out the highest level, because its condition needs the space beside the name.
    row.show(step, {.title = step.refused ? nameText(ability) : titleText(ability, step.highest),
                    .ability = abilityText({ability, AbilityFormulaType::SUM, step.value},
                                           {.line = "{1}", .sign = "", .number = look.number},
                                           step.refused ? std::nullopt : step.next),
                    .level = formatText("LV{0}", step.level)});
    row.onHold(
        [this, ability](int held) { player().UpgradeAbility(ability, scaleFactorList->countFor(held)); },
        "UIEffect/MagicEnchantYellow");

    if (!step.refused) return row.mask->open();
    const LevelAbilityData& data = *tables().GetLevelAbilityData(CreatureType::KNIGHT, ability);
    row.mask->lock(GetText("TEXT_REINFORCEMENT_LEVEL_OPEN_CONDITION", nameText(data.PreConditionType),
                           data.PreConditionLevel));
  }
};

}  // namespace

COMPONENT(UIGrowthReinforcement)
