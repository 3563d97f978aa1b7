/*
 * Runs one spin of the wheel in fixed steps. shuffle() fills the slots, spend() takes spins from
 * the quota and notes their number in _rewardCount, and payOut() multiplies the slot's reward by
 * that number. angleOf() and slotAt() convert between slots and angles and depend on the current
 * list, so it must not be shuffled again between the turn and the payout.
 */
#include "player/territory/Roulette.h"

#include <algorithm>
#include <cmath>

#include "player/PlayerAccess.h"

namespace {

constexpr int fullTurn = 360;
constexpr double shortestSpin = 0.6, longestSpin = 0.9;  // seconds

}  // namespace

int32 Roulette::freeSpinsLeft() {
  // The last spins of the quota are those for adverts. With a full quota of 5 and a free count of
  // 2, forAds is 3, so 4 spins left mean 1 free one.
  const int32 forAds = static_cast<int32>(spins.full()) - tables().ruleInt("ROULLET_FREE_COUNT");
  return std::max(spins.left() - std::max(forAds, 0), 0);
}

int32 Roulette::spinsAtOnce() { return player().AdsRemoved() ? spins.left() : freeSpinsLeft(); }

float Roulette::spinSeconds() { return static_cast<float>(chance().range(shortestSpin, longestSpin)); }

void Roulette::shuffle() {
  _rewardList = tables().GetBonusGameRewardDatas(player().GetCurrentLeagueId());
  for (std::size_t rest = _rewardList.size(); rest > 1; --rest) {
    // The swap relies on range() leaving out its upper bound, since `rest` itself is past the last
    // entry in the first round.
    const auto drawn = static_cast<std::size_t>(chance().range(0, static_cast<int32>(rest)));
    std::swap(_rewardList[drawn], _rewardList[rest - 1]);
  }
}

float Roulette::angleOf(std::size_t slot) const {
  // The division is between integers, so slots are whole degrees apart: 51 for 7 slots.
  return _rewardList.empty() ? 0 : static_cast<float>(fullTurn / _rewardList.size() * slot);
}

// Returns the nearest slot, but without wrapping around: an angle just below the full turn belongs to the
// last slot.
std::size_t Roulette::slotAt(float degrees) const {
  // Brings any angle into one turn, also a negative one: -90 becomes 270.
  const float angle = degrees - fullTurn * std::floor(degrees / fullTurn);
  std::size_t nearest = 0;
  for (std::size_t slot = 1; slot < _rewardList.size(); ++slot)
    if (std::abs(angle - angleOf(slot)) < std::abs(angle - angleOf(nearest))) nearest = slot;
  return nearest;
}

bool Roulette::spend(bool claimAll) {
  if (!spins.admitsOrToast()) return false;
  const int32 count = claimAll ? spinsAtOnce() : 1;
  if (count < 1 || _rewardList.empty()) return false;

  Change change;
  _rewardCount = count;
  return spins.spend(change, "UQ, RLC, cur:{0}", count);
}

RewardData Roulette::payOut(std::size_t slot) {
  // Works on a copy, so the reward in the list keeps its single value for the next spin.
  RewardData won = _rewardList.at(slot);
  won.Value *= std::exchange(_rewardCount, 0);
  player().GiveReward(won.ItemType, won.DataId, won.Value, true);
  if (won.ItemType == ItemType::DIAMOND) audit("AD, RL, val:{0}, cur:{1}", won.Value, account().Diamond);
  return won;
}
