// Shows the pace of the game, as a model of a player meets it:
//   balance-pace           what the stages demand and pay, when he wins them, and what opens
//   balance-pace 120       what the next step of each growth system costs at that stage, and what it gives
//   balance-pace --plan    the lists for pace.txt with which he enters the leagues at the hours planned there
#include <fmt/format.h>

#include <cmath>

#include "base/Files.h"
#include "pace/Player.h"
#include "tables/TableStore.h"

namespace {

// Scales by thousands until at most four digits stand before the point: 12345 becomes "12.3K",
// 2500000 stays at "2500K". The limit is 9999.5, as anything from there on would be rounded to
// five digits. One decimal is shown only below 100, and only for a value that isn't whole.
std::string number(double value) {
  constexpr const char* units[] = {"", "K", "M", "G", "T", "P", "E"};
  std::size_t unit = 0;
  for (; value >= 9999.5 && unit + 1 < std::size(units); value /= 1000) ++unit;
  return fmt::format("{:.{}f}{}", value, value < 100 && value != std::floor(value) ? 1 : 0, units[unit]);
}

// Seconds are cut off, not rounded: 3725 gives "1:02". Hours run on past 24.
std::string hours(double seconds) {
  return fmt::format("{}:{:02}", static_cast<int>(seconds / 3600), static_cast<int>(seconds / 60) % 60);
}

void showGrowth(Player& player) {
  std::map<std::string, std::vector<Growth*>> systems;
  // What opens with the next stage counts, too. The pointers lead into player.growth, so nothing
  // may be added to it while they are in use.
  for (Growth& one : player.growth)
    if (one.opens <= player.stage + 1) systems[one.system].push_back(&one);
  Fighter hero = player.hero();
  double damage = player.perSecond(hero, {});
  fmt::print("\n{:24} {:>8} {:>8}  {:24} {:>8} {:>8}\n", "", "steps", "next", "", "damage", "hp");
  for (auto& [name, steps] : systems) {
    int32 taken = 0;
    for (Growth* one : steps) taken += one->level;
    // A step that can't be bought costs never, so it is chosen only if its whole system has
    // nothing to buy, and the row then ends with "-".
    Growth& next = **std::ranges::min_element(steps, {}, &Growth::next);
    double cost = next.next();
    fmt::print("{:24} {:8} {:>8}", name, taken, cost < never ? number(cost) : "-");
    if (cost < never) {
      // The level is raised just long enough to work out the better hero. It must go down again
      // before the next system, whose gain is measured against the same starting hero.
      ++next.level;
      Fighter better = player.hero();
      --next.level;
      fmt::print("  {:24} {:+7.2f}% {:+7.2f}%", next.name, (player.perSecond(better, {}) / damage - 1) * 100,
                 (better.Hp / hero.Hp - 1) * 100);
    }
    fmt::print("\n");
  }
}

// The enemies whom he beats just in time, and who would need a little longer for him.
int plan(Player& player, const std::string& table) {
  std::vector<double> starts;
  for (std::size_t at = 0; (at = table.find("<hours>", at)) != table.npos; ++at)
    starts.push_back(std::stod(table.substr(at + 7)) * 3600);
  std::string hp, damage;
  const int32 last = player.tables.MaxStageNo();
  // The first planned hour has to be 0: the inner loop then doesn't run for league 0, which has no
  // start before it to count from.
  for (std::size_t league = 0; league < starts.size(); ++league) {
    while (player.seconds < starts[league]) {
      player.spend();
      double from = starts[league - 1], way = (player.seconds - from) / (starts[league] - from);
      // He should win 50 stages in each league, faster at first because of the power .8. Halfway
      // through league 1, .5 to the power of .8 is .57, which makes 28.7 stages: below that he
      // wins the next one in 24 seconds, otherwise he hunts.
      if (player.stage + 1 < 50 * (static_cast<double>(league) - 1 + std::pow(way, .8)))
        player.win(24);
      else
        player.hunt(std::clamp((starts[league] - from) / 500, 10., starts[league] - player.seconds + 1), 24);
    }
    player.spend();
    Fighter hero = player.hero(), enemy = player.enemy(std::clamp(player.stage, 1, last));
    enemy.skills = 0;
    // This much hp lasts exactly 24 seconds against him. The damage is scaled so that his own hp
    // would last 30: if he has 3000 hp and an enemy with Damage 20 takes 50 a second, 100 are
    // needed, so 40 is written.
    hp += fmt::format(" {:.2g}", player.perSecond(hero, enemy) * 24);
    damage += fmt::format(" {:.2g}", enemy.Damage * hero.Hp / 30 / player.perSecond(enemy, hero));
  }
  fmt::print("let enemyHp     = [{}]\nlet enemyDamage = [{}]\n", hp.substr(1), damage.substr(1));
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  std::string asked = count > 1 ? arguments[1] : "";
  TableStore store(builtFolder("tables"));
  // The player keeps only a reference to the tables, so this pointer has to outlive him.
  std::shared_ptr<const CommonData> tables = store.load();
  Player player(*tables);
  if (asked == "--plan") return plan(player, store.document("pace"));

  int32 last = asked.empty() ? tables->MaxStageNo() : std::stoi(asked);
  constexpr const char* heads =
      "{:>5} {:>7} | {:>7} {:>7} {:>4} | {:>7} {:>7} | {:>6} {:>7} {:>7} {:>6}  {}\n";
  fmt::print(heads, "stage", "won", "hp", "damage", "def", "gold", "exp", "level", "damage", "hp", "skills",
             "opens");
  // Each round spends first, then tries the next stage. If the fight can't be won, he hunts a
  // little and the same stage is tried again with what that brought.
  while (player.stage < last) {
    player.spend();
    Fighter enemy = player.enemy(player.stage + 1);
    double fight = player.fight(enemy);
    if (fight == never) {
      if (player.seconds > 1e8) return fmt::print("He never wins stage {}.\n", player.stage + 1), 1;
      // The hunts grow with the time played, 10 seconds at first and 300 after 100000, so that
      // late stages don't take endless rounds.
      player.hunt(std::max(10., player.seconds * .003));
      continue;
    }
    player.win(fight);
    const BattleContentsData& row = tables->GetBattleContentsData(player.stage);
    std::vector<std::string_view> opens = player.opens();
    // After stage 50 only every tenth stage is shown, and those where something opens.
    if (player.stage > 50 && player.stage % 10 != 0 && opens.empty()) continue;
    Fighter hero = player.hero();
    fmt::print(heads, player.stage, hours(player.seconds), number(enemy.Hp), number(enemy.Damage),
               fmt::format("{:.0f}%", enemy.Defense * 100), number(row.Gold),
               number(static_cast<double>(row.Exp)), player.level, number(hero.Damage), number(hero.Hp),
               fmt::format("{:.0f}%", player.skillsToSword() * 100),
               fmt::format("{}", fmt::join(opens, " ")));
  }
  if (!asked.empty()) showGrowth(player);
}
