#include "battle/Battle.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "records/messages/Duel.h"
#include "support/RunningGame.h"

using enum BattleContentsType;

namespace {

class BattleTrial : public testing::TestWithParam<const char*> {};

// The game's own server answers the requests. Each fight must end with the event for its result, or, in modes
// without such an event, with the return to the hunt.
TEST_P(BattleTrial, everyModeEndsInItsResult) {
  RunningGame game(std::string("--account ") + GetParam());
  game->reachFight();
  const Battle& battle = *Battle::Instance;
  BattleContentsType told = NONE;
  auto tells = [&told](auto& event, BattleContentsType mode) {
    return event.subscribe([&told, mode](auto&&...) { told = mode; });
  };
  const Subscription results[] = {tells(Player::OnBattleResult, LEAGUE),
                                  tells(Player::OnDungeonResult, DUNGEON),
                                  tells(reply<FinishDuelSuccessResPacket>(), DUEL),
                                  tells(Battle::OnRaidResult, RAID),
                                  tells(Battle::OnTowerResult, TOWER),
                                  tells(Player::OnDefensiveBattleResult, DEFENSIVE_BATTLE),
                                  tells(Player::OnDevilsWorldResult, DEVILS_WORLD),
                                  tells(Player::OnRelicWarResult, RELIC_WAR)};

  for (BattleContentsType mode : {DUNGEON, PROMOTION, DUEL, RAID, TOWER, DEFENSIVE_BATTLE, DEVILS_WORLD,
                                  RELIC_WAR, DIMENSION_PLUNDER, WORLD_BOSS, LEAGUE}) {
    SCOPED_TRACE(nameOf(mode));
    game->startBattle(mode);
    game->reachFight();
    ASSERT_EQ(battle.BattleContentsType(), mode);
    if (mode == DUEL) {
      EXPECT_NE(battle.DuelUserStorage()->UserNo(), player().UserNo());
    }
    game->reachResult();
    bool huntsAgain = mode == PROMOTION || mode == DIMENSION_PLUNDER || mode == WORLD_BOSS;
    EXPECT_TRUE(
        game->comes([&] { return huntsAgain ? battle.BattleContentsType() == HUNTING : told == mode; }));
  }
}

INSTANTIATE_TEST_SUITE_P(Accounts, BattleTrial, testing::Values("new", "mid", "max"),
                         [](const auto& account) { return account.param; });

}  // namespace
