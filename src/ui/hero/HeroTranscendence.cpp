// Shows how many copies of a hero are needed for his next transcendence or, from step 7 on, for merging. No
// rule does either yet: the buttons only play their effects, and the template hides this frame.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/hero/HeroDetailPopup.h"
#include "widgets/ItemSlot.h"

namespace {

constexpr int32 lastTranscendence = 7;
constexpr float effectSeconds = 2.1f;
const Color plain = Color::rgb(0xffffff), marked = Color::rgb(0xfdb83a);

class HeroTranscendence : public HeroDetailPanel {
  PARTS((Button, btnEquip), (Button, transcendenceBtn), (Node, transcendenceNotification),
        (Button, synthesisBtn), (Node, synthesisNotification), (Node, autoSynthesis))
  PARTS((Node, material), (Image, materialHeroIcon), (Label, materialRequiredHeroCount))

  void created() override {
    transcendenceBtn->clicked = [this] { play("UIEffect/MagicPillarBlastBlue"); };
    synthesisBtn->clicked = [this] { play("UIEffect/MagicEnchantRed"); };
  }

  void play(const char* effect) {
    CreateEffectFromObjectPool(materialHeroIcon->node(), effect, effectSeconds).endWhenHidden();
  }

  void redraw() override {
    const HeroProperty hero = window().hero();
    const bool merges = hero.TranscendenceLevel >= lastTranscendence;
    btnEquip->setInteractable(hero.Level > 0 && !hero.EquipState);
    materialHeroIcon->setSprite("UI_HeroStanding", window().creature().IconImg);
    transcendenceBtn->node().setActive(!merges);
    synthesisBtn->node().setActive(merges);
    autoSynthesis->setActive(merges);
    if (merges)
      offerSynthesis(hero);
    else
      offerTranscendence(hero);
  }

  void offerTranscendence(const HeroProperty& hero) {
    material->setActive(true);
    const HeroTranscendenceData* next =
        tables().GetHeroTranscendenceData(window().creature().Id, hero.TranscendenceLevel + 1);
    if (!next) return;
    const bool possible = hero.Count >= next->RequiredHeroCount;
    transcendenceBtn->setInteractable(possible);
    transcendenceNotification->setActive(possible);
    showCopies(hero.Count, next->RequiredHeroCount, possible ? plain : marked);
  }

  void offerSynthesis(const HeroProperty& hero) {
    const int32 needed = tables().ruleInt("EQUIPMENT_SYNTHESIS_AVAILABLE_COUNT");
    const bool belowTop = window().creature().Grade < ItemGrade::GRADE_24;
    const bool possible = belowTop && hero.Count >= needed;
    material->setActive(belowTop);
    synthesisBtn->setInteractable(possible);
    synthesisNotification->setActive(possible);
    showCopies(hero.Count, needed, possible ? marked : plain);
  }

  void showCopies(int64 owned, int64 needed, Color color) {
    materialRequiredHeroCount->setText(formatText("{0}/{1}", owned, needed));
    materialRequiredHeroCount->color = color;
  }
};

}  // namespace

COMPONENT(HeroTranscendence)
