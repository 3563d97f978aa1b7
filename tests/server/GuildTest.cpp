#include "Client.h"
#include "records/GuildRules.h"
#include "records/StateExchange.h"
#include "records/messages/Account.h"
#include "records/messages/Chat.h"
#include "records/messages/Duel.h"
#include "records/messages/Guild.h"
#include "records/messages/GuildActions.h"
#include "records/messages/LoginData.h"
#include "server/Database.h"

using namespace GuildRules;

namespace {

constexpr double hour = 3600, day = 24 * hour;
constexpr int64 ironWolves = 1, dawnGuard = 2;  // the first takes everybody, the second approves applications

class GuildTest : public ServerTest {
 protected:
  GuildTest() { restart(); }

  // Restarts the server with the shipped tables. Nobody is logged in afterwards.
  void restart() {
    server.reset();
    server.emplace(GameServer::Settings{folder / "shipped", builtFolder("tables"), {0, 0, 0}}, clock);
  }
  // Lets game time pass. Returns when everything that is due by then has happened.
  void pass(double seconds) {
    clock.step(seconds);
    server->command("");
    server->command("");
  }

  Player& newPlayer(const std::string& name) { return players.emplace_back(port(), newKey(name)); }
  int64 found(Player& leader, const std::string& name,
              GuildJoinType joining = GuildJoinType::JOIN_PERMISSION) {
    CreateGuildReqPacket request{name, 1, 0, static_cast<uint8>(joining), ""};
    return leader.ask<CreateGuildResPacket>(request).GuildProp->GuildNo;
  }
  void takeIn(Player& leader, int64 guild, Player& player,
              GuildMemberGrade grade = GuildMemberGrade::MEMBER) {
    EXPECT_EQ(player.ask<ApplyGuildResPacket>(ApplyGuildReqPacket{guild, 0}).State, Waits);
    EXPECT_EQ(leader.ask(AcceptGuildAdmissionReqPacket{player.no()}), SUCCESS);
    if (grade == GuildMemberGrade::MEMBER) return;
    EXPECT_EQ(leader.ask(ChangeGuildMemberGradeReqPacket{player.no(), static_cast<uint8>(grade)}), SUCCESS);
  }
  static auto membersOf(Client& asker, int64 guild) {
    return asker.ask<GetGuildMemberResPacket>(GetGuildMemberReqPacket{static_cast<int32>(guild)}).MemberList;
  }
  // Returns the record of this type that a player receives at login.
  template <class News>
  News atLogin(const std::string& name) {
    Client client(port());
    client.send(ConnectReqPacket{Secret(keyOf(name))});
    return client.hear<News>();
  }

  std::deque<Player> players;
};

}  // namespace

