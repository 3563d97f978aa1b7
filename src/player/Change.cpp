#include "player/Change.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/View.h"
#include "player/PlayerAccess.h"
#include "player/growth/Bonuses.h"

void Receipt::giveBack() const {
  if (!Player::Instance) return;
  Change change;
  for (const Price& price : prices) player().GiveBack(price);
  for (const Use& use : uses) {
    auto quota = store().GetContentQuota(use.type, use.subType);
    if (quota && quota->ChargingTime == use.chargingTime)
      store().UpdateContentQuota(use.type, use.subType, quota->ChargingTime, quota->Value + 1);
  }
}

// What waits for the end of the change, in the order in which it was added.
struct Change::Waiting {
  struct Count {
    int32 id;
    int64 count;
  };
  std::vector<Count> quests, tutorials, titles;
  bool recount = false, upload = false;
  std::vector<std::unique_ptr<Call>> calls;

  bool counts() const { return !quests.empty() || !tutorials.empty() || !titles.empty(); }
  static void add(std::vector<Count>& counts, int32 id, int64 count) {
    auto known = std::ranges::find(counts, id, &Count::id);
    if (known == counts.end())
      counts.push_back({id, count});
    else
      known->count += count;
  }
  static bool take(std::vector<Count>& counts, Count& next) {
    if (counts.empty()) return false;
    next = counts.front();
    counts.erase(counts.begin());
    return true;
  }
};

Change::Change() : outer_(innermost_) {
  innermost_ = this;
  if (!outer_) waiting_ = std::make_unique<Waiting>();
}

Change::~Change() {
  if (!outer_) {
    commit();
    return;
  }
  innermost_ = outer_;
  std::ranges::move(receipt_.prices, std::back_inserter(outer_->receipt_.prices));
  std::ranges::move(receipt_.uses, std::back_inserter(outer_->receipt_.uses));
}

Change::Waiting& Change::waiting() {
  Change* outermost = this;
  while (outermost->outer_) outermost = outermost->outer_;
  return *outermost->waiting_;
}

void Change::commit() {
  // Counting a quest can add more quests and titles. The loop handles these, too.
  Waiting& all = *waiting_;
  Waiting::Count next;
  for (bool more = true; more;) {
    if (Waiting::take(all.quests, next))
      Engine::guard("quest", [&] { player().DoQuest(next.id, next.count); });
    else if (Waiting::take(all.tutorials, next))
      Engine::guard("tutorial quest",
                    [&] { player().DoTutorialQuests(static_cast<TutorialQuestType>(next.id), next.count); });
    else if (Waiting::take(all.titles, next))
      Engine::guard("title", [&] {
        player().CheckCharacterTitleAchievement(static_cast<AchievementDataId>(next.id), 0);
      });
    else {
      Engine::guard("guide", [] { player().AutoCompleteNextTutorialQuests(); });
      more = all.counts();
    }
  }

  // Now the state is complete. The listeners of the events below may begin changes of their own.
  innermost_ = nullptr;
  if (all.recount) player().updateAbilityOption();
  View::allDirty();
  for (const auto& call : all.calls) call->run();
  if (all.upload) store().SendAll();
}

bool Change::pay(const Price& price) {
  if (!price.canPay()) {
    toast("TEXT_NOTIFICATION_NOT_ENOUGH_" + nameOf(price.currency));
    return false;
  }
  if (price.isFree()) return true;
  receipt_.prices.push_back(player().Take(price));
  OnPaid(price);
  return true;
}

bool Change::use(ContentQuotaType type, int32 subType) {
  auto quota = store().GetContentQuota(type, subType);
  if (!quota || quota->Value < 1) return false;
  store().UpdateContentQuota(type, subType, quota->ChargingTime, quota->Value - 1);
  receipt_.uses.push_back({type, subType, quota->ChargingTime});
  return true;
}

Change& Change::quest(int32 achievement, int64 count) {
  Waiting::add(waiting().quests, achievement, count);
  return *this;
}
Change& Change::tutorial(TutorialQuestType type, int64 count) {
  Waiting::add(waiting().tutorials, static_cast<int32>(type), count);
  return *this;
}
Change& Change::title(TitleGroup group) {
  Waiting::add(waiting().titles, static_cast<int32>(group), 0);
  return *this;
}
Change& Change::recount() {
  waiting().recount = true;
  return *this;
}
Change& Change::upload() {
  waiting().upload = true;
  return *this;
}

Change& Change::add(std::unique_ptr<Call> call) {
  const bool waits =
      std::ranges::any_of(waiting().calls, [&](const auto& known) { return known->same(*call); });
  return waits ? *this : append(std::move(call));
}

Change& Change::append(std::unique_ptr<Call> call) {
  waiting().calls.push_back(std::move(call));
  return *this;
}
