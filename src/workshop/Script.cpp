#include "workshop/Script.h"

#include <SDL_keycode.h>
#include <fmt/format.h>

#include <algorithm>
#include <csignal>
#include <stdexcept>
#include <vector>

#include "app/DataGame.h"
#include "app/PopupManager.h"
#include "base/HelpLine.h"
#include "base/ReadNumber.h"
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TextInput.h"
#include "engine/window/Shell.h"
#include "net/BinaryLog.h"
#include "net/NetworkManager.h"
#include "player/PlayerAccess.h"
#include "server/GameServer.h"
#include "tables/CommonData.h"
#include "workshop/StateCopies.h"

namespace {

template <class... Args>
[[noreturn]] void fail(fmt::format_string<Args...> format, Args&&... args) {
  throw std::runtime_error(fmt::format(format, std::forward<Args>(args)...));
}

// Removes the text before the character `sign`, and the character itself, and returns that text.
std::string_view takeUpTo(char sign, std::string_view& text) {
  text.remove_prefix(std::min(text.find_first_not_of(" \n"), text.size()));
  std::string_view taken = text.substr(0, text.find(sign));
  text.remove_prefix(std::min(taken.size() + 1, text.size()));
  return taken.substr(0, taken.find_last_not_of(" \n") + 1);
}

double numberIn(std::string_view text) {
  if (auto number = readNumber<double>(text)) return *number;
  fail("\"{}\" isn't a number", text);
}

// Removes the last word, which must be a number, and returns it.
double takeLastNumber(std::string_view& text) {
  std::size_t blank = text.rfind(' ');
  if (blank == text.npos) fail("a number is missing after \"{}\"", text);
  double number = numberIn(text.substr(blank + 1));
  text = text.substr(0, blank);
  return number;
}

std::string inSmallLetters(std::string_view text) {
  std::string small(text);
  for (char& sign : small) sign = static_cast<char>(std::tolower(static_cast<unsigned char>(sign)));
  return small;
}

// Finds all shown nodes with this name, in the order of the tree, but doesn't search below them.
void collect(const Node& below, std::string_view name, std::vector<Node*>& found) {
  for (Node* child : below.children()) {
    if (!child->shown()) continue;
    if (child->name == name || (child->blueprint && child->blueprint->attribute("name") == name))
      found.push_back(child);
    else
      collect(*child, name, found);
  }
}

// Runs frames until the request has been sent (if `open` is true), or until it has been answered.
void passUntilOpen(Script& script, std::string_view name, bool open) {
  const std::optional<PROTOCOL> request = valueOf<PROTOCOL>(name);
  if (!request) fail("there is no request {}", name);
  const auto isSo = [&network = *NetworkManager::Instance, request, open] {
    return open ? network.HasSent(*request) : !network.AwaitsAnswerTo(*request);
  };
  if (!script.comes(isSo)) fail("{} isn't {}", name, open ? "sent" : "answered");
  if (!open) script.wait(Time::fixedStep / 2);  // the end of the frame saves what the answer has changed
}

}  // namespace

struct Script::Step {
  std::string_view name, value, help;
  void (*run)(Script& script, std::string_view value);
};

