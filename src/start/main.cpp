#include <SDL_messagebox.h>
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <csignal>

#include "base/Files.h"
#include "base/Log.h"
#include "server/Console.h"
#include "start/Game.h"
#include "tables/ContentCheck.h"
#include "tables/TableStore.h"
#include "workshop/RestartCheck.h"

namespace {

void runServer(const Options& options) {
  SystemClock clock;
  GameServer server({.data = options.settings.data / "server",
                     .tables = builtFolder("tables"),
                     .ports = options.ports,
                     .seed = options.seedOrAny()},
                    clock);
  runConsole(server, options.shell.seconds);
}

void copyFolder(const std::filesystem::path& from, const std::filesystem::path& to) {
  std::filesystem::remove_all(to);
  std::filesystem::create_directories(to.parent_path());
  if (std::filesystem::exists(from))
    std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
}

// Restarts the game. If that has changed anything for the player, logs an error and returns false.
bool restart(std::optional<Game>& game, Options options) {
  const RestartCheck before = RestartCheck::now();
  options.steps.clear();
  options.hoursClosed = 0;
  game.emplace(options);
  const std::string news = before.newsIn(game->script());
  game.reset();
  if (!news.empty()) logError("a restart changed {}, which the running game should have done", news);
  return news.empty();
}

// Plays the scripted player's days and prints a line for each. The game is closed between the sessions. If a
// fault is found, the data from before the last session is kept.
bool playDays(Options options) {
  constexpr double minutesOfSitting = 40;
  constexpr std::array<double, 3> hoursToNextSitting = {5, 7, 12};
  const int days = options.days;
  const std::filesystem::path finds = options.finds();
  options.shell.seconds = minutesOfSitting * 60;
  for (options.days = 1; options.days <= days; ++options.days)
    for (const double hours : hoursToNextSitting) {
      copyFolder(options.settings.data, finds);
      std::optional<Game> game(std::in_place, options);
      if (!game->run() || loggedErrors() > 0) return false;
      if (hours == hoursToNextSitting.back()) fmt::print("{}\n", game->report());
      std::fflush(stdout);
      if (game->wasLeft()) return true;
      if (!restart(game, options)) return false;
      options.hoursClosed = hours - minutesOfSitting / 60;
      if (options.seed) ++*options.seed;  // or each session would have the same luck
    }
  std::filesystem::remove_all(finds);
  if (const auto& pacemaker = options.diary->pacemaker) fmt::print("{}", pacemaker->lists());
  return true;
}

// Prints a line for each fault of the tables, texts and pictures. Returns false if there is any.
bool checkAll(const Options& options) {
  Art art(options.settings.assets / "art", {}, nullptr, 1);
  Templates templates;
  templates.load(options.settings.assets / "templates");
  auto faults =
      checkContent(TableStore(builtFolder("tables")),
                   {.hasSprite =
                        [&](const std::string& atlas, const std::string& sprite) {
                          return std::ranges::count(art.names(atlas), sprite) > 0;
                        },
                    .hasTemplate = [&](const std::string& name) { return templates.has(name); },
                    .hasPool = [&](const std::string& name) { return templates.pools().contains(name); }});
  for (const std::string& fault : faults) fmt::print("{}\n", fault);
  return faults.empty() && loggedErrors() == 0;
}

// Plays the game, as the player or as the options say. Returns false if it couldn't start or has failed.
bool play(const Options& options) {
  if (options.days > 0) return playDays(options);
  std::optional<Game> game(std::in_place, options);
  const bool succeeded = game->run();
  if (succeeded && options.report) fmt::print("{}\n", game->report());
  if (options.fuzzActions > 0) return restart(game, options);
  return game->leave() && succeeded;
}

}  // namespace

// For the sanitizers: memory that the font library keeps until the end isn't a leak.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }

int main(int count, char** words) {
  Options options = Options::read({words + 1, words + count});
  logVerbosely(options.verbose);
  std::signal(SIGXFSZ, SIG_IGN);  // a limit on file sizes counts as a full disk, and must not end the program
  try {
    if (!std::filesystem::exists(options.settings.assets))
      throw std::runtime_error("the folder assets is missing: start the game with ./run");
    switch (options.program) {
      case Options::CheckContent:
        return checkAll(options) ? 0 : 1;
      case Options::Server:
        runServer(options);
        return 0;
      case Options::Game:
        return play(options) ? 0 : 1;
    }
  } catch (const std::exception& error) {
    logError("{}", error.what());
    if (options.fuzzActions > 0) copyFolder(options.settings.data, options.finds());
    const bool isPlayers = options.program == Options::Game && options.steps.empty();
    if (isPlayers && options.shell.screen == Window::Screen::Shown)
      SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, GAME_TITLE, error.what(), nullptr);
    return 1;
  }
}
