// A server with a few design tables, and clients that talk to it over real connections.
#pragma once

#include <gtest/gtest.h>

#include <optional>
#include <vector>

#include "base/Clock.h"
#include "base/Files.h"
#include "base/Log.h"
#include "codec/Frame.h"
#include "codec/Payload.h"
#include "codec/Protocol.h"
#include "records/StateRules.h"
#include "records/messages/Connection.h"
#include "records/messages/PacketResult.h"
#include "server/GameServer.h"
#include "support/TableFixture.h"
#include "support/TestFolder.h"
#include "support/WireClient.h"

// A client that has logged in, and the state that it received.
class Player : public Client {
 public:
  Player(int port, const std::string& key) : Client(port), key(key) { connect(); }

  void connect() {
    state.Reset(true);
    send(ConnectReqPacket{Secret(key)});
    while (auto message = next()) {
      std::string_view payload = message->payload;
      if (message->id == PROTOCOL::CONNECT_RES) {
        EXPECT_TRUE(readPayload(payload, login));
        return;
      }
      if (message->id == PROTOCOL::CONNECT_FAIL) break;
      eachPart([&](const auto& part) {
        typename std::decay_t<decltype(part)>::Message record;
        if (message->id != protocolOf<decltype(record)>()) return;
        EXPECT_TRUE(readPayload(payload, record)) << part.name;
        takeLogin(state, record);
        parts.push_back(part.name);
      });
    }
    ADD_FAILURE() << "nobody is let in";
  }

  int64 no() const { return state.UserNo(); }

  std::string key;
  PropertyStorage state{true};
  ConnectSuccessResPacket login;
  std::vector<std::string_view> parts;
};

class ServerTest : public testing::Test {
 protected:
  ServerTest() {
    makePrivateFolder(folder / "tables");
    setTable("text_preload", "alias=TEXT_YES; ko=예; en=Yes");
    setTable("text_client",
             "alias=TEXT_NPC; en=Ella\nalias=TEXT_GUILD_SHOP; ko=길드 상점; cs=公会商店; en=Guild shop\n"
             "alias=TEXT_RECALL; cs=休息; fr=Bonus; en=Send home\nalias=TEXT_INCREASE; fr=en plus; en=up");
    setTable(TEXT_REF, "alias=TEXT_GUILD; ko=길드; en=Guild\nalias=TEXT_HELLO; ko=안녕; en=Hello");
    setTable(NPC_PRESET, "npc_id=1; name=TEXT_NPC; greetings_1=TEXT_HELLO");
    setTable(RULE_SERVER,
             "id_alias=TOWER_REWARD_UNIT; value=10\nid_alias=PVP_LOSE_REWARD_RATIO; value=0.3\n"
             "id_alias=CONTENTS_LIMIT_FOR_CHAT_VIOLATION_REPORT; value=5");
    setTable(LEAGUE, "available=y; league=LEAGUE_1; data_id=1; starting_rank=50");
    setTable(PVP_REWARD, "league_id=1; reward_diamond=100");
    setTable(DUEL_RANKING_REWARD, "rank=10; reward_type=DIAMOND; reward_value=7");
    setTable(CONTENT_QUOTA,
             "available=y; type=DUEL_FREE_ENTRANCE; sub_type=1; charging_value=10\n"
             "available=y; type=GUILD_ASSAULT; sub_type=1; charging_value=5\n"
             "available=y; type=GUILD_ASSAULT_REVENGE; sub_type=1; charging_value=5");
    setTable(RAID, "available=y; raid_id=1\navailable=y; raid_id=2");
    setTable(RAID_CHALLENGE_REWARD,
             "available=y; enable=y; raid_id=1; data_id=1; damage=100; reward_type_1=DIAMOND; "
             "reward_value_1=3; reward_type_2=GROCERY; reward_value_2=4");
    setTable(RAID_RANKING_REWARD,
             "available=y; enable=y; raid_id=1; type=PERSONAL; rank=3; reward_type=DIAMOND; reward_value=9");
    setTable(IAP, "available=y; market=MARKET_GOOGLE; inapp_type=IAP_DIAMOND; data_id=1; product_id=pass");
    setTable(DIMENSION_TOWER, "available=y; region_id=1; reward_type=DIAMOND; reward_value=2");
    start();
  }

  void setTable(const TableName& table, std::string_view rows) {
    ASSERT_TRUE(writeFile(folder / "tables" / (table + ".xml"), documentOf(rows)));
  }
  GameServer::Settings settings() const { return {folder / "data", folder / "tables", {0, 0, 0}}; }
  void start() {
    server.reset();
    server.emplace(settings(), clock);
  }
  int port() const { return server->ports().game; }
  std::string keyOf(const std::string& name) { return server->command("key " + name); }
  std::string newKey(const std::string& name = "") {
    Client client(port());
    return client.ask<CreateUserSuccessResPacket>(CreateUserReqPacket{name}).Guid.str();
  }

  // Fails the test if the server logs an error: mistakes of clients are only warnings. Missing rules are
  // allowed, because a test has only the rules that it needs.
  LogCapture log{[](LogLevel level, std::string_view line) {
    if (level == LogLevel::Error && !line.starts_with("GetRuleServer")) ADD_FAILURE() << line;
  }};
  TestFolder folder{"vorn-server"};
  SteppedClock clock;
  std::optional<GameServer> server;
};