TEST_F(GuildTest, nobodyDoesWhatHeMayNot) {
  Player &leader = newPlayer("Leader"), &officer = newPlayer("Officer"), &member = newPlayer("Member"),
         &stranger = newPlayer("Stranger"), &rival = newPlayer("Rival"), &victim = newPlayer("Victim"),
         &first = newPlayer("First"), &second = newPlayer("Second");
  newPlayer("Guest");
  const int64 guild = found(leader, "Ours");
  takeIn(leader, guild, officer, GuildMemberGrade::CO_LEADER);
  takeIn(leader, guild, member);
  takeIn(leader, guild, victim);
  takeIn(first, found(first, "Theirs"), rival, GuildMemberGrade::CO_LEADER);
  ASSERT_EQ(second.ask(ApplyGuildReqPacket{guild, 0}), SUCCESS);
  Player& third = newPlayer("Third");
  ASSERT_EQ(third.ask(ApplyGuildReqPacket{guild, 0}), SUCCESS);

  // Each request is sent by these players, in this order. Most of those who may not send it come first, so
  // they are refused before it changes anything.
  Player* senders[] = {&stranger, &rival, &member, &officer, &leader};
  auto expect = [&](const auto& request, std::vector<PACKET_RESULT> answers) {
    for (std::size_t i = 0; i < answers.size(); ++i)
      EXPECT_EQ(nameOf(senders[i]->ask(request)), nameOf(answers[i]))
          << request.recordName << " of " << senders[i]->state.UserName();
  };
  expect(
      AcceptGuildAdmissionReqPacket{second.no()},
      {ACCEPT_GUILD_ADMISSION_FAIL_NOT_GUILD_MEMBER, ACCEPT_GUILD_ADMISSION_FAIL_NOT_IN_WAITING_LIST,
       ACCEPT_GUILD_ADMISSION_FAIL_NO_AUTHORITY, SUCCESS, ACCEPT_GUILD_ADMISSION_FAIL_NOT_IN_WAITING_LIST});
  expect(
      RefuseGuildAdmissionReqPacket{third.no()},
      {REFUSE_GUILD_ADMISSION_FAIL_NO_AUTHORITY, REFUSE_GUILD_ADMISSION_FAIL_NOT_IN_WAITING_LIST,
       REFUSE_GUILD_ADMISSION_FAIL_NO_AUTHORITY, SUCCESS, REFUSE_GUILD_ADMISSION_FAIL_NOT_IN_WAITING_LIST});
  expect(InviteGuildReqPacket{"Guest"},
         {INVITE_GUILD_FAIL_NOT_GUILD_MEMBER, SUCCESS, INVITE_GUILD_FAIL_NO_AUTHORITY, SUCCESS,
          INVITE_GUILD_FAIL_ALREADY_INVITED});
  expect(ApplyGuildReqPacket{guild, 1},
         {APPLY_GUILD_FAIL_NO_INVITED_USER, APPLY_GUILD_FAIL_GUILD_ALREADY_JOINED});
  expect(ChangeGuildNoticeReqPacket{"Hello"}, {CHANGE_GUILD_NOTCIE_FAIL_NOT_GUILD_MEMBER, SUCCESS,
                                               CHANGE_GUILD_NOTCIE_FAIL_NO_AUTHORITY, SUCCESS, SUCCESS});
  expect(UpdateGuildInfoReqPacket{2, 1, 1, "Ours", "Hi"},
         {UPDATE_GUILD_INFO_FAIL_NOT_GUILD_MEMBER, UPDATE_GUILD_INFO_FAIL_NO_AUTHORITY,
          UPDATE_GUILD_INFO_FAIL_NO_AUTHORITY, UPDATE_GUILD_INFO_FAIL_NO_AUTHORITY, SUCCESS});
  expect(ChangeGuildMemberGradeReqPacket{victim.no(), static_cast<uint8>(GuildMemberGrade::ELITE)},
         {CHANGE_GUILD_MEMBER_GRADE_FAIL_NOT_GUILD_MEMBER, CHANGE_GUILD_MEMBER_GRADE_FAIL_NO_AUTHORITY,
          CHANGE_GUILD_MEMBER_GRADE_FAIL_NO_AUTHORITY, CHANGE_GUILD_MEMBER_GRADE_FAIL_NO_AUTHORITY, SUCCESS});
  expect(PurchaseGuildBuffReqPacket{1, true},
         {PURCHASE_GUILD_BUFF_FAIL_NOT_GUILD_MEMBER, PURCHASE_GUILD_BUFF_FAIL_NOT_ENOUGHT_ITEM,
          BUY_GUILD_SHOP_ITEM_FAIL_NO_AUTHORITY, PURCHASE_GUILD_BUFF_FAIL_NOT_ENOUGHT_ITEM});
  expect(BuyGuildShopItemReqPacket{1},
         {BUY_GUILD_SHOP_ITEM_FAIL_NOT_GUILD_MEMBER, BUY_GUILD_SHOP_ITEM_FAIL_NOT_ENOUGHT_ITEM});
  expect(RequestDuelReqPacket{ContentsType::GUILD_ASSAULT, victim.no()},
         {PURCHASE_GUILD_BUFF_FAIL_NOT_GUILD_MEMBER, SUCCESS, REQUEST_DUEL_FAIL_NO_USER});

  // A leader can't manage members of other guilds, nor exceed the number of officers.
  EXPECT_EQ(first.ask(BanishGuildMemberReqPacket{victim.no()}), BANISH_GUILD_MEMBER_FAIL_NOT_GUILD_MEMBER);
  EXPECT_EQ(first.ask(ChangeGuildMemberGradeReqPacket{victim.no(), 1}),
            CHANGE_GUILD_MEMBER_GRADE_FAIL_TARGET_NO_GUILD_MEMBER);
  EXPECT_EQ(leader.ask(ChangeGuildMemberGradeReqPacket{victim.no(), 2}),
            CHANGE_GUILD_MEMBER_GRADE_FAIL_CO_LEADER_EXCEEDED);
  EXPECT_EQ(leader.ask(ChangeGuildMemberGradeReqPacket{leader.no(), 6}),
            CHANGE_GUILD_MEMBER_GRADE_FAIL_NO_AUTHORITY);

  expect(BanishGuildMemberReqPacket{victim.no()},
         {BANISH_GUILD_MEMBER_FAIL_NOT_GUILD_MEMBER, BANISH_GUILD_MEMBER_FAIL_NO_AUTHORITY,
          BANISH_GUILD_MEMBER_FAIL_NO_AUTHORITY, BANISH_GUILD_MEMBER_FAIL_NO_AUTHORITY, SUCCESS});
  expect(DisbandGuildReqPacket{}, {DISBAND_GUILD_FAIL_NO_GUILD_MEMBER, DISBAND_GUILD_FAIL_NO_AUTHORITY,
                                   DISBAND_GUILD_FAIL_NO_AUTHORITY, DISBAND_GUILD_FAIL_NO_AUTHORITY,
                                   DISBAND_GUILD_FAIL_GUILD_MEMBER_EXISTS});
  expect(LeaveGuildReqPacket{},
         {LEAVE_GUILD_FAIL_NO_GUILD_MEMBER, SUCCESS, SUCCESS, SUCCESS, LEAVE_GUILD_FAIL_NO_AUTHORITY});
  EXPECT_EQ(member.ask(ApplyGuildReqPacket{ironWolves, 0}), APPLY_GUILD_FAIL_REJOINED_TIME_LIMIT);
  EXPECT_EQ(victim.ask(ApplyGuildReqPacket{ironWolves, 0}), SUCCESS) << "he didn't choose to leave";

  // The leader hands the guild over. The new leader disbands it.
  EXPECT_EQ(leader.ask(ChangeGuildMemberGradeReqPacket{second.no(), 1}), SUCCESS);
  EXPECT_EQ(leader.ask(LeaveGuildReqPacket{}), SUCCESS);
  EXPECT_EQ(second.ask(DisbandGuildReqPacket{}), SUCCESS);
  EXPECT_EQ(second.ask(SearchGuildReqPacket{"Ours"}), SEARCH_GUILD_FAIL_NO_GUILD);
}

