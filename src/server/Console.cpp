#include "server/Console.h"

#include <fmt/format.h>
#include <poll.h>
#include <unistd.h>

#include <sstream>
#include <stdexcept>
#include <vector>

#include "base/Files.h"
#include "base/HelpLine.h"
#include "base/ReadNumber.h"
#include "records/messages/Account.h"
#include "records/messages/Connection.h"
#include "server/GameServer.h"
#include "server/Mail.h"
#include "server/RuleChange.h"
#include "tables/CommonData.h"

namespace {

using std::string;

using Mistake = std::runtime_error;  // its text is shown to the operator

class Words {
 public:
  explicit Words(const string& line) : words_(line) {}

  bool more() { return (words_ >> std::ws).peek() != EOF; }
  bool atNumber() { return more() && std::isdigit(words_.peek()); }
  string word() {
    string word;
    if (!(words_ >> word)) throw Mistake("An argument is missing.");
    return word;
  }
  template <class Number>
  Number number() {
    string text = word();
    if (auto number = readNumber<Number>(text)) return *number;
    throw Mistake(text + " isn't a valid number.");
  }
  template <NamedEnum E>
  E member() {
    string name = word();
    for (char& sign : name) sign = static_cast<char>(std::toupper(static_cast<unsigned char>(sign)));
    if (auto member = valueOf<E>(name)) return *member;
    string all;
    for (auto& [value, known] : members<E>()) all += fmt::format(" {}", known);
    throw Mistake(fmt::format("There is no {}, but{}.", name, all));
  }
  Account& account(World& world) {
    string name = word();
    Account* named = world.findName(name);
    if (named && named->name() == name) return *named;
    // "max" is the seeded player, also if another player is called Max.
    if (Account* account = world.findKey(GameServer::seededKey(name))) return *account;
    if (named) return *named;
    if (Account* account = world.find(readNumber<int64>(name).value_or(0))) return *account;
    throw Mistake("There is no player " + name + ".");
  }
  DateTime hoursFrom(DateTime now, double otherwise) {
    return now.addHours(more() ? number<double>() : otherwise);
  }

