#include <fmt/format.h>

#include "base/Log.h"
#include "start/Game.h"

int main(int count, char** words) {
  Options options = Options::read(count, words);
  logVerbosely(options.verbose);
  try {
    Game game(options);
    game.run();
    if (options.report) fmt::print("{}\n", game.report());
  } catch (const std::exception& error) {
    logError("{}", error.what());
    return 1;
  }
}
