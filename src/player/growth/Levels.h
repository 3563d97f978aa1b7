// How far the player's things are, and the way up.
#pragma once

#include <algorithm>

#include "base/Containers.h"
#include "player/Rules.h"

// What he doesn't have is at level 0.
template <class Record>
int32 levelOf(const Ref<Record>& record) {
  return record ? record->Level : 0;
}
template <class Record>
int32 gradeOf(const Ref<Record>& record) {
  return record ? record->Grade : -1;
}

// Whether every row's thing is at the highest level of the row.
template <class Rows, class Find>
bool allAtMaximum(const Rows& rows, Find&& find) {
  return std::ranges::all_of(rows, [&](const auto& row) { return levelOf(find(row)) >= row.MaxLevel; });
}

// A new best stage that is a multiple of this brings a mastery point for each deck.
constexpr int32 stagesPerMasteryPoint = 20;
int32 masteryPointsOf(int32 deck);            // unspent
bool isMasteryOpen(const MasteryData& node);  // in the active deck

// Tells everybody that something has reached its highest level.
inline void announceMaximum(SystemMsgType message, int32 id, int64 value = 0) {
  player().chatReq(ChatType::SYSTEM_BROADCAST, message, ItemGrade::GRADE_24, id, value);
}

struct BoughtLevels {
  int32 count = 0;
  int64 spent = 0;
  explicit operator bool() const { return count > 0; }
};

// Buys up to so many levels one by one, as far as the player can pay: what he has paid for stays.
// `priceOf(level)` is what the step up from a level costs.
template <class PriceOf>
BoughtLevels buyLevels(Change& change, int32 level, int32 highest, int32 count, PriceOf&& priceOf) {
  BoughtLevels bought;
  for (; bought.count < count && level < highest; ++level, ++bought.count) {
    Price price = priceOf(level);
    if (!change.pay(price)) break;
    bought.spent += static_cast<int64>(price.amount);
  }
  return bought;
}
