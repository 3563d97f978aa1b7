#include <thread>

#include "Client.h"
#include "base/Random.h"
#include "records/StateExchange.h"
#include "records/messages/Chat.h"
#include "records/messages/Duel.h"
#include "records/messages/Ranking.h"
#include "support/Waiting.h"

using HostileTest = ServerTest;

// Checks in its destructor that another player is still served.
class Bystander {
 public:
  explicit Bystander(Player& player) : player_(player) {}
  ~Bystander() { EXPECT_EQ(player_.ask(StageRankingReqPacket()), SUCCESS); }

 private:
  Player& player_;
};

TEST_F(HostileTest, everyRequestIsAnswered) {
  std::string key = keyOf("mid");
  for (const Message& message : messages()) {
    if (message.role() != Message::Asks || message.record.empty()) continue;
    const WireType& type = *findWireType(message.record);
    std::string blank = packStream(writeStream(type, type.make().get()));
    bool answers = replyTo(message.id) && replyTo(message.id, Message::Refuses);
    bool forGuests = message.id == PROTOCOL::CREATE_USER_REQ;

    Client stranger(port());
    for (std::string_view payload : {std::string_view(blank), std::string_view("nonsense")}) {
      stranger.send(message.id, payload);
      EXPECT_TRUE(!answers || stranger.answer(message.id) != SUCCESS || forGuests) << message.name;
    }
    Player player(port(), key);
    for (std::string_view payload : {std::string_view(blank), std::string_view("nonsense")}) {
      player.send(message.id, payload);
      if (answers) player.answer(message.id);
    }
    bool deleted = message.id == PROTOCOL::DELETE_USER_REQ;
    if (deleted) key = keyOf("max");
    EXPECT_EQ(player.ask(StageRankingReqPacket()) == SUCCESS, !deleted) << message.name;
  }
}

