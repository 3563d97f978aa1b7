// Tests the reader of records. Each input is read twice: as a stream, as in a saved file, and as a payload.
#include <algorithm>

#include "Fuzz.h"
#include "base/Files.h"
#include "codec/ForgedState.h"
#include "codec/Payload.h"
#include "codec/ReadAnything.h"

std::vector<std::string> fuzzSeeds() {
  std::vector<std::string> seeds;
  for (const auto& file : std::filesystem::directory_iterator("tests/codec/samples")) {
    if (file.path().extension() != ".nrbf") continue;
    seeds.push_back(readFile(file.path()).value());
    seeds.push_back(packStream(seeds.back()));
  }
  std::ranges::sort(seeds);
  for (const auto& [places, entries] : {std::pair(100'000, 0), {20'000, 1}, {300, 300}}) {
    PropertyStorage state;
    seeds.push_back(withSharedMaps(state, state, places, entries));
  }
  return seeds;
}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
  std::string_view bytes(reinterpret_cast<const char*>(data), size);
  readAnything(bytes);
  if (auto stream = unpackStream(bytes)) readAnything(*stream);
  return 0;
}
