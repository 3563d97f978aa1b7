#include "workshop/Pacemaker.h"

#include <algorithm>
#include <cmath>

#include "base/Files.h"
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "player/PlayerAccess.h"
#include "tables/TableReader.h"
#include "tables/TableStore.h"
#include "workshop/Hand.h"
#include "workshop/Ledger.h"

namespace {

constexpr int32 stagesOfLeague = 50;
constexpr double fairFight = 24;     // seconds that the hero needs to beat a fair enemy; the limit is 30
constexpr double fairRisk = 30;      // seconds in which that enemy would beat the hero
constexpr double hardestBlow = 0.2;  // most damage of an enemy's attack, as a share of the hero's hit points

bool isLeagueFight() {
  const Battle& battle = *Battle::Instance;
  return battle.InBattle() && battle.BattleContentsType() == BattleContentsType::LEAGUE;
}

}  // namespace

Pacemaker::Pacemaker() {
  const TableStore store(builtFolder("tables"));
  TableReader read([&](const TableName& name) { return store.document(name); });
  read.each("pace", 0, [this](const TableCells& cells) { starts_.push_back(cells.number("hours") * 3600); });
  found_.resize(starts_.size());
}

int32 Pacemaker::stageAt(double playedSeconds) const {
  const auto next = std::ranges::upper_bound(starts_, playedSeconds);
  if (next == starts_.end()) return tables().MaxStageNo();
  const double from = next[-1], way = (playedSeconds - from) / (*next - from);
  return static_cast<int32>((static_cast<double>(next - starts_.begin()) - 1 + way) * stagesOfLeague);
}

void Pacemaker::climb(Script script, Hand& hand) {
  constexpr int mostWaits = 60;  // most seconds between two fights
  auto isBehind = [&] {
    const auto played = player().getAchievementRepeatCount(AchievementDataId::PERMANENT_PLAY_TIME);
    return account().MaxStageNo < stageAt(static_cast<double>(played));
  };
  if (!isBehind() || !hand.go("btnLeagueBattle")) return;
  for (int waits = 0; isBehind() && waits < mostWaits && !hand.isOver(); ++waits) {
    hand.goHome();
    hand.tap("popupBattleMode/battleStartBtn");  // needed if fights don't start automatically
    if (script.comes(isLeagueFight, 1)) fight(script), waits = 0;
  }
}

// Measures the hero's strength in one fight. The hero is healed all the time, and the enemy dies at the end.
void Pacemaker::fight(Script script) {
  constexpr double longEnough = 10;
  const Battle& battle = *Battle::Instance;
  Soldier& hero = *battle.GetCharacter();
  double seconds = 0;
  auto isDecided = [&] {
    hero.Heal(hero.MaxHp());
    seconds += Time::fixedStep;
    return !isLeagueFight() || hero.TotalAttackDamage >= battle.GetEnemyBattleUnit()->MaxHp();
  };
  script.comes(isDecided, longEnough);

  const double survived = hero.MaxHp() * seconds / std::max(hero.TotalDamageReceived, 1.0);
  const double mostDamage = hero.MaxHp() * hardestBlow;
  const Strength strength{
      .enemyHp = hero.TotalAttackDamage / seconds * fairFight,
      .enemyDamage =
          std::min(battle.BattleContentsData().BattleParam.Damage * survived / fairRisk, mostDamage),
      .blow = blowOf(hero.PlayBattleParam()),
      .cast = bestCast(hero.PlayBattleParam())};
  logInfo("plan: stage {}, enemy of {:.2g} and {:.2g}, blows of {:.2g}, casts of {:.2g}, hit points {:.2g}",
          battle.StageNo, strength.enemyHp, strength.enemyDamage, strength.blow, strength.cast, hero.MaxHp());
  note(battle.StageNo, strength);
  if (BattleUnit* enemy = battle.GetEnemyBattleUnit(); enemy && isLeagueFight())
    enemy->SetDamage({.attacker = &hero, .damage = enemy->MaxHp() * 2});
  script.comes([] { return !isLeagueFight(); });
}

void Pacemaker::note(int32 stage, const Strength& strength) {
  constexpr int32 near = 2;
  const auto league = static_cast<std::size_t>((stage + near) / stagesOfLeague);
  if (league < found_.size() && std::abs(stage - static_cast<int32>(league) * stagesOfLeague) <= near)
    found_[league].push_back(strength);
}

std::string Pacemaker::lists() const {
  auto list = [&](std::string_view name, double Strength::*value) {
    std::string text = fmt::format("{:<15} = [", name);
    for (const std::vector<Strength>& fights : found_) {
      double sum = 0;  // the values grow by factors, so take the mean of their logarithms
      for (const Strength& one : fights) sum += std::log(std::max(one.*value, 1.0));
      if (!fights.empty()) text += fmt::format("{:.2g} ", std::exp(sum / static_cast<double>(fights.size())));
    }
    text.back() = ']';
    return text + '\n';
  };
  return list("let enemyHp", &Strength::enemyHp) + list("let enemyDamage", &Strength::enemyDamage) +
         list("# his blows", &Strength::blow) + list("# his best casts", &Strength::cast);
}