 private:
  std::istringstream words_;
};

string accounts(World& world, Words& words) {
  string part = words.more() ? words.word() : "", list;
  for (auto& [no, account] : world.accounts)
    if (account->name().find(part) != string::npos)
      list += fmt::format("{:>6} {:<10} stage {:<5} duel rank {:<5}{}\n", no, account->name(),
                          account->user().MaxStageNo, account->state.RankingProp->Rank,
                          account->session ? " online" : "");
  return list;
}

string key(World& world, Words& words) { return words.account(world).key; }

string give(World& world, Words& words) {
  Account& account = words.account(world);
  MailProperty mail;
  mail.AttachItemType = words.member<ItemType>();
  mail.AttachItemId = words.number<int32>();
  mail.Value = words.number<double>();
  mail.Title = "[GM]";
  mail.Content = "";
  mail.ExpiredTime = world.now().addDays(7);
  sendMail(world, account, mail);
  return "It lies in the mailbox.";
}

// Call this after a change of a player's state. The client loads the changed state at its next login, and
// loses what the player has done since the change. Returns a message for the operator.
string changed(World& world, Account& account) {
  account.user().ForceSync = ForceAsked;
  world.save(account);
  return account.session ? "The player has it once the game is started again." : "Done.";
}

void putAtStage(World& world, Account& account, int32 stage) {
  const LeagueData* league = stage < 0 ? nullptr : world.tables().GetLeague(stage);
  if (!league) throw Mistake("There is no such stage.");
  UserProperty& user = account.user();
  user.MaxStageNo = user.CurrentStageNo = stage;
  user.CurrentLeagueNo = league->DataId;
}

string stage(World& world, Words& words) {
  Account& account = words.account(world);
  putAtStage(world, account, words.number<int32>());
  return changed(world, account);
}

// Sets the player's current quest in the guide. Raises the player's best stage if an earlier quest asks for a
// higher one.
string quest(World& world, Words& words) {
  constexpr auto first = static_cast<int32>(AchievementDataId::TUTORIAL_TYPE_START);
  Account& account = words.account(world);
  const int32 id = words.atNumber() ? first - 1 + words.number<int32>()
                                    : static_cast<int32>(words.member<AchievementDataId>());
  const auto chain = world.tables().GetAchievementDatasByType(AchievementType::ACHIEVEMENT_TUTORIAL_QUEST);
  if (!chain.first([id](const AchievementData& row) { return row.Id == id; }))
    throw Mistake("The guide has no such quest.");
  for (const AchievementData& row : chain) {
    account.state.DeleteAchievement(row.Id);
    if (row.Id < id && row.TargetCount > account.user().MaxStageNo)
      putAtStage(world, account, row.TargetCount);
  }
  account.state.DeleteAchievement(static_cast<int32>(AchievementDataId::TUTORIAL_ALL_QUEST_FINISHED));
  account.state.AddAchievement(
      std::make_shared<AchievementProperty>(AchievementProperty{.UserNo = account.no(), .Id = id}));
  return changed(world, account);
}

string level(World& world, Words& words) {
  Account& account = words.account(world);
  int32 level = words.number<int32>();
  auto hero = account.state.GetEquippedHero(CreatureType::KNIGHT);
  auto status = account.state.GetHeroStatus(CreatureType::KNIGHT);
  if (!hero || !status || level < 1 || world.tables().GetLevelRequireEXP(level) <= 0)
    throw Mistake("There is no such level.");
  int32 points = (level - hero->Level) * world.tables().ruleInt("LEVEL_UP_STATUS_POINT");
  status->StatPoint = std::max(0, status->StatPoint + points);
  hero->Level = level;
  hero->Exp = world.tables().GetLevelTotalEXP(level);
  return changed(world, account);
}

string block(World& world, Words& words) {
  Account& account = words.account(world);
  auto reason = words.member<BlockReasonType>();
  account.user().BlockReason = static_cast<uint8>(reason);
  account.user().BlockTime = words.hoursFrom(world.now(), 24);
  world.save(account, &PropertyStorage::UserProp);
  if (account.session) account.session->send(UserBlockNotifyPakcet{reason, account.user().BlockTime});
  if (reason == BlockReasonType::BLACKLIST || reason == BlockReasonType::TEMPBAN) world.logOut(account);
  return "Done.";
}

string cut(World& world, Words& words) {
  Account& account = words.account(world);
  if (!account.session) throw Mistake("The player isn't online.");
  account.session->close();
  return "Done.";
}

string table(World& world, Words& words) {
  auto table = words.member<CommonDataType>();
  auto document = readFile(words.word());
  if (!document) throw Mistake("The file can't be read.");
  const bool taken = world.changeTable(table, *document);
  applyRuleChanges(world);  // the new table doesn't have them yet
  if (!taken) throw Mistake("There is no such table, or the file can't be used for it.");
  return fmt::format(
      "It has the version {}: games with another one fetch it at midnight or at their next login.",
      world.tableStore.version(table));
}

string rule(World& world, Words& words) {
  string name = words.word();
  const std::optional<double> value = words.more() ? std::optional(words.number<double>()) : std::nullopt;
  if (!changeRule(world, name, value)) throw Mistake("There is no rule " + name + ".");
  return "Games have it from midnight or their next login on.";
}

string premium(World& world, Words& words) {
  DateTime until = words.hoursFrom(world.now(), 1);
  int32 buff = words.more() ? words.number<int32>() : 0;
  world.startPremiumBuff(until);
  world.tellAll(PremiumBuffNotifyPacket{buff, "GM", until}, [](auto&) { return true; });
  return "All players have it until " + until.text() + ".";
}

string maintenance(World& world, Words& words) {
  world.maintenance = words.word() == "on";
  if (!world.maintenance) return "Players can log in again.";
  for (auto& [no, account] : world.accounts)
    if (account->session) account->session->send(PROTOCOL::SERVER_MAINTENANCE_NOTIFY);
  return "Nobody can log in.";
}

string coupon(World& world, Words& words) {
  string code = words.word();
  auto type = words.member<ItemType>();
  auto id = words.number<int32>();
  auto value = words.number<double>();
  DateTime until = words.hoursFrom(world.now(), 24 * 30);
  world.database.run("REPLACE INTO coupon VALUES (?, ?, ?, ?, ?, ?)", code, static_cast<int32>(type), id,
                     value, world.now().ticks(), until.ticks());
  return "It can be redeemed until " + until.text() + ".";
}

string merger(World& world, Words& words) {
  if (!words.more()) return world.database.run("DELETE FROM merger"), "No merger is announced.";
  auto other = words.number<int32>();
  auto level = words.number<int16>();
  auto server = words.number<int32>();
  world.database.run("REPLACE INTO merger VALUES (1, ?, ?, ?, ?)", level, server, other, world.now().ticks());
  return "Players see it from their next login on.";
}

string refuse(World& world, Words& words) {
  if (!words.more()) return world.requests.refused.clear(), "All requests are answered.";
  auto request = words.member<PROTOCOL>();
  world.requests.refused[request] = words.more() ? words.member<PACKET_RESULT>() : PACKET_RESULT::ERROR;
  return "It is refused until you type refuse again.";
}

struct Command {
  std::string_view name, arguments, help;
  string (*run)(World&, Words&);
};
constexpr Command commands[] = {
    {"accounts", "[PART OF A NAME]", "lists the players", accounts},
    {"key", "PLAYER", "shows the account key, with which anybody can log in as this player", key},
    {"give", "PLAYER ITEM_TYPE ID COUNT", "sends goods by mail: give max DIAMOND 0 500", give},
    {"stage", "PLAYER STAGE", "sets the player's best stage", stage},
    {"quest", "PLAYER QUEST", "sets the player's quest in the guide: 18, or TUTORIAL_DRAW_WEAPON", quest},
    {"level", "PLAYER LEVEL", "sets the level of the player's hero", level},
    {"block", "PLAYER REASON [HOURS]",
     "blocks a player; REASON is BLACKLIST, TEMPBAN, CHATBAN, or NONE to end it", block},
    {"cut", "PLAYER", "closes the player's connection", cut},
    {"table", "TABLE FILE", "replaces a design table, such as RULE_SERVER, by an XML file", table},
    {"rule", "NAME [VALUE]",
     "changes a rule: rule EVENT_MONSTER_EXP_UP 2; without VALUE, the table's own applies again", rule},
    {"premium", "[HOURS] [BUFF]", "starts the premium buff for all players", premium},
    {"maintenance", "on|off", "on: no player can log in", maintenance},
    {"coupon", "CODE ITEM_TYPE ID COUNT [HOURS]", "creates a coupon", coupon},
    {"merger", "[SERVER NEW_LEVEL NEW_SERVER]",
     "announces a merger with another server; without SERVER, withdraws it", merger},
    {"refuse", "[REQUEST [RESULT]]", "refuses all requests of this kind; without REQUEST, refuses none",
     refuse},
};

}  // namespace

