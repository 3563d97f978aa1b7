#include "workshop/Tour.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <mutex>
#include <ranges>

#include "app/Application.h"
#include "app/Popup.h"
#include "battle/Battle.h"
#include "engine/window/Shell.h"
#include "player/PlayerAccess.h"
#include "player/social/Guild.h"
#include "widgets/TabStrip.h"
#include "workshop/Inspection.h"
#include "workshop/Watchers.h"

namespace {

constexpr double settling = 1.2;    // seconds until a screen stands still
constexpr double longestShow = 20;  // seconds that an animation may keep the player on a screen
constexpr std::string_view menuTabs = "subMenuObjList", home = "btnMainMenu";

bool isMet(const std::string& need) {
  if (need == "guild" || need == "no guild") return (account().GuildNo > 0) == (need == "guild");
  if (need == "guild leader" || need == "guild follower")
    return account().GuildNo > 0 && Guild::Instance->IsLeader(player().UserNo()) == (need == "guild leader");
  if (need == "adverts") return !player().AdsRemoved();
  if (need == "room to grow") return !player().IsAllSkillMaxLevel();
  if (need.starts_with("below ")) return !isMet(need.substr(need.find(' ') + 1));
  if (std::isdigit(static_cast<unsigned char>(need.front()))) return account().MaxStageNo >= std::stoi(need);
  return need.starts_with("ENABLE_") ? isSwitchedOn(need) : isOpen(need);
}

bool isPopup(const Blueprint& blueprint, Engine& engine) {
  auto attach = ComponentClasses::byClass().find(blueprint.attribute("class"));
  if (attach == ComponentClasses::byClass().end()) return false;
  Node& unseen = engine.lasting().addChild();
  unseen.setActive(false);
  Node& probe = unseen.addChild();
  attach->second(probe);
  const bool found = probe.get<StackPopup>() || probe.get<NonStackPopup>();
  unseen.destroy();
  return found;
}

// Collects the names of a menu's tabs.
void collectTabs(const Blueprint& element, bool inStrip, std::vector<std::string>& tabs) {
  const std::string_view name = element.attribute("name");
  if (inStrip && !name.empty()) return tabs.emplace_back(name), void();
  for (const auto& child : element.children) collectTabs(*child, inStrip || name == menuTabs, tabs);
}

bool hasWord(std::string_view text, std::string_view word) {
  auto isLetter = [&](std::size_t at) {
    return at < text.size() && (std::isalnum(text[at] & 0xff) || text[at] == '_');
  };
  for (std::size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1))
    if (!isLetter(at - 1) && !isLetter(at + word.size())) return true;
  return false;
}

std::string pictureOf(const Route& route) {
  std::string name = route.name;
  std::ranges::replace_if(
      name, [](char sign) { return sign == ' ' || sign == '/' || sign == '#'; }, '-');
  return name + ".png";
}

void tellApart(std::string_view what, const std::vector<std::string>& names) {
  if (!names.empty()) fmt::print("{} {}: {}\n", names.size(), what, fmt::join(names, ", "));
}

}  // namespace

int Tour::walk() {
  const std::vector<Route> routes = readRoutes(Application::settings().assets / "routes");
  std::filesystem::create_directories(plan_.pictures);
  std::mutex mutex;  // the server's thread also writes to the log
  std::vector<std::string> logged;
  const LogCapture capture([&](LogLevel level, std::string_view line) {
    const std::scoped_lock lock(mutex);
    if (level == LogLevel::Error || line.find("there is no picture") != line.npos) logged.emplace_back(line);
  });

  // Skips the greeting of the summoner, which would interrupt the first route into the shop.
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::SummonerGreeted] = true;
  for (const Route& route : routes) {
    if (!isWanted(route)) continue;
    visit(route);
    const std::scoped_lock lock(mutex);
    std::ranges::move(std::exchange(logged, {}), std::back_inserter(found_));
    tellFaults(route.name);
  }
  if (plan_.only.empty()) findScreensWithout(routes);

  tellApart("locked for this account", locked_);
  tellApart("that no tap opens, only --show", onlyShown_);
  fmt::print("{} screens, {} faults\n", screens_, faults_);
  return faults_;
}

bool Tour::isWanted(const Route& route) const {
  auto fits = [&](auto word) {
    const std::string_view beginning(word.begin(), word.end());
    return route.name.starts_with(beginning) || route.place.starts_with(beginning);
  };
  return plan_.only.empty() || std::ranges::any_of(std::views::split(plan_.only, ','), fits);
}

