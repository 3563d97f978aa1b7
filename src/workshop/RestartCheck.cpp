#include "workshop/RestartCheck.h"

#include <algorithm>

#include "app/Application.h"
#include "app/PopupManager.h"
#include "player/ContentsNotification.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "player/quests/QuestState.h"
#include "records/StateRules.h"
#include "workshop/Script.h"

namespace {

// Parts of the state that aren't compared: time and the server add records to them while the game is closed.
constexpr std::string_view passing[] = {"MailList", "ContentQuotaList", "ItemList", "RaidRankingList"};

// The gifts of the day and the week, which are offered until they are claimed.
constexpr std::string_view gifts[] = {"AttendancePopup", "WeeklyAttendancePopup"};

std::string openedWindow() {
  for (const Node* window : PopupManager::Instance->canvas(PopupManager::CanvasType::Popup).children())
    if (window->shown() && window->get<StackPopup>() && !std::ranges::count(gifts, window->name))
      return "the window " + window->name;
  return {};
}

// Returns whether time or other players can switch this red dot on, also while the game is closed.
bool comesByItself(NotificationType dot) {
  using enum NotificationType;
  constexpr NotificationType timed[] = {BUFF_ADS_READY,
                                        SHOP_ADS_READY,
                                        EVENT_ADS_READY,
                                        EVENT_PRIZE_ENTRY,
                                        TERRITORY_TAX_AVAILABLE,
                                        HERO_TRAINING_AVAILABLE,
                                        FOLLOWER_CONTENT_REMAINING,
                                        WORLD_BOSS_QUOTA_REMAINED,
                                        GUILD_ASSAULT_REVENGE_QUOTA_REMAINED};
  return (dot >= NEW_CHATTING && dot <= NEW_SYSTEM_CHATTING) || std::ranges::count(timed, dot) > 0;
}

// Does at once what happens within a few seconds anyway: adverts count by themselves for a player who has
// removed them, a new day is noticed, and the red dots are updated. Closing the game pays open prizes, and
// the next login gives back the entry of a fight that wasn't over, so this does both, too.
void letTimePass() {
  constexpr int manyAdverts = 100;
  Application::OnQuit();  // first, because a fight whose reward is paid keeps its entry
  Deposits::Instance->entryBack()();
  Change change;
  if (player().AdsRemoved()) change.quest(AchievementDataId::DAILY_SHOW_ADS, manyAdverts);
  player().checkContentQuotaExpiredTime();
}

}  // namespace

RestartCheck RestartCheck::now() {
  letTimePass();
  RestartCheck reached;
  reached.hour_ = serverTime().date().addHours(serverTime().hour());
  eachPart([&](const auto& part) {
    if (std::ranges::count(passing, part.name)) return;
    eachRecord(store().*part.member, [&](const auto& record) {
      std::string name(part.name);
      auto add = [&](const auto& key) { name += " " + state::text(std::invoke(key.read, *record)); };
      std::apply([&](const auto&... keys) { (add(keys), ...); }, part.keys);
      reached.things_.insert(name);
    });
  });
  for (const auto& [id, quest] : store().AchievementList)
    if (stateOf(*quest) != REWARD_STATE::NOT_YET)
      reached.things_.insert(fmt::format("achievement {}, step {} done", id, quest->SubId));
  using enum NotificationType;
  for (const auto& [kind, name] : members<NotificationType>())
    if (kind != NotificationType_End && !comesByItself(kind) &&
        ContentsNotification::Instance->IsContentsAvailable(kind))
      reached.dots_.insert(fmt::format("the red dot {}", name));
  reached.gold_ = account().Gold;
  reached.diamonds_ = account().Diamond;
  if (const auto* log = store().ItemList.find(ItemType::ITEM_LOG))
    for (const auto& [id, entry] : *log) reached.goods_ += entry->Count;
  return reached;
}

std::string RestartCheck::newsIn(Script script) const {
  constexpr double greeting = 3;  // seconds in which windows open by themselves
  script.logIn();
  player().CheckCharacterTitleAchievement(AchievementDataId::NONE);  // the first fight does this, too
  const RestartCheck after = now();
  if (after.hour_ != hour_) return {};
  for (const std::string& thing : after.things_)
    if (!things_.contains(thing)) return thing;
  if (after.gold_ == gold_ && after.diamonds_ == diamonds_ && after.goods_ == goods_)
    for (const std::string& dot : after.dots_)
      if (!dots_.contains(dot)) return dot;
  script.reachFight();
  script.wait(greeting);
  return openedWindow();
}
