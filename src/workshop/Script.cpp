#include "workshop/Script.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <stdexcept>
#include <vector>

#include "app/DataGame.h"
#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "engine/widgets/Label.h"
#include "engine/window/Shell.h"
#include "player/Player.h"
#include "server/GameServer.h"
#include "workshop/StateCopies.h"

namespace {

template <class... Args>
[[noreturn]] void fail(fmt::format_string<Args...> format, Args&&... args) {
  throw std::runtime_error(fmt::format(format, std::forward<Args>(args)...));
}

// Takes what stands before the sign, and the sign.
std::string_view takeUpTo(char sign, std::string_view& text) {
  text.remove_prefix(std::min(text.find_first_not_of(" \n"), text.size()));
  std::string_view taken = text.substr(0, text.find(sign));
  text.remove_prefix(std::min(taken.size() + 1, text.size()));
  return taken.substr(0, taken.find_last_not_of(" \n") + 1);
}

double numberIn(std::string_view text) {
  double number = 0;
  const char* end = text.data() + text.size();
  if (text.empty() || std::from_chars(text.data(), end, number).ptr != end) fail("\"{}\" is no number", text);
  return number;
}

std::string inSmallLetters(std::string_view text) {
  std::string small(text);
  for (char& sign : small) sign = static_cast<char>(std::tolower(static_cast<unsigned char>(sign)));
  return small;
}

// All that the path can mean, in the order of the tree.
void collect(const Node& below, std::string_view name, std::vector<Node*>& found) {
  for (Node* child : below.children()) {
    if (!child->shown()) continue;
    if (child->name == name)
      found.push_back(child);
    else
      collect(*child, name, found);
  }
}

}  // namespace

struct Script::Step {
  std::string_view name, value, help;
  void (*run)(Script& script, std::string_view value);
};

const Script::Step Script::steps[] = {
    {"scene", "NAME", "goes on until that scene is there",
     [](Script& script, std::string_view name) { script.reachScene(name); }},
    {"login", "", "goes on until the player is logged in, if need be with the server's copy",
     [](Script& script, std::string_view) { script.logIn(); }},
    {"fight", "", "goes on until the hero fights, past the prologue",
     [](Script& script, std::string_view) { script.reachFight(); }},
    {"wait", "SECONDS", "lets game time pass",
     [](Script& script, std::string_view seconds) { script.wait(numberIn(seconds)); }},
    {"await", "WIDGET", "goes on until it is shown",
     [](Script& script, std::string_view path) { script.await(path); }},
    {"tap", "WIDGET", "taps it as soon as a finger can reach it",
     [](Script& script, std::string_view path) { script.tap(path); }},
    {"follow", "", "taps where the guide points, as soon as it does",
     [](Script& script, std::string_view) {
       script.shell_.engine.input.tap(script.await(guidePointer));
       script.shell_.frame();
     }},
    {"back", "", "presses the back key",
     [](Script& script, std::string_view) {
       script.shell_.engine.input.back();
       script.shell_.frame();
     }},
    {"open", "POPUP", "opens a popup",
     [](Script& script, std::string_view name) {
       if (!PopupManager::Instance->ShowPopup<StackPopup>(std::string(name))) fail("{} is no popup", name);
       script.shell_.frame();
     }},
    {"battle", "MODE", "starts a fight, as --battle does",
     [](Script& script, std::string_view name) { script.startBattle(battleMode(name)); }},
    {"result", "", "goes on until the fight is over",
     [](Script& script, std::string_view) { script.reachResult(); }},
    {"stats", "", "prints the hero's stats, source by source",
     [](Script& script, std::string_view) {
       script.reachFight();
       fmt::print("{}", Battle::Instance->GetCharacter()->Explain());
     }},
    {"server", "COMMAND", "gives the game's own server a command",
     [](Script& script, std::string_view command) {
       fmt::print("{}\n", script.server().command(std::string(command)));
     }},
    {"compare", "", "fails unless game, files and server hold the same state of the player",
     [](Script& script, std::string_view) {
       std::string found = differenceOfCopies(script.shell_.engine, script, script.server());
       if (!found.empty()) fail("{}", found);
     }},
    {"print", "WIDGET", "prints its text",
     [](Script& script, std::string_view path) { fmt::print("{}\n", script.text(path)); }},
    {"report", "", "prints the line of --report",
     [](Script& script, std::string_view) { fmt::print("{}\n", script.report_()); }},
    {"shot", "FILE", "writes a PNG picture",
     [](Script& script, std::string_view file) {
       if (!script.shell_.shot(file)) fail("there is no picture {}", file);
     }},
    {"quit", "", "ends the game", [](Script& script, std::string_view) { script.shell_.quit(); }},
};

