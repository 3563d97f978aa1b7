#include "Client.h"
#include "records/PrizeNote.h"
#include "records/StateExchange.h"
#include "records/messages/Account.h"
#include "records/messages/Lottery.h"
#include "support/Waiting.h"
#include "tables/TablePacking.h"

namespace {

using ShopAndEventTest = ServerTest;

TEST_F(ShopAndEventTest, whatIsAskedAgainComesOnce) {
  const std::string key = keyOf("new");
  auto letter = std::make_shared<MailProperty>(MailProperty{.Title = "Pack",
                                                            .Value = 3,
                                                            .ReceiveTime = clock.localTime(),
                                                            .ExpiredTime = clock.localTime().addDays(7)});
  auto mail = Player(port(), key).ask<InsertMailSuccessRes>(InsertMailReq{letter}).MailProp;
  EXPECT_EQ(mail->ReceiveTime, letter->ReceiveTime);

  start();
  {
    Player player(port(), key);
    EXPECT_EQ(player.ask<InsertMailSuccessRes>(InsertMailReq{letter}).MailProp->InstanceId, mail->InstanceId);
    EXPECT_EQ(player.ask<ReceiveMailItemSuccessRes>(ReceiveMailItemReq{{mail}}).MailPropList.size(), 1);
    player.ask<InsertMailSuccessRes>(InsertMailReq{letter});
    EXPECT_EQ(player.hear<DeleteMailNotifyPacket>().MailProp->InstanceId, mail->InstanceId);
  }

  // The client never received the answer, so it sends the request again.
  start();
  Player player(port(), key), other(port(), keyOf("mid"));
  EXPECT_TRUE(player.state.MailList.empty());
  EXPECT_TRUE(other.ask<ReceiveMailItemSuccessRes>(ReceiveMailItemReq{{mail}}).MailPropList.empty());
  EXPECT_EQ(player.ask<ReceiveMailItemSuccessRes>(ReceiveMailItemReq{{mail, mail}}).MailPropList.size(), 1);
}

TEST_F(ShopAndEventTest, aMailGoesOutAgainOnlyUntilItsContentsAreUploaded) {
  const std::string key = keyOf("new");
  server->command("give new DIAMOND 0 5");
  Ref<MailProperty> mail;
  enum { doesNotAsk, losesTheAnswer, takesIt };
  const struct {
    int device;
    std::size_t released;
  } logins[] = {{losesTheAnswer, 1}, {doesNotAsk, 0}, {takesIt, 1}, {takesIt, 0}};

  for (const auto [device, released] : logins) {
    ASSERT_TRUE(
        eventually([&] { return server->command("accounts Newton").find("online") == std::string::npos; }));
    Player player(port(), key);
    if (!mail) mail = player.state.GetAllMail().back();
    if (device != doesNotAsk)
      EXPECT_EQ(player.ask<ReceiveMailItemSuccessRes>(ReceiveMailItemReq{{mail}}).MailPropList.size(),
                released);
    if (device == takesIt) player.state.RemoveMail(*mail);
    player.send(PropertySyncReqPacket{makeUpload(player.state, [](auto) { return false; })});
    player.ask(ReceiveMailItemReq{});  // waits for the upload, which has no answer of its own
  }
}

TEST_F(ShopAndEventTest, theFestivalsSeasonsAndTheOperatorChangeSingleRulesOfTheSheet) {
  auto writeSheet = [this](int drops) {
    setTable(RULE_SERVER,
             fmt::format("id_alias=EVENT_SEASON; value=1\nid_alias=EVENT_SEASON_DAYS; value=28\n"
                         "id_alias=DAY_EVENT_END; value=0\nid_alias=ENABLE_EVENT_MASTERY; value=1\n"
                         "id_alias=COST; value=5\nid_alias=DROPS; value={}",
                         drops));
  };
  // Returns the rules that clients download: the season, its last day, the mastery, COST and DROPS.
  auto rules = [this] {
    const auto sent = Client(port()).ask<DownloadDataSuccessResPacket>(DownloadDataReqPacket{RULE_SERVER});
    const std::string sheet = unpackTable(std::string(sent.Data.begin(), sent.Data.end())).value_or("");
    const CommonData tables([&](const TableName& name) { return name.table == RULE_SERVER ? sheet : ""; });
    std::vector<int32> values;
    for (const char* rule : {"EVENT_SEASON", "DAY_EVENT_END", "ENABLE_EVENT_MASTERY", "COST", "DROPS"})
      values.push_back(tables.ruleInt(rule));
    return values;
  };
  auto version = [this] {
    const auto answer =
        Client(port()).ask<VersionSuccessResPacket>(VersionReqPacket{.PacketVer = gameVersion});
    return answer.CommonDataVersions[static_cast<std::size_t>(RULE_SERVER) - 1].Version;
  };
  using Rules = std::vector<int32>;
  writeSheet(1);
  setTable("event_season", "season=2; id_alias=ENABLE_EVENT_MASTERY; value=2");
  start();
  EXPECT_EQ(rules(), (Rules{1, 260410, 1, 5, 1}));
  const int32 before = version();
  server->command("rule COST 7");
  EXPECT_NE(version(), before) << "games wouldn't fetch it";

  clock.step(28 * 86'400.);
  EXPECT_EQ(rules(), (Rules{2, 260508, 2, 7, 1}));
  writeSheet(3);
  start();
  EXPECT_EQ(rules(), (Rules{2, 260508, 2, 7, 3})) << "a new sheet reaches everybody";

  clock.step(28 * 86'400.);
  server->command("rule COST");
  EXPECT_EQ(rules(), (Rules{3, 260605, 1, 5, 3})) << "the first season comes again";
}

TEST_F(ShopAndEventTest, eachPrizeOfADayHasOneWinnerAmongAllPlayers) {
  constexpr int32 entries = 20'000;
  setTable(CONTENT_QUOTA, "available=y; type=PRIZE_ENTRY; sub_type=1; charging_value=20000");
  setTable(EVENT_PRIZE, "day=1; reward_no=1\nday=2; reward_no=1");
  start();
  Player player(port(), keyOf("mid")), other(port(), keyOf("max"));
  auto nextDay = [&](double days) {
    clock.step(days * 86'400);
    return other.hear<PrizeDrawInfoNotifyPacket>();
  };
  const PrizeDrawInfoNotifyPacket today = nextDay(1);
  const int32 numbers[] = {today.PrizeWinningNumber1, today.PrizeWinningNumber2, today.PrizeWinningNumber3};

  // Enters the prize draw until the first prize's number has come up twice.
  int times = 0;
  for (int32 entry = 0; entry < entries && times < 2; ++entry) {
    const auto answer = player.ask<PrizeEntryResPacket>(PrizeEntryReqPacket{});
    if (answer.DrawNumber == numbers[0]) EXPECT_EQ(answer.RewardNo, times++ == 0 ? 1 : 0);
    if (answer.RewardNo == 0) continue;
    EXPECT_EQ(answer.DrawNumber, numbers[answer.RewardNo - 1]);
    const auto news = other.hear<PrizeEntryResultsNotifyPacket>();
    EXPECT_EQ(news.RewardNo, answer.RewardNo);
    EXPECT_EQ(news.Winner.str(), "Midori");
  }
  ASSERT_EQ(times, 2);

  start();
  const auto waiting = Player(port(), keyOf("mid")).state.GetAllMail();
  EXPECT_EQ(std::ranges::count(waiting, PrizeNote{today.PrizeDay, 1}.text(),
                               [](auto& mail) { return mail->Content.str(); }),
            1);
  Client later(port());
  later.send(ConnectReqPacket{Secret(keyOf("new"))});
  const auto kept = later.hear<PrizeDrawInfoNotifyPacket>();
  EXPECT_EQ(kept.PrizeWinningNumber1, numbers[0]);
  EXPECT_EQ(kept.PrizeWinner1.str(), "Midori");

  clock.step(5 * 86'400);
  const auto next = later.hear<PrizeDrawInfoNotifyPacket>();
  EXPECT_EQ(next.PrizeDay, today.PrizeDay % 2 + 1) << "the table's days come round";
  EXPECT_EQ(next.PrizeWinner1.str(), "");
}

TEST_F(ShopAndEventTest, entriesNeedANameAndAreCounted) {
  setTable(CONTENT_QUOTA, "available=y; type=PRIZE_ENTRY; sub_type=1; charging_value=1");
  start();
  Player player(port(), keyOf("mid")), nameless(port(), newKey());
  EXPECT_EQ(nameless.ask(PrizeEntryReqPacket{}), INVALID_PARAMETER);
  EXPECT_EQ(player.ask(PrizeEntryReqPacket{}), SUCCESS);
  EXPECT_EQ(player.ask(PrizeEntryReqPacket{}), NOT_ENOUGH_CONTENTQUOTA);
  clock.step(86'400);
  player.hear<PrizeDrawInfoNotifyPacket>();
  EXPECT_EQ(player.ask(PrizeEntryReqPacket{}), SUCCESS);
}

}  // namespace
