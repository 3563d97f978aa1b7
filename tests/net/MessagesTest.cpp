#include "NetGame.h"
#include "engine/widgets/Label.h"
#include "records/messages/Guild.h"
#include "records/messages/GuildActions.h"

namespace {

using MessagesTest = NetGame;

class Screen : public Component {
 public:
  explicit Screen(std::vector<std::string>& lines) : lines_(lines) {}
  void created() override {
    listen(reply<ChangeGuildNoticeResPacket>(), &Screen::showNotice);
    listen(reply<PROTOCOL::LEAVE_GUILD_RES>(), [this] { lines_.push_back("left"); });
    listen(failed(), [this](PACKET_RESULT result) { lines_.push_back(nameOf(result)); });
  }
  void showNotice(const ChangeGuildNoticeResPacket& answer) {
    lines_.push_back("screen " + answer.Notice.str());
  }

 private:
  std::vector<std::string>& lines_;
};

TEST_F(MessagesTest, modelsHearBeforeScreensAndScreensUntilTheirEnd) {
  begin();
  logIn();
  std::vector<std::string> lines;
  Node& node = engine.scene().addChild("Screen");
  node.add<Screen>(lines);
  Subscription model = received<ChangeGuildNoticeResPacket>().subscribe(
      [&](const auto& answer) { lines.push_back("model " + answer.Notice.str()); });

  say(ChangeGuildNoticeResPacket{"hello"});
  server.say({static_cast<int32>(PROTOCOL::LEAVE_GUILD_RES), ""});
  // This payload can't be read: models aren't notified, and screens get an empty record.
  server.say({static_cast<int32>(PROTOCOL::CHANGE_GUILD_NOTICE_RES), "broken"});
  EXPECT_TRUE(comes([&] { return lines.size() >= 4; }));
  EXPECT_EQ(lines, (std::vector<std::string>{"model hello", "screen hello", "left", "screen "}));

  node.destroy();
  say(ChangeGuildNoticeResPacket{"again"});
  EXPECT_TRUE(comes([&] { return lines.size() == 5; }));
  EXPECT_EQ(lines.back(), "model again");
}

TEST_F(MessagesTest, nobodySeesNullEntriesOfLists) {
  begin();
  logIn();
  auto guild = [](int64 number) { return std::make_shared<GuildRankingInfo>(GuildRankingInfo{number}); };
  struct Case {
    List<Ref<GuildRankingInfo>> sent;
    std::string seen;
  };
  const Case cases[] = {
      {{}, "absent"},  // no ranking is ready
      {{nullptr}, ""},
      {{nullptr, guild(7), nullptr, nullptr, guild(5), nullptr}, "7 5 "},
  };
  std::vector<std::string> seen;
  auto note = [&](const GuildRankingSuccessResPacket& answer) {
    std::string& numbers = seen.emplace_back(answer.Ranking.absent() ? "absent" : "");
    for (const auto& entry : answer.Ranking) numbers += entry ? fmt::format("{} ", entry->GuildNo) : "null ";
  };
  Subscription model = received<GuildRankingSuccessResPacket>().subscribe(note);
  Subscription screen = reply<GuildRankingSuccessResPacket>().subscribe(note);
  for (const Case& ranking : cases) {
    seen.clear();
    say(GuildRankingSuccessResPacket{ranking.sent});
    EXPECT_TRUE(comes([&] { return seen.size() == 2; }));
    EXPECT_EQ(seen, std::vector(2, ranking.seen));
  }
}

TEST_F(MessagesTest, refusalGivesBackWhatTheRequestHasCost) {
  begin();
  int64 gold = 100;
  auto pay = [&](int64 cost) {
    gold -= cost;
    return [&gold, cost] { gold += cost; };
  };
  EXPECT_FALSE(send(BuyGuildShopItemReqPacket{1}, pay(1)));
  EXPECT_EQ(gold, 100);

  logIn();
  EXPECT_TRUE(send(BuyGuildShopItemReqPacket{1}, pay(1)));
  EXPECT_TRUE(send(PurchaseGuildBuffReqPacket{1, false}, pay(2)));
  EXPECT_TRUE(send(BuyGuildShopItemReqPacket{2}, pay(4)));
  EXPECT_TRUE(send(BuyGuildShopItemReqPacket{3}, pay(8)));
  EXPECT_TRUE(shows("Loading"));
  heard<BuyGuildShopItemReqPacket>();
  heard<PurchaseGuildBuffReqPacket>();

  server.say({static_cast<int32>(PROTOCOL::BUY_GUILD_SHOP_ITEM_RES), ""});
  say(BuyGuildShopItemFailPacket{PACKET_RESULT::BUY_GUILD_SHOP_ITEM_FAIL_NO_AUTHORITY});
  EXPECT_TRUE(comes([&] { return gold == 100 - 1 - 2 - 8; }));
  ASSERT_TRUE(shows("Notify"));
  EXPECT_EQ(engine.findShown("Notify")->below<Label>()->text(), GetText("COMMON_GUILD_FAIL_NO_AUTHORITY"));
  EXPECT_FALSE(shows("Loading"));

  // The connection breaks while a request waits for its answer.
  server.hangUp();
  EXPECT_TRUE(comes([&] { return gold == 100 - 1; }));
}

TEST_F(MessagesTest, everyRefusalHasItsText) {
  struct Case {
    std::vector<int> codes;
    std::string alias;  // "*" stands for the name of the result
  };
  const Case cases[] = {
      {{0, 5}, "TEXT_NOTIFICATION_ERROR"},
      {{2, 10, 11, 12, 43, 44, 45, 46, 53, 54, 55, 56, 57, 58, 59}, "TEXT_NOTIFICATION_*"},
      {{51, 52}, "TEXT_REPORT_CHAT_VIOLATION_OK"},
      {{60, 66, 72, 82, 88}, "COMMON_GUILD_FAIL_GUILD_ALREADY_JOINED"},
      {{61, 67}, "COMMON_GUILD_FAIL_REJOINED_TIME_LIMIT"},
      {{62, 63, 65, 69, 70, 78, 84, 85, 87, 89, 91, 93, 101, 104, 107, 108, 109, 116, 117}, "*"},
      {{64, 98}, "COMMON_GUILD_FAIL_INVALID_NOTICE"},
      {{68, 74, 81}, "COMMON_GUILD_FAIL_GUILD_MEMBER_FULL"},
      {{71, 83}, "APPLY_GUILD_FAIL_ALREADY_IN_WAITING_LIST"},
      {{73, 86, 94, 96, 102, 105, 110, 111, 113}, "COMMON_GUILD_FAIL_NOT_GUILD_MEMBER"},
      {{75, 79}, "COMMON_GUILD_FAIL_NOT_IN_WAITING_LIST"},
      {{76, 77, 80, 90, 92, 95, 97, 103, 106, 115}, "COMMON_GUILD_FAIL_NO_AUTHORITY"},
      {{99}, "CREATE_GUILD_FAIL_INVALID_GUILD_NAME"},
      {{100}, "CREATE_GUILD_FAIL_DUPLICATED_GUILD_NAME"},
      {{112, 114}, "PURCHASE_GUILD_BUFF_FAIL_NOT_ENOUGHT_ITEM"},
      {{118}, "COMMON_GUILD_FAIL_NO_GUILD"},
  };
  std::map<int, std::string> expected;
  for (const auto& [codes, alias] : cases)
    for (int code : codes) {
      std::string& text = expected[code] = alias;
      if (std::size_t star = text.find('*'); star != text.npos)
        text.replace(star, 1, nameOf(static_cast<PACKET_RESULT>(code)));
    }
  begin();
  for (int code = -1; code <= 120; ++code) {
    std::string alias = failureAlias(static_cast<PACKET_RESULT>(code));
    EXPECT_EQ(alias, expected[code]) << code;
    constexpr int shownToNobody = 117;
    if (!alias.empty() && code != shownToNobody) {
      EXPECT_NE(GetText(alias), alias);
    }
  }
}

}  // namespace
