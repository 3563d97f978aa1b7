#include "ui/guide/TutorialQuestPopup.h"

#include <algorithm>

#include "app/DataGame.h"
#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "player/quests/QuestState.h"
#include "ui/growth/StepStrip.h"
#include "ui/guide/MenuWays.h"
#include "ui/guide/TutorialWays.h"
#include "ui/main/Navigation.h"
#include "widgets/PriceButton.h"

namespace {

// The guide is hidden while one of these windows is open, unless it has led there to claim rewards.
constexpr const char* quietWindows[] = {
    "AttendancePopup", "WeeklyAttendancePopup", "BuffItemPopup",     "LotteryTicketPopup",
    "RoulettePopup",   "PassPackagePopup",      "AchievementPopup",  "MailPopup",
    "RankingPopup",    "SettingPopup",          "ContentsPopup",     "EventPopup",
    "GuildPopup",      "ChangeUserName",        "OfflineRewardPopup"};

// The chat, celebrations of a few seconds, which cover the quests and the buttons for the next fight, and the
// goddess, who waits while the cards of a draw are face down.
constexpr std::string_view overlays[] = {"popupChatting", "leaguePromotion", "firstPlaceReward",
                                         "promotionCelebration", "waiting"};

constexpr std::string_view drawAgain = "btnDraw";  // in the window with the result of a draw

constexpr double secondsToLook = 6;   // at a page that the game has just announced
constexpr double secondsToOpen = 1;   // a window, at most
constexpr double secondsToHunt = 60;  // after a defeat, when nothing is left to spend
// Until the hunt or the next fight, even if the player could spend more.
constexpr double secondsToSpend = 120;
constexpr double secondsToWear = 30;  // after that: what was drawn at the end is still worn and enhanced

constexpr Vec2 frameMargin{20, 20};
constexpr float handLength = 170;

// Returns whether an overlay is visible below this node. A single search is cheaper than one for each name.
bool hasOverlay(const Node& node) {
  return std::ranges::any_of(node.children(), [](const Node* child) {
    return child->shown() && (std::ranges::count(overlays, child->name) > 0 || hasOverlay(*child));
  });
}

Vec2 middleOf(const Node& node) { return node.onCanvas()(node.box().center()); }

// Returns what covers the middle of the widget, or null if a finger reaches it.
const Node* coverOf(const Node& widget) {
  const Node* hit = widget.engine().input.hit(middleOf(widget));
  for (const Node* node = hit; node; node = node->parent())
    if (node == &widget) return nullptr;
  return hit ? hit : &widget.engine().root();
}

// Returns whether the target is a button that can't be pressed yet, or whose price the player can't pay.
bool isWaiting(const Node& target) {
  const auto* button = target.get<Button>();
  const auto* priced = target.get<PriceButton>();
  return (button && !button->interactable()) || (priced && !priced->price().canPay());
}

// Returns the window that covers the widget, or null if there is none. The widget's own window doesn't count.
const StackPopup* windowOver(const Node& widget) {
  const Node* cover = coverOf(widget);
  const StackPopup* window = cover ? cover->above<StackPopup>() : nullptr;
  return window == widget.above<StackPopup>() ? nullptr : window;
}

// Returns whether the widget is in one of these windows.
bool isIn(std::initializer_list<std::string_view> windows, const Node& widget) {
  const auto* window = widget.above<StackPopup>();
  return window && std::ranges::count(windows, window->node().name) > 0;
}

}  // namespace

