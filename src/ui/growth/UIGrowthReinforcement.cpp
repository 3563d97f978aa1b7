#include "ui/growth/UIGrowthReinforcement.h"

#include "app/Amounts.h"
#include "app/HelpPopup.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/ItemSlot.h"

namespace {

constexpr int rowCount = 23;

AbilityType abilityOf(int row) {
  if (row == 0) return AbilityType::DAMAGE;
  if (row == 1) return AbilityType::HP;
  if (row == 2) return AbilityType::CRITICAL_PROB;
  return static_cast<AbilityType>(static_cast<int>(AbilityType::CRITICAL_DAMAGE_2) + row - 3);
}

std::string valueText(AbilityType ability, double value) {
  if (ability == AbilityType::DAMAGE) return formatText("{0:N1}", value);
  return formatText(ability == AbilityType::HP ? "{0}" : "{0:N2}%", value);
}

std::string nameText(AbilityType ability) { return GetText("TEXT_ABILITY_" + nameOf(ability)); }

}  // namespace

void UIGrowthReinforcement::created() {
  listen(Player::OnMoneyAcquired, [this](ItemType type, int32) {
    if (type == ItemType::GOLD) dirty();
  });
  redrawOn(Player::OnAbilityChanged);
  redrawOn(Player::OnSpecialReleased);
  btnHelp->clicked = [] {
    PopupManager::Instance->ShowPopup<HelpPopup>("HelpPopup", true, PopupManager::CanvasType::Top)
        ->SetData("character");
  };
  steps_.setUp(*scaleFactorList, Reserved::ReinforcementStep, [this] {
    dirty();
    ContentsNotification::Instance->UpdateNotification(NotificationType::HERO_ENHANCEMENT_AVAILABLE);
  });
  for (int i = 0; i < rowCount; ++i) {
    ItemWiget& row = itemList[static_cast<std::size_t>(i)];
    AbilityType ability = abilityOf(i);
    row.icon->setSprite("UI_Common", i == 0 ? "sword" : i == 1 ? "heart" : i == 2 ? "target" : "bolt");
    row.upgradeBtn->SetAction(
        [this, ability](int held) { player().UpgradeAbility(ability, steps_.countFor(held)); });
    row.upgradeBtn->SetEffect(
        [&row] { CreateEffectFromObjectPool(row.icon->node(), "UIEffect/MagicEnchantYellow", 1.5); });
  }
}

// Gold also changes without an event: hunting pays all the time.
void UIGrowthReinforcement::frame() {
  updateInterval_ += delta();
  if (updateInterval_ < 1) return;
  updateInterval_ = 0;
  dirty();
}

void UIGrowthReinforcement::redraw() {
  showOpenCondition(*locked, "CONTENTS_LIMIT_FOR_REINFORCEMENT");
  for (int i = 0; i < rowCount; ++i) draw(itemList[static_cast<std::size_t>(i)], abilityOf(i));
}

void UIGrowthReinforcement::draw(ItemWiget& row, AbilityType ability) {
  constexpr auto knight = CreatureType::KNIGHT;
  int32 level = player().GetAbilityLevel(ability),
        highest = tables().GetLevelAbilityMaxLevel(knight, ability);
  bool chance = ability >= AbilityType::CRITICAL_DAMAGE_2;
  row.titleText->setText(formatText("{0}{1} <size=23><color=#E7E7E7>Max Lv.{2}</color></size>",
                                    nameText(ability), chance ? " " + GetText("TEXT_PROB") : "", highest));
  row.levelText->setText(formatText("LV{0}", level));

  double now = tables().GetLevelAbilityValue(knight, ability, level);
  const LevelAbilityData* data = tables().GetLevelAbilityData(knight, ability);
  bool locked = data && data->PreConditionType != AbilityType::NONE &&
                player().GetAbilityLevel(data->PreConditionType) < data->PreConditionLevel;
  row.price->value->node().setActive(!locked);
  row.price->icon->node().setActive(!locked);
  row.maxText->setActive(locked);
  if (locked) {
    row.mask->lock(GetText("TEXT_REINFORCEMENT_LEVEL_OPEN_CONDITION", nameText(data->PreConditionType),
                           data->PreConditionLevel));
    row.abilityText->setText(formatText("{0}", now));
    return row.upgradeBtn->setInteractable(false);
  }

  row.mask->open();
  int32 count = std::max(0, std::min(steps_.step(), highest - level));
  double price = 0;
  for (int32 i = 0; i < count; ++i) price += tables().GetLevelAbilityCost(ability, level + i);
  double next = tables().GetLevelAbilityValue(knight, ability, level + count);
  row.abilityText->setText(valueText(ability, now) + " -> " + valueText(ability, next));
  row.price->value->setText(ToDamageString(price));
  row.price->dirty();
  row.upgradeBtn->setInteractable(count > 0 && price <= account().Gold);
}

COMPONENT(UIGrowthReinforcement)
