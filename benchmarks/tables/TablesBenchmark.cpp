// Loads all design tables and texts from the game's own copies, which should take at most 200 ms. Look-ups by
// key should allocate nothing.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "base/Files.h"
#include "tables/CommonData.h"
#include "tables/DataText.h"
#include "tables/TableStore.h"

static void LoadTablesAndTexts(benchmark::State& run) {
  for (auto _ : run) {
    TableStore store(builtFolder("tables"));
    DataText texts(store);
    benchmark::DoNotOptimize(store.load());
  }
}
BENCHMARK(LoadTablesAndTexts)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

static thread_local int64 allocations = 0;
[[gnu::noinline]] void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

// Looks up rows by their keys or by their position, and one row that doesn't exist.
static void LookUpRows(benchmark::State& run) {
  auto tables = TableStore(builtFolder("tables")).load();
  int64 made = 0;
  for (auto _ : run) {
    int64 before = allocations;
    benchmark::DoNotOptimize(tables->GetCreature(1));
    benchmark::DoNotOptimize(tables->GetSkillTranscendenceData(SkillType::ACTIVE, 1, 20));
    benchmark::DoNotOptimize(tables->GetRuleServer("CONTENTS_LIMIT_FOR_DIMENSION_PLUNDER"));
    benchmark::DoNotOptimize(tables->GetCreature(-1));
    benchmark::DoNotOptimize(tables->GetUpperCriticalDamageMultiple(AbilityType::CRITICAL_DAMAGE_21));
    benchmark::DoNotOptimize(tables->GetLevelTotalEXP(40'000));
    benchmark::DoNotOptimize(tables->texts().find("DESC_PRODUCT_DAILY_FREE_PACKAGE", Language::KOREAN));
    made += allocations - before;
  }
  if (made) run.SkipWithError("a look-up allocates");
  run.counters["allocations"] = static_cast<double>(made);
  run.SetItemsProcessed(7 * run.iterations());
}
BENCHMARK(LookUpRows);
