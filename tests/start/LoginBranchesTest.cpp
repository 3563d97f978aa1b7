// Tests the ways that a login can take, with the whole game and a real server.
#include "app/DataGame.h"
#include "net/DummyClientManager.h"
#include "player/Player.h"
#include "records/messages/Ranking.h"
#include "support/RunningGame.h"
#include "support/ServerPlace.h"

namespace {

class LoginBranches : public testing::Test {
 protected:
  // Waits in real time: the server has a thread of its own, and game time may run ahead of it.
  bool comes(const std::function<bool()>& condition) {
    return eventually([&] { return game->comes(condition, 0.01) || game->ended(); }) && condition();
  }
  bool shows(const char* title) {
    return comes([=, this] { return game->find(GetText(title)); });
  }
  bool logsIn() {
    return comes([] { return Player::Instance->ConnectSuccessReceived(); });
  }
  // Sends a request and waits for its answer. By then the server has handled everything that was sent before.
  bool serverAnswers() {
    bool answered = false;
    Subscription answer = reply<StageRankingSuccessResPacket>().subscribe([&](auto&) { answered = true; });
    return comes([] { return isConnected(); }) && send(StageRankingReqPacket()) &&
           comes([&] { return answered; });
  }
  void restartGame() {
    clock.step(24 * 3600);  // later than the game's time, which may have run ahead
    game.restart();
  }

  ServerPlace place;
  SteppedClock clock;
  std::unique_ptr<GameServer> server = place.startServer(clock);
  RunningGame game{"--account mid --connect " + place.address()};
};

TEST_F(LoginBranches, playGoesOnAfterABrokenCableAndARestartedServer) {
  ASSERT_TRUE(logsIn());
  game->reachFight();

  int losses = 0;
  Subscription lost = NetworkManager::ConnectionLostEvent.subscribe([&] { ++losses; });
  server->command("cut mid");
  ASSERT_TRUE(comes([&] { return losses == 1; }));
  EXPECT_TRUE(serverAnswers());

  server.reset();
  ASSERT_TRUE(shows("TEXT_NONE_CONNECTED_SERVER_TITLE"));
  EXPECT_EQ(Player::Instance->engine().time.scale, 0);
  server = place.startServer(clock);
  EXPECT_TRUE(serverAnswers());
  EXPECT_FALSE(game->find(GetText("TEXT_NONE_CONNECTED_SERVER_TITLE")));
  EXPECT_EQ(Player::Instance->engine().time.scale, 1);

  // An operator's change counts from the next start on, whatever the player does until then.
  server->command("stage mid 500");
  game->wait(20);
  restartGame();
  ASSERT_TRUE(logsIn());
  EXPECT_EQ(Player::Instance->UserProperty().MaxStageNo, 500);
}

TEST_F(LoginBranches, secondDeviceDoublesTheLoginAndLeavesANewerCopy) {
  ASSERT_TRUE(logsIn());
  game->wait(1);
  restartGame();

  Network network(clock);
  DummyTally tally;
  DummyClient other(network, 0, GameServer::seededKey("mid"), tally);
  ASSERT_TRUE(
      eventually([&] { return server->command("accounts Midori").find("online") == std::string::npos; }));
  other.Connect(place.forBots(1));
  ASSERT_TRUE(eventually([&] { return other.Update(0), other.IsPlaying(); }));
  ASSERT_TRUE(shows("TEXT_NOTIFICATION_CONNECT_DUPLICATED_TITLE"));
  game->tap("OK");
  EXPECT_TRUE(game->ended());

  other.state().UserProp->LastUpdated = clock.localTime();
  other.state().UserProp->MaxStageNo = 400;
  ASSERT_TRUE(eventually([&] { return other.Update(15), tally.uploads == 1 && tally.unanswered == 0; }));
  other.Disconnect();
  restartGame();
  ASSERT_TRUE(shows("TEXT_USERDATA_LOAD_TITLE"));
  EXPECT_FALSE(Player::Instance->ConnectSuccessReceived());
  game->tap("OK");
  EXPECT_TRUE(Player::Instance->ConnectSuccessReceived());
  EXPECT_EQ(Player::Instance->UserProperty().MaxStageNo, 400);
}

TEST_F(LoginBranches, changedTableIsFetchedAndBlockedPlayerLeaves) {
  std::string rules = readFile(builtFolder("tables") / "rule_server.xml").value();
  rules.insert(rules.find("<item>"),
               "<item><version>77</version><id_alias>NEW_RULE</id_alias><value>5</value></item>");
  writeFile(place.folder / "rules.xml", rules);
  server->command("table RULE_SERVER " + (place.folder / "rules.xml").string());
  ASSERT_TRUE(logsIn());
  EXPECT_EQ(DataGame::Instance->CommonData()->GetRuleServer("NEW_RULE"), 5);

  server->command("block mid BLACKLIST");
  EXPECT_TRUE(comes([&] { return game->ended(); }));

  const std::pair<const char*, const char*> refusals[] = {
      {"block mid TEMPBAN 1000", "TEXT_NOTIFICATION_CONNECT_BANNED_TEMP_TITLE"},
      {"refuse VERSION_REQ VERSION_CHANGED", "TEXT_NOTMATCH_VERSION_TITLE"},
  };
  for (auto [command, title] : refusals) {
    server->command(command);
    restartGame();
    ASSERT_TRUE(shows(title)) << command;
    game->tap("OK");
    EXPECT_TRUE(game->ended()) << command;
  }
}

}  // namespace
