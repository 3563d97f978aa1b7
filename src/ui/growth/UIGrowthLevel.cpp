#include "ui/growth/UIGrowthLevel.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "widgets/ItemSlot.h"

namespace {

constexpr int32 levelsOfBand = 10'000;
constexpr int statsOfBand = 4;

struct Band {
  int number;  // 1 to 4
  const char* prefix;
};
// The highest stands first.
constexpr Band bands[] = {
    {4, "TEXT_AMPLIFICATION_3"}, {3, "TEXT_AMPLIFICATION_2"}, {2, "TEXT_AMPLIFIER"}, {1, nullptr}};

constexpr AbilityType abilities[] = {AbilityType::DAMAGE, AbilityType::HP, AbilityType::CRITICAL_DAMAGE,
                                     AbilityType::SKILL_DAMAGE};
constexpr const char* icons[] = {"sword", "heart", "target", "wand"};
constexpr int rowCount = statsOfBand * std::size(bands);

StatType statOf(int row) {
  int band = bands[row / statsOfBand].number;
  return static_cast<StatType>(static_cast<int>(StatType::STR) + (band - 1) * statsOfBand +
                               row % statsOfBand);
}

// How a stat's value is written; the first band raises damage and hit points by plain numbers.
const char* formatOf(int band, int kind) {
  if (band == 1) return kind < 2 ? "{0:0.##}" : kind == 2 ? "{0:N2}%" : "{0:N1}%";
  return band == 4 || kind % 2 == 0 ? "{0:N2}%" : "{0:N1}%";
}

}  // namespace

void UIGrowthLevel::created() {
  redrawOn(Player::OnStatChanged);
  btnReset->clicked = [] { PopupManager::Instance->ShowPopup<ResetStatPoint>("ResetStatPoint"); };
  steps_.setUp(*scaleFactorList, Reserved::StatPointStep, [this] { dirty(); });
  for (int i = 0; i < rowCount; ++i) {
    ItemWiget& row = itemList[static_cast<std::size_t>(i)];
    StatType stat = statOf(i);
    row.titleText->setAlias("TEXT_STAT_" + nameOf(stat));
    row.icon->setSprite("UI_Common", icons[i % statsOfBand]);
    row.upgradeBtn->SetAction([this, stat](int held) { player().UpgradeStat(stat, steps_.countFor(held)); });
    row.upgradeBtn->SetEffect(
        [&row] { CreateEffectFromObjectPool(row.icon->node(), "UIEffect/MagicEnchantRed", 1.5, 0.7f); });
  }
}

void UIGrowthLevel::redraw() {
  int32 heroLevel = player().GetMainHero()->Level;
  for (int i = 0; i < rowCount; ++i) {
    ItemWiget& row = itemList[static_cast<std::size_t>(i)];
    int band = bands[i / statsOfBand].number;
    bool open = heroLevel >= (band - 1) * levelsOfBand;
    row.node().setActive(open);
    if (!open) continue;
    row.mask->setActive(heroLevel >= band * levelsOfBand);
    draw(row, statOf(i));
  }
  textStatPoint->setText(
      formatText("STAT POINT : {0}", store().GetHeroStatus(CreatureType::KNIGHT)->StatPoint));
}

void UIGrowthLevel::draw(ItemWiget& row, StatType stat) {
  int place = static_cast<int>(stat) - static_cast<int>(StatType::STR);
  int band = place / statsOfBand + 1, kind = place % statsOfBand;
  int32 level = player().GetStatLevel(stat), highest = tables().GetLevelStatData(stat).MaxLevel;
  row.levelText->setText(formatText("LV{0}", level));

  auto valueAt = [&](int32 at) {
    return formatText(formatOf(band, kind), tables().GetLevelStatValue(stat, at));
  };
  std::string text = GetAbilityText(abilities[kind], AbilityFormulaType::NONE) + " " + valueAt(level);
  if (const char* prefix = bands[4 - band].prefix) text = "(" + GetText(prefix) + ") " + text;
  if (level < highest)
    text += " → <color=#7dffa0>" + valueAt(std::min(level + steps_.step(), highest)) + "</color>";
  row.abilityText->setText(text);
  row.upgradeBtn->setInteractable(level < highest &&
                                  store().GetHeroStatus(CreatureType::KNIGHT)->StatPoint > 0);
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
