// Tests that the hero's stats contain the bonuses that the player has paid for.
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
  Player::OnStatChanged();
  EXPECT_EQ(Battle::Instance->GetCharacter()->Explain(), stats) << "calculating again adds nothing";
  for (const auto& [source, name] : members<BonusSource>()) {
    // Skips sources with bonuses that aren't stats, sources that this account hasn't earned, and temporary
    // ones.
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
