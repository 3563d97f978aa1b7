#include "ui/fight/PartyInfo.h"

#include "app/Amounts.h"
#include "battle/Soldier.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "player/Rules.h"
#include "ui/skills/SkillDeckInfoPopup.h"

using enum BattleContentsType;

std::string bossLine(const Battle& battle) {
  const CommonData& tables = battle.tables();
  const int32 stage = battle.StageNo;
  auto nameOfCreature = [&](int32 id) {
    const CreatureData* creature = tables.GetCreature(id);
    return creature ? GetText(creature->NameAlias) : "";
  };
  auto atStep = [](int32 step, const std::string& name) {
    return formatText("[{0}] {1}", GetText("TEXT_CONTENTS_STEP", step), name);
  };
  switch (battle.BattleContentsType()) {
    case PROMOTION: {
      const MilitaryRankData* rank = tables.GetMilitaryRankByBattleId(stage);
      return rank && !rank->BossList.empty() ? nameOfCreature(rank->BossList[0]) : "";
    }
    case DUNGEON:
      return atStep(stage % 100, GetText(battle.BattleContentsData().BossNameAlias));
    case DEVILS_WORLD: {
      const DevilAbilityData* devil = tables.GetDevilAbilitydDataByBattleId(stage);
      return devil ? atStep(stage % 100, GetText(devil->NameAlias)) : "";
    }
    case RAID: {
      const RaidData* raid = tables.GetRaidDataByBattleId(stage);
      if (!raid) return "";
      return formatText("{0} x{1}", GetText(battle.BattleContentsData().BossNameAlias),
                        raid->MaxStage - battle.NumberOfMonsterKills());
    }
    case RELIC_WAR: {
      const RelicWarData* relic = tables.GetRelicWarDataByBattleId(stage);
      return relic ? atStep(stage % 100 - relic->BattleStartId % 100 + 1, nameOfCreature(relic->BossId)) : "";
    }
    case DIMENSION_PLUNDER: {
      const DimensionPlunderData* dimension = tables.GetDimensionPlunderDataByBattleId(stage);
      return dimension ? nameOfCreature(dimension->BossId) : "";
    }
    default:
      return "";
  }
}

bool PartyHp::set(std::string_view attribute, std::string_view value) {
  if (attribute != "side") return false;
  side_ = value == "enemy" ? BattleTag::Monster : BattleTag::Character;
  return true;
}

void PartyHp::created() {
  listen(Battle::OnBattleEnd, [this] {
    const BattleUnit* first = battle().GetBattleUnit(side_, 0);
    if (!first || first->IsDied()) backSlider->setValue(0);
  });
}

void PartyHp::shown() {
  totalHp_ = 0;
  backSlider->setValue(1);
}

void PartyHp::redraw() {
  constexpr float trailSpeed = 3, trailSnap = 0.015f;
  // A guild battle is over when the hero falls, however his soldiers stand.
  const bool heroAlone = side_ == BattleTag::Character && battle().isGuildBattle();
  double now = 0, full = 0;
  for (const BattleUnit* unit : battle().units(side_)) {
    if (heroAlone && unit != battle().GetCharacter()) continue;
    now += unit->IsDied() ? 0 : std::max(unit->PlayBattleParam().Hp, 0.);
    full += unit->BattleParam().Hp;
  }
  totalHp_ = std::max(totalHp_, full);
  hpText->setText(ToDamageString(now));
  slider->setValue(now > 0 ? static_cast<float>(now / totalHp_) : 0);

  const float front = slider->value();
  float trail = backSlider->value();
  if (front >= trail) return;
  trail += (front - trail) * std::min(delta() * trailSpeed, 1.f);
  backSlider->setValue(front > trail - trailSnap ? front : trail);
}

void PartyInfo::created() {
  listen(Battle::OnBattleChanged, [this] { SetVisible(false); });
  enemySkillDeck->clicked = [this] { showEnemySkillDeck(); };
  SetVisible(false);
}

void PartyInfo::redraw() {
  if (!sliderBg->active()) return;
  const BattleContentsType mode = battle().BattleContentsType();
  enemySkillDeck->node().setActive(mode == LEAGUE);

  // Heroes who meet have the plates of their introduction.
  const std::string boss = bossLine(battle());
  namePlates->setActive(!boss.empty());
  heroPartyName->setText(literal(player().UserName()));
  enemyPartyName->setText(boss);

  const bool countsDamage = mode == RELIC_WAR || mode == DEVILS_WORLD;
  damageSum->setActive(countsDamage);
  if (countsDamage) myTotalDamage->setText(ToDamageString(damageOf(BattleTag::Character)));
}

void PartyInfo::showEnemySkillDeck() {
  const auto* rival = dynamic_cast<const Character*>(battle().GetEnemyBattleUnit());
  if (!rival) return toast("TEXT_SKILL_DECK_CHECK_DURING_BATTLE");
  PopupManager::Instance->ShowPopup<SkillDeckInfoPopup>("SkillDeckInfoPopup")->SetStorage(rival->state());
}

COMPONENT(PartyHp)
COMPONENT(PartyInfo)
