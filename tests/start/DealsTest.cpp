// Tests every request that costs or gives something. The game, the server or the connection may end at any
// moment: after the next login the player has either paid and received, or neither.
#include <gtest/gtest.h>

#include <thread>

#include "net/BinaryLog.h"
#include "player/challenge/Challenges.h"
#include "player/challenge/WorldBossContext.h"
#include "player/social/GuildRequests.h"
#include "player/territory/Lottery.h"
#include "records/GuildRules.h"
#include "records/messages/Account.h"
#include "records/messages/Duel.h"
#include "records/messages/GuildActions.h"
#include "records/messages/RaidAndTower.h"
#include "support/Disk.h"
#include "support/ServerPlace.h"
#include "support/Shopper.h"
#include "support/Wire.h"

namespace fs = std::filesystem;
using enum PROTOCOL;

namespace {

// A game and its server, each of which can end at any moment.
class Evening {
 public:
  explicit Evening(const std::string& account = "mid")
      : game("--account " + account + " --connect " + wire.address()) {
    game.arrive();
  }

  void restartServer() {
    server.reset();
    server = place.startServer(clock);
  }
  // Kills the game, so that its end changes neither its files nor the server, and starts it again.
  void killGame() {
    const fs::path aside = game.folder.string() + "-killed";
    wire.cut();
    fs::rename(game.folder, aside);
    fs::create_directory(game.folder);
    game.leave();
    fs::remove_all(game.folder);
    fs::rename(aside, game.folder);
    wire.mend();
    game.restart();
    game.arrive();
  }
  // Cuts the power of the machine on which both server and game run, and starts them again.
  void cutPower() {
    disk.cutPower();
    wire.cut();
    server.reset();
    disk.restore();
    disk.setFull(false);
    server = place.startServer(clock);
    killGame();
  }
  // Frees the disk, and waits until the server has written everything and answered. Before it tries to write
  // again, it pauses for 50 times as long as its last try took: half a minute or more on a busy machine.
  void freeDisk() {
    disk.setFull(false);
    ASSERT_TRUE(eventually([] {
      NetworkManager& network = *NetworkManager::Instance;
      network.KeepWaiting();
      network.engine().beforeSteps();  // only receives messages: no game time passes
      return !network.IsWaiting();
    }));
  }
  void logInAgain() {
    wire.cut();
    ASSERT_TRUE(game->comes([] { return !isConnected(); }, 600));
    // The server's clock has stood still since begin(). Without this step, the login would set the game's
    // time back, and its next saves would look older than earlier uploads.
    clock.step(serverTime().secondsSince(clock.localTime()));
    wire.mend();
    settle(game);
    game->wait(1);  // the login may cause more requests
    settle(game);
  }
  // Begins the next case at 13:00 on the next day, with enough money. Everything is saved. Gifts arrive at
  // 12:00 and 21:00: one that comes during a case would look like a second reward.
  void begin() {
    settle(game);
    const int hours = 24 + 13 - serverTime().hour();
    clock.step(hours * 3600);
    game->away(hours);
    settle(game);
    game->wait(2);
    PostOffice::Instance->claim(store().GetAllMail());
    settle(game);
    player().UpdateMoney(0, 1'000'000 - account().Diamond);
    for (const char* money : {"ITEM_PRIZE_TICKET", "ITEM_CASH"}) game->give(money, 5000);
    BinaryLog::Instance->SaveNow();
    ++number;
  }

