#include "workshop/Monkey.h"

#include <algorithm>
#include <stdexcept>
#include <thread>

#include "app/PopupManager.h"
#include "base/Pick.h"
#include "engine/Engine.h"
#include "engine/widgets/TextInput.h"
#include "net/NetworkManager.h"
#include "player/PlayerAccess.h"
#include "records/StateTable.h"
#include "server/GameServer.h"
#include "workshop/Inspection.h"

namespace {

// Whether the button ends the game or opens an address: it has the tag "Leaves", or is in one of these
// windows.
bool leavesGame(const Node& button) {
  constexpr const char* lastDialogs[] = {"TEXT_APP_CLOSE_TITLE", "TEXT_NONE_CONNECTED_SERVER_TITLE"};
  for (const Node* node = &button; node; node = node->parent()) {
    auto isIt = [&](const char* title) { return node->name == GetText(title); };
    if (node->tag == "Leaves" || (node->blueprint && node->blueprint->attribute("name") == "CommonPopup" &&
                                  std::ranges::any_of(lastDialogs, isIt)))
      return true;
  }
  return false;
}

const std::string words[] = {"",
                             " ",
                             "Aldric",
                             "7",
                             "-1",
                             "999999999999",
                             "<color=red>a</b>{0}@0&1",
                             "기사단",
                             "竜の騎士",
                             "مرحبا 👑\u202e\t",
                             "a\nb\n",
                             "'; --",
                             std::string(3000, 'W')};

// Returns the name and value of an amount that is below 0 or not a number, or an empty text if there is none.
std::string unsoundAmount(const PropertyStorage& state) {
  constexpr std::string_view amounts[] = {"Gold", "Diamond", "Count", "Point", "Quota", "Exp", "Level"};
  std::string found;
  eachPart([&](const auto& part) {
    eachRecord(state.*part.member, [&]<class Record>(const Ref<Record>& record) {
      Record::eachField(*record, [&]<class Field>(std::string_view name, const Field& value) {
        if constexpr (std::is_floating_point_v<Field> || std::is_signed_v<Field>) {
          auto isIt = [&](std::string_view amount) { return name.find(amount) != name.npos; };
          if (!(value >= 0) && std::ranges::any_of(amounts, isIt))
            found = fmt::format("{}.{} is {}", part.name, name, value);
        }
      });
    });
  });
  return found;
}

}  // namespace

struct Monkey::Action {
  void (Monkey::*act)();
  double weight;
};

const Monkey::Action Monkey::actions[] = {
    {&Monkey::tap, 66},         {&Monkey::tapTwice, 8}, {&Monkey::hold, 4},  {&Monkey::drag, 6},
    {&Monkey::type, 4},         {&Monkey::goBack, 6},   {&Monkey::watch, 3}, {&Monkey::cutConnection, 1},
    {&Monkey::findWayOut, 1.5}, {&Monkey::goAway, 0.5},
};

void Monkey::play(int count) {
  // Seconds between two actions. A new page is still being filled in its first frame, and no real finger is
  // that fast.
  constexpr double shortestPause = 0.1, longestPause = 0.6;
  errorsBefore_ = loggedErrors();
  script_.reachFight();
  for (int done = 0; done < count; ++done) {
    if (const Action* action = pick(actions, &Action::weight, random_)) (this->*action->act)();
    script_.wait(random_.range(shortestPause, longestPause));
    check();
  }
  findWayOut();
  script_.play("compare");
  check();
}

void Monkey::check() const {
  if (loggedErrors() > errorsBefore_) throw std::runtime_error("there is an error in the log above");
  if (script_.ended()) throw std::runtime_error("the game has ended");
  if (std::string amount = unsoundAmount(store()); !amount.empty()) throw std::runtime_error(amount);
}

