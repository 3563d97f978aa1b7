// The festival: its seasons, and a prize draw for all players. Each day has three prizes, and each prize has
// a number. Each entry gets a random number. The first player who gets the number of a prize wins it.
#include <algorithm>
#include <array>

#include "records/PrizeNote.h"
#include "records/messages/Lottery.h"
#include "server/Areas.h"
#include "server/Mail.h"
#include "server/RuleChange.h"
#include "server/World.h"
#include "tables/CommonData.h"

using enum PACKET_RESULT;

class EventArea : public Area {
 public:
  explicit EventArea(World& world) : world_(world) {
    world.database.run(
        "CREATE TABLE IF NOT EXISTS prize (no INTEGER PRIMARY KEY, number INTEGER, winner TEXT)");
    world.requests.add(this, &EventArea::enter);
    auto tell = [this](Account& player) { player.session->send(info()); };
    entering_ = world.entering.subscribe(tell);
    returning_ = world.returning.subscribe(tell);
    applyRuleChanges(world);
    newDay_ = world.dayBegan.subscribe([this] {
      applyRuleChanges(world_);
      offerPrizes();
    });
  }

 private:
  static constexpr int32 prizesOfDay = 3;
  static constexpr int32 highestNumber = 200;  // five entries a day win something about twice a month

  struct Prize {
    int32 number = 0;
    Text winner = "";
  };
  using Prizes = std::array<Prize, prizesOfDay>;

  // Offers the prizes of the design table's next day, or of day 1 after the table's last day. If the server
  // was off for some days, the table still moves on by only one day.
  void offerPrizes() {
    const auto next = static_cast<int32>(world_.database.number("prize day")) + 1;
    world_.database.setNumber("prize day", world_.tables().GetEventPrizeData(next, 1) ? next : 1);

    std::vector<int32> numbers;
    while (std::ssize(numbers) < prizesOfDay)
      if (const int32 number = drawNumber(); !std::ranges::count(numbers, number)) {
        numbers.push_back(number);
        world_.database.run("REPLACE INTO prize VALUES (?, ?, '')", int64{std::ssize(numbers)}, number);
      }
    world_.tellAll(info(), [](auto&) { return true; });
  }

  int32 drawNumber() { return world_.random.range(1, highestNumber + 1); }
  int32 day() { return static_cast<int32>(world_.database.number("prize day")); }

  Prizes prizes() {
    Prizes all;
    world_.database.each(
        "SELECT no, number, winner FROM prize WHERE no BETWEEN 1 AND ?",
        [&](int32 no, int32 number, std::string_view winner) {
          all.at(static_cast<std::size_t>(no - 1)) = {number, Text(winner)};
        },
        prizesOfDay);
    return all;
  }

  PrizeDrawInfoNotifyPacket info() {
    const auto [first, second, third] = prizes();
    return {day(), first.number, second.number, third.number, first.winner, second.winner, third.winner};
  }

  void countEntry(const Account& player) {
    if (world_.usesLeft(player, ContentQuotaType::PRIZE_ENTRY) < 1) throw Refusal{NOT_ENOUGH_CONTENTQUOTA};
    world_.countUse(player, ContentQuotaType::PRIZE_ENTRY);
  }

  void mailPrize(Account& winner, int32 no) {
    if (const EventPrizeData* prize = world_.tables().GetEventPrizeData(day(), no))
      mailReward(world_, winner, world_.textsFor(winner).GetText("TEXT_EVENT_PRIZE_WINNING_CHAT"),
                 prize->Reward, PrizeNote{day(), no}.text());
  }

  // Sends the small reward that every entry gets.
  void mailConsolation(Account& player) {
    const ShopData* entry = world_.tables().GetShopData(ShopType::SHOP_EVENT_PRIZE_ENTRY, 1);
    if (entry && entry->Reward.ItemType == ItemType::DIAMOND)
      mailAnswer(world_, player, PROTOCOL::PRIZE_ENTRY_REQ, entry->NameAlias, entry->Reward);
  }

  // Enters the player in the prize draw. This costs a ticket, which the client takes, not the server.
  PrizeEntryResPacket enter(Account& player, const PrizeEntryReqPacket&) {
    if (player.name() == World::nameless) throw Refusal{INVALID_PARAMETER};
    countEntry(player);
    mailConsolation(player);

    const int32 number = drawNumber();
    const Prizes all = prizes();
    const auto won = std::ranges::find(all, number, &Prize::number);
    if (won == all.end() || !won->winner.empty()) return {number, 0};

    const auto no = static_cast<int32>(won - all.begin()) + 1;
    world_.database.run("UPDATE prize SET winner = ? WHERE no = ?", player.name(), no);
    mailPrize(player, no);
    player.session->afterReply = [this, news = PrizeEntryResultsNotifyPacket{day(), no, player.name()}] {
      world_.tellAll(news, [](auto&) { return true; });
    };
    return {number, no};
  }

  World& world_;
  Subscription entering_, returning_, newDay_;
};

NewArea makeEventArea(World& world) { return std::make_unique<EventArea>(world); }
