// A hero's talents, which cost soul stones. They raise his stats or the rewards.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/hero/HeroDetailPopup.h"
#include "ui/hero/StatRow.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/LevelRow.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/MaterialCounter.h"

namespace {

// Returns the talent's effect as text. It begins with "[Owned]" if the effect always counts, or with "[Worn]"
// if it only counts for the talent's hero.
std::string effectText(const HeroPassiveData& passive) {
  const std::string stat = GetAbilityText(passive.AbilityType, AbilityFormulaType::NONE);
  const bool reward = passive.AbilityType == AbilityType::GOLD || passive.AbilityType == AbilityType::EXP;
  const bool always = reward || passive.WholeClass;
  const std::string what =
      reward   ? stat
      : always ? GetText("TEXT_HERO_ABILITY_ALL_CLASS", GetHeroClassText(passive.CreatureType), stat)
               : GetText("TEXT_HERO_ABILITY", stat);
  return formatText("<color={0}>[{1}]</color> {2}", always ? "#F1D13A" : "#14DAFD",
                    GetText(always ? "TEXT_EQUIPMENT_ENHANCEMENT_HOLDING_EFFECT"
                                   : "TEXT_EQUIPMENT_ENHANCEMENT_EQUIP_EFFECT"),
                    GetText("TEXT_ABILITY_AND_WORD", what, GetText("TEXT_INCREASE")));
}

class HeroPassiveSkill : public HeroDetailPanel {
  struct ItemWiget : LevelRow {
    PARTS((Node, limitMask, "Mask"), (Label, limitText, "Mask/Text"))
  };
  ROWS((ItemWiget, itemList))
  PARTS((MaterialCounter, materialItemCount), (LockCover, locked))

  void redraw() override {
    const int32 heroId = window().creature().Id;
    const Price price = player().GetHeroPassivePrice(heroId, 1);
    materialItemCount->have = [price] { return price.owned(); };
    materialItemCount->show(price.currency, price.itemId);
    itemList.fill(static_cast<int>(tables().GetHeroPassiveDatas(heroId).size()),
                  [&](ItemWiget& row, int index) { show(row, heroId, index + 1); });
    showOpenCondition(*locked, "CONTENTS_LIMIT_FOR_HERO_PASSIVE");
  }

  void show(ItemWiget& row, int32 heroId, int32 place) {
    const HeroPassiveData& passive = *tables().GetHeroPassiveData(heroId, place);
    const LevelStep step = passiveStep(heroId, place);
    const int32 heroLevel = window().hero().Level;
    const int32 limit = tables().GetCurrentMaxPassiveSkill(heroId, heroLevel);
    const char* number = passive.AbilityType == AbilityType::ATTACK_SPEED ? "N2" : "N1";
    showAbilityIcon(*row.icon, passive.AbilityType);
    row.show(step, {.title = effectText(passive),
                    .ability = abilityText({passive.AbilityType, AbilityFormulaType::SUM, step.value},
                                           {.line = "{1}", .sign = "", .number = number}, step.next),
                    .level = formatText("Lv.{0}/{1}", step.level, limit)});
    row.onHold([=](int count) { player().LevelUpHeroPassiveSkill(heroId, place, count); },
               "UIEffect/MagicEnchantBlue", 1.5f);

    if (step.refused)
      row.mask->lock(GetText("TEXT_HERO_PASSIVE_OPEN_CONDITION", passive.OpenLevel));
    else
      row.mask->open();
    row.limitMask->setActive(!step.refused && step.level >= limit && !step.isAtMaximum());
    row.limitText->setText(GetText("TEXT_HERO_PASSIVE_SKILL_MAX_LEVEL_CONDITION",
                                   tables().GetNextHeroLevelToExpandPassiveSkillMaxLevel(heroId, heroLevel)));
  }
};

}  // namespace

COMPONENT(HeroPassiveSkill)