// Places the hand right before drawing, because a window that has just opened has no layout before that.
void TutorialQuestPopup::created() {
  listen(engine().beforeDrawing, &TutorialQuestPopup::adjustArrowPoisition);
  listen(Player::OnBattleResult, [this](BattleResult result, int32, int32, const std::vector<RewardData>&) {
    if (result != BattleResult::WIN) return begin(Recovery::SpendFirst);
    // If the hero wins while the player is still spending, they go on to the end, but he doesn't have to
    // hunt.
    const bool spends = recovery_ == Recovery::SpendFirst || recovery_ == Recovery::SpendLast;
    if (!hasLed() || !spends) return begin(Recovery::None);
    recovery_ = Recovery::SpendLast;
  });
  // The player doesn't have to wait: they may leave the hunt for the next fight earlier.
  listen(Battle::OnBattleChanged, [this](BattleContentsType mode) {
    const bool leavesHunt = Battle::Instance->PrevBattleContentsType == BattleContentsType::HUNTING;
    if (recovery_ == Recovery::Hunt && leavesHunt && mode == BattleContentsType::LEAGUE)
      begin(Recovery::Ready);
  });
  listen(engine().input.touched, [this](Vec2 point) {
    const TouchArea* widget = engine().input.answering(point);
    const bool isPointedAt =
        pointer->shown() && widget == engine().input.answering(pointer->canvasPosition());
    if (!widget || !isPointedAt) return;
    ledAt_ = engine().time.now;
    if (widget->node().name != drawAgain) tapped_ = &widget->node();
  });
  listen(Player::OnContentsOpen,
         [this](NotificationType) { looksUntil_ = engine().time.now + secondsToLook; });
}

void TutorialQuestPopup::Show(AchievementDataId id, Node& tracker) {
  currentAchievementId_ = static_cast<int32>(id);
  tracker_ = &tracker;
  scrolledTo_ = nullptr;
  isShort_ = false;
  diamondPrice_ = {};
  ledAt_ = 0;
  pointer->setActive(false);
}

const AchievementData* TutorialQuestPopup::quest() const {
  return tables().GetAchievementData(currentAchievementId_, 0);
}

Node* TutorialQuestPopup::hide() {
  node().setActive(false);
  return nullptr;
}

// In lessons, after a defeat, on the way to diamonds, and if the hand has led into the window, it also shows
// how to close a window that covers its target.
bool TutorialQuestPopup::closesWindows() const {
  return isLesson() || recovery_ != Recovery::None || !diamondPrice_.canPay() || hasLed();
}

bool TutorialQuestPopup::isQuestCovered() const { return tracker_ && windowOver(*tracker_); }
bool TutorialQuestPopup::hasLedAway() const { return hasLed() && isQuestCovered(); }

void TutorialQuestPopup::adjustArrowPoisition() {
  if (!isShown()) return;
  if (engine().time.now > ledAt_ + secondsToOpen && !isQuestCovered()) ledAt_ = 0;
  Node* ella = isLesson() ? wayPastElla() : nullptr;
  Node* target = ella ? ella : findTarget();
  const bool isKept = !ella && target && isKeptAway(*target);
  if (const StackPopup* popup = target && closesWindows() ? windowOver(*target) : nullptr)
    target = wayOutOf(*popup, *target);
  const bool points = target && target->shown() && !isKept && bringInReach(*target);
  pointer->setActive(points);
  if (points) pointAt(*target);
}

// Returns the window's exit. If it shows the result of a draw that the player has to make again, returns the
// button for that.
Node* TutorialQuestPopup::wayOutOf(const StackPopup& window, const Node& target) const {
  Node* again = tapped_ == &target ? window.node().find(drawAgain) : nullptr;
  return again && again->shown() ? again : window.node().find("btnExit");
}

Node* TutorialQuestPopup::findTarget() {
  const int32 id = currentAchievementId_;
  if (!quest() || quest()->Type != AchievementType::ACHIEVEMENT_TUTORIAL_QUEST) return hide();
  if (Node* claim = hasLed() ? nextStepToClaim() : nullptr) return claim;
  // The chest with the reward for time away. The hero has gained gold and levels, so the player spends them
  // before the next fight. The chest can wait until the player has closed the open windows.
  if (Node* chest = engine().findShown("offlineReward"); chest && !windowOver(*chest)) {
    begin(Recovery::SpendLast);
    recoversUntil_ = engine().time.now + secondsToSpend;
    return chest;
  }
  // The player uses all that is possible on a page before they leave it: if the game has just announced the
  // page and they have looked at it, or if they have completed the quest there.
  const bool hasLooked = looksUntil_ > 0 && engine().time.now >= looksUntil_;
  if (hasLooked && !isMenuOpen()) looksUntil_ = 0;
  if (hasLooked || (hasLedAway() && !isLesson() && isReached(id)))
    if (Node* growth = nextStepOnOpenPage()) return growth;
  const bool showsReward = isLesson() || hasLedAway() || recovery_ != Recovery::None;
  if (showsReward && isReached(id)) return tracker_.get();
  // A quest has no record any more after its reward was claimed.
  if (!isRunning(id) || id < static_cast<int32>(player().GetCurrentTutorialQuestId())) return hide();
  return wayToQuest();
}

