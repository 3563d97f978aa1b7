// Measures how long the whole game needs to compute a fight on the hunting field, with its screens but
// without drawing: twenty monsters, and a hero with skills. A minute of the game should take at most 300 ms,
// and a frame at most 1 ms. Look at the column CPU: the wall clock also runs while the game waits for its
// server or the disk.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include "battle/Battle.h"
#include "net/BinaryLog.h"
#include "player/Player.h"
#include "start/Game.h"

namespace {

template <class Play>
void Hunt(benchmark::State& run, const char* account, Play play) {
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("vorn-hunt-" + std::to_string(getpid()));
  {
    Game game(Options::read(
        {"--headless", "--fast", "--ports", "0,0,0", "--seed", "1", "--account", account, "--data", folder}));
    Script script = game.script();
    script.play("fight; wait 10");
    double kills = 0;
    Subscription killed =
        Battle::OnItemDropped.subscribe([&](ItemType type, auto...) { kills += type == ItemType::GOLD; });
    for (auto _ : run) play(script);
    run.counters["kills"] = {kills, benchmark::Counter::kAvgIterations};
  }
  std::filesystem::remove_all(folder);
}

// The hero of the account "mid" needs several attacks to kill a monster, that of "max" only one.
void HuntAMinute(benchmark::State& run, const char* account) {
  Hunt(run, account, [](Script& script) { script.wait(60); });
}
BENCHMARK_CAPTURE(HuntAMinute, mid, "mid")->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HuntAMinute, max, "max")->Iterations(5)->Unit(benchmark::kMillisecond);

void HuntAFrame(benchmark::State& run, const char* account) {
  Hunt(run, account, [](Script& script) { script.wait(Time::fixedStep / 2); });
}
BENCHMARK_CAPTURE(HuntAFrame, mid, "mid")->Iterations(5000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HuntAFrame, max, "max")->Iterations(5000)->Unit(benchmark::kMillisecond);

// Measures a save, or a save with its upload, after `seconds` of hunting.
void Keep(benchmark::State& run, const char* account, double seconds, void (BinaryLog::*keep)()) {
  Hunt(run, account, [&](Script& script) {
    run.PauseTiming();
    BinaryLog::Instance->connectSuccessReceived = false;  // prevents saves before the measured one
    script.wait(seconds);
    run.ResumeTiming();
    (BinaryLog::Instance->*keep)();
  });
}
void Save(benchmark::State& run, const char* account) { Keep(run, account, 3, &BinaryLog::SaveNow); }
BENCHMARK_CAPTURE(Save, mid, "mid")->Iterations(100)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Save, max, "max")->Iterations(100)->Unit(benchmark::kMillisecond);
void Upload(benchmark::State& run, const char* account) { Keep(run, account, 15, &BinaryLog::Upload); }
BENCHMARK_CAPTURE(Upload, mid, "mid")->Iterations(100)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Upload, max, "max")->Iterations(100)->Unit(benchmark::kMillisecond);

// Measures the frame in which a letter is sent. Look at the column Time here, because the game waits for the
// disk.
void SendALetter(benchmark::State& run) {
  Hunt(run, "mid", [&](Script& script) {
    run.PauseTiming();
    script.wait(1);
    Player::Instance->InsertMail("Gift", ItemType::DIAMOND, 0, 1);
    run.ResumeTiming();
    script.wait(Time::fixedStep / 2);
  });
}
BENCHMARK(SendALetter)->Iterations(100)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
