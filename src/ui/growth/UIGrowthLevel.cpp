#include "ui/growth/UIGrowthLevel.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "widgets/ItemSlot.h"

namespace {

constexpr int32 levelsOfBand = 10'000;

// A band has a stat of each kind.
constexpr struct {
  AbilityType ability;
  const char* icon;
} kinds[] = {{AbilityType::DAMAGE, "sword"},
             {AbilityType::HP, "heart"},
             {AbilityType::CRITICAL_DAMAGE, "target"},
             {AbilityType::SKILL_DAMAGE, "wand"}};
constexpr int kindCount = std::size(kinds);

constexpr struct {
  const char* prefix;
  const char* formats[kindCount];
} bands[] = {{nullptr, {"{0}", "{0}", "{0:N2}%", "{0:N1}%"}},
             {"TEXT_AMPLIFIER", {"{0:N2}%", "{0:N1}%", "{0:N2}%", "{0:N1}%"}},
             {"TEXT_AMPLIFICATION_2", {"{0:N2}%", "{0:N1}%", "{0:N2}%", "{0:N1}%"}},
             {"TEXT_AMPLIFICATION_3", {"{0:N2}%", "{0:N2}%", "{0:N2}%", "{0:N2}%"}}};
constexpr int bandCount = std::size(bands), rowCount = bandCount * kindCount;

// The highest band stands first.
int bandOf(int row) { return bandCount - 1 - row / kindCount; }
int kindOf(int row) { return row % kindCount; }
StatType statOf(int row) {
  return static_cast<StatType>(static_cast<int>(StatType::STR) + bandOf(row) * kindCount + kindOf(row));
}

int64 statPoints() { return store().GetHeroStatus(CreatureType::KNIGHT)->StatPoint; }

}  // namespace

void UIGrowthLevel::created() {
  redrawOn(Player::OnStatChanged);
  btnReset->clicked = [] { PopupManager::Instance->ShowPopup<ResetStatPoint>("ResetStatPoint"); };
  steps_.setUp(*scaleFactorList, Reserved::StatPointStep, [this] { dirty(); });
  for (int i = 0; i < rowCount; ++i) {
    ItemWiget& row = itemList[static_cast<std::size_t>(i)];
    StatType stat = statOf(i);
    row.titleText->setAlias("TEXT_STAT_" + nameOf(stat));
    row.icon->setSprite("UI_Common", kinds[kindOf(i)].icon);
    row.upgradeBtn->SetAction([this, stat](int held) { player().UpgradeStat(stat, steps_.countFor(held)); });
    row.upgradeBtn->SetEffect(
        [&row] { CreateEffectFromObjectPool(row.icon->node(), "UIEffect/MagicEnchantRed", 1.5, 0.7f); });
  }
}

void UIGrowthLevel::redraw() {
  for (int i = 0; i < rowCount; ++i) draw(itemList[static_cast<std::size_t>(i)], i);
  textStatPoint->setText(formatText("STAT POINT : {0}", statPoints()));
}

void UIGrowthLevel::draw(ItemWiget& row, int place) {
  int band = bandOf(place), kind = kindOf(place), heroBand = player().GetMainHero()->Level / levelsOfBand;
  row.node().setActive(heroBand >= band);
  if (heroBand < band) return;
  row.mask->setActive(heroBand > band);

  StatType stat = statOf(place);
  int32 level = player().GetStatLevel(stat), highest = tables().GetLevelStatData(stat).MaxLevel;
  row.levelText->setText(formatText("LV{0}", level));
  auto valueAt = [&](int32 at) {
    return formatText(bands[band].formats[kind], tables().GetLevelStatValue(stat, at));
  };
  std::string text = GetAbilityText(kinds[kind].ability, AbilityFormulaType::NONE) + " " + valueAt(level);
  if (const char* prefix = bands[band].prefix) text = "(" + GetText(prefix) + ") " + text;
  if (level < highest) text += " -> " + valueAt(std::min(level + steps_.step(), highest));
  row.abilityText->setText(text);
  row.upgradeBtn->setInteractable(level < highest && statPoints() > 0);
}

void ResetStatPoint::created() {
  price->setText(ToMoneyString(tables().ruleInt("RESET_STATUS_POINT_COST")));
  btnConfrim->clicked = [this] {
    if (account().Diamond < tables().ruleInt("RESET_STATUS_POINT_COST"))
      return toast("TEXT_NOTIFICATION_NOT_ENOUGH_DIAMOND");
    player().ResetSP();
    Hide();
  };
}

COMPONENT(UIGrowthLevel)
COMPONENT(ResetStatPoint)
