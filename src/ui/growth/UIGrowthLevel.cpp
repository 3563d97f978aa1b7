// The player spends stat points here. Each of the four tiers has four stats. The highest open tier is at the
// top.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/growth/StepStrip.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/LevelRow.h"
#include "ui/shared/PricePopup.h"

namespace {

constexpr struct {
  AbilityType ability;
  const char* icon;
} kinds[statsPerTier] = {{AbilityType::DAMAGE, "sword"},
                         {AbilityType::HP, "heart"},
                         {AbilityType::CRITICAL_DAMAGE, "target"},
                         {AbilityType::SKILL_DAMAGE, "wand"}};

// How the bonuses of each tier are written. The first tier adds to the ability and has no prefix. The other
// tiers multiply the ability, and their prefix says so.
constexpr struct {
  const char* prefix;
  const char* numbers[statsPerTier];
} tiers[statTiers] = {{nullptr, {"", "", "N2", "N1"}},
                      {"TEXT_AMPLIFIER", {"N2", "N1", "N2", "N1"}},
                      {"TEXT_AMPLIFICATION_2", {"N2", "N1", "N2", "N1"}},
                      {"TEXT_AMPLIFICATION_3", {"N2", "N2", "N2", "N2"}}};

std::string bonusText(int tier, int kind, const LevelStep& step) {
  const char* prefix = tiers[tier].prefix;
  const auto formula = prefix ? AbilityFormulaType::MULTIPLY : AbilityFormulaType::SUM;
  const std::string text = abilityText({kinds[kind].ability, formula, step.value},
                                       {.sign = "", .number = tiers[tier].numbers[kind]}, step.next);
  return prefix ? formatText("({0}) {1}", GetText(prefix), text) : text;
}

class UIGrowthLevel : public GrowthPanel {
  struct ItemWiget : LevelRow {
    PARTS((Node, complete))
  };
  ROWS((ItemWiget, itemList))
  PARTS((Label, textStatPoint), (Button, btnReset), (StepStrip, scaleFactorList))

  void created() override {
    scaleFactorList->rememberAt(Reserved::StatPointStep);
    btnReset->clicked = [] {
      PricePopup::ask("ResetStatPoint",
                      {.price = player().GetStatResetPrice(), .confirmed = [] { player().ResetSP(); }});
    };
  }

  void updateItemList() override {
    textStatPoint->setText(formatText("STAT POINT : {0}", unspentStatPoints()));
    for (int place = 0; place < statTiers * statsPerTier; ++place)
      show(itemList[static_cast<std::size_t>(place)], statTiers - 1 - place / statsPerTier,
           place % statsPerTier);
  }

  void show(ItemWiget& row, int tier, int kind) {
    row.node().setActive(tier <= currentStatTier());
    row.complete->setActive(tier < currentStatTier());
    if (!row.node().active()) return;

    const auto stat = static_cast<StatType>(tier * statsPerTier + kind);
    const LevelStep step = statStep(stat, scaleFactorList->step());
    row.icon->setSprite("UI_Common", kinds[kind].icon);
    row.show(step, {.title = GetText("TEXT_STAT_" + nameOf(stat)),
                    .ability = bonusText(tier, kind, step),
                    .level = formatText("LV{0}", step.level)});
    row.onHold([this, stat](int held) { player().UpgradeStat(stat, scaleFactorList->countFor(held)); },
               "UIEffect/MagicEnchantRed", 0.7f);
  }
};

}  // namespace

COMPONENT(UIGrowthLevel)
