// The hero's talents, which cost soul stones. His level unlocks them and limits their levels.
#include "app/Items.h"
#include "engine/Attributes.h"
#include "engine/Templates.h"
#include "player/growth/Levels.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthEffects.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/LevelRow.h"

namespace {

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
  const std::string value = abilityText(
      {ability, AbilityFormulaType::SUM, step.value},
      {.line = "{1}", .sign = "", .number = number, .step = "{0} → <color=#7dffa0>{1}</color>"}, step.next);
  return formatText("{0} <color=#FFFFFF>{1}</color>",
                    GetText("TEXT_ABILITY_AND_WORD", GetAbilityText(ability, AbilityFormulaType::NONE),
                            GetText("TEXT_INCREASE")),
                    value);
}

class UIGrowthHeroPassive : public GrowthPanel {
 public:
  // Shows the talents of another hero. In a template, creatureId="2" does the same.
  void UpdateList(int32 creatureId) {
    if (std::exchange(creatureId_, creatureId) != creatureId) stopEffect();
    dirty();
  }

  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "creatureId") return GrowthPanel::set(attribute, value);
    UpdateList(static_cast<int32>(numberOf(value)));
    return true;
  }

 private:
  struct ItemWiget : LevelRow {
    PARTS((Image, bg))
  };
  ROWS((ItemWiget, itemList))
  PARTS((Label, caption))

  int32 creatureId_ = 1;
  int32 limit_ = 0, levelBeyond_ = 0;  // the highest talent level now, and the hero level that raises it
  std::vector<Lease> effectList_;

  void created() override {
    describe({.opensAt = "CONTENTS_LIMIT_FOR_HERO_PASSIVE", .paysWith = groceries("ITEM_SOUL_STONE", 0)});
  }
  void hidden() override { stopEffect(); }

  void stopEffect() {
    for (Lease& effect : std::exchange(effectList_, {})) effect.end();
  }

  void levelUp(Node& button, int32 place, int count) {
    constexpr float effectScale = 1.5f;
    if (!player().LevelUpHeroPassiveSkill(creatureId_, place, count)) return;
    std::erase_if(effectList_, [](const Lease& effect) { return !effect; });
    effectList_.push_back(
        CreateEffectFromObjectPool(button, "UIEffect/MagicEnchantBlue", enchantSeconds, effectScale));
  }

  void updateItemList() override {
    if (creatureId_ == 0) return;
    const int32 heroLevel = levelOf(store().GetHero(CreatureType::KNIGHT, creatureId_));
    limit_ = tables().GetCurrentMaxPassiveSkill(creatureId_, heroLevel);
    levelBeyond_ = tables().GetNextHeroLevelToExpandPassiveSkillMaxLevel(creatureId_, heroLevel);
    caption->setText(levelBeyond_ > 0 ? GetText("TEXT_HERO_PASSIVE_LIMIT", limit_, levelBeyond_) : "");
    itemList.fill(static_cast<int>(tables().GetHeroPassiveDatas(creatureId_).size()),
                  [this](ItemWiget& row, int index) { show(row, index); });
  }

  void show(ItemWiget& row, int index) {
    const int32 place = index + 1;
    const HeroPassiveData& passive = *tables().GetHeroPassiveData(creatureId_, place);
    const LevelStep step = passiveStep(creatureId_, place);
    row.bg->tint = colorOfRow(index);
    row.icon->setSprite("UI_Growth", "for_" + nameOf(passive.AbilityType));
    row.show(step,
             {.title = formatText("{0} +{1}", GetText(passive.NameAlias), step.level),
              .ability = bonusText(passive.AbilityType, step),
              .level = formatText("Lv.{0}", passive.OpenLevel)},
             LevelButton::WhenPoor::Tell);
    row.onHold([this, &row, place](int count) { levelUp(row.button().node(), place, count); });
    if (!step.isAtMaximum() && step.level >= limit_) {
      row.button().setPrice(formatText("Lv.{0}", levelBeyond_));
      row.button().button->setInteractable(false);
    }
    if (step.refused)
      row.mask->lock(GetText("TEXT_HERO_PASSIVE_OPEN_CONDITION", passive.OpenLevel));
    else
      row.mask->open();
  }
};

}  // namespace

COMPONENT(UIGrowthHeroPassive)