const Script::Step Script::steps[] = {
    {"scene", "NAME", "waits for this scene",
     [](Script& script, std::string_view name) { script.reachScene(name); }},
    {"login", "", "waits until the player is logged in; answers a question about copies with the server's",
     [](Script& script, std::string_view) { script.logIn(); }},
    {"fight", "", "waits until the hero fights; skips the prologue",
     [](Script& script, std::string_view) { script.reachFight(); }},
    {"arrive", "", "like fight, and closes all windows over the main screen",
     [](Script& script, std::string_view) { script.arrive(); }},
    {"stage", "N", "makes this the player's best stage; stage DUEL is the one that opens the duels",
     [](Script& script, std::string_view stage) {
       script.logIn();
       const auto number = readNumber<int32>(stage);
       script.reachStage(number ? *number : tables().ruleInt(fmt::format("CONTENTS_LIMIT_FOR_{}", stage)));
     }},
    {"give", "GOODS COUNT", "gives the player GOLD, DIAMOND, EXP, ITEM_WILD_ESSENCE, EQUIPMENT 3, SKILL 2 ...",
     [](Script& script, std::string_view goods) {
       double count = takeLastNumber(goods);
       script.give(goods, count);
     }},
    {"away", "HOURS", "with --fast: lets the hours pass at once, as if the computer slept",
     [](Script& script, std::string_view hours) { script.away(numberIn(hours)); }},
    {"freeze", "", "stops the program until it receives the signal CONT",
     [](Script&, std::string_view) { std::raise(SIGSTOP); }},
    {"sent", "REQUEST", "waits until the game has sent this request: sent INSERT_MAIL_REQ",
     [](Script& script, std::string_view request) { passUntilOpen(script, request, true); }},
    {"answered", "REQUEST", "waits until this request has been sent and answered",
     [](Script& script, std::string_view request) {
       passUntilOpen(script, request, true);
       passUntilOpen(script, request, false);
     }},
    {"wait", "SECONDS", "lets game time pass",
     [](Script& script, std::string_view seconds) { script.wait(numberIn(seconds)); }},
    {"await", "WIDGET", "waits until the widget is visible",
     [](Script& script, std::string_view path) { script.await(path); }},
    {"tap", "WIDGET", "taps the widget as soon as nothing covers it",
     [](Script& script, std::string_view path) { script.tap(path); }},
    {"hold", "WIDGET SECONDS", "holds a finger on the widget",
     [](Script& script, std::string_view path) {
       double seconds = takeLastNumber(path);
       script.hold(path, seconds);
     }},
    {"drag", "WIDGET X Y", "moves a finger from the widget's middle by X and Y canvas units; y points up",
     [](Script& script, std::string_view path) {
       auto y = static_cast<float>(takeLastNumber(path)), x = static_cast<float>(takeLastNumber(path));
       script.drag(path, {x, y});
     }},
    {"type", "WIDGET TEXT", "replaces the text of a text field",
     [](Script& script, std::string_view text) {
       std::string_view path = takeUpTo(' ', text);
       script.type(path, text);
     }},
    {"enter", "", "presses the return key in this field", [](Script& script, std::string_view) { script.enter(); }},
    {"follow", "", "waits for the guide's hand and taps where it points",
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
       if (!PopupManager::Instance->ShowPopup<StackPopup>(std::string(name))) fail("there is no popup {}", name);
       script.shell_.frame();
     }},
    {"battle", "MODE", "starts a fight, as --battle does",
     [](Script& script, std::string_view name) { script.startBattle(battleMode(name)); }},
    {"result", "", "waits until the fight is over",
     [](Script& script, std::string_view) { script.reachResult(); }},
    {"stats", "", "prints the hero's stats with the share of each source",
     [](Script& script, std::string_view) {
       script.reachFight();
       fmt::print("{}", Battle::Instance->GetCharacter()->Explain());
     }},
    {"server", "COMMAND", "runs a command on the game's own server; server help lists them",
     [](Script& script, std::string_view command) {
       fmt::print("{}\n", script.server().command(std::string(command)));
     }},
    {"compare", "", "fails if game, files and server have different states of the player",
     [](Script& script, std::string_view) {
       std::string found = differenceOfCopies(script.shell_.engine, script, script.server());
       if (!found.empty()) fail("{}", found);
     }},
    {"record", "FOLDER", "from now on, also writes each saved state into a file of this folder",
     [](Script& script, std::string_view folder) { recordStates(script.shell_.engine, folder); }},
    {"print", "WIDGET", "prints the widget's text",
     [](Script& script, std::string_view path) { fmt::print("{}\n", script.text(path)); }},
    {"report", "", "prints the line of --report",
     [](Script& script, std::string_view) { fmt::print("{}\n", script.report_()); }},
    {"shot", "FILE", "writes a PNG picture",
     [](Script& script, std::string_view file) {
       if (!script.shell_.shot(file)) fail("the picture {} can't be written", file);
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
  for (const Step& step : steps) text += helpLine(fmt::format("{} {}", step.name, step.value), step.help);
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
  if (!comes([&] { return find(path); }, 180)) fail("{} doesn't appear", path);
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

Vec2 Script::reach(std::string_view path) {
  await(path);
  if (!comes([&] { return find(path) && isReachable(*find(path)); }, 5)) {
    const Node* cover = hitAt(await(path));
    fail("a tap on {} reaches {}", path, cover ? cover->path() : "nothing");
  }
  const Node& node = *find(path);
  return node.onCanvas()(node.box().center());
}

void Script::tap(std::string_view path) { hold(path, 0); }

void Script::hold(std::string_view path, double seconds) {
  const Vec2 point = reach(path);
  shell_.engine.input.press(point);
  wait(seconds);
  shell_.engine.input.release(point);
  shell_.frame();
}

void Script::drag(std::string_view path, Vec2 by, double rest) {
  constexpr int frames = 6;
  Input& input = shell_.engine.input;
  const Vec2 start = reach(path);
  input.press(start);
  for (int i = 1; i <= frames; ++i) {
    input.move(start + by * (static_cast<float>(i) / frames));
    wait(Time::fixedStep / 2);
  }
  wait(rest);
  input.release(start + by);
  shell_.frame();
}

void Script::type(std::string_view path, std::string_view text) {
  tap(path);
  TextInput* field = shell_.engine.input.focused();
  if (!field) fail("{} is no text field", path);
  field->keyDown(SDLK_END);
  for (std::size_t signs = field->text().size(); signs > 0; --signs) field->keyDown(SDLK_BACKSPACE);
  shell_.engine.input.typed(text);
  shell_.frame();
}

void Script::enter() {
  TextInput* field = shell_.engine.input.focused();
  if (!field) fail("nothing is being typed");
  field->keyDown(SDLK_RETURN);
  shell_.frame();
}

void Script::away(double hours) {
  auto* clock = dynamic_cast<SteppedClock*>(&shell_.clock());
  if (!clock) fail("only a fast run can let hours pass");
  clock->step(hours * 3600);
  shell_.frame();
  // After a long pause, the game logs in again before it continues. This waits until it has done so.
  comes([] { return !BinaryLog::Instance->IsResuming(); }, 5);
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
    fail("the game is still in {} and doesn't reach {}", scene(), name);
}

void Script::logIn() {
  if (!Player::Instance) fail("the player can't log in, because the game can't start");
  auto loggedIn = [this] {
    if (std::string agree = GetText("TEXT_USERDATA_LOAD_TITLE") + "/OK"; find(agree)) tap(agree);
    return Player::Instance->ConnectSuccessReceived();
  };
  if (!comes(loggedIn)) fail("the player isn't logged in");
}

void Script::reachFight() {
  logIn();
  auto fights = [] { return Battle::Instance && Battle::Instance->InBattle(); };
  auto canSkip = [this] {  // false while the scene fades after a tap on the button
    const Node* button = find("btnSkip");
    return button && button->get<Button>()->interactable();
  };
  comes([&] { return fights() || canSkip(); });
  if (!fights() && canSkip()) tap("btnSkip");
  if (!comes(fights)) fail("the game is still in {}, and no fight begins", scene());
}

void Script::arrive() {
  reachFight();
  PopupManager::Instance->HideAllPopups();
}

// Shortcuts

void Script::reachStage(int32 stage) {
  logIn();
  const LeagueData* league = stage < 0 ? nullptr : tables().GetLeague(stage);
  if (!league) fail("there is no stage {}", stage);
  store().UpdateMaxStage(stage);
  store().UpdateCurrentStage(stage);
  store().UpdateCurrentLeague(league->DataId);
  player().checkLeagueWinAchievement();
  Change().recount().raise(Player::OnStageReached).raise(Player::OnLeagueChanged).upload();
  shell_.frame();
}

void Script::give(std::string_view goods, double count) {
  logIn();
  const std::string_view name = takeUpTo(' ', goods);
  RewardData reward{valueOf<ItemType>(name).value_or(ItemType::NONE),
                    goods.empty() ? 0 : static_cast<int32>(numberIn(goods)), count};
  if (const GroceryData* grocery = tables().GetGroceryData(std::string(name)))
    reward = {ItemType::GROCERY, grocery->Id, count};
  if (!player().GiveReward(reward)) fail("{} can't be given", name);
  shell_.frame();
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
  throw std::invalid_argument(
      fmt::format("\"{}\" isn't a battle mode: use one of {}", wanted, battleModes()));
}

void Script::startBattle(BattleContentsType mode) {
  using enum BattleContentsType;
  if (!Battle::Instance || Battle::Instance->BattleContentsType() == NONE) reachFight();
  PopupManager::Instance->HideAllPopups();
  Battle& battle = *Battle::Instance;
  // Challenges can only be entered while the hero is hunting or in the league.
  comes([&] { return battle.ReservedBattleContentsType() == NONE; });
  if (battle.BattleContentsType() != HUNTING && battle.BattleContentsType() != LEAGUE) {
    battle.GoHunting();
    reachFight();
  }
  battle.Try(mode);
  if (!comes(
          [&] { return battle.ReservedBattleContentsType() == mode || battle.BattleContentsType() == mode; }))
    fail("the server refuses the {}", inSmallLetters(nameOf(mode)));
}

void Script::reachResult() {
  constexpr double longestFight = 180;
  reachFight();
  if (!comes([] { return !Battle::Instance->InBattle(); }, longestFight)) fail("the fight doesn't end");
}
