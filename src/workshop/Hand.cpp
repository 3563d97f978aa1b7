#include "workshop/Hand.h"

#include <algorithm>

#include "battle/Battle.h"
#include "engine/motion/Curve.h"
#include "engine/widgets/ScrollView.h"
#include "player/PlayerAccess.h"
#include "records/StateTable.h"
#include "workshop/Inspection.h"
#include "workshop/Ledger.h"

namespace {

constexpr double secondsPerTap = 0.25;
// The game ignores a tap on a widget that has just replaced the last one, because it takes that for a double
// tap.
constexpr double secondsAfterReplacement = 0.3;
constexpr double patience = 1;  // seconds until a screen must be open
constexpr double longestFight = 200;

// Buttons that confirm a window: a message, a result, or a question that a tap has opened, such as that for a
// price.
constexpr std::string_view answers[] = {"DialoguePopup/btnAction",
                                        "SummonerDialoguePopup/btnAction",
                                        "WeeklyAttendancePopup/btnGet",
                                        "AttendancePopup/btnGet",
                                        "FollowerRecruitmentPopup/Button_Hire",
                                        "resultFrame/confirmBtn",
                                        "CommonPopup/OK",
                                        "btnConfrim",
                                        "SkillTranscendResultsPopup/btnConfirm",
                                        "btnOk"};

int openWindows() { return PopupManager::Instance->GetPopupCount(); }
Input& input() { return PopupManager::Instance->engine().input; }

bool isInChallenge() {
  const Battle& battle = *Battle::Instance;
  auto isChallenge = [](BattleContentsType mode) {
    using enum BattleContentsType;
    return mode != NONE && mode != HUNTING && mode != LEAGUE;
  };
  return isChallenge(battle.BattleContentsType()) || isChallenge(battle.ReservedBattleContentsType());
}

// Returns a value that changes with most payments and gains. It misses skills, pets and costumes, and an
// exchange of one item for another.
auto belongings() {
  double counts = 0;
  eachRecord(store().ItemList, [&](const auto& item) { counts += static_cast<double>(item->Count); });
  eachRecord(store().ContentQuotaList, [&](const auto& quota) { counts += quota->Value; });
  eachRecord(store().EquipmentList, [&](const auto& piece) { counts += piece->Count; });
  eachRecord(store().ArtifactList, [&](const auto& artifact) { counts += artifact->Count; });
  eachRecord(store().LiandanList, [&](const auto& liandan) { counts += liandan->Count; });
  eachRecord(store().EmblemList, [&](const auto& emblem) { counts += emblem->Count; });
  eachRecord(store().TrainingList, [&](const auto& training) { counts += training->Progress; });
  return std::tuple(account().Gold, account().Diamond, counts, player().GetCurrentMasteryPoint(),
                    store().GetHeroStatus(CreatureType::KNIGHT)->StatPoint);
}

// Whether the call costs or gives something. The call must not take any game time, because the hunt may pay
// in every frame.
bool changesBelongings(const auto& call) {
  const auto before = belongings();
  call();
  return belongings() != before;
}

std::string nth(std::string_view path, int index) { return fmt::format("{}#{}", path, index); }

}  // namespace

void Hand::wait(double seconds) { script_.comes(isOver_, seconds); }

std::optional<Vec2> Hand::reach(const Node& node) {
  if (!node.shown() || isOver()) return std::nullopt;
  const TouchArea* widget = node.below<TouchArea>();
  if (!widget) widget = TouchArea::nearest<TouchArea>(&node);  // an icon on a button
  if (!widget) return std::nullopt;
  if (const auto* button = dynamic_cast<const Button*>(widget); button && !button->interactable())
    return std::nullopt;
  if (const auto place = placeToTouch(*widget)) return place;
  ScrollView* list = node.above<ScrollView>();
  if (!list) return std::nullopt;
  list->show(node);
  return placeToTouch(*widget);
}

bool Hand::tap(std::string_view path) { return sees(path) && tap(*script_.find(path)); }

bool Hand::tap(const Node& widget, double heldSeconds) { return !hasEnough() && touch(widget, heldSeconds); }

bool Hand::touch(const Node& widget, double heldSeconds) {
  const auto place = reach(widget);
  if (!place) return false;
  const Weak<const Node> touched = &widget;
  const Balance before = Balance::now();
  helped_ = changesBelongings([&] { input().press(*place); });
  if (helped_) script_.comes([this] { return isOver() || hasEnough(); }, heldSeconds);
  helped_ |= changesBelongings([&] { input().release(*place); });
  ledger_.enter(system, before);
  wait(secondsPerTap);
  if (!touched || !touched->shown()) wait(secondsAfterReplacement);
  if (sees("Notify/Text")) told = script_.text("Notify/Text");
  return true;
}

bool Hand::go(std::string_view way) {
  goHome();
  for (std::string_view path : splitWords(way)) {
    auto isInReach = [&] { return sees(path) && reach(*script_.find(path)); };
    if (!answersUntil(isInReach) || !tap(path)) return false;
  }
  return true;
}

bool Hand::press(std::string_view path) {
  const int windows = openWindows();
  const bool tapped = tap(path);
  closeDownTo(windows);
  return tapped;
}

bool Hand::hasEnough() const {
  return (enough_ && enough_()) || (diamondsKept > 0 && account().Diamond <= diamondsKept);
}

void Hand::spend(std::string_view path, int rounds, double heldSeconds) {
  for (bool helps = true; helps && rounds > 0; --rounds) {
    helps = false;
    auto note = [&] { helps |= helped_; };
    visitEach(path, note, heldSeconds);
  }
}

void Hand::visitEach(std::string_view path, const std::function<void()>& there, double heldSeconds) {
  constexpr int mostInList = 200;
  const int windows = openWindows();
  int left = mostInList;
  for (int index = 0; left-- > 0 && sees(nth(path, index)); ++index) {
    const Weak<const Node> widget = script_.find(nth(path, index));
    if (!tap(*widget, heldSeconds)) continue;
    there();
    closeDownTo(windows);
    if (!widget || !widget->shown()) --index;  // the next widget has this index now
  }
}

bool Hand::fight() {
  if (!answersUntil(isInChallenge)) return false;
  for (double left = longestFight; isInChallenge() && left > 0 && !isOver(); --left)
    if (!answer()) wait(1);
  wait(patience);
  return true;
}

void Hand::goHome() { closeDownTo(0); }

void Hand::doUntil(std::function<bool()> enough, const std::function<void()>& something) {
  enough_ = std::move(enough);
  something();
  enough_ = nullptr;
}

bool Hand::answer() {
  if (sees("RewardedAd")) return script_.comes([this] { return isOver() || !sees("RewardedAd"); });
  auto press = [this](std::string_view button) { return sees(button) && touch(*script_.find(button)); };
  if (sees(GetText("TEXT_APP_CLOSE_TITLE") + "/Cancel")) return press("CommonPopup/Cancel");
  return std::ranges::any_of(answers, press);
}

bool Hand::answersUntil(const std::function<bool()>& condition) {
  constexpr int mostAnswers = 10;
  for (int answered = 0; answered < mostAnswers; ++answered)
    if (script_.comes(condition, patience) || !answer()) break;
  return condition();
}

void Hand::closeDownTo(int windows) {
  constexpr int mostTries = 100;
  for (int tries = 0; tries < mostTries && !isOver(); ++tries) {
    if (openWindows() <= windows && !sees("DialoguePopup")) return;
    if (answer()) continue;
    if (openWindows() <= windows) return;
    script_.play("back");
  }
}
