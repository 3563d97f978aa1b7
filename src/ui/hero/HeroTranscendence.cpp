// What the next step of a hero takes in copies of him: up to the seventh he transcends, then he is merged.
// No rule gives copies or takes these steps, so the template hides the frame.
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/hero/HeroDetailPopup.h"

namespace {

class HeroTranscendence : public HeroDetailPanel {
  PARTS((Button, btnEquip), (Button, transcendenceBtn), (Button, synthesisBtn), (Node, autoSynthesis),
        (Node, material), (Image, materialHeroIcon), (Label, materialRequiredHeroCount))

  void redraw() override {
    constexpr int32 lastTranscendence = 7;
    const CreatureData& creature = window().creature();
    const HeroProperty hero = window().hero();
    const bool merges = hero.TranscendenceLevel >= lastTranscendence;
    const HeroTranscendenceData* next =
        tables().GetHeroTranscendenceData(creature.Id, hero.TranscendenceLevel + 1);
    const bool hasStep = merges ? creature.Grade < ItemGrade::GRADE_24 : next != nullptr;
    const int32 needed = merges ? tables().ruleInt("EQUIPMENT_SYNTHESIS_AVAILABLE_COUNT")
                         : next ? next->RequiredHeroCount
                                : 0;

    btnEquip->setInteractable(hero.Level > 0 && !hero.EquipState);
    transcendenceBtn->node().setActive(!merges);
    synthesisBtn->node().setActive(merges);
    autoSynthesis->setActive(merges);
    (merges ? synthesisBtn : transcendenceBtn)->setInteractable(hasStep && hero.Count >= needed);
    material->setActive(hasStep);
    materialHeroIcon->setSprite("UI_HeroStanding", creature.IconImg);
    materialRequiredHeroCount->setText(formatText("{0}/{1}", hero.Count, needed));
  }
};

}  // namespace

COMPONENT(HeroTranscendence)
