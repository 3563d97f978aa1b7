// Measures how long it takes to write and to read a player's whole state. Each should be at most as slow as
// compressing the same bytes, which is measured for comparison.
#include <benchmark/benchmark.h>

#include "codec/Deflate.h"
#include "codec/Stream.h"
#include "support/FullState.h"

static const PropertyStorage& fullState() {
  static const Ref<PropertyStorage> full = makeFullState();
  return *full;
}
static const WireType& type() { return wireTypeOf<PropertyStorage>(); }
static const std::string& bytes() {
  static const std::string stream = writeStream(type(), &fullState());
  return stream;
}

static void finish(benchmark::State& run) {
  run.SetBytesProcessed(run.iterations() * static_cast<int64>(bytes().size()));
}

static void WriteState(benchmark::State& run) {
  for (auto _ : run) benchmark::DoNotOptimize(writeStream(type(), &fullState()));
  finish(run);
}
BENCHMARK(WriteState)->Unit(benchmark::kMicrosecond);

static void ReadState(benchmark::State& run) {
  for (auto _ : run) {
    PropertyStorage store;
    if (!readStream(bytes(), type(), &store)) run.SkipWithError("the state can't be read");
  }
  finish(run);
}
BENCHMARK(ReadState)->Unit(benchmark::kMicrosecond);

static void CompressState(benchmark::State& run) {
  for (auto _ : run) benchmark::DoNotOptimize(deflate(bytes()));
  finish(run);
}
BENCHMARK(CompressState)->Unit(benchmark::kMicrosecond);