  int number = 0;
  Disk disk;
  ServerPlace place;
  SteppedClock clock{SystemClock().utcTime()};
  std::unique_ptr<GameServer> server = place.startServer(clock);
  Wire wire{place.ports().game};
  RunningGame game;
};

// Returns the player's diamonds, including those in the mailbox.
double diamonds() { return static_cast<double>(account().Diamond) + inMailbox(ItemType::DIAMOND); }
double noPrice() { return 0; }
template <const Quota& quota>
double left() {
  return quota.left();
}
constexpr Quota shopGoods{ContentQuotaType::GUILD_SHOP}, raidEntries{ContentQuotaType::RAID_FREE_ENTRANCE},
    towerEntries{ContentQuotaType::TOWER_FREE_ENTRANCE};

constexpr double longest = 600;

// Returns a name that no earlier case has used.
std::string wish(const Evening& evening) { return fmt::format("Wish{}", evening.number); }

struct Deal {
  PROTOCOL question;
  void (*ask)(Evening& evening);
  double (*purse)();  // a number that falls when the player pays
  double (*goods)();  // a number that grows when the player receives something
  void (*prepare)() = [] {};
};

const Deal deals[] = {
    {INSTANTCOUPON_USE_REQ,
     [](Evening& evening) {
       evening.server->command("coupon " + wish(evening) + " DIAMOND 0 777");
       send(InstantCouponUseReqPacket{wish(evening)});
     },
     noPrice, diamonds},
    {GET_DUEL_RANKING_REWARD_REQ, [](Evening&) { send(GetDuelRankingRewardReqPacket{}); }, noPrice, diamonds},
    {GET_RAID_RANKING_REWARD_REQ,
     [](Evening&) {
       send(GetRaidRankingRewardReqPacket{1, 1});
     },
     noPrice, diamonds},
    {CHANGE_NICKNAME_REQ, [](Evening& evening) { send(ChangeNickNameReqPacket{wish(evening)}); }, diamonds,
     [] {
       double number = 0;
       std::sscanf(store().UserName().str().c_str(), "Wish%lf", &number);
       return number;
     }},
    {CREATE_GUILD_REQ,
     [](Evening& evening) {
       foundGuild({.GuildName = wish(evening), .EmblemId = 1, .OpenType = 1, .JoinType = 1});
     },
     diamonds, [] { return account().GuildNo > 0 ? 1. : 0; },
     [] {
       if (Guild::Instance->IsLeader(player().UserNo()))
         send(DisbandGuildReqPacket{});
       else
         send(LeaveGuildReqPacket{});
     }},
    {PURCHASE_GUILD_BUFF_REQ, [](Evening&) { Guild::Instance->PurchaseGuildBuffByDiamond(1); }, diamonds,
     [] { return Guild::Instance->GetBuffSecondsLeft(1); }},
    {BUY_GUILD_SHOP_ITEM_REQ, [](Evening&) { Guild::Instance->BuyGuildShopItem(1); }, left<shopGoods>,
     [] { return static_cast<double>(store().GetMailCount()); }},
    {UPDATE_GUILD_ATTENDANCE_REQ, [](Evening&) { player().GiveGuildAttendanceReward(); },
     left<guildAttendances>,
     [] { return ownMembership() ? static_cast<double>(ownMembership()->AttendanceDate.ticks()) : 0; }},
    {BUY_LOTTERY_TICKETS_REQ, [](Evening&) { buyLotteryTicket(7); }, left<lotteryTickets>,
     [] { return static_cast<double>(lotteryTicket()); }},
    {PRIZE_ENTRY_REQ, [](Evening&) { player().PrizeEntry(); },
     [] { return static_cast<double>(countOf("ITEM_PRIZE_TICKET")); }, diamonds},
    {VERIFY_GOOGLE_RECEIPT_REQ, [](Evening&) { player().BuyIapProdcutByCash("diamond_11"); },
     [] { return static_cast<double>(countOf("ITEM_CASH")); }, diamonds},
    // A gold rush for all players: the server starts it before the game takes the payment.
    {VERIFY_GOOGLE_RECEIPT_REQ, [](Evening&) { player().BuyIapProdcutByCash("VIP_111"); },
     [] { return static_cast<double>(countOf("ITEM_CASH")); }, diamonds,
     [] { store().RemoveItem(ItemType::IAP, 111); }},  // otherwise the player could buy only one a day
    {INSERT_MAIL_REQ, [](Evening&) { player().InsertMail("Gift", ItemType::DIAMOND, 0, 777); }, noPrice,
     diamonds},
    {RECEIVE_MAIL_ITEM_REQ,
     [](Evening& evening) {
       if (inMailbox(ItemType::DIAMOND) == 0)
         evening.server->command(fmt::format("give {} DIAMOND 0 777", store().UserName().str()));
       evening.game->comes([] { return inMailbox(ItemType::DIAMOND) > 0; });
       PostOffice::Instance->claim(store().GetAllMail());
     },
     noPrice, [] { return static_cast<double>(account().Diamond); }},
    {RAID_RESULT_REQ, [](Evening&) { sweepRaid(1); }, left<raidEntries>, diamonds},
    {TOWER_RESULT_REQ, [](Evening&) { sweepTower(1); }, left<towerEntries>, diamonds,
     [] { player().UpdateDimensionTowerScore(1, 2000); }},  // must pay more than the hunt does meanwhile
    {FINISH_DUEL_REQ,
     [](Evening& evening) {
       PopupManager::Instance->HideAllPopups();  // closes the result of the last duel
       evening.game->play(
           "fight; tap btnChallenge; tap CHALLENGE_DUEL; tap row#4/Button_Challenge; sent FINISH_DUEL_REQ");
     },
     left<duelEntries>,
     [] { return static_cast<double>(store().RankingProp->Win + store().RankingProp->Lose); }},
    {FINISH_GUILD_ASSAULT_REQ,
     [](Evening& evening) {
       PopupManager::Instance->HideAllPopups();
       evening.game->play(
           "fight; tap btnGuild; tap btnAssault; tap btnTargets; tap RankingPopup/line#2; tap "
           "GuildAssaultMemberPopup/row#6/Button_Attack; sent FINISH_GUILD_ASSAULT_REQ");
     },
     left<guildAssaults>,
     [] { return ownMembership() ? static_cast<double>(ownMembership()->GuildFunds) : 0; }},
    {FINISH_REVENGE_REQ,
     [](Evening& evening) {
       PopupManager::Instance->HideAllPopups();
       evening.game->play("fight; tap btnGuild; tap btnAssault");
       int row = 0;
       auto button = [&] { return fmt::format("GuildAssaultRevengePopup/row#{}/Button_Attack", row); };
       while (!evening.game->find(button()) || !evening.game.isOn(button())) ASSERT_LT(++row, 30);
       evening.game->play("tap " + button() + "; sent FINISH_REVENGE_REQ");
     },
     left<guildRevenges>,
     [] {
       return static_cast<double>(std::ranges::count_if(Guild::Instance->AssaultList, [](auto& assault) {
         return assault->Revenge != GuildRules::NotTaken;
       }));
     }},
};

// Requests that only read or arrange something: nobody pays or receives anything.
constexpr PROTOCOL costNothing[] = {VERSION_REQ,
                                    DOWNLOAD_DATA_REQ,
                                    CREATE_USER_REQ,
                                    CONNECT_REQ,
                                    RECONNECT_REQ,
                                    PROPERTY_SYNC_REQ,
                                    GET_DEVELOPER_PAYLOAD_REQ,
                                    CHANGE_SERVER_REQ,
                                    STAGE_RANKING_REQ,
                                    BATTLE_POWER_RANKING_REQ,
                                    CHAT_CHANGE_CHANNEL_REQ,
                                    REPORT_CHAT_VIOLATION_REQ,
                                    SEARCH_DUEL_TARGET_REQ,
                                    DUEL_RANKING_REQ,
                                    CLIENT_LOG_REQ,
                                    ACHIEVEMENT_ALL_REQ,
                                    RAID_RANKING_REQ,
                                    APPLY_GUILD_REQ,
                                    ACCEPT_GUILD_ADMISSION_REQ,
                                    REFUSE_GUILD_ADMISSION_REQ,
                                    INVITE_GUILD_REQ,
                                    REFUSE_GUILD_INVITATION_REQ,
                                    LEAVE_GUILD_REQ,
                                    DISBAND_GUILD_REQ,
                                    BANISH_GUILD_MEMBER_REQ,
                                    UPDATE_GUILD_INFO_REQ,
                                    CHANGE_GUILD_NOTICE_REQ,
                                    CHANGE_GUILD_MEMBER_GRADE_REQ,
                                    GET_GUILD_RECOMMENDATION_REQ,
                                    SEARCH_GUILD_REQ,
                                    TOWER_RANKING_REQ,
                                    GUILD_RAID_RANKING_REQ,
                                    DELETE_USER_REQ,
                                    REQUEST_LEAGUE_BATTLE_REQ,
                                    GUILD_RANKING_REQ,
                                    GET_GUILD_MEMBER_REQ,
                                    WORLD_MAP_INFO_REQ,
                                    RELIC_INFO_REQ,
                                    GET_RANKER_INFO_REQ,
                                    GUILD_MEMBER_RANKING_REQ,
                                    WORLD_BOSS_RANKING_REQ,
                                    WORLD_BOSS_LIVE_TOP5_REQ};

// Requests without a case of their own: FINISH_DUEL_REQ also tests REQUEST_DUEL_REQ, and fights against the
// world boss and for relics have their tests at the end of this file. Chat needs no test: if the companion's
// answer is lost, the player loses nothing.
constexpr PROTOCOL triedElsewhere[] = {CHAT_REQ, REQUEST_DUEL_REQ, RELIC_BATTLE_RESULT_REQ,
                                       WORLD_BOSS_ENTER_REQ, WORLD_BOSS_DAMAGE_REQ};

TEST(Deals, areAllTried) {
  for (const Message& message : messages())
    EXPECT_TRUE(message.role() != Message::Asks || std::ranges::count(costNothing, message.id) ||
                std::ranges::count(triedElsewhere, message.id) ||
                std::ranges::count(deals, message.id, &Deal::question))
        << message.name << ": what does it cost, or bring?";
}

class EachDeal : public testing::TestWithParam<Deal> {};

TEST_P(EachDeal, costAndRewardComeTogetherOrNotAtAll) {
  Evening evening;
  RunningGame& game = evening.game;
  const Deal& deal = GetParam();
  const PROTOCOL answer = replyTo(deal.question)->id;
  const bool isFight = nameOf(deal.question).starts_with("FINISH_");
  double purse = 0, goods = 0, price = 0, worth = 0;
  auto hasPaid = [&] { return purse - deal.purse() > price / 2; };
  auto hasGot = [&] { return deal.goods() - goods > worth / 4; };  // a new week may lower the bonuses
  auto ask = [&] { deal.ask(evening); };
  auto askAndLose = [&](PROTOCOL message) {
    evening.wire.breakAt(message);
    deal.ask(evening);
    ASSERT_TRUE(game->comes([&] { return evening.wire.hasBroken(); }, longest)) << nameOf(message);
  };
  auto askOnFullDisk = [&] {
    evening.disk.setFull(true);
    deal.ask(evening);
    game->wait(5);
    // Lets the game give up on the answer. Otherwise, minutes of game time could pass during the next login.
    ASSERT_TRUE(
        eventually([&] { return game->comes([] { return !NetworkManager::Instance->IsWaiting(); }, 0.1); }));
  };

  const std::pair<const char*, std::function<void()>> evenings[] = {
      {"nothing happens", ask},
      {"the answer is lost", [&] { askAndLose(answer); }},
      {"the server restarts", [&] { askAndLose(deal.question), evening.restartServer(); }},
      {"the game dies before the question arrives", [&] { askAndLose(deal.question), evening.killGame(); }},
      {"the game dies before the answer", [&] { askAndLose(answer), evening.killGame(); }},
      {"the game dies as soon as the question is out",
       [&] {
         evening.wire.breakAt(answer);
         deal.ask(evening);
         auto isOut = [&] {
           NetworkManager::Instance->engine().beforeSteps();  // the rest of the frame is never run
           return evening.wire.hasBroken();
         };
         if (price > 0) ASSERT_TRUE(eventually(isOut));
         evening.killGame();
       }},
      {"the power fails behind the answer", [&] { deal.ask(evening), settle(game), evening.cutPower(); }},
      // Fights aren't tested on a full disk: their result is sent even then. Otherwise the hero would have to
      // stay in the fight until there is space.
      {"the power fails after an evening on a full disk",
       [&] {
         if (isFight) return ask();
         askOnFullDisk();
         evening.cutPower();
       }},
      {"the power fails after another login and a claim on a full disk",
       [&] {
         if (isFight) return ask();
         askOnFullDisk();
         evening.logInAgain();
         PostOffice::Instance->claim(store().GetAllMail());
         BinaryLog::Instance->SaveNow();  // the next login repeats the claims
         evening.cutPower();
       }},
      {"the game dies twice on a full disk, and claims its mails in between",
       [&] {
         // Only deals that pay diamonds are tested here. Others may pay with a mail, which is no longer
         // counted after its claim.
         if (deal.goods != diamonds) return ask();
         askOnFullDisk();
         evening.killGame();
         PostOffice::Instance->claim(store().GetAllMail());
         game->wait(5);
         evening.killGame();
         evening.freeDisk();
       }},
      {"the game dies behind the answer", [&] { deal.ask(evening), settle(game), evening.killGame(); }},
      {"it is refused",
       [&] {
         evening.server->command("refuse " + nameOf(deal.question));
         deal.ask(evening);
         settle(game);
         evening.server->command("refuse");
       }},
  };
  for (const auto& [what, happens] : evenings) {
    SCOPED_TRACE(what);
    deal.prepare();
    evening.begin();
    purse = deal.purse(), goods = deal.goods();
    happens();
    settle(game);
    evening.logInAgain();
    if (worth == 0) price = purse - deal.purse(), worth = deal.goods() - goods;
    ASSERT_GT(worth, 0);

    // If the server has counted a fight and only its answer is lost, the player gets the entry back as well.
    if (price > 0) EXPECT_TRUE(hasGot() == hasPaid() || (hasGot() && isFight));
    if (!hasGot()) ask();
    settle(game);
    EXPECT_TRUE(hasGot());
    if (price == 0)
      EXPECT_LT(deal.goods() - goods, worth * 1.5) << "twice";
    else
      EXPECT_LT(purse - deal.purse(), price * 1.5) << "twice";
  }
}

// While the first purchase has no answer, a second one does nothing. Otherwise the login after a broken
// connection couldn't see how many of the two have succeeded.
TEST(Deals, aSecondPurchaseWaitsForTheAnswerToTheFirst) {
  constexpr PROTOCOL purchases[] = {PURCHASE_GUILD_BUFF_REQ, BUY_GUILD_SHOP_ITEM_REQ, PRIZE_ENTRY_REQ,
                                    RAID_RESULT_REQ, TOWER_RESULT_REQ};
  Evening evening;
  for (const Deal& deal : deals) {
    if (!std::ranges::count(purchases, deal.question)) continue;
    SCOPED_TRACE(nameOf(deal.question));
    evening.begin();
    auto paidFor = [&](int taps) {
      const double before = deal.purse();
      while (taps-- > 0) deal.ask(evening);
      const double price = before - deal.purse();
      settle(evening.game);
      return price;
    };
    const double price = paidFor(1);
    EXPECT_GT(price, 0);
    EXPECT_EQ(paidFor(2), price);
  }
}

INSTANTIATE_TEST_SUITE_P(Deals, EachDeal, testing::ValuesIn(deals), [](const auto& test) {
  return fmt::format("{}_{}", nameOf(test.param.question), test.index);
});

// Fights with other players. The server must count all damage that the player has seen, exactly once.

TEST(SharedFights, theWorldBossFeelsEveryBlowOnceThoughTheConnectionBreaks) {
  Evening evening("max");
  RunningGame& game = evening.game;
  auto breakAt = [&](PROTOCOL message) {
    evening.wire.breakAt(message);
    ASSERT_TRUE(game->comes([&] { return evening.wire.hasBroken(); }));
    game->wait(3);
  };
  auto breakWhileOneIsOnItsWay = [&] {
    bool isSaid = false;
    const Subscription sending = NetworkManager::SendingEvent.subscribe(
        [&](const NetworkManager::Request& request) { isSaid |= request.id == WORLD_BOSS_DAMAGE_REQ; });
    ASSERT_TRUE(game->comes([&] { return isSaid; }));
    evening.wire.cut();
    std::this_thread::sleep_for(std::chrono::milliseconds(200));  // so that the game can notice the cut
    evening.logInAgain();
  };
  const std::pair<const char*, std::function<void()>> fights[] = {
      {"a report and an answer are lost",
       [&] { breakAt(WORLD_BOSS_DAMAGE_REQ), evening.restartServer(), breakAt(WORLD_BOSS_DAMAGE_NOTIFY); }},
      {"a report waits for the connection", breakWhileOneIsOnItsWay},
      {"the last report is lost", [&] { evening.wire.breakAt(WORLD_BOSS_DAMAGE_REQ); }},
  };
  for (const auto& [what, happens] : fights) {
    SCOPED_TRACE(what);
    evening.begin();
    game.arrive();
    game->play("tap btnChallenge; tap UIContentsWorldBoss/btnChallenge; await uiWorldBoss; wait 5");
    happens();
    game->play("tap uiWorldBoss/exitButton; wait 3");
    settle(game);
    game->wait(1);
    settle(game);
    const double counted = store().WorldBossDamageProp->WeeklyDamage - worldBoss().Session().MyWeeklyDamage;
    ASSERT_GT(worldBoss().SessionDamage, 0);
    EXPECT_NEAR(counted / worldBoss().SessionDamage, 1, 1e-9);
  }
}

TEST(SharedFights, aRelicIsWonForTheGuildThoughTheResultIsLost) {
  Evening evening("max");
  RunningGame& game = evening.game;
  constexpr int32 relic = 2;
  auto guildScore = [&] {
    double score = 0;
    const Subscription heard = received<RelicInfoResPacket>().subscribe(
        [&](const RelicInfoResPacket& info) { score = static_cast<double>(info.MyGuildScore); });
    send(RelicInfoReqPacket{relic});
    settle(game);
    return score;
  };
  const double before = guildScore();
  game->play("tap btnGuild; tap btnRelicWar; tap relic2; tap attackBtn");
  evening.wire.breakAt(RELIC_BATTLE_RESULT_REQ);
  ASSERT_TRUE(game->comes([&] { return evening.wire.hasBroken(); }, longest));
  evening.restartServer();
  settle(game);
  game->wait(20);  // time for another upload
  EXPECT_GT(store().GetRelicWar(relic)->TotalDamage, 0);
  EXPECT_NEAR((guildScore() - before) / store().GetRelicWar(relic)->TotalDamage, 1, 1e-6);
}

}  // namespace
