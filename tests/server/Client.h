// A server with a few design tables, and players who talk to it over real connections, as plain as a test
// needs them.
#pragma once

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>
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

using enum PACKET_RESULT;

class Client {
 public:
  explicit Client(int port) : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16>(port))};
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address)) hangUp();
  }
  Client(Client&& other) = delete;
  ~Client() { hangUp(); }
  void hangUp() {
    if (socket_ >= 0) close(std::exchange(socket_, -1));
  }

  // False when the connection is gone.
  bool say(std::string_view bytes) {
    while (!bytes.empty()) {
      auto sent = ::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
      if (sent <= 0) return false;
      bytes.remove_prefix(static_cast<std::size_t>(sent));
    }
    return true;
  }
  static std::string frames(PROTOCOL id, std::string_view payload) {
    std::string bytes;
    EXPECT_TRUE(appendFrames(bytes, {static_cast<int32>(id), 0, payload}));
    return bytes;
  }
  bool send(PROTOCOL id, std::string_view payload) { return say(frames(id, payload)); }
  template <class Record>
  bool send(const Record& record, PROTOCOL id = protocolOf<Record>()) {
    return send(id, writePayload(record));
  }

  struct Message {
    PROTOCOL id;
    std::string payload;
  };
  // The next message, in the order in which they come; nothing when none comes or the server hangs up.
  std::optional<Message> next() {
    while (heard_.empty()) {
      char bytes[8192];
      pollfd wanted{socket_, POLLIN, 0};
      if (socket_ < 0 || poll(&wanted, 1, patience) <= 0) return std::nullopt;
      auto size = recv(socket_, bytes, sizeof bytes, 0);
      if (size <= 0) return std::nullopt;
      reader_.read({bytes, static_cast<std::size_t>(size)}, [this](const Packet& packet) {
        heard_.push_back({static_cast<PROTOCOL>(packet.protocol), std::string(packet.payload)});
      });
    }
    Message message = std::move(heard_.front());
    heard_.pop_front();
    return message;
  }

  // Waits for a message of this kind; what comes before it is passed over.
  template <class Record>
  Record hear(PROTOCOL id = protocolOf<Record>()) {
    Record record;
    while (auto message = next()) {
      if (message->id != id) continue;
      std::string_view payload = message->payload;
      EXPECT_TRUE(readPayload(payload, record)) << nameOf(id);
      return record;
    }
    ADD_FAILURE() << "no " << nameOf(id) << " has come";
    return record;
  }

  // The answer to a request: why it was refused, or SUCCESS.
  PACKET_RESULT answer(PROTOCOL request) {
    int32 id = static_cast<int32>(request);
    while (auto message = next()) {
      int32 offset = static_cast<int32>(message->id) - id;
      last = message->payload;
      if (offset == 1) return SUCCESS;
      if (offset != 2) continue;
      PACKET_RESULT result = ERROR;
      std::string_view payload = message->payload;
      const WireType* type = findWireType(findMessage(id + 2)->record);
      EXPECT_TRUE(!type || readStream(unpackStream(payload).value(), *type, &result)) << nameOf(request);
      return result;
    }
    ADD_FAILURE() << "no answer to " << nameOf(request);
    return ERROR;
  }
  template <class Request>
  PACKET_RESULT ask(const Request& request, PROTOCOL id = protocolOf<Request>()) {
    send(request, id);
    return answer(id);
  }
  template <class Reply, class Request>
  Reply ask(const Request& request) {
    EXPECT_EQ(ask(request), SUCCESS) << Request::recordName;
    Reply reply;
    std::string_view payload = last;
    EXPECT_TRUE(readPayload(payload, reply));
    return reply;
  }

  std::string last;  // payload of the last answer

 private:
  static constexpr int patience = 180'000;  // milliseconds

  SystemClock clock_;
  int socket_;
  FrameReader reader_{clock_};
  std::deque<Message> heard_;
};

// A client that is logged in, with what it was told about itself.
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
    setTable("text_client", "alias=TEXT_NPC; en=Ella");
    setTable(TEXT_REF, "alias=TEXT_GUILD; ko=길드; en=Guild\nalias=TEXT_HELLO; ko=안녕; en=Hello");
    setTable(NPC_PRESET, "npc_id=1; name=TEXT_NPC; greetings_1=TEXT_HELLO");
    setTable(RULE_SERVER,
             "id_alias=TOWER_REWARD_UNIT; value=10\nid_alias=PVP_LOSE_REWARD_RATIO; value=0.3\n"
             "id_alias=CONTENTS_LIMIT_FOR_CHAT_VIOLATION_REPORT; value=5");
    setTable(LEAGUE, "available=y; league=LEAGUE_1; data_id=1; starting_rank=50");
    setTable(PVP_REWARD, "league_id=1; reward_diamond=100");
    setTable(DUEL_RANKING_REWARD, "rank=10; reward_type=DIAMOND; reward_value=7");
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
  ~ServerTest() override {
    server.reset();
    std::filesystem::remove_all(folder);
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

  // What others do wrong is warned of; an error is always the server's own.
  LogCapture log{[](LogLevel level, std::string_view line) {
    if (level == LogLevel::Error) ADD_FAILURE() << line;
  }};
  std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("server-test-" + std::to_string(getpid()));
  SteppedClock clock;
  std::optional<GameServer> server;
};
