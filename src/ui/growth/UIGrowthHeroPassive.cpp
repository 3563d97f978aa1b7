// The hero's talents, for soul stones. His level opens them, and says how far they go.
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/LevelRow.h"
#include "widgets/ItemSlot.h"

namespace {

constexpr int32 heroId = 1;

Color colorOfRow(int row) {
  constexpr int rowsOfBand = 8;
  constexpr uint32 bands[] = {0x3A3A57, 0x31A456, 0x2E0DCC, 0xFDB83A};
  constexpr int bandCount = std::size(bands), lastBand = 2 * bandCount - 1;
  return Color::rgb(bands[std::min(row / rowsOfBand, lastBand) % bandCount]);
}

std::string bonusText(AbilityType ability, const LevelStep& step) {
  const char* number = "N0";
  if (ability == AbilityType::SKILL_DAMAGE) number = "N1";
  if (ability == AbilityType::DEFENSE || ability == AbilityType::PENETRATION) number = "N2";
  const std::string line = "{0} " + GetText("TEXT_INCREASE") + " <color=#FFFFFF>{1}</color>";
  return abilityText({ability, AbilityFormulaType::SUM, step.value},
                     {.line = line, .sign = "", .number = number, .step = "{0} → <color=#7dffa0>{1}</color>"},
                     step.next);
}

class UIGrowthHeroPassive : public GrowthPanel {
  struct ItemWiget : LevelRow {
    PARTS((Image, bg))
  };
  ROWS((ItemWiget, itemList))
  PARTS((Label, caption))

  void created() override {
    describe({.opensAt = "CONTENTS_LIMIT_FOR_HERO_PASSIVE",
              .changes = {&Player::OnHeroSkillLevelUp, &Player::OnHeroLevelChanged},
              .paysWith = groceries("ITEM_SOUL_STONE", 0)});
  }

  void updateItemList() override {
    const int32 level = player().GetMainHero()->Level;
    const int32 further = tables().GetNextHeroLevelToExpandPassiveSkillMaxLevel(heroId, level);
    caption->setText(further > 0 ? GetText("TEXT_HERO_PASSIVE_LIMIT",
                                           tables().GetCurrentMaxPassiveSkill(heroId, level), further)
                                 : "");
    itemList.fill(static_cast<int>(tables().GetHeroPassiveDatas(heroId).size()), show);
  }

  static void show(ItemWiget& row, int index) {
    const int32 place = index + 1;
    const HeroPassiveData& passive = *tables().GetHeroPassiveData(heroId, place);
    const LevelStep step = passiveStep(heroId, place);
    row.bg->tint = colorOfRow(index);
    row.icon->setSprite("UI_Growth", "for_" + nameOf(passive.AbilityType));
    row.show(step,
             {.title = formatText("{0} +{1}", GetText(passive.NameAlias), step.level),
              .ability = bonusText(passive.AbilityType, step),
              .level = formatText("Lv.{0}", passive.OpenLevel)},
             LevelButton::WhenPoor::Tell);
    row.onHold([&row, place](int count) {
      if (player().LevelUpHeroPassiveSkill(heroId, place, count))
        CreateEffectFromObjectPool(row.button().node(), "UIEffect/MagicEnchantBlue", 1.5, 1.5f)
            .endWhenHidden();
    });
    if (step.refused)
      row.mask->lock(GetText("TEXT_HERO_PASSIVE_OPEN_CONDITION", passive.OpenLevel));
    else
      row.mask->open();
  }
};

}  // namespace

COMPONENT(UIGrowthHeroPassive)
