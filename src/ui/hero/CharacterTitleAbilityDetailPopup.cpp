#include "ui/hero/CharacterTitleAbilityDetailPopup.h"

#include "app/Items.h"
#include "engine/Templates.h"
#include "player/quests/QuestState.h"
#include "player/quests/TitleShare.h"
#include "ui/hero/TitleTexts.h"

void CharacterTitleAbilityDetailPopup::Show(AbilityFormulaType formula, AbilityType ability) {
  auto* popup =
      PopupManager::Instance->ShowPopup<CharacterTitleAbilityDetailPopup>("CharacterTitleAbilityDetailPopup");
  popup->formula_ = formula;
  popup->ability_ = ability;
  popup->scroll->setPosition(1);
  popup->dirty();
}

void CharacterTitleAbilityDetailPopup::redraw() {
  title->setText(GetAbilityText(ability_, formula_) + " - " + GetText("TEXT_CHARACTER_TITLE_LIST"));
  itemList.fill(titleShare(formula_, ability_).titles, [this](Item& row, const CharacterTitleData* title) {
    const bool earned = !isRunning(title->AchievementId);
    row.text->setText(formatText("[{0}] {1}", titleTypeText(title->TitleType), titleGoalText(*title)));
    row.text->color = Color::rgb(earned ? 0xffffff : 0xaeb8e8);
    row.value->setText("+" + titleValueText(formula_, ability_, bonusOf(*title).Value));
    row.value->color = Color::rgb(earned ? 0xffc400 : 0x8c8b8b);
  });
}

COMPONENT(CharacterTitleAbilityDetailPopup)
