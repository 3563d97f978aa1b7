#include "NetGame.h"
#include "base/Files.h"
#include "tables/TablePacking.h"

namespace {

using LoginTest = NetGame;

ClientStoredData& stored() { return DataGame::Instance->clientStoredData; }

TEST_F(LoginTest, makesAnAccountOnceTheTablesAreCurrent) {
  begin();
  stored().Language = Language::GERMAN;
  writeFile(folder / "d1", "of an earlier account");
  connect();
  auto version = heard<VersionReqPacket>();
  EXPECT_EQ(version.PacketVer, gameVersion);
  EXPECT_EQ(version.CommonDataCount, static_cast<int32>(CommonDataType::COUNT));
  EXPECT_TRUE(version.UserId.absent());
  EXPECT_TRUE(shows("Loading"));

  auto announced = versions();
  auto& rules = announced.CommonDataVersions[static_cast<std::size_t>(CommonDataType::RULE_SERVER) - 1];
  auto& help = announced.CommonDataVersions[static_cast<std::size_t>(CommonDataType::HELP) - 1];
  rules.Version = help.Version = 900;
  say(announced);
  for (auto table : {CommonDataType::RULE_SERVER, CommonDataType::HELP}) {
    EXPECT_EQ(heard<DownloadDataReqPacket>().Type, table);
    EXPECT_TRUE(shows("Downloading"));
    std::string columns =
        table == CommonDataType::HELP
            ? "<contents>duel</contents><name_alias>A</name_alias><desc_alias>B</desc_alias>"
            : "<id_alias>NEW</id_alias><value>7</value>";
    std::string packed = packTable("<root><item><version>900</version>" + columns + "</item></root>");
    DownloadDataSuccessResPacket answer{.Type = table};
    answer.Data.assign(packed.begin(), packed.end());
    say(answer);
  }

  auto create = heard<CreateUserReqPacket>();
  EXPECT_EQ(create.Name, "");
  EXPECT_EQ(create.MarketType, MarketType::MARKET_GOOGLE);
  EXPECT_EQ(create.Language, Language::GERMAN);
  EXPECT_FALSE(shows("Downloading"));
  EXPECT_EQ(DataGame::Instance->CommonData()->GetRuleServer("NEW"), 7);
  say(CreateUserSuccessResPacket{.Guid = "new key"});
  EXPECT_EQ(heard<ConnectReqPacket>().Guid, "new key");
  EXPECT_FALSE(BinaryLog::Instance->snapshots().FileExists(PropertySyncType::USER));

  DataGame::Instance->LoadClientStoredData();
  EXPECT_EQ(stored().Guid, "new key");
}

TEST_F(LoginTest, aFullRealmIsToldOfAndAskedAgain) {
  begin();
  connect();
  heard<VersionReqPacket>();
  say(versions());
  for (bool isInterrupted : {false, true, false}) {
    heard<CreateUserReqPacket>();
    say(CreateUserFailResPacket{PACKET_RESULT::ERROR});
    ASSERT_TRUE(comes([&] { return shows(GetText("TEXT_REALM_FULL_TITLE")); }));
    rest();
    EXPECT_TRUE(server.heard().empty());
    if (isInterrupted) {
      server.hangUp();
      ASSERT_TRUE(comes([&] { return server.accept(); }));
      heard<VersionReqPacket>();
      say(versions());
    } else {
      frame(10);
    }
  }
  heard<CreateUserReqPacket>();
  rest();
  EXPECT_TRUE(server.heard().empty()) << "the broken connection must not add more requests";
  say(CreateUserSuccessResPacket{.Guid = "new key"});
  heard<ConnectReqPacket>();
  EXPECT_FALSE(shows(GetText("TEXT_REALM_FULL_TITLE")));
}

TEST_F(LoginTest, setsTheClockAndResumesALostConnection) {
  begin();
  logIn();
  clock.step(90);
  EXPECT_EQ(DataServer::Instance->GetServerTime().date(), DateTime(2026, 1, 2));
  EXPECT_GE(DataServer::Instance->GetServerTime(), DateTime(2026, 1, 2, 0, 1, 30));

  server.hangUp();
  ASSERT_TRUE(comes([&] { return server.accept(); }));
  EXPECT_EQ(heard<ReconnectReqPacket>().ResumeToken, "first");
  say(ReconnectSuccessResPacket{.ServerTime = DateTime(2026, 1, 3), .ResumeToken = "second"});
  ASSERT_TRUE(comesOn(DateTime(2026, 1, 3)));

  // Three more attempts to resume the login fail: they get no answer or a refusal. Then the game stops.
  for (int i = 0; i < 3; ++i) {
    i == 1 ? say(ReconnectFailResPacket{PACKET_RESULT::DB_ERROR}) : server.hangUp();
    ASSERT_TRUE(comes([&] { return server.accept(); }));
    EXPECT_EQ(heard<ReconnectReqPacket>().ResumeToken, "second");
  }
  EXPECT_EQ(engine.time.scale, 1);
  server.hangUp();
  ASSERT_TRUE(comes([&] { return server.accept() || engine.time.scale == 0; }));
  EXPECT_TRUE(
      comes([&] { return engine.time.scale == 0 && shows(GetText("TEXT_NONE_CONNECTED_SERVER_TITLE")); }));
  EXPECT_TRUE(server.heard().empty());
}

// Otherwise bonuses would end an hour early when summer time begins, and daily gifts could come twice.
TEST_F(LoginTest, asksForTheTimeWhenTheDevicesClockIsSet) {
  begin();
  logIn();
  BinaryLog::Instance->SetStorage(std::make_shared<PropertyStorage>(true));
  BinaryLog::Instance->connectSuccessReceived = true;
  int absences = 0;
  Subscription away = BinaryLog::OnTimeAway.subscribe([&](DateTime) { ++absences; });
  const std::function<void()> changes[] = {
      [&] { clock.zoneHours = 1; },
      [&] { clock.zoneHours = 0; },
      [&] { clock.step(-24 * 3600); },
  };
  for (const auto& change : changes) {
    frame();
    change();
    frame();
    EXPECT_TRUE(BinaryLog::Instance->IsResuming());
    ASSERT_TRUE(comes([&] { return server.accept(); }));
    heard<ReconnectReqPacket>();
    say(ReconnectSuccessResPacket{.ServerTime = DateTime(2026, 1, 2), .ResumeToken = "next"});
    ASSERT_TRUE(comes([] { return !BinaryLog::Instance->IsResuming(); }));
  }
  EXPECT_EQ(absences, 0);
}

TEST_F(LoginTest, requestsOfTheLastMomentFollowTheResume) {
  begin();
  logIn();
  ASSERT_TRUE(server.hangUpAndWait());
  EXPECT_TRUE(send(DeleteUserReqPacket{}));
  ASSERT_TRUE(comes([&] { return server.accept(); }));
  heard<ReconnectReqPacket>();
  heard<DeleteUserReqPacket>();
}

TEST_F(LoginTest, silentServerStopsTheGameUntilItIsBack) {
  begin();
  connect();
  heard<VersionReqPacket>();
  frame(15);
  frame(15);
  std::string title = GetText("TEXT_NONE_CONNECTED_SERVER_TITLE");
  EXPECT_TRUE(shows(title));
  EXPECT_EQ(engine.time.scale, 0);
  say(versions());
  heard<CreateUserReqPacket>();
  EXPECT_FALSE(shows(title));
  EXPECT_EQ(engine.time.scale, 1);

  server.hangUp();
  ASSERT_TRUE(comes([&] { return server.accept(); }));
  heard<VersionReqPacket>();
  server.refuse();
  server.hangUp();
  ASSERT_TRUE(comes([&] { return shows(title); }));
  PopupManager::Instance->ClosePopup();
  frame();
  frame();
  EXPECT_TRUE(shows(title));
  engine.input.tap(*engine.findShown(title)->find("OK"));
  EXPECT_EQ(quits, 1);
}

TEST_F(LoginTest, maintenanceEndsEverything) {
  begin();
  logIn();
  server.say({static_cast<int32>(PROTOCOL::SERVER_MAINTENANCE_NOTIFY), ""});
  std::string title = GetText("TEXT_SERVER_MAINTENANCE_TITLE");
  ASSERT_TRUE(comes([&] { return shows(title); }));
  EXPECT_TRUE(NetworkManager::Instance->ServerMaintenance());
  server.hangUp();
  ASSERT_TRUE(comes([&] { return server.accept(); }));
  rest();
  EXPECT_TRUE(server.heard().empty());
  EXPECT_TRUE(shows(title));
  EXPECT_EQ(engine.time.scale, 0);
}

TEST_F(LoginTest, unreadableAccountIsNotPlayed) {
  begin();
  connect();
  heard<VersionReqPacket>();
  server.say({static_cast<int32>(PROTOCOL::VERSION_RES), "????"});
  EXPECT_TRUE(comes([&] { return shows(GetText("TEXT_NONE_CONNECTED_SERVER_TITLE")); }));
  say(versions());
  rest();
  EXPECT_TRUE(server.heard().empty());
}

TEST_F(LoginTest, tableThatStaysOutdatedIsAskedForOnce) {
  begin();
  connect();
  heard<VersionReqPacket>();
  auto announced = versions();
  ++announced.CommonDataVersions[0].Version;
  say(announced);
  say(DownloadDataSuccessResPacket{.Type = heard<DownloadDataReqPacket>().Type, .Data = {1, 2, 3}});
  EXPECT_TRUE(comes([&] { return shows(GetText("TEXT_NONE_CONNECTED_SERVER_TITLE")); }));
  rest();
  EXPECT_TRUE(server.heard().empty());
}

TEST_F(LoginTest, accountThatWasNotAskedForTakesNothingAway) {
  makePrivateFolder(folder);
  writeFile(folder / "d1", "the player's");
  begin();
  logIn();
  say(CreateUserSuccessResPacket{.Guid = "another"});
  EXPECT_TRUE(comes([&] { return shows(GetText("TEXT_NONE_CONNECTED_SERVER_TITLE")); }));
  EXPECT_EQ(stored().Guid, "key");
  EXPECT_TRUE(BinaryLog::Instance->snapshots().FileExists(PropertySyncType::USER));
}

TEST_F(LoginTest, unknownKeyCanBecomeANewAccount) {
  begin();
  stored().Guid = "lost";
  connect();
  heard<VersionReqPacket>();
  say(ConnectFailResPacket{PACKET_RESULT::CONNECT_INVALID_GUID});
  ASSERT_TRUE(comes([&] { return shows(GetText("TEXT_INVALID_USER_ID_TITLE")); }));
  // The next login shows the dialog again. If both were open, the player could replace the new account, too.
  auto connectAgain = [&] {
    server.hangUp();
    ASSERT_TRUE(comes([&] { return server.accept(); }));
    heard<VersionReqPacket>();
    say(ConnectFailResPacket{PACKET_RESULT::CONNECT_INVALID_GUID});
    ASSERT_TRUE(comes([&] { return shows(GetText("TEXT_INVALID_USER_ID_TITLE")); }));
  };
  connectAgain();
  const auto inTheWay = folder / "save.earlier1.new";  // the key can't be kept, as if the disk were full
  makePrivateFolder(inTheWay);
  engine.input.tap(*engine.findShown("Cancel"));
  ASSERT_TRUE(comes([&] { return shows(GetText("TEXT_DISK_FULL_TITLE")); }));
  EXPECT_EQ(stored().Guid, "lost");
  connectAgain();
  EXPECT_FALSE(shows(GetText("TEXT_DISK_FULL_TITLE")));
  engine.input.tap(*engine.findShown("Cancel"));
  ASSERT_TRUE(comes([&] { return shows(GetText("TEXT_DISK_FULL_TITLE")); }));
  std::filesystem::remove(inTheWay);
  engine.input.tap(*engine.findShown("OK"));
  ASSERT_TRUE(comes([&] { return shows(GetText("TEXT_INVALID_USER_ID_TITLE")); }));
  engine.input.tap(*engine.findShown("Cancel"));
  EXPECT_EQ(heard<CreateUserReqPacket>().Name, "");
  EXPECT_FALSE(shows(GetText("TEXT_INVALID_USER_ID_TITLE")));
  EXPECT_EQ(stored().Guid, "");
  EXPECT_EQ(quits, 0);
}

struct Refusal {
  PROTOCOL answer;
  PACKET_RESULT result;
  const char* title;  // null: the game ends at once
  double timeScale;
};
class RefusalTest : public NetGame, public testing::WithParamInterface<Refusal> {};

TEST_P(RefusalTest, endsTheLogin) {
  begin();
  connect();
  heard<VersionReqPacket>();
  auto [answer, result, title, timeScale] = GetParam();
  std::string payload;
  if (answer == PROTOCOL::VERSION_FAIL) payload = writePayload(VersionFailResPacket{result});
  if (answer == PROTOCOL::CONNECT_FAIL) payload = writePayload(ConnectFailResPacket{result});
  if (answer == PROTOCOL::RECONNECT_FAIL) payload = writePayload(ReconnectFailResPacket{result});
  server.say({static_cast<int32>(answer), payload});
  EXPECT_TRUE(comes([&, title = title] { return title ? shows(GetText(title)) : quits > 0; }));
  EXPECT_EQ(engine.time.scale, timeScale);
}

using enum PACKET_RESULT;
INSTANTIATE_TEST_SUITE_P(
    , RefusalTest,
    testing::Values(
        Refusal{PROTOCOL::VERSION_FAIL, QA_MODE, "TEXT_NONE_CONNECTED_SERVER_TITLE", 0},
        Refusal{PROTOCOL::VERSION_FAIL, VERSION_CHANGED, "TEXT_NOTMATCH_VERSION_TITLE", 1},
        Refusal{PROTOCOL::VERSION_FAIL, SERVER_MAINTENANCE, "TEXT_SERVER_MAINTENANCE_TITLE", 0},
        Refusal{PROTOCOL::CONNECT_FAIL, CONNECT_BANNED, "TEXT_NOTIFICATION_CONNECT_BANNED_TITLE", 0},
        Refusal{PROTOCOL::CONNECT_FAIL, CONNECT_DUPLICATED, "TEXT_NOTIFICATION_CONNECT_DUPLICATED_TITLE", 1},
        Refusal{PROTOCOL::RECONNECT_FAIL, VERSION_CHANGED, "TEXT_NOTMATCH_VERSION_TITLE", 1},
        Refusal{PROTOCOL::RECONNECT_FAIL, RECONNECT_EXPIRED, nullptr, 1}));

}  // namespace
