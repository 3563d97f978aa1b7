#include <sys/wait.h>

#include <csignal>
#include <map>

#include "Client.h"
#include "records/StateExchange.h"
#include "records/messages/Account.h"
#include "records/messages/Ranking.h"
#include "server/Database.h"
#include "support/Disk.h"

using AccountTest = ServerTest;

TEST_F(AccountTest, firstLogin) {
  constexpr auto tables = static_cast<int32>(CommonDataType::COUNT);
  Client client(port());
  EXPECT_EQ(client.ask(VersionReqPacket{"0.54", tables}), VERSION_CHANGED);
  auto versions =
      client.ask<VersionSuccessResPacket>(VersionReqPacket{gameVersion, tables}).CommonDataVersions;
  EXPECT_EQ(versions.size(), tables);
  EXPECT_EQ(versions[static_cast<std::size_t>(LEAGUE) - 1].Version, 1);
  EXPECT_FALSE(client.ask<DownloadDataSuccessResPacket>(DownloadDataReqPacket{RULE_SERVER}).Data.empty());

  EXPECT_EQ(client.ask(CreateUserReqPacket{"Maxine"}), CREATE_USER_CONFLICT_NAME);
  EXPECT_EQ(client.ask(CreateUserReqPacket{"x"}), CREATE_USER_WRONG_NAME);
  std::string key = client.ask<CreateUserSuccessResPacket>(CreateUserReqPacket{""}).Guid.str();
  EXPECT_EQ(client.ask(CreateUserReqPacket{"Second"}), INVALID_PARAMETER) << "one account a connection";

  // The server has to create these records, because the client never does.
  Player player(port(), key);
  const PropertyStorage& state = player.state;
  EXPECT_EQ(player.parts.size(), std::tuple_size_v<decltype(state::table)>);
  EXPECT_EQ(state.UserName(), "knight");
  EXPECT_EQ(state.UserProp->CurrentLeagueNo, 1);
  EXPECT_EQ(state.UserProp->TerritoryTaxUpdated, clock.localTime());
  EXPECT_EQ(state.GetEquippedHero(CreatureType::KNIGHT)->DataId, 1);
  EXPECT_TRUE(state.GetHeroStatus(CreatureType::KNIGHT));
  EXPECT_TRUE(state.GetRaidRanking(1) && state.GetRaidRanking(2));
  EXPECT_EQ(state.JewelDeckList.size(), 12);
  for (SkillType type : {SkillType::ACTIVE, SkillType::PASSIVE})
    for (int32 deck = 0; deck < 5; ++deck)
      EXPECT_EQ(state.GetActionSkillDeck(type, deck)->SkillEnabledList, (Array<uint8>{1, 1, 1, 1, 1}));
  EXPECT_EQ(player.login.RankerList.size(), 3);
  EXPECT_EQ(player.login.ServerTime, clock.localTime());
  EXPECT_EQ(player.login.ServerProp->ServerNo, state.UserProp->ServerNo);
}

