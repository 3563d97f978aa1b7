#include "start/Options.h"

#include <fmt/format.h>

#include <cstdlib>
#include <functional>
#include <random>
#include <vector>

#include "base/Files.h"
#include "base/HelpLine.h"
#include "base/ReadNumber.h"
#include "workshop/Script.h"

namespace fs = std::filesystem;

namespace {

struct Switch {
  std::string name;
  std::string value;  // the name of its value in the help text; empty if it has none
  std::string help;
  std::function<void(Options&, const std::string&)> set;
};

template <class Number>
Number numberIn(const std::string& text, const char* kind = "a number") {
  if (auto number = readNumber<Number>(text)) return *number;
  throw std::invalid_argument(fmt::format("\"{}\" isn't {}", text, kind));
}

int countIn(const std::string& text) { return numberIn<int>(text, "a whole number"); }
int portIn(const std::string& text) { return numberIn<uint16>(text, "a port"); }

Vec2 sizeIn(const std::string& text) {
  std::size_t sign = text.find('x');
  if (sign == text.npos) throw std::invalid_argument("\"" + text + "\" isn't a size, such as 540x960");
  return {static_cast<float>(countIn(text.substr(0, sign))),
          static_cast<float>(countIn(text.substr(sign + 1)))};
}

void withoutWindow(Options& options) {
  options.shell.screen = Window::Screen::None;
  setenv("SDL_AUDIODRIVER", "dummy", 0);               // sounds aren't needed either
  setenv("DBUS_SESSION_BUS_ADDRESS", "disabled:", 1);  // desktop services aren't needed
}

using std::string;

const std::vector<Switch> forPlayers = {
    {"--size", "WxH", "the window's size in pixels",
     [](Options& o, const string& value) { o.shell.pixels = sizeIn(value); }},
    {"--language", "CODE", "the game's language, such as ko or pt-BR",
     [](Options& o, const string& value) { o.settings.language = value; }},
    {"--data", "DIR", "the folder for the player's and the server's files",
     [](Options& o, const string& value) { o.settings.data = value; }},
    {"--connect", "HOST:PORT", "plays on another server, with another hero; HOST:PORT is its lookup service",
     [](Options& o, const string& value) {
       std::size_t colon = value.rfind(':');
       if (colon == value.npos) throw std::invalid_argument("\"" + value + "\" isn't HOST:PORT");
       o.network.host = value.substr(0, colon);
       o.network.lookupPort = portIn(value.substr(colon + 1));
       o.ownServer = false;
     }},
    {"--address", "NAME=ADDRESS", "changes an address of assets/addresses.txt, which a button opens",
     [](Options& o, const string& value) { o.settings.addresses.set(value); }},
    {"--server", "", "runs only the server; type help for its commands",
     [](Options& o, const string&) { o.program = Options::Server; }},
    {"--ports", "LOOKUP,GAME,TRANSLATION", "the ports of the server; 0 is any free port",
     [](Options& o, const string& value) {
       std::size_t first = value.find(','), second = value.find(',', first + 1);
       if (second == value.npos)
         throw std::invalid_argument("--ports needs three numbers with commas, such as 0,0,0");
       o.ports = {portIn(value.substr(0, first)), portIn(value.substr(first + 1, second - first - 1)),
                  portIn(value.substr(second + 1))};
     }},
};

const std::vector<Switch> forLooking = {
    {"--account", "NAME",
     "plays as a seeded player at the beginning, in the middle or at the end of the game: new, mid or max",
     [](Options& o, const string& value) { o.account = value; }},
    {"--battle", "MODE", "starts a fight without paying for it: " + Script::battleModes(),
     [](Options& o, const string& value) { o.steps += "battle " + nameOf(Script::battleMode(value)) + ";"; }},
    {"--open", "POPUP", "opens a popup when the main screen is ready",
     [](Options& o, const string& value) { o.steps += "fight; open " + value + ";"; }},
    {"--show", "TEMPLATE", "shows one screen, popup or message instead of the game",
     [](Options& o, const string& value) { o.show = value; }},
    {"--page", "N", "with --show: the tab to open, from 0",
     [](Options& o, const string& value) { o.page = countIn(value); }},
    {"--gallery", "", "shows all shared widgets instead of the game",
     [](Options& o, const string&) { o.show = "Gallery"; }},
    {"--stats", "", "prints the hero's stats with the share of each source, and ends",
     [](Options& o, const string&) {
       withoutWindow(o);
       o.shell.fast = true;
       o.steps += "stats; quit;";
     }},
    {"--shot", "FILE", "writes the last frame as a PNG picture",
     [](Options& o, const string& value) { o.shell.shot = value; }},
    {"--tour", "DIR", "opens every screen, writes its picture into the folder, and prints its faults",
     [](Options& o, const string& value) { o.tour.pictures = value; }},
    {"--only", "NAME,...",
     "with --tour: only these routes; each NAME is the beginning of a route's name, or of its file's name in "
     "assets/routes",
     [](Options& o, const string& value) { o.tour.only = value; }},
    {"--check-content", "", "prints what is missing or wrong in tables, texts and pictures",
     [](Options& o, const string&) { o.program = Options::CheckContent; }},
};

const std::vector<Switch> forTrying = {
    {"--headless", "", "runs without a window; draws only for pictures and reports",
     [](Options& o, const string&) { withoutWindow(o); }},
    {"--seconds", "N", "ends after N seconds of game time",
     [](Options& o, const string& value) { o.shell.seconds = numberIn<double>(value); }},
    {"--fast", "", "runs as fast as the computer can",
     [](Options& o, const string&) { o.shell.fast = true; }},
    {"--seed", "N",
     "makes all random results the same in every run; with --fast, the run also begins at the same date",
     [](Options& o, const string& value) {
       o.seed = numberIn<uint64>(value, "a seed");
       o.shell.fixedDate = true;
     }},
    {"--play", "STEPS", "plays these steps first; write ; between them",
     [](Options& o, const string& value) { o.steps += value + ";"; }},
    {"--autoplay", "", "lets a scripted player play; at the end, compares the copies of the player's state",
     [](Options& o, const string&) { o.autoplay = true; }},
    {"--obey", "",
     "with --autoplay: only does what the guide asks for; fails if a quest makes no progress in 20 minutes "
     "and nothing says why",
     [](Options& o, const string&) { o.obeys = true; }},
    {"--report", "",
     "prints a line of JSON at the end: frame times, memory, stage, diamonds, and red dots that stay on; "
     "with --days also what the player has earned and spent",
     [](Options& o, const string&) { o.report = true; }},
    {"--days", "N",
     "with --autoplay: plays N days, two hours a day in three sessions, without drawing anything",
     [](Options& o, const string& value) {
       o.days = countIn(value);
       o.shell.hasty = true;
     }},
    {"--plan", "",
     "with --days: progresses as planned in assets/balance/pace.txt, and prints how strong the enemies must "
     "be for that",
     [](Options& o, const string&) { o.diary->pacemaker.emplace(); }},
    {"--fuzz", "N", "does N random things, such as taps and broken connections; fails if one causes an error",
     [](Options& o, const string& value) { o.fuzzActions = countIn(value); }},
    {"--bots", "N", "instead of the game, connects N simulated players to test the server",
     [](Options& o, const string& value) { o.network.bots = countIn(value); }},
    {"--refuse", "SERVICES",
     "lets simulated phone services fail: analytics,ads,signin,leaderboards,cloud,notifications,sharing",
     [](Options& o, const string& value) { o.settings.refuse = value; }},
    {"--test-mode", "", "shows the buttons for testers",
     [](Options& o, const string&) { o.settings.testMode = true; }},
    {"--verbose", "", "also logs normal events, not only warnings and errors",
     [](Options& o, const string&) { o.verbose = true; }},
};

const std::pair<const char*, const std::vector<Switch>&> groups[] = {
    {"For playing", forPlayers}, {"For looking at the game", forLooking}, {"For trying it", forTrying}};

const Switch* switchNamed(const std::string& name) {
  for (const auto& [title, switches] : groups)
    if (auto row = std::ranges::find(switches, name, &Switch::name); row != switches.end()) return &*row;
  return nullptr;
}

[[noreturn]] void help() {
  fmt::print("usage: run [SWITCH ...]\n");
  for (const auto& [title, switches] : groups) {
    fmt::print("\n{}:\n\n", title);
    for (const Switch& row : switches) fmt::print("{}", helpLine(row.name + " " + row.value, row.help));
  }
  fmt::print("\nThe steps of --play:\n\n{}", Script::help());
  std::exit(0);
}

fs::path folderOf(const char* variable, const char* inHome) {
  if (const char* folder = std::getenv(variable); folder && *folder) return fs::path(folder) / "vorn";
  const char* home = std::getenv("HOME");
  return fs::path(home && *home ? home : ".") / inHome / "vorn";
}

}  // namespace

