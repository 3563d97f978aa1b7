// Feeds a fuzz target with its seeds, changed at random.
//
//   fuzz_streams              runs until it is stopped
//   fuzz_streams 3            runs for 3 seconds, with the same inputs every time
//   fuzz_streams FILE         runs once, with the input that ended another run
#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <cctype>
#include <chrono>
#include <csignal>
#include <random>

#include "Fuzz.h"
#include "base/Files.h"
#include "base/Random.h"

using namespace std::chrono;

// A fault ends in abort(), so that its input is kept. So does an allocation of more than 128 MB at once.
extern "C" const char* __asan_default_options() { return "abort_on_error=1:max_allocation_size_mb=128"; }
extern "C" const char* __ubsan_default_options() { return "abort_on_error=1"; }

namespace {

constexpr unsigned longestInput = 60;  // seconds, enough also on a busy machine

std::string input, findingFile;

void keepInput(int signal) {
  int file = open(findingFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
  [[maybe_unused]] auto written = write(file, input.data(), input.size());
  _exit(128 + signal);
}

void feed() {
  std::vector<unsigned char> exact(input.begin(), input.end());  // makes a read past the end visible
  alarm(longestInput);
  LLVMFuzzerTestOneInput(exact.data(), exact.size());
}

void change(std::string& bytes, const std::vector<std::string>& seeds, Random& random) {
  constexpr int32 numbers[] = {0, 1, -1, 255, 256, 65536, 1 << 24, 0x7FFFFFFF, -0x7FFFFFFF - 1};
  constexpr const char* written[] = {"", "0", "-1", "99999", "2147483647", "-2147483648", "9e18", "1e308"};
  auto below = [&](std::size_t end) {
    return static_cast<std::size_t>(random.range(0, static_cast<int32>(end)));
  };
  std::size_t at = below(bytes.size());
  switch (below(8)) {
    case 0:
      bytes.replace(at, 1, 1, static_cast<char>(below(256)));
      break;
    case 1:
      bytes.replace(at, 1, 1, static_cast<char>(bytes[at] + 1));
      break;
    case 2:
      bytes.replace(at, 4, reinterpret_cast<const char*>(&numbers[below(std::size(numbers))]), 4);
      break;
    case 3:
      bytes.replace(at, 5, bytes.substr(below(bytes.size()), 5));
      break;
    case 4: {
      const std::string& other = seeds[below(seeds.size())];
      bytes.insert(at, other.substr(below(other.size()), below(64)));
      break;
    }
    case 5:
      bytes.erase(at, below(20) ? 1 + below(8) : bytes.npos);
      break;
    default:  // changes the next number in the text
      at = std::min(bytes.find_first_of("0123456789", at), bytes.size());
      bytes.replace(at, bytes.find_first_not_of("0123456789.", at) - at, written[below(std::size(written))]);
  }
}

}  // namespace

int main(int count, char** words) {
  if (count > 1 && !std::isdigit(*words[1])) {
    input = readFile(words[1]).value();
    feed();
    return 0;
  }
  findingFile = std::string(words[0]) + ".input";
  fmt::print(stderr, "An input that does harm is kept in {}\n", findingFile);
  for (int signal : {SIGABRT, SIGALRM}) std::signal(signal, keepInput);

  const std::vector<std::string> seeds = fuzzSeeds();
  Random random(count > 1 ? 1 : std::random_device()());
  auto end = count > 1 ? steady_clock::now() + seconds(std::atoi(words[1])) : steady_clock::time_point::max();
  int64 runs = 0;
  do {
    input = seeds.at(static_cast<std::size_t>(runs) % seeds.size());
    for (int32 changes = random.range(1, 5); changes; --changes) change(input, seeds, random);
    feed();
    if (++runs % 100'000 == 0) fmt::print(stderr, "{} inputs\n", runs);
  } while (steady_clock::now() < end);
  fmt::print("{} inputs did no harm\n", runs);
}
