// Streams that only an attacker would write. They must be refused quickly, and with little memory.
#include <gtest/gtest.h>

#include "ForgedState.h"
#include "ReadAnything.h"
#include "base/Files.h"
#include "codec/Stream.h"

using namespace std::literals;

static std::string sample(const std::string& name) {
  return readFile("tests/codec/samples/" + name + ".nrbf").value();
}

// Replaces the bytes after the n-th `mark`.
static std::string changed(std::string stream, std::string_view mark, std::string_view bytes, int n = 1) {
  std::size_t at = 0;
  for (; n; --n) {
    at = stream.find(mark, at);
    if (at == stream.npos) throw std::logic_error("the mark is missing");
    at += mark.size();
  }
  return stream.replace(at, bytes.size(), bytes);
}

TEST(HostileStream, isRefused) {
  const std::string list = sample("list-int32"), classes = sample("list-classes"), map = sample("map-int32");
  constexpr auto most = "\xFF\xFF\xFF\x7F"sv;
  ASSERT_TRUE(readAnything(list) && readAnything(classes) && readAnything(map));
  const struct {
    const char* what;
    std::string stream;
  } cases[] = {
      {"an array longer than the stream", changed(list, "\x0F\x0B\0\0\0"sv, most)},
      {"more elements than the array has", changed(list, "\x09\x04\0\0\0"sv, most)},
      {"a text in the place of an array", changed(list, "\x08\x08\x09"sv, "\x06"sv)},
      {"a run of nulls longer than its array", changed(classes, "\x09\x05\0\0\0\x0E"sv, most)},
      {"a text longer than the stream", changed(classes, "\x06\x09\0\0\0"sv, "\xFF\xFF\xFF\xFF\x07"sv)},
      {"a reference to nothing", changed(map, "\x65\0\0\0\x09"sv, most)},
      {"an object of another class", changed(map, "\x65\0\0\0\x09"sv, "\x02"sv)},
      {"two entries with one key", changed(map, "\xFC\xFF\xFF\xFF"sv, "\x65"sv, 2)},
      {"no end", map.substr(0, map.size() - 1)},
  };
  for (const auto& hostile : cases) EXPECT_FALSE(readAnything(hostile.stream)) << hostile.what;
}

TEST(HostileStream, doesNotMultiply) {
  const struct {
    int32 places, entries;
    bool isRead;
  } cases[] = {{2, 3000, true}, {3000, 3000, false}, {20'000, 1, false}};
  for (const auto& [places, entries, isRead] : cases) {
    PropertyStorage state, again;
    const std::string stream = withSharedMaps(state, state, places, entries);
    EXPECT_EQ(readStream(stream, wireTypeOf<PropertyStorage>(), &again), isRead) << places;
  }
}

TEST(HostileStream, isRefusedWhereverItEnds) {
  const std::string stream = sample("map-two-levels");
  for (std::size_t size = 0; size < stream.size(); ++size) ASSERT_FALSE(readAnything(stream.substr(0, size)));
}
