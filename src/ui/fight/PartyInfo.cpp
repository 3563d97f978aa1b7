#include "ui/fight/PartyInfo.h"

#include "app/Amounts.h"
#include "battle/Soldier.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/HeroName.h"
#include "ui/skills/SkillDeckInfoPopup.h"

using enum BattleContentsType;

void PartyInfo::created() {
  listen(Battle::OnBattleChanged, [this] { SetVisible(false); });
  enemySkillDeck->clicked = [this] { showEnemySkillDeck(); };
  SetVisible(false);
}

void PartyInfo::redraw() {
  if (!sliderBg->active()) return;
  const BattleContentsType mode = battle().BattleContentsType();
  enemySkillDeck->node().setActive(mode == LEAGUE);

  // Only fights with a boss need the name plates. In duels and league fights DuelStart shows both names.
  const std::string boss = bossLine(battle());
  namePlates->setActive(!boss.empty());
  heroPartyName->setText(heroName(store()));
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

COMPONENT(PartyInfo)