string runCommand(World& world, const string& line) {
  Words words(line);
  if (!words.more()) return "";
  string name = words.word();
  try {
    for (const Command& command : commands)
      if (command.name == name) return command.run(world, words);
  } catch (const std::exception& mistake) {
    return mistake.what();
  }
  string help;
  for (const Command& command : commands)
    help += helpLine(fmt::format("{} {}", command.name, command.arguments), command.help);
  return help;
}

void runConsole(GameServer& server, double seconds) {
  auto say = [](const string& text) {
    std::puts(text.c_str());  // unlike fmt::print, doesn't throw on a full disk
    std::fflush(stdout);
  };
  server.command("");  // returns when the server is ready
  const ServerPorts& ports = server.ports();
  say(fmt::format("The server answers at {},{},{}; help lists its commands.", ports.lookup, ports.game,
                  ports.translation));

  constexpr int turn = 100;  // milliseconds
  const SystemClock clock;
  const double end = clock.seconds() + seconds;
  pollfd input{STDIN_FILENO, POLLIN, 0};
  for (string line; seconds <= 0 || clock.seconds() < end;) {
    if (poll(&input, 1, turn) < 1) continue;
    char sign = '\n';
    if (read(input.fd, &sign, 1) < 1) input.fd = -1;  // the input has ended: run its last line
    if (sign != '\n') {
      line += sign;
    } else if (line == "quit") {
      return;
    } else if (!line.empty()) {
      say(server.command(std::exchange(line, "")));
    }
  }
}
