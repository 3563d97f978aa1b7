#include "ui/skills/SkillTranscendResultsPopup.h"

#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"

namespace {
// The window is as high as its list, up to this number of rows.
constexpr std::size_t mostInView = 8;
constexpr float lineHeight = 136, frameHeight = 294;
}  // namespace

void SkillTranscendResultsPopup::Show(const std::vector<SkillTranscendResult>& results) {
  auto* popup = PopupManager::Instance->ShowPopup<SkillTranscendResultsPopup>("SkillTranscendResultsPopup");
  popup->lines.fill(results, [](Line& line, const SkillTranscendResult& result) {
    const SkillData& skill = *tables().GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, result.SkillId);
    line.icon->setSprite("UI_SkillIcon", skill.IconImg);
    line.text->setText(formatText("[{0}] {1}\n<color=#7dffa0>{2} → {3}</color>",
                                  GetItemGradeChar(skill.Grade), GetText(skill.NameAlias),
                                  GetText("TEXT_TRANSCENDENCE_LEVEL_INFO", result.PrevTranscendLevel),
                                  GetText("TEXT_TRANSCENDENCE_LEVEL_INFO", result.NewTranscendLevel)));
  });
  const auto linesInView = static_cast<float>(std::min(results.size(), mostInView));
  popup->window->resize({popup->window->size().x, frameHeight + linesInView * lineHeight});
  popup->list->setPosition(1);
}

COMPONENT(SkillTranscendResultsPopup)