Node* TutorialQuestPopup::wayToQuest() {
  if (Node* taxes = nextStepToTaxes(); taxes && !windowOver(*taxes)) return taxes;
  Node* step = nextStepOf(*quest());
  notePrice(step);
  if (Node* growth = wayToStrength()) return growth;
  if (!diamondPrice_.canPay()) return wayToDiamonds(step);
  // If the player has too little to pay for the next step, the guide leads to the hunt.
  const bool inLeague = Battle::Instance->BattleContentsType() == BattleContentsType::LEAGUE;
  isShort_ = inLeague && (isShort_ || lacksGoldOrPoints(*quest()) || (step && isWaiting(*step)));
  if (isShort_) return nextStepToHunt();
  // The hand leaves the hero's menu if the fights for the quest start by themselves.
  const bool isInFight = needsStages(*quest()) || destinationOf(quest()->QuestType).menu == Menu::None;
  if (!step && hasLedAway() && isInFight) return tracker_.get();
  // The player always sees what to wait for, where to choose single levels if several are too expensive, and
  // how to go on after a defeat.
  const bool needsGuide = step && (recovery_ != Recovery::None || hasLed() || isWaiting(*step) ||
                                   step->above<StepStrip>() || !needsNoGuide(*quest()));
  return needsGuide ? step : nullptr;
}

// Returns the button that closes the chat with Ella's first words, or the icon for the next line in her
// speech box. Returns null if she doesn't speak, or if the player has opened a window over her.
Node* TutorialQuestPopup::wayPastElla() const {
  const bool isTalkOver =
      DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::HuntingGroundTalkOver];
  if (const Node* chat = isTalkOver ? nullptr : engine().findShown("popupChatting"))
    return chat->find("btnExit");
  const auto* speech = PopupManager::Instance->GetPopup<View>("DialoguePopup");
  const bool isSpeaking = speech && speech->isShown() && !windowOver(*speech->node().find("btnAction"));
  return isSpeaking ? speech->node().find("next") : nullptr;
}

// Remembers what the quest costs in diamonds, as the button for the step says.
void TutorialQuestPopup::notePrice(const Node* step) {
  const auto* priced = step ? step->get<PriceButton>() : nullptr;
  if (priced && priced->price().currency == ItemType::DIAMOND) diamondPrice_ = priced->price();
}

void TutorialQuestPopup::begin(Recovery step) {
  if (recovery_ == Recovery::Hunt && step == Recovery::SpendLast)
    growth_.goOnAfterHunt();
  else if (step != Recovery::Hunt)
    growth_ = {};
  recovery_ = step;
  recoversUntil_ = 0;
}

// Leads a defeated hero through his recovery, from the time when he has to win again. Returns null if he can
// fight, or if he is already hunting.
Node* TutorialQuestPopup::wayToStrength() {
  if (recovery_ == Recovery::None || recovery_ == Recovery::Ready) return nullptr;
  const double now = engine().time.now;
  const bool needsVictory = needsStages(*quest()) || !diamondPrice_.canPay();
  const bool hunts = recovery_ == Recovery::Hunt;
  if (recoversUntil_ == 0) {
    if (!needsVictory) return nullptr;
    recoversUntil_ = now + (hunts ? secondsToHunt : secondsToSpend);
  }
  if (hunts) {
    if (now < recoversUntil_) return needsVictory ? nextStepToHunt() : nullptr;
    begin(Recovery::SpendLast);
    return wayToStrength();
  }
  if (!allowsMenus(Battle::Instance->BattleContentsType()))
    recoversUntil_ = now + secondsToSpend;  // after the dungeon
  // While the player spends, the hero hunts: he would only lose again.
  if (recovery_ == Recovery::SpendFirst && now < recoversUntil_)
    if (Node* hunt = nextStepToHunt()) return hunt;
  if (now < recoversUntil_ + secondsToWear)
    if (const std::optional<Node*> growth = growth_.nextStep(now >= recoversUntil_)) return *growth;
  if (recovery_ == Recovery::SpendLast) {
    begin(Recovery::Ready);
    return nullptr;
  }
  const double hasHuntedSince = recoversUntil_ - secondsToSpend;  // while the player spent
  begin(Recovery::Hunt);
  recoversUntil_ = hasHuntedSince + secondsToHunt;
  return wayToStrength();
}