template <class Widget>
Monkey::Target Monkey::choose() {
  std::vector<std::pair<Target, double>> found;
  auto collect = [&](auto& self, const Node& node) -> void {
    if (!node.shown() || !node.touchable) return;
    if (auto* widget = node.get<Widget>(); widget && !leavesGame(node))
      if (const auto place = placeToTouch(*widget))
        found.push_back({{widget, *place}, 1.0 / (1 + touches_[node.path()])});
    for (const Node* child : node.children()) self(self, *child);
  };
  collect(collect, engine_.root());

  const auto* chosen = pick(
      found, [](const auto& entry) { return entry.second; }, random_);
  if (!chosen) return {};
  const std::string path = chosen->first.widget->node().path();
  ++touches_[path];
  logInfo("monkey: at {}", path);
  return chosen->first;
}

void Monkey::press(Vec2 place, double seconds) {
  engine_.input.press(place);
  script_.wait(seconds);
  engine_.input.release(place);
}

void Monkey::tap() {
  if (const Target target = choose<TouchArea>(); target.widget) press(target.place, 0);
}

// Taps the same place twice; the second tap hits whatever is there by then.
void Monkey::tapTwice() {
  const Target target = choose<TouchArea>();
  if (!target.widget) return;
  press(target.place, 0);
  script_.wait(random_.range(0.0, 0.1));
  if (const Node* next = engine_.input.hit(target.place); next && !leavesGame(*next)) press(target.place, 0);
}

void Monkey::hold() {
  if (const Target target = choose<TouchArea>(); target.widget) press(target.place, random_.range(0.5, 4.0));
}

void Monkey::drag() {
  constexpr double furthest = 700;
  constexpr int moves = 4;
  const Target target = choose<TouchArea>();
  if (!target.widget) return;
  const Vec2 way{static_cast<float>(random_.range(-furthest, furthest)),
                 static_cast<float>(random_.range(-furthest, furthest))};
  engine_.input.press(target.place);
  for (int move = 1; move <= moves; ++move) {
    engine_.input.move(target.place + way * (static_cast<float>(move) / moves));
    script_.wait(Time::fixedStep / 2);
  }
  engine_.input.release(target.place + way);
}

void Monkey::type() {
  const Target target = choose<TextInput>();
  if (!target.widget) return tap();
  press(target.place, 0);
  engine_.input.typed(words[random_.range(0, static_cast<int>(std::size(words)))]);
  if (engine_.input.focused() && random_.range(0, 2) == 0) script_.enter();
}

void Monkey::goBack() {
  logInfo("monkey: back");
  script_.play("back");
}

void Monkey::watch() { script_.wait(random_.range(1.0, 12.0)); }

// Cuts the connection directly after a tap, while requests are on their way.
void Monkey::cutConnection() {
  tap();
  logInfo("monkey: cuts the connection");
  NetworkManager& network = *NetworkManager::Instance;
  if (!network.IsConnected()) return;
  script_.server().command(fmt::format("cut {}", player().UserNo()));
  // No frame may run until the game has noticed the cut. Otherwise the same seed would play a different game.
  constexpr int mostNaps = 5000;
  for (int naps = 0; network.IsConnected() && naps < mostNaps; ++naps) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    engine_.beforeSteps();
  }
}

void Monkey::goAway() {
  const double hours = random_.range(0.5, 30.0);
  logInfo("monkey: away for {:.1f} hours", hours);
  script_.away(hours);
}

// Closes all windows. An animation may have to end first, and one window may open the next.
void Monkey::findWayOut() {
  constexpr int mostPresses = 60;
  constexpr double longestFight = 200, longestHold = 3;
  const PopupManager& popups = *PopupManager::Instance;
  auto isHome = [&] {
    const Node* menu = script_.find("btnMainMenu");
    return popups.GetPopupCount() == 0 && menu && script_.isReachable(*menu);
  };
  logInfo("monkey: looks for the way out");
  for (int presses = 0; presses < mostPresses; ++presses) {
    if (script_.comes(isHome, 1)) return;
    if (popups.GetPopupCount() > 0)
      script_.play("back");
    else if (const Target target = choose<TouchArea>();
             target.widget && !script_.comes(isHome, longestFight / mostPresses))
      press(target.place, longestHold);
  }
  const Node* above = engine_.input.hit({0, 0});
  throw std::runtime_error("there is no way to close " + (above ? above->path() : "an empty screen"));
}
