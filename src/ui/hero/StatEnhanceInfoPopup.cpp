#include "ui/hero/StatEnhanceInfoPopup.h"

#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/hero/StatRow.h"
#include "ui/main/Navigation.h"
#include "ui/shared/OpenCondition.h"

namespace {

using Source = AbilitySourceType;
using Quest = TutorialQuestType;

// Returns the quest of the guide whose way leads to the system. Accessories are summoned in the shop.
Quest shortcutTo(Source source, const Way& way) {
  if (source == Source::EQUIPMENT_ACCESSORY) return Quest::ACCESSORY_RING;
  return way.quests.empty() ? Quest::NONE : way.quests.front();
}

std::string nameText(Source source) {
  const bool hasOwnText = source == Source::EQUIPMENT_COLLECTION || source == Source::SKILL_COLLECTION ||
                          source == Source::CHARACTER_TITLE;
  return GetText((hasOwnText ? "TEXT_" : "TEXT_SUB_MENU_") + nameOf(source));
}

}  // namespace

void StatEnhanceInfoPopup::Show(AbilityType ability) {
  auto* popup = PopupManager::Instance->ShowPopup<StatEnhanceInfoPopup>("StatEnhanceInfoPopup");
  popup->ability_ = ability;
  popup->dirty();
}

void StatEnhanceInfoPopup::redraw() {
  titleText->setText(GetAbilityText(ability_, AbilityFormulaType::NONE));
  showAbilityIcon(*abilityIcon, ability_);
  itemList.fill(tables().GetStatEnhanceContentList(ability_),
                [](Item& row, const StatEnhanceContent& content) { show(row, content.Source); });
}

void StatEnhanceInfoPopup::show(Item& row, Source source) {
  const Way& way = wayTo(nameOf(source));
  const Quest shortcut = shortcutTo(source, way);
  const int32 opensAt =
      way.to.limit.empty() ? 0 : tables().ruleInt(formatText("CONTENTS_LIMIT_FOR_{0}", way.to.limit));
  const bool locked = !isStageReached(opensAt), isTitle = source == Source::CHARACTER_TITLE;
  row.icon->setSprite(way.to.icon);
  row.name->setText(nameText(source));
  row.icon->node().opacity = row.name->node().opacity = locked ? 0.55f : 1;
  row.mask->setActive(locked);
  if (locked) row.condition->setText(openConditionText(opensAt));
  row.shortCut->node().setActive(!locked && (isTitle || shortcut != Quest::NONE));
  row.shortCut->clicked = [isTitle, shortcut] {
    if (isTitle) return openPopup("CharacterTitlePopup");
    PopupManager::Instance->HideAllPopups();
    player().TriggerTutorialQuestEvent(shortcut);
  };
}

COMPONENT(StatEnhanceInfoPopup)