// If rewards can be claimed, leads there. Otherwise leads to the next fight: victories in the league bring
// diamonds, and the hunt brings hardly any. If the fights start by themselves, returns the exit of the window
// with the step that the player can't pay.
Node* TutorialQuestPopup::wayToDiamonds(const Node* step) {
  if (Node* rewards = nextStepToRewards()) return rewards;
  Node* fight = nextStepToFight();
  const StackPopup* window = step ? step->above<StackPopup>() : nullptr;
  return fight || !window ? fight : window->node().find("btnExit");
}

// In the territory, the hand only shows how to do the quest, how to collect taxes, and the way out if it has
// led there.
bool TutorialQuestPopup::helpsInTerritory() const {
  const bool isQuestHere = isRunning(currentAchievementId_) && diamondPrice_.canPay() &&
                           destinationOf(quest()->QuestType).menu == Menu::Territory;
  return isQuestHere || nextStepToTaxes() || hasLed();
}

bool TutorialQuestPopup::isKeptAway(const Node& target) const {
  using enum AchievementDataId;
  const auto id = static_cast<AchievementDataId>(currentAchievementId_);
  auto isOpen = [](const char* popup) { return PopupManager::Instance->IsPopupOpen(popup); };
  const bool claims = &target == nextStepToClaim();
  return player().ContentsOpenQuestVisible || (std::ranges::any_of(quietWindows, isOpen) && !claims) ||
         (isOpen("ChallengePopup") && !isIn({"ChallengePopup", "DungeonDetailPopup"}, target)) ||
         (isOpen("TerritoryPopup") && !helpsInTerritory()) ||
         (isOpen("UIMainMenu") && engine().time.now < looksUntil_) ||
         (isOpen("CharacterInfo") && id != TUTORIAL_CHECK_LEAGUE_SCORE && id != TUTORIAL_CHANGE_USER_NAME) ||
         hasOverlay(engine().root());
}

// Returns whether a finger reaches the target. If it doesn't, scrolls its list, but only once: the player may
// scroll back. Scrolls again after the hand has pointed at something else.
bool TutorialQuestPopup::bringInReach(Node& target) {
  if (!coverOf(target)) {
    if (scrolledTo_ != &target) scrolledTo_ = nullptr;
    return true;
  }
  auto* list = target.above<ScrollView>();
  if (list && scrolledTo_ != &target) {
    list->show(target);
    scrolledTo_ = &target;
  }
  return false;
}

// Lets the hand point to the target from the lower right, or from a side where the screen has room for it. If
// the target is a button that can't be pressed yet, or whose price the player can't pay, a picture on its
// left asks the player to wait. The same picture is above the button for the next fight while the hero hunts
// after a defeat.
void TutorialQuestPopup::pointAt(const Node& target) {
  if (target.above<NonStackPopup>()) node().toFront();  // the window may be on the same canvas as the hand
  const Placement at = target.onCanvas();
  const Vec2 middle = middleOf(target), corner = engine().canvasSize() / 2;
  pointer->setCanvasPosition(middle);
  visibleRect->resize(target.size() * Vec2{std::abs(at.a), std::abs(at.d)} + frameMargin);
  const bool hunts = target.name == "btnLeagueBattle" && recovery_ == Recovery::Hunt;
  const bool waits = hunts || isWaiting(target);
  arrow->setActive(!waits);
  patience->setActive(waits);
  const Vec2 beside = (visibleRect->size() + patience->size()) / 2;
  patience->position = hunts ? Vec2{0, beside.y} : Vec2{-beside.x, 0};
  arrow->scale = {middle.x + handLength > corner.x ? -1.f : 1.f,
                  middle.y - handLength < -corner.y ? -1.f : 1.f};
}

COMPONENT(TutorialQuestPopup)
