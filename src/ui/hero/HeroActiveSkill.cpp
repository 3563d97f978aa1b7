// Shows the active skill that belongs to a hero. Soul stones raise its level, up to a limit that rises with
// transcendence.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/equipment/SkillGrowth.h"
#include "ui/hero/HeroDetailPopup.h"
#include "ui/shared/LevelRow.h"
#include "ui/skills/SkillDetailPopup.h"
#include "widgets/MaterialCounter.h"
#include "widgets/StandOut.h"

namespace {

class HeroActiveSkill : public HeroDetailPanel {
  PARTS((ItemFrame, skillIcon), (StarRow, stars), (Label, gradeText), (Label, titleText), (Label, descText),
        (Label, cooltimeText), (Label, enhancementLevelText), (MaterialCounter, material),
        (LevelButton, enhancementBtn), (LockCover, mask))

  void redraw() override {
    const CreatureData& hero = window().creature();
    const SkillData* skill = tables().GetSkillData(SkillType::ACTIVE, hero.Type, hero.ActiveSkillId);
    if (!skill) return;
    const LevelStep step = heroSkillStep(hero);
    const int32 transcendence = heroSkillTranscendence(hero);

    skillIcon->show({.icon = slotOf(*skill).icon, .grade = skill->Grade});
    skillIcon->grade->setText("");
    stars->show(transcendence);
    gradeText->setText(GetItemClassText(skill->Grade));
    standOut(*gradeText, GetGradeColor(skill->Grade));
    titleText->setText(formatText("<color=#FFFF00>[{0}]</color> {1} Lv.{2}",
                                  GetText("TEXT_TRANSCENDENCE_LEVEL_INFO", transcendence),
                                  GetText(skill->NameAlias), step.level));
    descText->setText(skillDescription(*skill, step.level));
    cooltimeText->setText(GetText("TEXT_COOLTIME_INFO", skill->Cooltime));
    enhancementLevelText->setText(formatText("Lv.{0} (Max {1})", step.level, step.highest));
    material->have = [price = step.price] { return price.owned(); };
    material->show(step.price.currency, step.price.itemId, step.isAtMaximum() ? 0 : step.price.amount);
    enhancementBtn->show(step);
    enhancementBtn->onHold(
        [type = hero.Type, id = hero.Id, skillId = hero.ActiveSkillId](int count) {
          player().EnhanceSkill(SkillType::ACTIVE, type, id, skillId, count);
        },
        skillIcon->node(), "UIEffect/MagicEnchantBlue", 1.5f);

    if (step.refused)
      mask->lock(GetText("TEXT_HERO_SKILL_MISSING"));
    else if (step.isAtMaximum() && transcendence < highestTranscendence)
      mask->lock(GetText("TEXT_HERO_ACTIVE_SKILL_MAX_LEVEL_CONDITION", transcendence + 1));
    else
      mask->open();
  }
};

}  // namespace

COMPONENT(HeroActiveSkill)