TEST_F(GuildTest, textsAreMadePlainOrRefused) {
  Player& leader = newPlayer("Leader");
  const std::pair<CreateGuildReqPacket, PACKET_RESULT> refused[] = {
      {{"A", 1, 0, 0, ""}, CREATE_GUILD_FAIL_INVALID_GUILD_NAME},
      {{" \u202e\n ", 1, 0, 0, ""}, CREATE_GUILD_FAIL_INVALID_GUILD_NAME},
      {{std::string(16, 'x'), 1, 0, 0, ""}, CREATE_GUILD_FAIL_INVALID_GUILD_NAME},
      {{"Old Oak\u200b ", 1, 0, 0, ""}, CREATE_GUILD_FAIL_DUPLICATED_GUILD_NAME},
      {{"old oak", 1, 0, 0, ""}, CREATE_GUILD_FAIL_DUPLICATED_GUILD_NAME},
      {{"Fine", 1, 0, 0, std::string(81, 'x')}, CREATE_GUILD_FAIL_INVALID_NOTICE},
      {{"Fine", 999, 0, 0, ""}, INVALID_PARAMETER},
  };
  for (const auto& [request, reason] : refused) EXPECT_EQ(leader.ask(request), reason) << request.GuildName;

  found(leader, "Fine");
  EXPECT_EQ(leader.ask(ChangeGuildNoticeReqPacket{std::string(5000, 'x')}),
            CHANGE_GUILD_NOTCIE_FAIL_INVALID_NOTICE);
  const char* wild = "\n a\r\u202e\x01<b>\xff e\u0301\u0301\u0301\u0301\u0301 ";
  const char* plain = "a <b> e\u0301\u0301\u0301";
  EXPECT_EQ(leader.ask<ChangeGuildNoticeResPacket>(ChangeGuildNoticeReqPacket{wild}).Notice, plain);
  leader.send(ChatReqPacket{.Type = ChatType::GUILD_CHAT, .Message = wild});
  EXPECT_EQ(leader.hear<ChatNotifyPacket>().ChatList.at(0).Content, plain);

  EXPECT_EQ(leader.ask(UpdateGuildInfoReqPacket{1, 0, 0, "Fine ", ""}), SUCCESS);  // the same name
  EXPECT_EQ(leader.ask(UpdateGuildInfoReqPacket{1, 0, 0, "Finer", ""}), SUCCESS);
  pass(29 * day);
  EXPECT_EQ(leader.ask(UpdateGuildInfoReqPacket{1, 0, 0, "Finest", ""}),
            UPDATE_GUILD_INFO_FAIL_GUILD_NAME_CHANGE_TIME_LIMIT);
}

