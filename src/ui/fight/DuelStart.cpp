// Introduces both sides of a league fight or a duel. Their name plates slide in and then move up to the edge.
// In continuous battles, the plates are at the edge from the start. The main screen removes them later.
#include "app/SoundManager.h"
#include "battle/Battle.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/shared/HeroName.h"

namespace {

// How far the hero's plate moves from its place in the template. The enemy's plate moves in the same way, but
// mirrored.
constexpr float wayIn = 800;
constexpr Vec2 wayToRest{755, 136};

std::string scoreOf(const PropertyStorage& party, BattleContentsType mode) {
  if (mode == BattleContentsType::DUEL)
    return party.RankingProp ? GetText("TEXT_DUEL_RANK", party.RankingProp->Rank) : "";
  return mode == BattleContentsType::LEAGUE ? leagueText(party.UserProp->MaxStageNo) : "";
}

class DuelStart : public View {
 public:
  void created() override {
    fillParties();
    Node &hero = parties[0].node(), &enemy = parties[1].node();
    Vec2 heroRest = hero.position + wayToRest, enemyRest = enemy.position + wayToRest * Vec2{-1, 1};
    if (Battle::Instance->ContinuousBattleMode()) {
      hero.position = heroRest;
      enemy.position = enemyRest;
      readyBg->opacity = 0;
      return;
    }
    engine()
        .tweens.play(moveX(hero, hero.position.x + wayIn, 0.45))
        .join(moveX(enemy, enemy.position.x - wayIn, 0.45))
        .insert(1.8, fadeTo(*readyBg, 0, 0.5))
        .insert(1.8, moveTo(hero, heroRest, 0.35))
        .insert(1.8, moveTo(enemy, enemyRest, 0.35));
  }

  void started() override {
    if (!Battle::Instance->ContinuousBattleMode()) start(playStartSound());
  }

 private:
  ROW(Party, (Label, name), (Label, score), (Image, flag))
  ROWS((Party, parties))
  PARTS((Node, readyBg))

  void fillParties() {
    const Battle& battle = *Battle::Instance;
    BattleContentsType mode = battle.BattleContentsType();
    auto fill = [mode](Party& plate, const PropertyStorage* party) {
      if (!party || !party->UserProp) return;
      const NationFlagData* nation = tables().GetNationFlagData(party->UserProp->CountryCode);
      plate.name->setText(heroName(*party));
      plate.score->setText(scoreOf(*party, mode));
      plate.flag->setSprite("UI_NationFlag", nation ? nation->IconImg : "NONE");
    };
    fill(parties[0], &store());
    if (mode == BattleContentsType::DUEL) fill(parties[1], battle.DuelUserStorage());
    if (mode == BattleContentsType::LEAGUE) fill(parties[1], battle.GetMonsterStorage(0));
  }

  Routine playStartSound() {
    co_await seconds(1);
    SoundManager::Instance->PlaySFX("SOUND_SFX_BATTLE_START");
  }
};

COMPONENT(DuelStart)

}  // namespace