// The device's clock is wrong for some time, and right again at the end.
TEST_F(AccountTest, timeNeverRunsBack) {
  constexpr double hour = 3600, day = 24 * hour;
  struct Step {
    double device, server;  // how far their clocks move
  };
  const Step steps[] = {
      {hour, hour},
      {30 * day, 30 * day},  // nobody can tell a wrong date from a long absence
      {hour - 30 * day, 0},
      {hour, hour},
      {-20'000 * day, 0},  // an empty battery
      {20'000 * day, 0},
      {3 * day, day},  // counts as a day at most
      {40 * day, 12 * day + hour},
  };
  const std::string key = newKey();
  for (const bool restarts : {false, true}) {
    DateTime before = Player(port(), key).login.ServerTime;
    for (const Step& step : steps) {
      if (restarts) server.reset();
      clock.step(step.device);
      if (restarts) start();
      const DateTime now = Player(port(), key).login.ServerTime;
      EXPECT_EQ(now.secondsSince(before), step.server)
          << step.device / hour << " hours, restarts: " << restarts;
      before = now;
    }
  }
}

// The device's clock is 30 days ahead, and right again when the server starts the next time.
TEST_F(AccountTest, timeGoesOnFromTheServersLastDay) {
  constexpr double ahead = 30 * 86'400;
  const std::string key = newKey();
  const DateTime right = Player(port(), key).login.ServerTime;
  const int64 day = right.ticks() / DateTime::ticksPerDay;
  auto timeAfterRestart = [&] {
    server.reset();
    clock.step(-ahead);
    start();
    return Player(port(), newKey()).login.ServerTime;
  };

  start();  // logs the player out
  clock.step(ahead);
  server->command("");  // nobody is online, but the server pays what is due on this day
  EXPECT_EQ(timeAfterRestart(), right.addSeconds(ahead).date());

  // An earlier version followed the clock back. This player hasn't logged in since.
  clock.step(ahead);
  Player(port(), key);
  server.reset();
  {
    Database database(settings().data / "server.db");
    database.setNumber("day", day);
    database.setNumber("week", (day + 2) / 7);
    database.setNumber("ahead", 0);
  }
  EXPECT_EQ(timeAfterRestart(), right);
}

TEST_F(AccountTest, oneLoginAtATime) {
  std::string key = newKey();
  std::optional<Player> player(std::in_place, port(), key);
  Secret token = player->login.ResumeToken;

  Client other(port());
  EXPECT_EQ(other.ask(ConnectReqPacket{"nobody's"}), CONNECT_INVALID_GUID);
  EXPECT_EQ(other.ask(ConnectReqPacket{Secret(key)}), CONNECT_DUPLICATED);
  EXPECT_EQ(other.ask(ReconnectReqPacket{Secret(key), "made up", gameVersion}), RECONNECT_EXPIRED);
  EXPECT_EQ(other.ask(ReconnectReqPacket{Secret(key), "", gameVersion}), RECONNECT_EXPIRED);
  EXPECT_EQ(other.ask(ReconnectReqPacket{"nobody's", token, gameVersion}), RECONNECT_NO_PLAYER);

  // A client with a valid token resumes its session. The old token also works, in case the answer with the
  // new one was lost.
  auto next = other.ask<ReconnectSuccessResPacket>(ReconnectReqPacket{Secret(key), token, gameVersion});
  EXPECT_NE(next.ResumeToken, token);
  EXPECT_FALSE(player->next()) << "the connection before is over";
  Client again(port());
  EXPECT_EQ(again.ask(ReconnectReqPacket{Secret(key), token, gameVersion}), SUCCESS);
  EXPECT_EQ(again.ask(StageRankingReqPacket()), SUCCESS);

  start();
  Client later(port());
  EXPECT_EQ(later.ask(ReconnectReqPacket{Secret(key), token, gameVersion}), SUCCESS)
      << "after a restart, too";
}

// The server keeps the values that it decides, and takes everything else from the last upload.
TEST_F(AccountTest, uploads) {
  std::string key = newKey("Uploader");
  {
    Player player(port(), key);
    PropertyStorage& state = player.state;
    state.UserProp->UserName = "Somebody";
    state.UserProp->UserNo = 1;
    state.UserProp->GuildNo = 5;
    state.UserProp->Diamond = 77;
    state.UserProp->LastUpdated = DateTime(2026, 1, 2);
    state.RankingProp->Rank = 1;
    state.GetRaidRanking(1)->MaxDamage = 1e9;
    state.Add(std::make_shared<PetProperty>(PetProperty{.DataId = 3, .Level = 4}));
    player.send(PropertySyncReqPacket{makeUpload(state, [](PropertySyncType) { return true; })});
    // A second upload that contains only UserProp changes nothing else.
    player.send(PropertySyncReqPacket{makeUpload(state, [](PropertySyncType) { return false; })});
    // An upload with an impossible value in UserProp is ignored.
    const UserProperty sound = *state.UserProp;
    void (*const spoilers[])(UserProperty&) = {
        [](UserProperty& user) { user.BattlePower = std::numeric_limits<double>::quiet_NaN(); },
        [](UserProperty& user) { user.Gold = -1; },
        [](UserProperty& user) { user.Diamond = -1; },
        [](UserProperty& user) { user.MaxStageNo = 1'000'000; },
    };
    for (auto spoil : spoilers) {
      *state.UserProp = sound;
      state.UserProp->Diamond = 78;
      spoil(*state.UserProp);
      player.send(PropertySyncReqPacket{makeUpload(state, [](PropertySyncType) { return false; })});
    }
    EXPECT_EQ(player.ask(StageRankingReqPacket()), SUCCESS);
  }
  start();
  Player player(port(), key);
  const UserProperty& user = *player.state.UserProp;
  EXPECT_EQ(user.UserName, "Uploader");
  EXPECT_GT(user.UserNo, 1);
  EXPECT_EQ(user.GuildNo, 0);
  EXPECT_EQ(user.Diamond, 77);
  EXPECT_EQ(user.LastUpdated, DateTime(2026, 1, 2)) << "a login compares it with the client's copy";
  EXPECT_GT(player.state.RankingProp->Rank, 1);
  EXPECT_EQ(player.state.GetRaidRanking(1)->MaxDamage, 0);
  EXPECT_EQ(player.state.GetPet(3)->Level, 4);
}

// Half of a large upload would be a state that the player never had.
TEST_F(AccountTest, anUploadInSeveralMessagesCountsWhenTheLastOneHasCome) {
  const std::string key = newKey("Keeper");
  for (bool lastOneComes : {false, true}) {
    {
      Player player(port(), key);
      player.state.Add(std::make_shared<PetProperty>(PetProperty{.DataId = 3}));
      player.state.Add(std::make_shared<RingProperty>(RingProperty{.DataId = 4}));
      for (auto kind : {PropertySyncType::PET, PropertySyncType::RING}) {
        auto ahead = makeUpload(player.state, [=](auto any) { return any == kind; });
        ahead->UserProp = nullptr;
        player.send(PropertySyncReqPacket{ahead});
      }
      if (lastOneComes)
        player.send(PropertySyncReqPacket{makeUpload(player.state, [](auto) { return false; })});
      EXPECT_EQ(player.ask(StageRankingReqPacket()), SUCCESS);
    }
    start();
    const PropertyStorage kept = Player(port(), key).state;
    EXPECT_EQ(kept.GetPet(3) != nullptr, lastOneComes);
    EXPECT_EQ(kept.GetRing(4) != nullptr, lastOneComes);
  }
}

TEST_F(AccountTest, APowerCutLosesNoAccountNameOrMail) {
  Disk disk;
  start();
  auto cutPower = [&] {
    disk.cutPower();
    server.reset();
    disk.restore();
    start();
  };
  const InsertMailReq letter{std::make_shared<MailProperty>(
      MailProperty{.Title = "Pack", .ExpiredTime = clock.localTime().addDays(7)})};
  const std::string key = newKey();
  cutPower();
  {
    Player player(port(), key);
    EXPECT_EQ(player.ask(ChangeNickNameReqPacket{"Lucky"}), SUCCESS);
    cutPower();
  }
  {
    Player player(port(), key);
    EXPECT_EQ(player.state.UserName(), "Lucky");
    EXPECT_EQ(player.ask(letter), SUCCESS);
    cutPower();
  }
  {
    Player player(port(), key);
    EXPECT_EQ(player.state.MailList.size(), 1);
    // The server only answers when the mail is saved, so not while the disk is full.
    disk.setFull(true);
    player.send(letter);
    EXPECT_EQ(player.ask(StageRankingReqPacket()), SUCCESS);
    disk.setFull(false);
    EXPECT_EQ(player.answer(PROTOCOL::INSERT_MAIL_REQ), SUCCESS);
    cutPower();
  }
  {
    // The game is killed before the server has answered. It couldn't save its claim, because its own disk is
    // full, too. So the server must still have the mails at the next login.
    Player player(port(), key);
    EXPECT_EQ(player.state.MailList.size(), 2);
    disk.setFull(true);
    player.send(ReceiveMailItemReq{player.state.GetAllMail()});
    EXPECT_EQ(player.ask(StageRankingReqPacket()), SUCCESS);
  }
  Player(port(), newKey("Friend"));  // the server has noticed by now that the game is gone
  disk.setFull(false);
  EXPECT_EQ(Player(port(), key).state.MailList.size(), 2);
  server.reset();
}

// Only the account with the damaged part goes back to the older copy. Its mail and the other player's state
// are kept.
TEST_F(AccountTest, anUnreadablePartSendsOnlyItsAccountBackToTheCopy) {
  const std::string keys[] = {newKey("Unlucky"), newKey("Friend")};
  const std::filesystem::path file = settings().data / "server.db", copy = file.string() + ".copy";
  std::string olderCopy;
  int64 unlucky = 0;
  for (int64 diamonds : {5, 6}) {
    for (const std::string& key : keys) {
      Player player(port(), key);
      if (key == keys[0]) unlucky = player.no();
      player.state.UserProp->Diamond = diamonds;
      player.state.Add(std::make_shared<PetProperty>(PetProperty{.DataId = 3, .Level = 1}));
      player.send(PropertySyncReqPacket{makeUpload(player.state, [](auto) { return true; })});
      EXPECT_EQ(player.ask(StageRankingReqPacket()), SUCCESS);
    }
    if (diamonds == 6) server->command("give Unlucky DIAMOND 0 777");
    server.reset();
    if (diamonds == 5) olderCopy = readFile(copy, SIZE_MAX).value();
    if (diamonds == 5) start();
  }
  Database(file).run("UPDATE part SET content = 'damaged' WHERE account = ? AND name = 'PetList'", unlucky);
  writeFile(copy, olderCopy);

  start();
  Player player(port(), keys[0]), neighbour(port(), keys[1]);
  EXPECT_EQ(player.state.UserProp->Diamond, 5);
  EXPECT_NE(player.state.GetPet(3), nullptr);
  EXPECT_EQ(player.state.MailList.size(), 1);
  EXPECT_EQ(neighbour.state.UserProp->Diamond, 6);
}

// An operator's change reaches the player at the next login, whatever the client uploads before.
TEST_F(AccountTest, forcedState) {
  std::string key = newKey("Mover");
  {
    Player player(port(), key);
    server->command("stage Mover 30");
    EXPECT_EQ(server->command("stage Mover 99999999999"), "99999999999 isn't a valid number.");
    player.send(PropertySyncReqPacket{makeUpload(player.state, [](PropertySyncType) { return false; })});
    EXPECT_EQ(player.ask(StageRankingReqPacket()), SUCCESS);
  }
  for (int login = 0; login < 2; ++login) {  // twice, because the first answer may have been lost
    Player player(port(), key);
    EXPECT_EQ(player.state.UserProp->MaxStageNo, 30);
    EXPECT_NE(player.state.UserProp->ForceSync, 0);
    if (login == 0) continue;
    player.state.UserProp->MaxStageNo = 31;
    player.send(PropertySyncReqPacket{makeUpload(player.state, [](PropertySyncType) { return false; })});
    EXPECT_EQ(player.ask(StageRankingReqPacket()), SUCCESS);
  }
  Player player(port(), key);
  EXPECT_EQ(player.state.UserProp->MaxStageNo, 31);
  EXPECT_EQ(player.state.UserProp->ForceSync, 0);
}

TEST_F(AccountTest, names) {
  Player player(port(), newKey());
  const std::pair<const char*, PACKET_RESULT> names[] = {
      {"Midori", CREATE_USER_CONFLICT_NAME},
      {"midori", CREATE_USER_CONFLICT_NAME},
      {"knight", CREATE_USER_WRONG_NAME},
      {"a", CREATE_USER_WRONG_NAME},
      {"a name that is long", CREATE_USER_WRONG_NAME},
      {"<b>", SUCCESS},
      {"<b>", SUCCESS},
      {" New Name", SUCCESS},
      {"NEWNAME", SUCCESS},
  };
  for (auto& [name, result] : names) EXPECT_EQ(player.ask(ChangeNickNameReqPacket{name}), result) << name;
  Client other(port());
  EXPECT_EQ(other.ask(CreateUserReqPacket{"NewName"}), CREATE_USER_CONFLICT_NAME);
  EXPECT_EQ(player.ask(DeleteUserReqPacket()), SUCCESS);
  EXPECT_EQ(other.ask(CreateUserReqPacket{"NewName"}), SUCCESS);
  EXPECT_EQ(other.ask(ConnectReqPacket{Secret(player.key)}), CONNECT_INVALID_GUID);

  const std::string key = newKey("Max");
  EXPECT_EQ(server->command("key Max"), key);
  EXPECT_EQ(server->command("key max"), GameServer::seededKey("max"));
}

TEST_F(AccountTest, shutOut) {
  std::string key = newKey("Culprit");
  const std::pair<const char*, PACKET_RESULT> blocks[] = {{"BLACKLIST", CONNECT_BANNED},
                                                          {"TEMPBAN 2", CONNECT_BANNED_TEMP},
                                                          {"CHATBAN 2", SUCCESS},
                                                          {"NONE", SUCCESS}};
  for (auto& [block, result] : blocks) {
    server->command("block Culprit " + std::string(block));
    Client client(port());
    EXPECT_EQ(client.ask(ConnectReqPacket{Secret(key)}), result) << block;
  }
  server->command("block Culprit TEMPBAN 2");
  clock.step(2 * 3600 + 1);
  Player player(port(), key);
  server->command("block Culprit CHATBAN 2");
  EXPECT_EQ(player.hear<UserBlockNotifyPakcet>().Type, BlockReasonType::CHATBAN);

  // A player who is blocked while online is logged out, and can't log in again.
  server->command("block Culprit BLACKLIST");
  EXPECT_EQ(player.ask(StageRankingReqPacket()), INVALID_USER);
  EXPECT_EQ(player.ask(ReconnectReqPacket{Secret(key), player.login.ResumeToken, gameVersion}),
            CONNECT_BANNED);
  server->command("block Culprit NONE");
  player.connect();

  server->command("maintenance on");
  EXPECT_EQ(player.next()->id, PROTOCOL::SERVER_MAINTENANCE_NOTIFY);
  Client client(port());
  EXPECT_EQ(client.ask(ConnectReqPacket{Secret(keyOf("new"))}), SERVER_MAINTENANCE);
  EXPECT_EQ(client.ask(VersionReqPacket{gameVersion}), SERVER_MAINTENANCE);
  server->command("maintenance off");
  EXPECT_EQ(client.ask(VersionReqPacket{gameVersion}), SUCCESS);
}

TEST_F(AccountTest, announcesAMergerUntilItIsWithdrawn) {
  const std::string key = newKey();
  server->command("merger 2 3 7");
  start();
  const auto merger = Player(port(), key).login.ServerMergerProp;
  ASSERT_TRUE(merger);
  EXPECT_EQ(std::tuple(merger->MergedServerNo1, merger->MergedServerNo2, merger->NewServerLevel,
                       merger->NewServerNo),
            std::tuple(1, 2, 3, 7));
  server->command("merger");
  EXPECT_FALSE(Player(port(), key).login.ServerMergerProp);
}

// The server is killed while all players upload. It must still have every state that a player knows to be
// stored.
TEST_F(AccountTest, killedServer) {
  constexpr int kills = 5, players = 8;
  std::map<std::string, int64> known;
  for (int i = 0; i < players; ++i) known[newKey()] = 0;
  server.reset();

  for (int kill = 0; kill < kills; ++kill) {
    int pipes[2];
    ASSERT_EQ(pipe(pipes), 0);
    pid_t process = fork();
    if (process == 0) {
      GameServer child(settings(), clock);
      int port = child.ports().game;
      if (write(pipes[1], &port, sizeof port) == sizeof port) pause();
      _exit(1);
    }
    int port = 0;
    ASSERT_EQ(read(pipes[0], &port, sizeof port), static_cast<ssize_t>(sizeof port));

    std::vector<std::unique_ptr<Player>> online;
    for (auto& [key, diamonds] : known) {
      online.push_back(std::make_unique<Player>(port, key));
      EXPECT_GE(online.back()->state.UserProp->Diamond, diamonds);
    }
    for (int round = 0; round < 4 + kill * 3; ++round)
      for (auto& player : online) {
        int64& diamonds = player->state.UserProp->Diamond;
        ++diamonds;
        player->send(PropertySyncReqPacket{makeUpload(player->state, [](auto) { return true; })});
        if (round % 3 == 0 && player->ask(StageRankingReqPacket()) == SUCCESS) known[player->key] = diamonds;
      }
    ::kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
    close(pipes[0]), close(pipes[1]);
  }
  start();
  for (auto& [key, diamonds] : known) {
    Player player(this->port(), key);
    EXPECT_GT(diamonds, 0);
    EXPECT_GE(player.state.UserProp->Diamond, diamonds);
  }
}