TEST_F(GuildTest, pointsBuyThingsAndAllOfItLasts) {
  Player& leader = newPlayer("Leader");
  const int64 guild = found(leader, "Ours");
  for (int days = 0; days < 10; ++days) {
    ASSERT_EQ(leader.ask(UpdateGuildAttendanceReqPacket{}), SUCCESS);
    EXPECT_NE(leader.ask(UpdateGuildAttendanceReqPacket{}), SUCCESS) << "once a day";
    pass(day);
  }
  EXPECT_EQ(leader.ask(BuyGuildShopItemReqPacket{10}), BUY_GUILD_SHOP_ITEM_FAIL_NO_AUTHORITY) << "its level";
  ASSERT_EQ(leader.ask(BuyGuildShopItemReqPacket{1}), SUCCESS);
  EXPECT_GT(leader.hear<InsertMailSuccessRes>().MailProp->Value, 0);
  ASSERT_EQ(leader.ask(PurchaseGuildBuffReqPacket{1, true}), SUCCESS);
  const DateTime once = leader.hear<GuildBuffNotifyPacket>().BuffList.at(0)->BuffExpiredTime;
  ASSERT_EQ(leader.ask(PurchaseGuildBuffReqPacket{1, false}), SUCCESS);
  EXPECT_EQ(membersOf(leader, guild).size(), 1);

  restart();
  const auto book = atLogin<GuildAccountBookNotifyPacket>("Leader").AccountBookList;
  ASSERT_EQ(book.size(), 2) << "diamonds aren't the guild's";
  EXPECT_EQ(book[1]->BuffId, firstShopEntry + 1);
  restart();
  const auto record = atLogin<GuildInfoNotifyPacket>("Leader").GuildProp;
  EXPECT_EQ(record->GuildLevel, 2);
  EXPECT_EQ(record->GuildFunds, record->GuildContribution - book[0]->Expense);
  restart();
  const DateTime twice = atLogin<GuildBuffNotifyPacket>("Leader").BuffList.at(0)->BuffExpiredTime;
  EXPECT_EQ(twice.secondsSince(once), once.secondsSince(clock.localTime()));
}

TEST_F(GuildTest, fellowsHearOfNewNamesAndStages) {
  Player &leader = newPlayer("Leader"), &member = newPlayer("Member");
  takeIn(leader, found(leader, "Ours"), member);
  auto nextChange = [&] {
    auto news = leader.hear<GuildMemberListNotifyPacket>();
    while (news.NotifyReason != Changed) news = leader.hear<GuildMemberListNotifyPacket>();
    return news.MemberList.at(0);
  };
  ASSERT_EQ(member.ask(ChangeNickNameReqPacket{"Renamed"}), SUCCESS);
  EXPECT_EQ(nextChange()->UserName, "Renamed");
  member.state.UserProp->MaxStageNo = 7;
  member.send(PropertySyncReqPacket{makeUpload(member.state, [](auto) { return true; })});
  EXPECT_EQ(nextChange()->StageNo, 7);
}

TEST_F(GuildTest, somebodyWhoPlaysAloneHasCompany) {
  Player& founder = newPlayer("Founder");
  const int64 guild = found(founder, "Ours");
  pass(5 * 60);
  const auto guest = founder.hear<GuildAdmissionWaitingListNotifyPacket>().MemberList.at(0);
  EXPECT_EQ(founder.ask(RefuseGuildAdmissionReqPacket{guest->Prop->UserNo}), SUCCESS);
  EXPECT_EQ(founder.ask(InviteGuildReqPacket{guest->UserName}), SUCCESS);
  pass(60);
  EXPECT_EQ(membersOf(founder, guild).size(), 2);

  // An application is also answered if the server was off.
  EXPECT_EQ(newPlayer("Loner").ask<ApplyGuildResPacket>(ApplyGuildReqPacket{dawnGuard, 0}).State, Waits);
  server.reset();
  clock.step(2 * day);
  restart();
  EXPECT_EQ(atLogin<GuildInfoNotifyPacket>("Loner").GuildProp->GuildNo, dawnGuard);
  EXPECT_GT(atLogin<GuildInfoNotifyPacket>("Founder").GuildProp->GuildContribution, 0)
      << "the guest has come by";

  Player& wanted = newPlayer("Wanted");
  wanted.state.UserProp->MaxStageNo = 200;
  wanted.send(PropertySyncReqPacket{makeUpload(wanted.state, [](auto) { return true; })});
  EXPECT_EQ(wanted.ask(GetGuildRecommendationReqPacket{}), SUCCESS);
  pass(60);
  const int64 host = wanted.hear<GuildInvitationListNotifyPacket>().InfoList.at(0)->Prop->GuildNo;
  EXPECT_EQ(wanted.ask<ApplyGuildResPacket>(ApplyGuildReqPacket{host, 1}).State, Joins);
}

