// The device's clock is wrong at some starts of the game, and right again at the last one. Players must lose
// nothing that they have bought, earned or received by mail, and get nothing twice.
#include "net/BinaryLog.h"
#include "player/territory/Buildings.h"
#include "support/ServerPlace.h"
#include "support/Shopper.h"

namespace {

constexpr double year = 365 * 24;  // in hours
constexpr int32 relic = 2;
constexpr auto draws = AchievementDataId::EVENT_DRAW_WEAPON_1;

struct Case {
  const char* name;
  std::vector<double> hoursAhead;  // of the device's clock, at each start
};

const Case cases[] = {
    {"Honest", {0, 0}},
    {"HoursAhead", {9, 0, 9, 0}},
    {"HoursBehind", {-8, 0, -8, 0}},
    {"AYearBehind", {-year, 0, -year, 0}},
    {"EmptyBattery", {-56 * year, 0, -26 * year, -56 * year, 0}},
    {"OneAfterTheOther", {-56 * year, -56 * year, -year, -year, 9, 9, 0}},
};

constexpr double any = 1e9;

struct Good {
  const char* name;
  double (*owned)();
  double mayGrow = 0, mayShrink = 0;  // within a day
};

double daysLeft(int32 product) {
  const auto item = store().GetItem(ItemType::IAP, product);
  return item ? item->Expired.secondsSince(serverTime()) / 86'400 : 0;
}

const Good goods[] = {
    {"days of the Diamond Pass", [] { return daysLeft(101); }, 0, 1},
    {"the festival's pass", [] { return daysLeft(611) > 0 ? 1. : 0; }},
    {"draws at the festival", [] { return static_cast<double>(player().getAchievementRepeatCount(draws)); },
     any},
    {"gifts in the mailbox",
     [] { return static_cast<double>(std::ranges::count(store().GetAllMail(), 777, &MailProperty::Value)); }},
    {"damage to a relic",
     [] {
       const auto own = store().GetRelicWar(relic);
       return own ? own->TotalDamage : 0;
     }},
    {"gifts for logging in", [] { return static_cast<double>(account().AttendanceDay); }, 1},
    {"minutes of taxes", [] { return static_cast<double>(taxDue().minutes); }, 24 * 60},
    {"mails", [] { return static_cast<double>(store().GetMailCount()); }, 4},
};

class WrongClockTest : public testing::TestWithParam<Case> {
 public:
  ~WrongClockTest() override { game.reset(); }

  // Starts game and server. An hour has passed since the last start.
  void start(double hoursAhead) {
    if (game) game->leave();
    server.reset();
    now = now.addHours(1);
    clock = std::make_unique<SteppedClock>(now.addHours(hoursAhead));
    server = place.startServer(*clock);
    if (game)
      game->restart();
    else
      game.emplace("--account max --connect " + place.address());
    game->arrive();
    (*game)->wait(12);  // things that have run out are removed every ten seconds
    player().GiveAttendanceReward();
    settle(*game);
  }

  ServerPlace place;
  DateTime now{2026, 3, 10, 12};  // a Tuesday
  std::unique_ptr<SteppedClock> clock;
  std::unique_ptr<GameServer> server;
  std::optional<RunningGame> game;
};

TEST_P(WrongClockTest, costsNothingAndPaysNothingTwice) {
  start(0);
  (*game)->give("ITEM_CASH", 5000);
  for (const char* product : {"VIP_101", "EVENT_PASS_PACKAGE_611"}) {
    player().BuyIapProdcutByCash(product);
    settle(*game);
  }
  emptyMailbox(*game);
  server->command("give Maxine DIAMOND 0 777");
  player().DoQuest(static_cast<int32>(draws), 5);
  player().UpdateRelicWarDamaga(relic, 500);
  settle(*game);
  std::vector<double> before;
  for (const Good& good : goods) before.push_back(good.owned());

  for (const double hoursAhead : GetParam().hoursAhead) start(hoursAhead);
  for (std::size_t i = 0; i < std::size(goods); ++i) {
    EXPECT_LE(goods[i].owned(), before[i] + goods[i].mayGrow) << goods[i].name;
    EXPECT_GE(goods[i].owned(), before[i] - goods[i].mayShrink) << goods[i].name;
  }
}

INSTANTIATE_TEST_SUITE_P(Clocks, WrongClockTest, testing::ValuesIn(cases),
                         [](const auto& test) { return std::string(test.param.name); });

// Every ten seconds the game removes what has run out, and refills what can be used each day. If that
// happened before the game knows the server's time again, the gifts of the day would come twice.
TEST(ClockDuringPlay, isSetBackWithoutASecondGift) {
  RunningGame game("--account max");
  game.arrive();
  settle(game);
  constexpr int64 expired = 1;
  store().AddMail(std::make_shared<MailProperty>(MailProperty{.InstanceId = expired}));
  ASSERT_TRUE(game->comes([&] { return !store().MailList.find(expired); }));
  const int32 mails = store().GetMailCount();

  game->wait(9.9);
  for (int frame = 0; frame < 10; ++frame) game->away(-24);
  game->wait(10);
  settle(game);
  EXPECT_EQ(store().GetMailCount(), mails);
}

}  // namespace
