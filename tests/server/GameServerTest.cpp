#include <future>

#include "Client.h"
#include "codec/Network.h"
#include "records/messages/Ranking.h"

using GameServerTest = ServerTest;

TEST_F(GameServerTest, findsItsPlaceAndIsFound) {
  try {
    GameServer(settings(), clock);
    ADD_FAILURE() << "the folder belongs to the first one";
  } catch (const GameServer::Running& first) {
    EXPECT_EQ(first.ports.lookup, server->ports().lookup);
  }

  GameServer::Settings second = settings();
  second.data = folder / "second";
  second.ports = server->ports();
  {
    EXPECT_THROW(GameServer(second, clock), std::runtime_error) << "the ports are taken";
    second.otherPorts = true;
    GameServer other(second, clock);
    Player player(other.ports().game, other.command("key new"));
  }
  auto ask = [](int port, const std::string& question) {
    SystemClock clock;
    std::promise<std::optional<std::string>> answer;
    Network network(clock);
    network.ask("127.0.0.1", port, question, [&](auto text) { answer.set_value(text); });
    return answer.get_future().get().value_or("nothing");
  };
  EXPECT_EQ(ask(server->ports().lookup, gameVersion), fmt::format("127.0.0.1:{}", port()));

  const std::pair<const char*, const char*> questions[] = {
      {"17&guild shop&ko", "17&길드 상점"}, {"8&Welcome&ko", "8&Welcome"},
      {"10&Bonus&ko", "10&Bonus"},          {"11&休息&de", "11&休息"},
      {"12&en plus&de", "12&en plus"},      {"13&公会商店&de", "13&Guild shop"},
      {"-3&길드 상점&de", "-3&Guild shop"}, {"4&The guild & its shop&ja", "4&The guild & its shop"},
      {"5&guild SHOP&en", "5&guild SHOP"},  {"&", "&"},
  };
  for (auto& [question, answer] : questions)
    EXPECT_EQ(ask(server->ports().translation, question), answer) << question;
}

// A game that runs faster than real time asks whether the server still has messages to handle.
TEST_F(GameServerTest, dueAnswers) {
  Player player(port(), keyOf("mid"));
  for (int i = 0; i < 100; ++i) player.send(StageRankingReqPacket());
  for (int i = 0; i < 100; ++i) EXPECT_EQ(player.answer(PROTOCOL::STAGE_RANKING_REQ), SUCCESS);
  EXPECT_EQ(server->command("nothing").substr(0, 10), "  accounts");  // handled after the requests
  EXPECT_EQ(server->unansweredMessages(), 0);
}
