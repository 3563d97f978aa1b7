// Tests that the fight counts every bonus that a table names. Otherwise the player would pay for nothing.
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "player/PlayerAccess.h"
#include "player/growth/Bonuses.h"
#include "support/RunningGame.h"

namespace {

bool standsUnder(const std::string& stats, BonusSource source, AbilityType ability) {
  std::istringstream lines(stats);
  for (std::string line; std::getline(lines, line);)
    if (line.starts_with("  " + nameOf(source) + " ") && line.find(" " + nameOf(ability) + " ") != line.npos)
      return true;
  return false;
}

TEST(Gains, everyBonusOfTheShippedTablesStandsUnderItsSource) {
  using enum BonusSource;
  RunningGame game("--account max");
  game.arrive();
  const std::string stats = Battle::Instance->GetCharacter()->Explain();
  for (const auto& [source, name] : members<BonusSource>()) {
    // Skips sources that aren't stats, that this account hasn't earned, or that last only for a time.
    if (source == LevelAbilities || source == DevilAbilities || source == Titles || source >= AdBuffs)
      continue;
    int bonuses = 0;
    forEachBonus(store(), source, [&](AbilityFormulaType, AbilityType ability, double value) {
      if (value == 0) return;
      ++bonuses;
      EXPECT_TRUE(standsUnder(stats, source, ability)) << name << " " << nameOf(ability);
    });
    EXPECT_GT(bonuses, 0) << name;
  }
}

}  // namespace