TEST_F(HostileTest, brokenFrames) {
  Player player(port(), keyOf("mid"));
  std::string request = Client::frames(PROTOCOL::STAGE_RANKING_REQ, writePayload(StageRankingReqPacket()));

  // Sends the request byte by byte, then two requests at once.
  for (char byte : request) player.say({&byte, 1});
  player.say(request + request);
  for (int i = 0; i < 3; ++i) EXPECT_EQ(player.answer(PROTOCOL::STAGE_RANKING_REQ), SUCCESS);

  auto withSize = [&](int32 size) {
    std::string frame = request;
    std::memcpy(frame.data(), &size, sizeof size);
    return frame;
  };
  for (int32 size : {-1, 0, 9, 4097, std::numeric_limits<int32>::max()}) {
    Bystander others(player);
    Client liar(port());
    liar.say(withSize(size));
    EXPECT_FALSE(liar.next()) << size;
  }
  {
    Bystander others(player);
    Client unfinished(port());
    unfinished.say(request.substr(0, request.size() - 1));
    Client made(port());
    made.send(static_cast<PROTOCOL>(12'345), "");
    made.send(PROTOCOL::CHAT_NOTIFY, "");
    EXPECT_EQ(made.ask(VersionReqPacket{gameVersion}), SUCCESS);
  }
  // The server disconnects a client that sends nonsense without end.
  Bystander others(player);
  Client endless(port());
  for (int i = 0; i < 100'000 && endless.send(PROTOCOL::CHAT_REQ, "nonsense"); ++i) {
  }
  while (endless.next()) {
  }
  EXPECT_FALSE(endless.send(PROTOCOL::CHAT_REQ, "") && endless.send(PROTOCOL::CHAT_REQ, ""));
}

// The log must never contain a secret that opens an account.
TEST_F(HostileTest, secretsStayOutOfTheLog) {
  std::mutex mutex;
  std::string lines;
  std::string key = newKey(), token;
  logVerbosely(true);
  {
    LogCapture log([&](LogLevel, std::string_view line) {
      std::lock_guard lock(mutex);
      lines += line;
    });
    Player player(port(), key);
    token = player.login.ResumeToken.str();
    player.ask(ConnectReqPacket{Secret(key + "x")});
    player.ask(ReconnectReqPacket{Secret(key), Secret(token + "x"), gameVersion});
    player.send(PROTOCOL::RECONNECT_REQ, key + token);
    player.answer(PROTOCOL::RECONNECT_REQ);
    server.reset();
  }
  logVerbosely(false);
  EXPECT_NE(lines, "");
  EXPECT_EQ(lines.find(key), std::string::npos);
  EXPECT_EQ(lines.find(token), std::string::npos);
}

TEST_F(HostileTest, nobodyDoesMoreToOthersThanAGameWouldLetHim) {
  Player fighter(port(), newKey("Fighter"));
  auto begin = [&] {
    const auto rivals = fighter.ask<SearchDuelTargetSuccessResPacket>(SearchDuelTargetReqPacket()).TargetList;
    return std::pair(rivals.back()->UserNo,
                     fighter.ask(RequestDuelReqPacket{ContentsType::DUEL, rivals.back()->UserNo}));
  };
  for (int duel = 0; duel < 13; ++duel) {  // ten a day, and three more in case answers were lost
    begin();                               // begins again, as if the answer was lost
    const auto [rival, answer] = begin();
    EXPECT_EQ(answer, SUCCESS) << duel;
    EXPECT_EQ(fighter.ask(FinishDuelReqPacket{fighter.no(), rival}), SUCCESS);
  }
  EXPECT_EQ(begin().second, NOT_ENOUGH_CONTENTQUOTA);
  clock.step(86'400);
  EXPECT_EQ(begin().second, SUCCESS);

  const ChatReqPacket line{.Message = "hello"};
  for (int times = 0; times < 3; ++times) EXPECT_EQ(fighter.ask(line), SUCCESS);
  EXPECT_EQ(fighter.ask(line), ERROR);
  clock.step(10);
  EXPECT_EQ(fighter.ask(line), SUCCESS);
}

TEST_F(HostileTest, aHugeStateCanBeChallenged) {
  constexpr int32 records = 6000;  // records of one kind, almost as many as fit into a message
  Player hoarder(port(), newKey("Hoarder")), next(port(), newKey("Next"));
  Random random;
  for (int32 id = 1; id <= records; ++id) {
    hoarder.state.Add(std::make_shared<JewelProperty>(
        JewelProperty{.InstanceId = id, .OptionValue = random.range(0.0, 1e9)}));
    hoarder.state.Add(std::make_shared<ItemProperty>(
        ItemProperty{.ItemType = ItemType::GROCERY, .ItemId = id, .Count = random.range(0, 1'000'000'000)}));
  }
  for (auto kind : {PropertySyncType::JEWEL, PropertySyncType::ITEM})
    hoarder.send(PropertySyncReqPacket{makeUpload(hoarder.state, [=](auto any) { return any == kind; })});
  ASSERT_EQ(hoarder.ask(StageRankingReqPacket()), SUCCESS);

  const RequestDuelReqPacket challenge{ContentsType::DUEL, hoarder.no()};
  const auto opponent = next.ask<RequestDuelSuccessResPacket>(challenge).TargetPropertyStorage;
  ASSERT_TRUE(opponent);
  EXPECT_TRUE(opponent->GetEquippedHero(CreatureType::KNIGHT));
}

// Each uploaded part is small enough by itself, but all parts together are larger than the server allows.
TEST_F(HostileTest, aStateThatGrowsBeyondMeasureIsLeftOut) {
  constexpr int32 records = 6000;
  Player hoarder(port(), newKey("Hoarder"));
  auto upload = [&](PropertySyncType kind) {
    ++hoarder.state.UserProp->Diamond;
    hoarder.send(PropertySyncReqPacket{makeUpload(hoarder.state, [=](auto any) { return any == kind; })});
  };
  for (int32 id = 1; id <= records; ++id) {
    hoarder.state.Add(std::make_shared<JewelProperty>(JewelProperty{.InstanceId = id}));
    hoarder.state.Add(std::make_shared<PetProperty>(PetProperty{.DataId = id}));
    hoarder.state.Add(std::make_shared<RingProperty>(RingProperty{.DataId = id}));
    hoarder.state.Add(std::make_shared<ItemProperty>(
        ItemProperty{.ItemType = ItemType::GROCERY, .ItemId = id, .Count = 1}));
  }
  using enum PropertySyncType;
  for (auto kind : {JEWEL, PET, RING, ITEM, PET}) upload(kind);
  ASSERT_EQ(hoarder.ask(StageRankingReqPacket()), SUCCESS);
  EXPECT_LT(server->stateOf(hoarder.no()).size(), std::size_t{2} << 20);
}

// A hundred players upload their states and send requests, without a pause.
TEST_F(HostileTest, hundredPlayers) {
  constexpr int players = 100, threads = 4, uploads = 2;
  std::vector<std::string> keys;
  for (int i = 0; i < players; ++i) keys.push_back(newKey("bot" + std::to_string(i + 1)));
  auto play = [&](int thread) {
    std::vector<std::unique_ptr<Player>> mine;
    for (int i = thread; i < players; i += threads) mine.push_back(std::make_unique<Player>(port(), keys[i]));
    for (int upload = 1; upload <= uploads; ++upload)
      for (auto& player : mine) {
        player->state.UserProp->Diamond = upload;
        player->state.Add(std::make_shared<PetProperty>(PetProperty{.DataId = upload}));
        player->send(PropertySyncReqPacket{makeUpload(player->state, [](auto) { return true; })});
        EXPECT_EQ(player->ask(ChatReqPacket{.Message = "hello"}), SUCCESS);
        EXPECT_EQ(player->ask(StageRankingReqPacket()), SUCCESS);
        EXPECT_EQ(player->ask(BattlePowerRankingReqPacket()), SUCCESS);
      }
  };
  std::vector<std::jthread> crowd;
  for (int thread = 0; thread < threads; ++thread) crowd.emplace_back(play, thread);
  crowd.clear();
  start();
  for (const std::string& key : keys) {
    Player player(port(), key);
    EXPECT_EQ(player.state.UserProp->Diamond, uploads);
    EXPECT_EQ(player.state.PetList.size(), uploads);
  }
}

// A client that never reads gets answers until its connection is full. Its other requests wait, and don't
// keep other players waiting.
TEST_F(HostileTest, whoNeverReadsIsServedNoFurther) {
  Random random;
  std::string rows;
  for (int row = 0; row < 6000; ++row) rows += fmt::format("id_alias=R{}; value=1\n", random.unit());
  setTable(RULE_SERVER, rows);
  start();
  Player player(port(), keyOf("mid"));

  constexpr int asked = 250;
  Client deaf(port());
  for (int i = 0; i < asked; ++i) deaf.send(DownloadDataReqPacket{CommonDataType::RULE_SERVER});
  ASSERT_TRUE(eventually([&] { return server->unansweredMessages() > 0; }));
  for (int i = 0; i < 2 * asked; ++i) ASSERT_EQ(player.ask(VersionReqPacket{gameVersion}), SUCCESS);
  EXPECT_GT(server->unansweredMessages(), 1);
  for (int i = 0; i < asked; ++i) ASSERT_EQ(deaf.answer(PROTOCOL::DOWNLOAD_DATA_REQ), SUCCESS) << i;
}

TEST_F(HostileTest, anUploadThatInflatesBeyondAnyStateIsLeftUnread) {
  Player player(port(), keyOf("mid"));
  const int64 diamonds = player.state.UserProp->Diamond++;
  player.state.UserProp->CountryCode = std::string(3 << 20, 'x');
  player.send(PropertySyncReqPacket{makeUpload(player.state, [](auto) { return true; })});
  player.connect();
  EXPECT_EQ(player.state.UserProp->Diamond, diamonds);
}

TEST_F(HostileTest, silentConnectionsMakeRoomForNewcomers) {
  constexpr int crowd = 1100;
  Player player(port(), keyOf("mid"));
  for (int door : {port(), server->ports().lookup, server->ports().translation}) {
    Bystander others(player);
    std::deque<Client> silent;
    for (int i = 0; i < crowd; ++i) silent.emplace_back(door);
    EXPECT_FALSE(silent.front().next()) << "it is sent away";
    Player newcomer(port(), newKey());
  }
}
