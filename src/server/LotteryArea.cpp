// Each player can choose one number a day. At midnight a number is drawn, and the players who chose it share
// the pot, which comes by mail. If nobody wins, the pot grows.
#include <algorithm>

#include "records/messages/LoginData.h"
#include "records/messages/Lottery.h"
#include "server/Areas.h"
#include "server/Mail.h"
#include "server/Seeds.h"
#include "tables/DataText.h"

using enum PACKET_RESULT;

class LotteryArea : public Area {
 public:
  explicit LotteryArea(World& world) : world_(world), database_(world.database) {
    database_.run("CREATE TABLE IF NOT EXISTS lottery_winner (name TEXT)");  // winners of the last draw
    world.requests.add(this, &LotteryArea::buy);
    entering_ = world.entering.subscribe([this](Account& player) { player.session->send(info()); });
    returning_ = world.returning.subscribe([this](Account& player) {  // the player may have missed a draw
      player.session->send(ConnectLotteryTicketNotifyPacket{player.state.LotteryTicketProp});
      player.session->send(info());
    });
    newDay_ = world.dayBegan.subscribe([this] { holdDueDraws(); });
  }

 private:
  static constexpr int32 firstPot = 10'000, potGrowth = 5'000, largestPot = 100'000;  // diamonds
  static constexpr double shareOfExtrasWhoPlay = 0.25;
  static constexpr int64 mostDrawsAtOnce = 366;

  int32 number(std::string_view name) { return static_cast<int32>(database_.number(name)); }
  int32 pot() { return std::clamp(number("lottery pot"), firstPot, largestPot); }
  int32 anyNumber() { return world_.random.range(1, lotteryNumberCount + 1); }

  LotteryInfoNotifyPacket info() {
    LotteryInfoNotifyPacket info{pot(), number("lottery last pot"), number("lottery last number")};
    info.PrevWinnerList.makePresent();
    database_.each("SELECT name FROM lottery_winner ORDER BY rowid",
                   [&](std::string_view name) { info.PrevWinnerList.push_back(std::string(name)); });
    return info;
  }

  BuyLotteryTicketsResPacket buy(Account& player, const BuyLotteryTicketsReqPacket& request) {
    const int32 chosen = request.LotteryNumbers;
    if (chosen < 1 || chosen > lotteryNumberCount) throw Refusal{INVALID_PARAMETER};
    if (player.name().empty() || player.name() == World::nameless) throw Refusal{INVALID_USER};
    if (player.state.LotteryTicketProp->LotteryNumbers > 0) throw Refusal{ALREADY_PROCESSED};
    setTicket(player, chosen);
    return {chosen};
  }

  void setTicket(Account& player, int32 chosen) {
    player.state.UpdateLotteryNumbers(chosen);
    world_.save(player, &PropertyStorage::LotteryTicketProp);
  }

  // Holds one draw for each midnight since the last draw. A new server starts with a draw, so that there is a
  // result to show.
  void holdDueDraws() {
    const int64 today = world_.now().ticks() / DateTime::ticksPerDay, drawn = database_.number("lottery day");
    for (int64 due = drawn ? std::min(today - drawn, mostDrawsAtOnce) : 1; due > 0; --due) draw();
    database_.setNumber("lottery day", today);
    world_.tellAll(info(), [](const Account&) { return true; });
  }

  void draw() {
    const int32 lucky = anyNumber(), atStake = pot();
    const std::vector<Account*> winners = collectTickets(lucky);
    const int32 share = winners.empty() ? 0 : atStake / static_cast<int32>(winners.size());

    LotteryDrawResultsNotifyPacket result{lucky, share};
    result.NextLotteryWinnings = winners.empty() ? std::min(atStake + potGrowth, largestPot) : firstPot;
    result.WinnerList.makePresent();
    database_.run("DELETE FROM lottery_winner");
    for (Account* winner : winners) {
      pay(*winner, share);
      result.WinnerList.push_back(winner->name());
      database_.run("INSERT INTO lottery_winner VALUES (?)", std::string_view(winner->name()));
    }
    database_.setNumber("lottery last number", lucky);
    database_.setNumber("lottery last pot", atStake);
    database_.setNumber("lottery pot", result.NextLotteryWinnings);
    world_.tellAll(result, [](const Account&) { return true; });
  }

  // Takes back all tickets, and returns the players who had the lucky number. Extras have no tickets: some of
  // them take part with a random number.
  std::vector<Account*> collectTickets(int32 lucky) {
    std::vector<Account*> winners;
    for (auto& [no, account] : world_.accounts) {
      int32 chosen = account->state.LotteryTicketProp->LotteryNumbers;
      if (chosen > 0)
        setTicket(*account, 0);
      else if (isExtra(world_, *account) && world_.random.chance(shareOfExtrasWhoPlay))
        chosen = anyNumber();
      if (chosen == lucky) winners.push_back(account.get());
    }
    return winners;
  }

  void pay(Account& winner, int32 diamonds) {
    mailReward(world_, winner, world_.textsFor(winner).GetText("TEXT_LOTTERY_PRIZE_MAIL"),
               {ItemType::DIAMOND, 0, static_cast<double>(diamonds)});
  }

  World& world_;
  Database& database_;
  Subscription entering_, returning_, newDay_;
};

NewArea makeLotteryArea(World& world) { return std::make_unique<LotteryArea>(world); }
