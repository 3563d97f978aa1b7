#include "ui/skills/SkillTranscendResultsPopup.h"

#include "app/Items.h"
#include "engine/Templates.h"
#include "player/Rules.h"

void SkillTranscendResultsPopup::Show(const std::vector<SkillTranscendResult>& results) {
  auto* popup = PopupManager::Instance->ShowPopup<SkillTranscendResultsPopup>("SkillTranscendResultsPopup");
  popup->lines.fill(results, [](Line& line, const SkillTranscendResult& result) {
    const SkillData& skill = *tables().GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, result.SkillId);
    line.icon->setSprite("UI_SkillIcon", skill.IconImg);
    line.text->setText(formatText("<b>[{0}] {1}</b>\n{2} → <color=#7dffa0>{3}</color>",
                                  GetItemGradeChar(skill.Grade), GetText(skill.NameAlias),
                                  GetText("TEXT_TRANSCENDENCE_LEVEL_INFO", result.PrevTranscendLevel),
                                  GetText("TEXT_TRANSCENDENCE_LEVEL_INFO", result.NewTranscendLevel)));
  });
  popup->list->setPosition(1);
}

COMPONENT(SkillTranscendResultsPopup)
