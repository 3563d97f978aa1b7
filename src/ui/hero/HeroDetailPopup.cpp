#include "ui/hero/HeroDetailPopup.h"

#include <cmath>

#include "app/Amounts.h"
#include "app/GameRules.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/growth/LevelProgress.h"
#include "ui/hero/ExpScrollPopup.h"
#include "widgets/StandOut.h"

void HeroDetailPopup::Show(int32 creatureId) {
  if (!tables().GetCreature(creatureId)) return;
  auto* popup = PopupManager::Instance->ShowPopup<HeroDetailPopup>("HeroDetailPopup");
  popup->creatureId_ = creatureId;
  popup->dirty();
  popup->node().eachBelow<HeroDetailPanel>([](HeroDetailPanel& panel) { panel.dirty(); });
}

const CreatureData& HeroDetailPopup::creature() const { return *tables().GetCreature(creatureId_); }

HeroProperty HeroDetailPopup::hero() const {
  const auto own = store().GetHero(creature().Type, creatureId_);
  return own ? *own : HeroProperty{};
}

void HeroDetailPopup::created() {
  btnExp->clicked = [this] {
    PopupManager::Instance->ShowPopup<ExpScrollPopup>("ExpScrollPopup")
        ->SetHeroInfo(creature().Type, creatureId_);
  };
}

void HeroDetailPopup::redraw() {
  const CreatureData& row = creature();
  heroIcon->show({.icon = slotOf(row).icon, .grade = row.Grade, .count = formatText("x{0}", hero().Count)});
  heroIcon->grade->setText("");
  nameText->setText(GetText(row.NameAlias));
  heroDescText->setText(GetText(row.DescAlias));
  gradeText->setText(GetText("TEXT_GRADE_INFO", GetItemClassText(row.Grade)));
  standOut(*gradeText, GetGradeColor(row.Grade));
  organizationText->setText(GetText("TEXT_ORGANIZATION_INFO", GetText(row.OrganizationAlias)));
  stars->show(hero().TranscendenceLevel);
  showLevel(hero());

  const bool hasSkill = row.ActiveSkillId >= 1;
  menuList->tabs[ACTIVE_SKILL].node().setActive(hasSkill);
  if (!hasSkill && menuList->current() == ACTIVE_SKILL) menuList->choose(PASSIVE_SKILL);
}

void HeroDetailPopup::showLevel(const HeroProperty& hero) {
  // The player's hero has a fixed highest level. For other creatures, it depends on their transcendence.
  const HeroTranscendenceData* limits =
      tables().GetHeroTranscendenceData(creatureId_, hero.TranscendenceLevel);
  const int32 highest = IsHero(creature().Type) ? Player::highestHeroLevel : limits ? limits->MaxLevel : 0;
  const LevelProgress progress = levelProgress(hero);
  levelText->setText(formatText("Lv.{0}/{1}", hero.Level, highest));
  expValueText->setText("Exp." + amountText(std::floor(progress.gained)));
  expPerText->setText(formatText("{0:F2}%", progress.part * 100));
  expSlider->setValue(static_cast<float>(progress.part));
}

COMPONENT(HeroDetailPopup)