fs::path Options::finds() const {
  const std::string player = account.empty() ? "player" : account;
  return builtFolder("tables").parent_path() / "finds" / fmt::format("{}-{}", player, seed.value_or(0));
}

uint64 Options::seedOrAny() const { return seed ? *seed : std::random_device()(); }

Options Options::read(const std::vector<std::string>& words) {
  Options options;
  options.shell.cache = folderOf("XDG_CACHE_HOME", ".cache");
  options.shell.assets = options.settings.assets;
  options.shell.sounds = builtFolder("sounds");
  options.shell.title = GAME_TITLE;
  try {
    options.settings.addresses.read(options.settings.assets / "addresses.txt");
    for (std::size_t i = 0; i < words.size(); ++i) {
      const std::string& word = words[i];
      if (word == "--help" || word == "-h") help();
      const Switch* row = switchNamed(word);
      if (!row) throw std::invalid_argument("there is no switch " + word);
      if (!row->value.empty() && ++i == words.size())
        throw std::invalid_argument(fmt::format("{} needs {} ({})", word, row->value, row->help));
      row->set(options, row->value.empty() ? "" : words[i]);
    }
  } catch (const std::invalid_argument& error) {
    fmt::print(stderr, "{}; --help lists the switches\n", error.what());
    std::exit(2);
  }
  if (options.settings.data.empty()) {
    options.settings.data = folderOf("XDG_DATA_HOME", ".local/share");
    // A folder holds one hero, and the player has another one on each server.
    if (!options.ownServer)
      options.settings.data /= fmt::format("at-{}:{}", options.network.host, options.network.lookupPort);
  }
  makePrivateFolder(options.shell.cache);
  // Without a window, frames are only drawn for pictures or measurements. Otherwise, hours of play by the
  // scripted player would take days.
  const bool measures = options.report && !options.autoplay;
  bool takesPictures = !options.shell.shot.empty() || !options.tour.pictures.empty() ||
                       options.steps.find("shot ") != std::string::npos || options.fuzzActions > 0;
  if (options.shell.screen == Window::Screen::None && (measures || takesPictures))
    options.shell.screen = Window::Screen::Offscreen;
  options.shell.onlyShots = options.shell.screen == Window::Screen::Offscreen && !measures;
  return options;
}