void Script::play(std::string_view text) {
  while (!text.empty()) {
    std::string_view value = takeUpTo(';', text), name = takeUpTo(' ', value);
    if (name.empty()) continue;
    const Step* step = std::ranges::find(steps, name, &Step::name);
    if (step == std::end(steps)) fail("there is no step \"{}\"; --help lists them", name);
    step->run(*this, value);
    std::fflush(stdout);
  }
}

GameServer& Script::server() const {
  if (!server_) fail("the game has no server of its own");
  return *server_;
}

std::string Script::help() {
  std::string text;
  for (const Step& step : steps)
    text += fmt::format("  {:<22}{}\n", fmt::format("{} {}", step.name, step.value), step.help);
  return text;
}

Node* Script::find(std::string_view path) const {
  std::vector<Node*> found{&shell_.engine.root()};
  while (!path.empty()) {
    std::string_view place = takeUpTo('/', path), name = takeUpTo('#', place);
    for (const Node* below : std::exchange(found, {})) collect(*below, name, found);
    if (place.empty()) continue;
    auto index = static_cast<std::size_t>(std::abs(numberIn(place)));
    if (index >= found.size()) return nullptr;
    found = {found[index]};
  }
  return found.empty() ? nullptr : found.front();
}

Node& Script::await(std::string_view path) {
  if (!comes([&] { return find(path); }, 180)) fail("{} isn't shown", path);
  return *find(path);
}

std::string Script::text(std::string_view path) {
  const Label* label = await(path).below<Label>();
  if (!label) fail("{} has no text", path);
  return label->text();
}

Node* Script::hitAt(const Node& node) const {
  return shell_.engine.input.hit(node.onCanvas()(node.box().center()));
}

bool Script::isReachable(const Node& node) const {
  const Node* hit = hitAt(node);
  while (hit && hit != &node) hit = hit->parent();
  return hit != nullptr;
}

void Script::tap(std::string_view path) {
  await(path);
  if (!comes([&] { return find(path) && isReachable(*find(path)); }, 5)) {
    const Node* cover = hitAt(await(path));
    fail("a tap on {} reaches {}", path, cover ? cover->path() : "nothing");
  }
  shell_.engine.input.tap(*find(path));
  shell_.frame();
}

void Script::wait(double seconds) {
  comes([] { return false; }, seconds);
}

bool Script::comes(const std::function<bool()>& condition, double within) {
  double end = shell_.played() + within;
  while (!condition()) {
    if (shell_.quitting() || shell_.played() >= end) return false;
    shell_.frame();
  }
  return true;
}

bool Script::ended() const { return shell_.quitting(); }

std::string Script::scene() const { return shell_.engine.scene().name; }

void Script::reachScene(std::string_view name) {
  if (!comes([&] { return scene() == name; }))
    fail("the game stays in {}, and doesn't come to {}", scene(), name);
}

void Script::logIn() {
  auto loggedIn = [this] {
    if (std::string agree = GetText("TEXT_USERDATA_LOAD_TITLE") + "/OK"; find(agree)) tap(agree);
    return Player::Instance->ConnectSuccessReceived();
  };
  if (!comes(loggedIn)) fail("the player isn't logged in");
}

void Script::reachFight() {
  logIn();
  auto fights = [] { return Battle::Instance && Battle::Instance->InBattle(); };
  comes([&] { return fights() || find("btnSkip"); });
  if (!fights() && find("btnSkip")) tap("btnSkip");
  if (!comes(fights)) fail("the game stays in {}, and no fight begins", scene());
}

// Fights

std::string Script::battleModes() {
  std::string names;
  for (auto [mode, name] : members<BattleContentsType>())
    if (mode != BattleContentsType::NONE) names += (names.empty() ? "" : ", ") + inSmallLetters(name);
  return names;
}

BattleContentsType Script::battleMode(std::string_view wanted) {
  for (auto [mode, name] : members<BattleContentsType>())
    if (mode != BattleContentsType::NONE && inSmallLetters(name) == inSmallLetters(wanted)) return mode;
  throw std::invalid_argument(fmt::format("\"{}\" is none of the battle modes {}", wanted, battleModes()));
}

void Script::startBattle(BattleContentsType mode) {
  using enum BattleContentsType;
  if (!Battle::Instance || Battle::Instance->BattleContentsType() == NONE) reachFight();
  Battle& battle = *Battle::Instance;
  // Challenges are entered from the hunt or the league.
  comes([&] { return battle.ReservedBattleContentsType() == NONE; });
  if (battle.BattleContentsType() != HUNTING && battle.BattleContentsType() != LEAGUE) {
    battle.GoHunting();
    reachFight();
  }
  battle.Try(mode);
  if (!comes(
          [&] { return battle.ReservedBattleContentsType() == mode || battle.BattleContentsType() == mode; }))
    fail("the server doesn't grant the {}", inSmallLetters(nameOf(mode)));
}

void Script::reachResult() {
  constexpr double longestFight = 180;
  reachFight();
  if (!comes([] { return !Battle::Instance->InBattle(); }, longestFight)) fail("the fight doesn't end");
}