void Tour::visit(const Route& route) {
  if (route.onlyShown) return onlyShown_.push_back(route.name);
  try {
    comeHome();
    if (!std::ranges::all_of(route.needs, isMet)) return locked_.push_back(route.name);
    script_.play(route.approach);
    look(route, slowestFrameOf(fmt::format("{} await {}; wait {}", route.steps, route.screen(), settling)));
    leave(route);
  } catch (const std::exception& error) {
    found_.push_back(fmt::format("{}: {}", route.place, error.what()));
    shell_.shot(plan_.pictures / pictureOf(route));
  }
}

double Tour::slowestFrameOf(const std::string& steps) {
  double slowest = 0, before = workedMilliseconds();
  const Subscription frames = shell_.engine.beforeDrawing.subscribe([&] {
    const double now = workedMilliseconds();
    slowest = std::max(slowest, now - std::exchange(before, now));
  });
  script_.play(steps);
  return slowest;
}

void Tour::look(const Route& route, double slowestFrame) {
  Node* screen = script_.find(route.screen());
  if (!screen) throw std::runtime_error(route.screen() + " closes before it can be seen");
  shell_.shot(plan_.pictures / pictureOf(route));
  RedrawWatch redraws(shell_.engine);
  redraws.look();
  script_.comes([&] { return !redraws.isLooking(); }, settling);
  shell_.engine.root().eachBelow<TabStrip>([&](TabStrip& strip) {
    if (strip.isShown()) tabsSeen_.insert(strip.tabs[static_cast<std::size_t>(strip.current())].node().name);
  });

  ++screens_;
  fmt::print("{:<52}{:6.1f} ms\n", route.name, slowestFrame);
  std::ranges::move(faultsOf(*screen), std::back_inserter(found_));
}

void Tour::leave(const Route& route) {
  constexpr int deepest = 8;
  const PopupManager& popups = *PopupManager::Instance;
  script_.play(route.leaving);
  for (int presses = 0; popups.GetPopupCount() > 0; ++presses) {
    if (presses == deepest) throw std::runtime_error("the back key doesn't close it");
    const int before = popups.GetPopupCount();
    script_.play("back");
    script_.comes([&] { return popups.GetPopupCount() < before; }, longestShow / deepest);
  }
  auto isFree = [&] { return !script_.find(home) || script_.isReachable(*script_.find(home)); };
  if (popups.GetPopupCount() == 0 &&
      !script_.comes([&] { return isFree() || popups.GetPopupCount(); }, longestShow))
    throw std::runtime_error("there is no way back to the main screen");
}

// Returns to the hunt and closes all windows.
void Tour::comeHome() {
  constexpr std::string_view keeperGoesOn = "DialoguePopup/btnAction";
  if (!Battle::Instance) script_.arrive();
  Battle& battle = *Battle::Instance;
  PopupManager::Instance->HideAllPopups();
  script_.comes([&] { return battle.ReservedBattleContentsType() == BattleContentsType::NONE; });
  if (battle.BattleContentsType() != BattleContentsType::HUNTING) {
    battle.GoHunting();
    script_.comes([&] { return battle.BattleContentsType() == BattleContentsType::HUNTING; });
  }
  script_.arrive();
  for (const Node* button; (button = script_.find(keeperGoesOn)) && script_.isReachable(*button);)
    script_.tap(keeperGoesOn);
  Popup::ClearNotifications();
}

void Tour::findScreensWithout(const std::vector<Route>& routes) {
  auto isEndOfRoute = [&](std::string_view name) {
    return std::ranges::any_of(routes, [&](const Route& route) { return hasWord(route.name, name); });
  };
  auto isTapped = [&](std::string_view name) {
    return std::ranges::any_of(routes, [&](const Route& route) { return hasWord(route.steps, name); });
  };
  Templates& templates = shell_.templates;
  for (const std::string& name : templates.names()) {
    const auto blueprint = templates.find(name);
    if (blueprint->place.starts_with("workshop/") || !isPopup(*blueprint, shell_.engine)) continue;
    if (!templates.isBase(name) && !isEndOfRoute(name)) found_.push_back("it has no route");

    std::vector<std::string> tabs;
    collectTabs(*blueprint, false, tabs);
    for (const std::string& tab : tabs)
      if (!tabsSeen_.contains(tab) && !isTapped(tab)) found_.push_back("its tab " + tab + " has no route");
    tellFaults(name);
  }
}

void Tour::tellFaults(const std::string& screen) {
  for (const std::string& fault : std::exchange(found_, {})) {
    fmt::print("  FAULT in {}: {}\n", screen, fault);
    ++faults_;
  }
  std::fflush(stdout);
}