// The server plays the other members of this guild.
TEST_F(GuildTest, membersCheckInAtDifferentTimesOfTheDay) {
  Player& player = newPlayer("Player");
  EXPECT_EQ(player.ask<ApplyGuildResPacket>(ApplyGuildReqPacket{ironWolves, 0}).State, Joins);
  auto checkedIn = [&] {
    return std::ranges::count_if(membersOf(player, ironWolves), [&](const auto& member) {
      return member->MemberProp->AttendanceDate.date() == clock.localTime().date();
    });
  };
  pass(day - clock.localTime().secondsSince(clock.localTime().date()) + 6);  // until just after midnight
  const auto early = checkedIn();
  pass(day - 60);
  EXPECT_LT(early, 3);
  EXPECT_GT(checkedIn(), 5);
}

TEST_F(GuildTest, theBestGuildHasBuffsThoughNobodyPlaysItsLeader) {
  Player& player = newPlayer("Player");
  EXPECT_EQ(player.ask<ApplyGuildResPacket>(ApplyGuildReqPacket{ironWolves, 0}).State, Joins);
  pass(day);
  EXPECT_EQ(atLogin<GuildBuffNotifyPacket>("Player").BuffList.size(), 1);
}

TEST_F(GuildTest, aNewMemberIsAttackedByRivalsOfTheSameStrength) {
  Player& player = newPlayer("Player");
  EXPECT_EQ(player.ask<ApplyGuildResPacket>(ApplyGuildReqPacket{ironWolves, 0}).State, Joins);
  EXPECT_TRUE(player.hear<GuildAssaultNotifyPacket>().PropList.empty()) << "nobody could take revenge";
  pass(60);
  // Rivals have won at least the newest of the assaults.
  const Ref<GuildAssaultProperty> assault = atLogin<GuildAssaultNotifyPacket>("Player").PropList.at(0);
  EXPECT_EQ(assault->TargetUserNo, player.no());
  EXPECT_EQ(assault->WinnerUserNo, assault->AttackerUserNo);
  EXPECT_LT(assault->AttackerStageNo, 50);
}

TEST_F(GuildTest, assaultAndRevenge) {
  Player &attacker = newPlayer("Attacker"), &target = newPlayer("Target"), &avenger = newPlayer("Avenger");
  found(attacker, "Theirs");
  const int64 guild = found(target, "Ours");
  takeIn(target, guild, avenger);
  const FinishGuildAssaultReqPacket won{guild, target.no(), attacker.no()};
  EXPECT_EQ(attacker.ask(won), INVALID_PARAMETER) << "without a fight";
  ASSERT_EQ(attacker.ask(RequestDuelReqPacket{ContentsType::GUILD_ASSAULT, target.no()}), SUCCESS);
  const auto result = attacker.ask<FinishGuildAssaultResPacket>(won);
  EXPECT_EQ(result.TargetGuildName, "Ours");
  EXPECT_GT(result.GulidOccupation, 1);
  EXPECT_EQ(attacker.ask(won), INVALID_PARAMETER) << "counts once";
  EXPECT_EQ(
      attacker.ask<GuildMemberRankingResPacket>(GuildMemberRankingReqPacket{1}).RankingList.at(0)->Score,
      result.GulidOccupation);

  const int64 assault = target.hear<GuildAssaultNotifyPacket>().PropList.at(0)->InstanceId;
  const RequestDuelReqPacket revenge{ContentsType::GUILD_REVENGE, attacker.no(), assault};
  EXPECT_EQ(target.ask<RequestDuelSuccessResPacket>(revenge).GuildAssaultInstanceId, assault);
  EXPECT_EQ(avenger.ask(revenge), SUCCESS);
  const FinishRevengeReqPacket avenged{assault, true};
  EXPECT_EQ(avenger.ask<FinishRevengeResPacket>(avenged).GuildOccupation, result.GulidOccupation / 2);
  EXPECT_EQ(target.ask<FinishRevengeResPacket>(avenged).GuildOccupation, 0);
  EXPECT_EQ(target.ask(revenge), REQUEST_DUEL_FAIL_NO_USER);
}

