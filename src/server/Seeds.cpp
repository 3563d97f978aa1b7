#include "server/Seeds.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <iterator>

#include "server/GameServer.h"
#include "server/Mail.h"
#include "tables/CommonData.h"

namespace {

std::string newName(World& world) {
  // Read all combinations if you change these: some could be rude words in one of the languages.
  constexpr const char* beginnings[] = {"Al",  "Bel", "Bren", "Ed", "Em",  "Fin",  "Hal", "Hil", "Kel",
                                        "Ken", "Lor", "Nor",  "Os", "Ray", "Thal", "Ul",  "Val", "Wil"};
  constexpr const char* ends[] = {"bert", "dan",  "dor", "dric", "fred", "gard", "lan", "lia",
                                  "mir",  "mira", "ric", "stan", "thea", "ward", "wen", "win"};
  for (;;) {
    std::string name = std::string(world.random.oneOf(beginnings)) + world.random.oneOf(ends);
    if (!world.findName(name)) return name;
  }
}

Account& newPlayer(World& world, const std::string& name, double way) {
  Account& account = world.create(name);
  grow(account.state, world.tables(), way, world.random);
  auto flags = world.tables().GetNationFlagDatas();
  if (!flags.empty()) account.user().CountryCode = world.random.oneOf(flags).CountryCode;
  account.user().LanguageCode = static_cast<uint8>(Language::ENGLISH);
  account.user().LastLogin = world.now().addHours(-world.random.range(1.0, 100.0));
  account.user().Created = world.now().addDays(-90 - way * 200);
  constexpr int32 runs = 10;
  for (auto& [floor, best] : account.state.DimensionTowerList)
    world.database.run("REPLACE INTO tower VALUES (?, ?, ?, ?)", account.no(), best->DataId,
                       int32{best->MaxKill}, best->MaxKill * runs);
  return account;
}

// The seeded players that --account can play as, and the names that other players see.
constexpr struct {
  const char *account, *name;
} playable[] = {{"new", "Newton"}, {"mid", "Midori"}, {"max", "Maxine"}};

// Opens the offers of the player's league, as if they had just reached it.
void openOffers(World& world, Account& account) {
  const LeagueData* league = world.tables().GetLeague(account.user().MaxStageNo);
  if (!league) return;
  for (int32 id : {league->PackageId1, league->PackageId2})
    if (const PackageData* package = world.tables().GetPackageData(id))
      account.state.AddItem(std::make_shared<ItemProperty>(
          ItemProperty{account.no(), ItemType::LEAGUE_PACKAGE, id, 1, world.now(),
                       world.now().addMinutes(package->PopUpDuration)}));
}

// Adds a few gifts that wait to be claimed. The player's language isn't known yet, so the titles are aliases
// of texts.
void fillMailbox(World& world, Account& account) {
  auto gift = [&](const char* title, ItemType type, double value, double days) {
    putMail(world, account,
            {.Title = title,
             .Content = "",
             .AttachItemType = type,
             .Value = value,
             .ExpiredTime = world.now().addDays(days)});
  };
  gift("TEXT_MAIL_WELCOME_BACK", ItemType::DIAMOND, 500, 30);
  gift("TEXT_MAIL_TAXES", ItemType::GOLD, std::floor(account.user().Gold / 10), 14);
  gift("TEXT_MAIL_PATIENCE", ItemType::DIAMOND, 300, 7);
}

}  // namespace

bool isExtra(World& world, const Account& account) {
  return account.no() <= world.database.number("last seeded account") && account.token.empty() &&
         std::ranges::none_of(
             playable, [&](auto& other) { return account.key == GameServer::seededKey(other.account); });
}

void seedWorld(World& world) {
  // The best players come first: they get the best ranks and lead the best guilds.
  const auto& [beginner, middling, best] = playable;
  std::vector<Account*> players = {&newPlayer(world, best.name, 1)};
  constexpr int count = 100;
  for (int i = 1; i < count; ++i) {
    bool middle = i == count * 6 / 10;
    players.push_back(&newPlayer(world, middle ? middling.name : newName(world), 0.97 * (count - i) / count));
  }

  seedGuilds(world, players);
  players.push_back(&world.create(beginner.name));
  for (const auto& [key, name] : playable) {
    Account& account = *world.findName(name);
    account.key = GameServer::seededKey(key);
    world.saveKeys(account);
    if (&account == players.back()) continue;  // nobody has sent the beginner anything yet
    fillMailbox(world, account);
    openOffers(world, account);
  }
  for (Account* account : players) world.save(*account);
  world.database.setNumber("last seeded account", players.back()->no());

  // One coupon is valid, one has expired, and one begins later.
  const DateTime now = world.now();
  auto coupon = [&](const char* code, double fromDay, double untilDay) {
    world.database.run("REPLACE INTO coupon VALUES (?, ?, 0, 1000, ?, ?)", code,
                       static_cast<int32>(ItemType::DIAMOND), now.addDays(fromDay).ticks(),
                       now.addDays(untilDay).ticks());
  };
  coupon("WELCOME", -1, 3650);
  coupon("LASTYEAR", -400, -30);
  coupon("NEXTYEAR", 365, 730);
}
