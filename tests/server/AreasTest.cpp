#include "Client.h"
#include "records/StateExchange.h"
#include "records/messages/Account.h"
#include "records/messages/Chat.h"
#include "records/messages/Duel.h"
#include "records/messages/Guild.h"
#include "records/messages/GuildActions.h"
#include "records/messages/RaidAndTower.h"
#include "records/messages/Ranking.h"

using AreasTest = ServerTest;

TEST_F(AreasTest, mail) {
  Player player(port(), keyOf("mid"));
  server->command("give mid DIAMOND 0 500");
  auto mail = player.hear<InsertMailSuccessRes>().MailProp;
  EXPECT_EQ(mail->Value, 500);

  // The client claims that the mail has another value. The server's own value counts.
  auto own = std::make_shared<MailProperty>(MailProperty{.Title = "Gift", .Value = 3});
  own->ExpiredTime = clock.localTime().addHours(1);
  own = player.ask<InsertMailSuccessRes>(InsertMailReq{own}).MailProp;
  EXPECT_GT(own->InstanceId, mail->InstanceId);
  own->Value = 1e9;
  auto got = player.ask<ReceiveMailItemSuccessRes>(ReceiveMailItemReq{{mail, own}}).MailPropList;
  ASSERT_EQ(got.size(), 2);
  EXPECT_EQ(got[1]->Value, 3);
  EXPECT_TRUE(player.ask<ReceiveMailItemSuccessRes>(ReceiveMailItemReq{{mail, own}}).MailPropList.empty());

  own->InstanceId = 0;
  own->Value = -1;
  EXPECT_EQ(player.ask(InsertMailReq{own}), INVALID_PARAMETER);
  own->Value = 1;
  own = player.ask<InsertMailSuccessRes>(InsertMailReq{own}).MailProp;
  clock.step(3700);
  player.send(ReceiveMailItemReq{{own}});
  EXPECT_EQ(player.hear<DeleteMailNotifyPacket>().MailProp->InstanceId, own->InstanceId);
  EXPECT_TRUE(player.hear<ReceiveMailItemSuccessRes>().MailPropList.empty()) << "too old";

  // Mails wait for players who are offline. Other players can't claim them.
  server->command("give new GOLD 0 5");
  Player other(port(), keyOf("new"));
  ASSERT_EQ(other.state.MailList.size(), 1);
  mail = other.state.GetAllMail()[0];
  EXPECT_EQ(player.ask(ReceiveMailItemReq{{mail}}), INVALID_PARAMETER);
  EXPECT_EQ(other.ask<ReceiveMailItemSuccessRes>(ReceiveMailItemReq{{mail}}).MailPropList.size(), 1);

  // A mail that nobody claims is deleted after a week.
  server->command("give new GOLD 0 5");
  mail = other.hear<InsertMailSuccessRes>().MailProp;
  clock.step(8 * 86'400);
  EXPECT_EQ(other.hear<DeleteMailNotifyPacket>().MailProp->InstanceId, mail->InstanceId);
  other.connect();
  EXPECT_TRUE(other.state.MailList.empty());

  // The clock was only ahead, and is right at the server's next start.
  server.reset();
  clock.step(-8 * 86'400);
  start();
  Player again(port(), keyOf("new"));
  const auto back = again.ask<ReceiveMailItemSuccessRes>(ReceiveMailItemReq{again.state.GetAllMail()});
  ASSERT_EQ(back.MailPropList.size(), 1);
  EXPECT_EQ(back.MailPropList[0]->InstanceId, mail->InstanceId);

  // The server's time is still ahead. A mail that expires now has really expired, and stays away.
  mail = std::make_shared<MailProperty>(
      MailProperty{.Title = "Gift", .Value = 1, .ExpiredTime = again.login.ServerTime.addHours(1)});
  mail = again.ask<InsertMailSuccessRes>(InsertMailReq{mail}).MailProp;
  clock.step(86'400);
  EXPECT_EQ(again.hear<DeleteMailNotifyPacket>().MailProp->InstanceId, mail->InstanceId);
  start();
  EXPECT_TRUE(Player(port(), keyOf("new")).state.MailList.empty());
}

// The clock was ahead at one start, but not so far that the mail had expired, and far behind at the next one.
TEST_F(AreasTest, aMailLastsAWeekThoughTheClockWasAhead) {
  constexpr double day = 86'400;
  server->command("give new GOLD 0 5");
  auto startAfter = [&](double days) {
    server.reset();
    clock.step(days * day);
    start();
    return Player(port(), keyOf("new")).state.GetMailCount();
  };
  constexpr double decades = 10'000;  // days
  EXPECT_EQ(startAfter(6.5), 1);
  EXPECT_EQ(startAfter(-decades), 1);
  EXPECT_EQ(startAfter(decades - 6.5), 1);
  for (int days = 1; days < 7; ++days) EXPECT_EQ(startAfter(1), 1) << "after days: " << days;
  startAfter(1);
  EXPECT_EQ(startAfter(1), 0);
}

TEST_F(AreasTest, aMailLastsAWeekThoughTheClockIsSetWhileTheServerRuns) {
  constexpr double day = 86'400;
  server->command("give new GOLD 0 5");
  for (double days : {6.5, -6.5, 1., 1., 1., 1., 1., 1.}) {
    clock.step(days * day);
    EXPECT_EQ(Player(port(), keyOf("new")).state.GetMailCount(), 1);
  }
}

TEST_F(AreasTest, fewBuffsForEverybodyADay) {
  setTable("premium_buff", "available=y; iap_data_id=1; duration=120");
  start();
  Player buyer(port(), keyOf("mid"));
  auto buy = [&] {
    const GetDeveloperPayloadReqPacket wish{IapPurchaseType::CASH, "pass"};
    const Secret ticket = buyer.ask<GetDeveloperPayloadSuccessResPacket>(wish).PurchaseToken;
    return buyer.ask(VerifyGoogleReceiptReqPacket{"pass", ticket});
  };
  for (int times = 0; times < 3; ++times) EXPECT_EQ(buy(), SUCCESS);
  EXPECT_EQ(buy(), IAP_NOT_ENOUGH_PURCHASECOUNT);
  clock.step(86'400);
  EXPECT_EQ(buy(), SUCCESS);
}

// The server accepts at most 1000 mails an hour from a player's game, because each stays on the disk for
// weeks after it has been claimed.
TEST_F(AreasTest, lettersHaveAPace) {
  constexpr int atOnce = 100, mostAnHour = 1000;
  Player writer(port(), keyOf("new"));
  const InsertMailReq letter{std::make_shared<MailProperty>(
      MailProperty{.Title = "Pack", .ExpiredTime = clock.localTime().addDays(7)})};
  for (int written = 0; written < mostAnHour; written += atOnce) {
    ReceiveMailItemReq claim;
    claim.MailPropList.makePresent();
    for (int i = 0; i < atOnce; ++i)
      claim.MailPropList.push_back(writer.ask<InsertMailSuccessRes>(letter).MailProp);
    writer.ask(claim);
  }
  EXPECT_EQ(writer.ask(letter), ERROR);
  clock.step(60);
  EXPECT_EQ(writer.ask(letter), SUCCESS);
}

TEST_F(AreasTest, couponsAndTickets) {
  Player player(port(), keyOf("mid")), other(port(), keyOf("max"));
  EXPECT_EQ(player.ask<InstantCouponUseSuccessResPacket>(InstantCouponUseReqPacket{"Welcome "}).Reward->Value,
            1000);
  const std::pair<const char*, PACKET_RESULT> coupons[] = {{"WELCOME", INSTANTCOUPON_ALREADY_USED},
                                                           {" welcome ", INSTANTCOUPON_ALREADY_USED},
                                                           {"LASTYEAR", INSTANTCOUPON_EXPIRED},
                                                           {"NEXTYEAR", INSTANTCOUPON_TOO_EARLY},
                                                           {"welcome' --", INSTANTCOUPON_INVALID_DATA}};
  for (auto& [code, result] : coupons) EXPECT_EQ(player.ask(InstantCouponUseReqPacket{code}), result) << code;
  EXPECT_EQ(other.ask(InstantCouponUseReqPacket{"WELCOME"}), SUCCESS);

  GetDeveloperPayloadReqPacket wish{IapPurchaseType::CASH, "pass"};
  Secret ticket = player.ask<GetDeveloperPayloadSuccessResPacket>(wish).PurchaseToken;
  EXPECT_EQ(other.ask(VerifyGoogleReceiptReqPacket{"pass", ticket}), IAP_NO_PAYLOAD);
  EXPECT_EQ(player.ask(VerifyGoogleReceiptReqPacket{"castle", ticket}), IAP_INVALID_RECEIPT);
  auto sold =
      player.ask<VerifyGoogleReceiptSuccessResPacket>(VerifyGoogleReceiptReqPacket{"pass", ticket, ticket});
  EXPECT_EQ(sold.ProductId, "pass");
  EXPECT_EQ(sold.PurchaseType, IapPurchaseType::CASH);
  EXPECT_EQ(player.ask(VerifyGoogleReceiptReqPacket{"pass", ticket}), IAP_NO_PAYLOAD) << "used up";
  server->command("refuse GET_DEVELOPER_PAYLOAD_REQ IAP_CANCELED");
  EXPECT_EQ(player.ask(wish), IAP_CANCELED);
}

TEST_F(AreasTest, chatAndReports) {
  setTable(TEXT_REF,
           "alias=TEXT_HELLO; en=Hello\nalias=GUILD_WORDS; en=clan guild\nalias=TEXT_GUILD; en=Friends\n"
           "alias=TEXT_NPC_TALK_RIVAL; en=You have @2 and @3");
  setTable("npc_talk", "words=GUILD_WORDS; answer=TEXT_GUILD");
  start();
  Player mid(port(), keyOf("mid")), max(port(), keyOf("max")), nobody(port(), newKey());
  auto say = [&](const ChatReqPacket& line) {
    clock.step(5);  // the server limits how fast a player can write
    mid.send(line);
    EXPECT_EQ(mid.answer(PROTOCOL::CHAT_REQ), SUCCESS);
    return mid.hear<ChatNotifyPacket>().ChatList.at(0);
  };
  ChatReqPacket line{.Type = ChatType::CHAT, .Message = "hello"};
  say(line);
  const int32 rank = mid.ask<StageRankingSuccessResPacket>(StageRankingReqPacket()).MyRank;
  for (Player* player : {&max, &nobody}) {
    Chat heard = player->hear<ChatNotifyPacket>().ChatList.at(0);
    EXPECT_EQ(heard.StageRanking + 1, rank);
    EXPECT_EQ(heard.Name, "Midori");
    EXPECT_EQ(heard.Content, "hello");
    EXPECT_EQ(heard.UserNo, mid.no());
    EXPECT_EQ(heard.ServerNo, player->state.UserProp->ServerNo) << "or the client drops the line";
  }
  EXPECT_EQ(nobody.ask(line), ERROR) << "without a name";

  line.Type = ChatType::GUILD_CHAT;
  EXPECT_EQ(say(line).Type, ChatType::GUILD_CHAT);
  EXPECT_EQ(max.hear<ChatNotifyPacket>().ChatList.at(0).Type, ChatType::GUILD_CHAT) << "of the same guild";
  line.Type = ChatType::AI_CHAT;
  Chat answer = say(line);
  EXPECT_EQ(answer.DataId, 1);
  EXPECT_NE(answer.Content, "hello");
  line.Message = "What are GUILDS for?";
  EXPECT_EQ(say(line).Content, "Friends");
  line.Message = "Am I strong?";
  line.BattleParam = "hp:1,200, dmg:80, criDmg:2";
  EXPECT_EQ(say(line).Content, "You have 1A 200 and 80");

  // A player without a guild has received none of the last messages, but receives this one:
  line = {.Type = ChatType::SYSTEM_BROADCAST, .SystemMsgType = SystemMsgType::LEVEL_UP_MEDAL, .DataId = 4};
  line.Message = "Somebody";
  say(line);
  Chat news = nobody.hear<ChatNotifyPacket>().ChatList.at(0);
  EXPECT_EQ(news.SystemMsgType, SystemMsgType::LEVEL_UP_MEDAL);
  EXPECT_EQ(news.Name, "Midori");

  line.SystemMsgType = SystemMsgType::WORLD_BOSS_KILL;
  EXPECT_EQ(mid.ask(line), INVALID_PARAMETER);
  EXPECT_EQ(mid.ask(ChatReqPacket{.Message = std::string(60, 'x')}), INVALID_PARAMETER);
  server->command("block mid CHATBAN 1");
  EXPECT_EQ(mid.ask(ChatReqPacket{.Message = "hello"}), ERROR);
  line.SystemMsgType = SystemMsgType::LEVEL_UP_MEDAL;
  EXPECT_EQ(mid.ask(line), SUCCESS) << "the client itself has sent this";

  max.state.UserProp->MaxStageNo = 6;
  max.send(PropertySyncReqPacket{makeUpload(max.state, [](auto) { return false; })});
  EXPECT_EQ(nobody.ask(ReportChatViolationReq{"Midori"}), REPORT_CHAT_VIOLATION_FAIL_LEVEL_LIMIT);
  EXPECT_EQ(max.ask(ReportChatViolationReq{"nobody"}), REPORT_CHAT_VIOLATION_FAIL_INVALID_USER_NAME);
  EXPECT_EQ(max.ask(ReportChatViolationReq{"Maxine"}), REPORT_CHAT_VIOLATION_FAIL_SELF_REPORT);
  EXPECT_EQ(max.ask(ReportChatViolationReq{"Midori"}), SUCCESS);
  EXPECT_EQ(max.ask(ReportChatViolationReq{"Midori"}), REPORT_CHAT_VIOLATION_FAIL_ALREADY_REQUESTED);
}

TEST_F(AreasTest, rankings) {
  Player max(port(), keyOf("max")), other(port(), newKey("Newcomer"));
  auto before = other.ask<StageRankingSuccessResPacket>(StageRankingReqPacket());
  EXPECT_GT(before.Ranking.size(), 90);
  EXPECT_EQ(before.Ranking[0]->UserName, "Maxine");
  EXPECT_EQ(before.MyRank, 0) << "at the very beginning";

  other.state.UserProp->MaxStageNo = max.state.UserProp->MaxStageNo + 1;
  other.state.UserProp->BattlePower = 1e300;
  other.state.UserProp->ActionSkillDeckIndex = 1;
  other.state.UserProp->PassiveActionSkillDeckIndex = 2;
  other.state.Add(std::make_shared<PetProperty>(PetProperty{.DataId = 3, .EquipState = 1}));
  other.send(PropertySyncReqPacket{makeUpload(other.state, [](auto) { return true; })});
  EXPECT_EQ(other.ask<StageRankingSuccessResPacket>(StageRankingReqPacket()).MyRank, 1);
  auto stages = max.ask<StageRankingSuccessResPacket>(StageRankingReqPacket());
  EXPECT_EQ(stages.Ranking[0]->UserName, "Newcomer");
  EXPECT_EQ(stages.Ranking[0]->PetId, 3);
  EXPECT_EQ(stages.MyRank, 2);
  EXPECT_EQ(max.ask<BattlePowerRankingSuccessResPacket>(BattlePowerRankingReqPacket()).Ranking[0]->UserNo,
            other.no());
  const auto profile = max.ask<GetRankerInfoResPacket>(GetRankerInfoReqPacket{other.no()}).RankerInfo;
  EXPECT_EQ(profile->MaxStageNo, other.state.UserProp->MaxStageNo);
  EXPECT_EQ(profile->ActionSkillDeckIndex, 1);
  EXPECT_EQ(profile->PassiveSkillDeckIndex, 2);
  EXPECT_NE(max.ask(GetRankerInfoReqPacket{999'999}), SUCCESS);
}

TEST_F(AreasTest, duels) {
  Player player(port(), newKey("Fighter"));
  const int32 rank = player.state.RankingProp->Rank;
  List<Ref<DuelRankingUser>> targets;
  std::set<int64> offered;  // the opponents of several searches
  for (int look = 0; look < 10; ++look) {
    targets = player.ask<SearchDuelTargetSuccessResPacket>(SearchDuelTargetReqPacket()).TargetList;
    ASSERT_EQ(targets.size(), 5);
    EXPECT_GE(targets[0]->Rank, rank - 10);
    EXPECT_EQ(targets[4]->Rank, rank - 1);
    for (const auto& target : targets) offered.insert(target->UserNo);
  }
  EXPECT_GT(offered.size(), 5);
  EXPECT_EQ(targets[4]->HeroLevelList.size(), 1);
  const int64 other = targets[4]->UserNo, me = player.no();

  FinishDuelReqPacket won{me, other};
  EXPECT_EQ(player.ask(won), INVALID_PARAMETER) << "without a duel";
  EXPECT_EQ(player.ask(RequestDuelReqPacket{ContentsType::DUEL, 999'999}), REQUEST_DUEL_FAIL_NO_USER);
  EXPECT_EQ(player.ask(RequestDuelReqPacket{ContentsType::DUEL, 1}), REQUEST_DUEL_FAIL_LOWER_RANK);
  auto duel = player.ask<RequestDuelSuccessResPacket>(RequestDuelReqPacket{ContentsType::DUEL, other});
  EXPECT_EQ(duel.TargetPropertyStorage->UserNo(), other);
  EXPECT_TRUE(duel.TargetPropertyStorage->GetEquippedHero(CreatureType::KNIGHT));
  EXPECT_EQ(player.ask(FinishDuelReqPacket{me, 1}), INVALID_PARAMETER) << "against somebody else";

  Player target(port(), keyOf(targets[4]->UserName));
  auto result = player.ask<FinishDuelSuccessResPacket>(won);
  EXPECT_EQ(result.CurrentRank, rank - 1);
  EXPECT_EQ(result.RewardDiamond, 100);
  EXPECT_EQ(player.ask(won), INVALID_PARAMETER) << "one result a duel";
  auto beaten = target.hear<FinishDuelNotifyPacket>();
  EXPECT_EQ(beaten.ChallengerName, "Fighter");
  EXPECT_EQ(beaten.CurrentRank, rank);

  targets = player.ask<SearchDuelTargetSuccessResPacket>(SearchDuelTargetReqPacket()).TargetList;
  player.ask(RequestDuelReqPacket{ContentsType::DUEL, targets[0]->UserNo});
  result = player.ask<FinishDuelSuccessResPacket>(FinishDuelReqPacket{targets[0]->UserNo, me});
  EXPECT_EQ(result.CurrentRank, rank - 1);
  EXPECT_EQ(result.RewardDiamond, 30);
  auto ladder = player.ask<DuelRankingSuccessResPacket>(DuelRankingReqPacket());
  EXPECT_EQ(ladder.MyRank, rank - 1);
  for (int32 i = 0; i < std::ssize(ladder.Ranking); ++i) EXPECT_EQ(ladder.Ranking[i]->Rank, i + 1);

  // The player with rank 1 is offered players below. The reward for the rank at midnight is paid once a day.
  Player max(port(), keyOf("max"));
  EXPECT_EQ(max.ask<SearchDuelTargetSuccessResPacket>(SearchDuelTargetReqPacket()).TargetList[0]->Rank, 2);
  EXPECT_EQ(max.state.RankingProp->RewardRank, 1);
  for (int day = 0; day < 2; ++day) {
    EXPECT_EQ(max.ask<GetDuelRankingRewardSuccessResPacket>(GetDuelRankingRewardReqPacket()).Reward->Value,
              7);
    EXPECT_EQ(max.ask(GetDuelRankingRewardReqPacket()), RANKING_REWARD_FAIL_ALREADY_GET_REWARD);
    clock.step(86'400);
    EXPECT_EQ(max.hear<ConnectRankingNotifyPacket>().RankingProp->GetReward, 0);
  }
  EXPECT_EQ(player.ask(GetDuelRankingRewardReqPacket()), RANKING_REWARD_FAIL_NO_REWARD);
}

TEST_F(AreasTest, aLateDuellistIsOfferedHisEquals) {
  const std::string key = newKey("Late");
  server->command("stage Late 30");
  Player player(port(), key);
  auto targets = player.ask<SearchDuelTargetSuccessResPacket>(SearchDuelTargetReqPacket()).TargetList;
  ASSERT_EQ(targets.size(), 5);
  EXPECT_NEAR(targets[0]->MaxStageNo, 30, 1);
  EXPECT_EQ(targets[4]->Rank, player.state.RankingProp->Rank - 1);
  EXPECT_EQ(player.ask(RequestDuelReqPacket{ContentsType::DUEL, targets[0]->UserNo}), SUCCESS);
}

TEST_F(AreasTest, duelOutlastsTheServer) {
  FinishDuelReqPacket won;
  {
    Player player(port(), keyOf("mid"));
    auto targets = player.ask<SearchDuelTargetSuccessResPacket>(SearchDuelTargetReqPacket()).TargetList;
    won = {player.no(), targets.at(0)->UserNo};
    EXPECT_EQ(player.ask(RequestDuelReqPacket{ContentsType::DUEL, won.LoserUserNo}), SUCCESS);
  }
  start();
  EXPECT_EQ(Player(port(), keyOf("mid")).ask(won), SUCCESS);
}

TEST_F(AreasTest, raidsAndTower) {
  Player player(port(), keyOf("mid"));
  auto raid = [&](double damage, bool sweep) { return RaidResultReqPacket{1, damage, sweep}; };
  EXPECT_EQ(player.ask(raid(10, true)), INVALID_PARAMETER) << "nothing to sweep yet";
  auto paid = player.ask<RaidResultSuccessResPacket>(raid(101, false));
  EXPECT_EQ(paid.RewardDiamond, 3);
  EXPECT_EQ(paid.RewardGrocery, 4);
  EXPECT_EQ(player.ask<RaidResultSuccessResPacket>(raid(100, false)).RewardDiamond, 0) << "not above it";
  for (double impossible : {-1., std::numeric_limits<double>::infinity(), std::nan("")})
    EXPECT_EQ(player.ask(raid(impossible, false)), INVALID_PARAMETER);
  EXPECT_EQ(player.ask(RaidResultReqPacket{9, 5, false}), INVALID_PARAMETER);
  EXPECT_EQ(player.ask(raid(101, true)), INVALID_PARAMETER) << "more than the last time";
  EXPECT_EQ(player.ask(raid(100, true)), SUCCESS);
  auto best = player.ask<RaidRankingSuccessResPacket>(RaidRankingReqPacket{1});
  ASSERT_EQ(best.Ranking.size(), 2);
  EXPECT_EQ(best.Ranking[1]->MaxDamage, 101);
  EXPECT_EQ(best.MyRank, 2);

  GetRaidRankingRewardReqPacket reward{1, static_cast<uint8>(RaidType::PERSONAL)};
  EXPECT_EQ(player.ask(reward), RANKING_REWARD_FAIL_NO_REWARD);
  clock.step(86'400);
  EXPECT_EQ(player.hear<ConnectRaidRankingNotifyPacket>().PropList.at(0)->RewardRank, 2);
  EXPECT_EQ(player.ask<GetRaidRankingRewardSuccessResPacket>(reward).Reward->Value, 9);
  EXPECT_EQ(player.ask(reward), RANKING_REWARD_FAIL_ALREADY_GET_REWARD);

  auto guilds = [&] { return player.ask<TowerRankingResPacket>(TowerRankingReqPacket{1}); };
  auto ownKills = [&] {
    for (auto& member : player.ask<GuildMemberRankingResPacket>(GuildMemberRankingReqPacket{2}).RankingList)
      if (member->UserName == "Midori") return member->Score;
    return -1.0;
  };
  const int64 guildBefore = guilds().MyGuildScore;
  const double ownBefore = ownKills();
  auto tower = [&](int64 kills, bool sweep) { return TowerResultReqPacket{1, kills, sweep}; };
  EXPECT_EQ(player.ask(tower(30'000, true)), INVALID_PARAMETER) << "never done";
  EXPECT_EQ(player.ask<TowerResultResPacket>(tower(25, false)).Reward->Value, 4) << "2 for every 10";
  EXPECT_EQ(player.ask(tower(25, true)), SUCCESS) << "before the best run is uploaded";
  EXPECT_EQ(player.ask(tower(-5, false)), INVALID_PARAMETER);
  EXPECT_EQ(guilds().Ranking.size(), 10);
  EXPECT_EQ(guilds().MyGuildScore, guildBefore + 50);
  EXPECT_EQ(ownKills(), ownBefore + 50);

  auto raids = player.ask<GuildRaidRankingSuccessResPacket>(GuildRaidRankingReqPacket{1});
  EXPECT_EQ(raids.Ranking.at(0)->TotalDamage, 101 + best.Ranking[0]->MaxDamage) << "of the same guild";
  EXPECT_TRUE(player.ask<GuildRaidRankingSuccessResPacket>(GuildRaidRankingReqPacket{2}).Ranking.empty())
      << "nobody has fought there";
}

TEST_F(AreasTest, guilds) {
  Client client(port());
  client.send(ConnectReqPacket{Secret(keyOf("max"))});
  auto guild = client.hear<GuildInfoNotifyPacket>().GuildProp;
  auto members = client.hear<GuildMemberListNotifyPacket>();
  EXPECT_EQ(members.NotifyReason, 1);
  EXPECT_EQ(members.MemberList.size(), 10);
  EXPECT_EQ(guild->LeaderUserNo, members.MemberList[0]->MemberProp->UserNo);
  EXPECT_EQ(client.answer(PROTOCOL::CONNECT_REQ), SUCCESS);

  EXPECT_EQ(client.ask<GuildRankingSuccessResPacket>(GuildRankingReqPacket()).Ranking.size(), 10);
  GetGuildMemberReqPacket who{static_cast<int32>(guild->GuildNo)};
  EXPECT_EQ(client.ask<GetGuildMemberResPacket>(who).MemberList.size(), 10);
  EXPECT_EQ(client.ask(GetGuildMemberReqPacket{-1}), GET_GUILD_MEMBER_FAIL_NO_GUILD);
  EXPECT_EQ(client.ask(SearchGuildReqPacket{" " + guild->GuildName.str() + " "}), SUCCESS);
  EXPECT_EQ(client.ask(SearchGuildReqPacket{"Nowhere"}), SEARCH_GUILD_FAIL_NO_GUILD);
  std::set<int64> seen;
  for (int32 page = 0, index = 0; page < 2; ++page) {
    auto reply = client.ask<GetGuildRecommendationResPacket>(GetGuildRecommendationReqPacket{index});
    for (auto& info : reply.InfoList) seen.insert(info->Prop->GuildNo);
    index = reply.NextIndex;
    EXPECT_EQ(index == 0, page == 1);
  }
  EXPECT_EQ(seen.size(), 10);

  // A guild doesn't end when its leader's account is deleted.
  EXPECT_EQ(client.ask(DeleteUserReqPacket()), SUCCESS);
  Player other(port(), keyOf("mid"));
  EXPECT_EQ(other.ask<GetGuildMemberResPacket>(who).MemberList.size(), 9);
}
