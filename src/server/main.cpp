// The game server as a program of its own.
#include <fmt/format.h>

#include <random>
#include <stdexcept>

#include "base/Clock.h"
#include "base/Log.h"
#include "base/ReadNumber.h"
#include "server/Console.h"
#include "server/GameServer.h"

int main(int count, char** words) {
  if (count < 3 || count > 6) {
    fmt::print(stderr,
               "usage: vorn-server DATA_FOLDER TABLES_FOLDER [LOOKUP_PORT GAME_PORT TRANSLATION_PORT]\n");
    return 2;
  }
  GameServer::Settings settings{.data = words[1], .tables = words[2], .seed = std::random_device()()};
  int* ports[] = {&settings.ports.lookup, &settings.ports.game, &settings.ports.translation};
  try {
    for (int i = 3; i < count; ++i) {
      const auto port = readNumber<uint16>(words[i]);
      if (!port) throw std::invalid_argument(fmt::format("{} isn't a port", words[i]));
      *ports[i - 3] = *port;
    }
    SystemClock clock;
    GameServer server(settings, clock);
    runConsole(server);
  } catch (const std::exception& error) {
    logError("{}", error.what());
    return 1;
  }
}
