#include "player/territory/MonsterRace.h"

#include <algorithm>

#include "player/PlayerAccess.h"

namespace {

constexpr float baseInvincible = 1, postBreakdownInvincible = 0.7f;
constexpr double shortestBreakdown = 0.9, longestBreakdown = 1.2;

void tryNerve(MonsterRace::RaceInfo& runner, float seconds) {
  runner.mentalBreakdownTime -= seconds;
  runner.mentalInvincibleTime -= seconds;
  if (runner.mentalBreakdownTime > 0 || runner.mentalInvincibleTime > 0) return;
  if (chance().range(0, 100) < runner.data.Mental) {
    runner.mentalInvincibleTime = baseInvincible;
    return;
  }
  runner.mentalBreakdownTime = static_cast<float>(chance().range(shortestBreakdown, longestBreakdown));
  runner.mentalInvincibleTime = runner.mentalBreakdownTime + postBreakdownInvincible;
}

}  // namespace

void MonsterRace::pick(int32 lane) {
  if (races.admitsOrToast()) player().MonsterRaceInfo.SelectedIndex = lane;
}

bool MonsterRace::enter() {
  if (!races.admitsOrToast() || player().MonsterRaceInfo.SelectedIndex < 0) return false;
  Change change;
  return races.spend(change);
}

RewardData MonsterRace::prizeOf(int32 rank) {
  const int32 amount = tables().ruleInt(formatText("MONSTER_RACE_RANK_{0}_REWARD", rank));
  return {ItemType::DIAMOND, 0, static_cast<double>(amount)};
}

MonsterRace::MonsterRace(Course course) : course_(course) {
  const auto& [monsters, picked] = player().MonsterRaceInfo;
  for (int32 monster : monsters)
    if (const MonsterRaceData* row = tables().GetMonsterRaceData(monster)) runners_.push_back({*row});
  if (picked >= 0 && picked < std::ssize(monsters))
    pickedMonster_ = monsters[static_cast<std::size_t>(picked)];
  over_ = std::ranges::none_of(runners_, [](const RaceInfo& runner) { return runner.data.Speed > 0; });
}

void MonsterRace::step(float seconds) {
  for (RaceInfo& runner : runners_) {
    if (over_ && course_.endsAtOnce) return;
    const float speed = runner.data.Speed * course_.pace * (runner.isShaken() ? course_.shaken : 1);
    tryNerve(runner, seconds);
    runner.distance += speed * seconds;
    over_ = over_ || runner.distance >= course_.length;
  }
}

void MonsterRace::runToTheEnd() {
  while (!over_) step(turnSeconds);
}

std::vector<MonsterRace::RaceInfo> MonsterRace::standings() const {
  std::vector<RaceInfo> order = runners_;
  std::ranges::stable_sort(order, std::greater{}, &RaceInfo::distance);
  return order;
}

int32 MonsterRace::rankOfPick() const {
  const std::vector<RaceInfo> order = standings();
  auto place =
      std::ranges::find(order, pickedMonster_, [](const RaceInfo& one) { return one.data.MonsterId; });
  return static_cast<int32>(place - order.begin()) + 1;
}
