// Measures how much the server can handle. The server runs in a process of its own on this machine.
#include <benchmark/benchmark.h>

#include "net/DummyClientManager.h"
#include "server/Seeds.h"
#include "support/ServerPlace.h"
#include "tables/TableStore.h"

namespace {

// Measures the time from connecting until the client has the whole account.
void Login(benchmark::State& run, const char* account) {
  ServerPlace place;
  auto server = place.startProgram();
  SystemClock clock;
  Network network(clock);
  DummyTally tally;
  DummyClient player(network, 0, GameServer::seededKey(account), tally);
  for (auto _ : run) {
    player.Connect(place.forBots(1));
    for (double end = clock.seconds() + 10; !player.IsPlaying() && clock.seconds() < end;) {
      player.Update(0);
      std::this_thread::yield();
    }
    if (!player.IsPlaying()) return run.SkipWithError("the player isn't let in");
  }
  run.counters["bytes"] = {static_cast<double>(tally.bytes), benchmark::Counter::kAvgIterations};
}
BENCHMARK_CAPTURE(Login, new, "new")->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(100);
BENCHMARK_CAPTURE(Login, max, "max")->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(100);

// A server, and bots with the states of players in the middle of the game.
class Crowd {
 public:
  Crowd(Network& network, int count)
      : count_(count), bots_(network, place_.forBots(count), place_.folder / "keys") {}

  bool logIn() {
    return eventually([this] { return bots_.Update(now_), tally().playing == count_; });
  }
  void begin(const CommonData& tables) {
    Random random(1);
    for (DummyClient& bot : bots_.clients()) grow(bot.state(), tables, 0.5, random);
    work_ = -server_->workSeconds();
    bytes_ = -tally().bytes;
  }
  void play(double now) { bots_.Update(now_ = now); }
  // Ends the measurement, restarts the server, and logs the bots in again to see what the server has stored.
  bool end() {
    bool answered = eventually([this] { return bots_.Update(now_), tally().unanswered == 0; });
    work_ += server_->workSeconds();
    bytes_ += tally().bytes;
    server_.reset();
    server_ = place_.startProgram();
    for (DummyClient& bot : bots_.clients()) bot.Connect(place_.forBots(count_));
    return answered && logIn();
  }

  std::deque<DummyClient>& bots() { return bots_.clients(); }
  const DummyTally& tally() const { return bots_.tally(); }
  double workSeconds() const { return work_; }
  double nanosecondsPerByte() const { return work_ * 1e9 / static_cast<double>(bytes_); }

 private:
  ServerPlace place_;
  std::unique_ptr<Program> server_ = place_.startProgram();
  int count_;
  DummyClientManager bots_;
  double now_ = 0, work_ = 0;
  int64 bytes_ = 0;
};

// Runs many bots for a minute, and ten bots on another server. Both servers should need about as much
// computing time for each byte that they exchange with their bots.
void Bots(benchmark::State& run) {
  constexpr double minute = 60, mostOfACore = 0.5, mostRatio = 1.5;
  SystemClock clock;
  Network network(clock);
  auto tables = TableStore(builtFolder("tables")).load();
  Crowd few(network, 10), many(network, static_cast<int>(run.range()));
  for (Crowd* crowd : {&few, &many}) {
    if (!crowd->logIn()) return run.SkipWithError("not all bots are let in");
    crowd->begin(*tables);
  }
  for (auto _ : run)
    for (double start = clock.seconds(); clock.seconds() - start < minute;) {
      for (Crowd* crowd : {&few, &many}) crowd->play(clock.seconds() - start);
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
  if (!few.end() || !many.end()) return run.SkipWithError("the server doesn't answer");

  const double core = many.workSeconds() / minute,
               ratio = many.nanosecondsPerByte() / few.nanosecondsPerByte();
  const int errors = few.tally().errors + many.tally().errors;
  const int lost = few.tally().lostUploads + many.tally().lostUploads;
  run.counters = {{"uploads", many.tally().uploads},
                  {"lost_uploads", lost},
                  {"errors", errors},
                  {"core_percent", core * 100},
                  {"ns_per_byte_10", few.nanosecondsPerByte()},
                  {"ns_per_byte", many.nanosecondsPerByte()},
                  {"ratio", ratio}};
  const bool holds = !errors && !lost && core <= mostOfACore && ratio <= mostRatio;
  run.SetLabel(holds ? "within the limits" : "BEYOND THE LIMITS");
}
BENCHMARK(Bots)->Arg(100)->Arg(1000)->Unit(benchmark::kSecond)->UseRealTime()->Iterations(1);

// A hundred bots fight the world boss for a minute. Then the server is killed and started again, and its
// records must contain all damage that the bots have reported.
void HundredBotsFightTheWorldBoss(benchmark::State& run) {
  constexpr double minute = 60, mostOfACore = 0.5;
  SystemClock clock;
  Network network(clock);
  Crowd crowd(network, 100);
  if (!crowd.logIn()) return run.SkipWithError("not all bots are let in");
  crowd.begin(*TableStore(builtFolder("tables")).load());
  for (DummyClient& bot : crowd.bots()) bot.EnterWorldBoss();
  for (auto _ : run)
    for (double start = clock.seconds(); clock.seconds() - start < minute;) {
      crowd.play(clock.seconds() - start);
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
  for (DummyClient& bot : crowd.bots()) bot.LeaveWorldBoss();
  if (!crowd.end()) return run.SkipWithError("the server doesn't answer");

  const double reported = crowd.tally().bossDamage, core = crowd.workSeconds() / minute;
  double lost = reported;
  for (DummyClient& bot : crowd.bots()) lost -= bot.state().WorldBossDamageProp->BestDamage;
  run.counters = {{"damage", reported},
                  {"lost_damage", lost},
                  {"errors", crowd.tally().errors},
                  {"core_percent", core * 100}};
  const bool holds = reported > 0 && lost == 0 && !crowd.tally().errors && core <= mostOfACore;
  run.SetLabel(holds ? "within the limits" : "BEYOND THE LIMITS");
}
BENCHMARK(HundredBotsFightTheWorldBoss)->Unit(benchmark::kSecond)->UseRealTime()->Iterations(1);

}  // namespace