TEST_F(GuildTest, relicsGoToTheMostDamageOfTheWeek) {
  Player &player = newPlayer("Leader"), &stranger = newPlayer("Stranger");
  const int64 guild = found(player, "Ours");
  auto holders = [&] { return player.ask<WorldMapInfoResPacket>(WorldMapInfoReqPacket{}).MarkerInfoList; };
  for (const auto& marker : holders()) EXPECT_GT(marker->GuildNo, 0) << marker->RegionId;
  const double best = player.ask<RelicInfoResPacket>(RelicInfoReqPacket{1}).RankingList.at(0)->Score;

  EXPECT_NE(stranger.ask(RelicBattleResultReqPacket{1, 5}), SUCCESS);
  EXPECT_NE(player.ask(RelicBattleResultReqPacket{12, 5}), SUCCESS) << "the guild's level";
  EXPECT_EQ(player.ask(RelicBattleResultReqPacket{1, -5}), INVALID_PARAMETER);
  ASSERT_EQ(player.ask(RelicBattleResultReqPacket{1, best / 2}), SUCCESS);
  EXPECT_GT(player.hear<RelicBuffInfoNotifyPacket>().BuffList.at(0)->Rank, 1);
  EXPECT_NE(player.ask(RelicBattleResultReqPacket{2, 5}), SUCCESS) << "one relic of a group";
  ASSERT_EQ(player.ask(RelicBattleResultReqPacket{1, best}), SUCCESS);
  EXPECT_EQ(player.hear<RelicBuffInfoNotifyPacket>().BuffList.at(0)->Rank, 1);
  EXPECT_EQ(holders().at(0)->GuildNo, guild);

  pass(7 * day);
  EXPECT_TRUE(player.hear<RelicBuffInfoNotifyPacket>().BuffList.empty());
  EXPECT_NE(holders().at(0)->GuildNo, guild);
  EXPECT_EQ(player.ask(RelicBattleResultReqPacket{2, 5}), SUCCESS);
}

TEST_F(GuildTest, damageForAGuildThatHasEndedCountsForNoOther) {
  Player& player = newPlayer("Leader");
  found(player, "Ours");
  ASSERT_EQ(player.ask(RelicBattleResultReqPacket{1, 500}), SUCCESS);
  ASSERT_EQ(player.ask(DisbandGuildReqPacket{}), SUCCESS);
  found(player, "The next");
  auto score = [&] { return player.ask<RelicInfoResPacket>(RelicInfoReqPacket{1}).MyGuildScore; };
  // The client uploads its total damage. The first 500 were for the guild that has ended. If the total is
  // 700, the result of a later fight was lost, and its 200 count for the new guild.
  for (auto [ownDamage, counted] : {std::pair(500, 0), {700, 200}}) {
    player.state.RelicWarList.clear();
    player.state.AddRelicWar(std::make_shared<RelicWarProperty>(
        RelicWarProperty{.UserNo = player.no(), .DataId = 1, .TotalDamage = static_cast<double>(ownDamage)}));
    player.state.UserProp->LastUpdated = clock.localTime();
    player.send(PropertySyncReqPacket{makeUpload(player.state, [](auto) { return true; })});
    EXPECT_EQ(score(), counted) << ownDamage;
  }
}

TEST_F(GuildTest, nobodyWaitsForADateOfAWrongClock) {
  const std::string key = newKey("Leaver");
  const int64 no = Player(port(), key).no();
  server.reset();
  Database(folder / "shipped/server.db")
      .run("INSERT INTO guild_leaver VALUES (?, ?)", no, clock.localTime().addDays(30).ticks());
  restart();
  EXPECT_EQ(Player(port(), key).ask(CreateGuildReqPacket{"Ours", 1, 0, 0, ""}), SUCCESS);
}
