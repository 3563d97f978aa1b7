// The levels of the player's things, and how to buy more.
#pragma once

#include <algorithm>

#include "base/Containers.h"
#include "player/PlayerAccess.h"

// For something that the player doesn't own, levelOf() returns 0 and gradeOf() returns -1.
template <class Record>
int32 levelOf(const Ref<Record>& record) {
  return record ? record->Level : 0;
}
template <class Record>
int32 gradeOf(const Ref<Record>& record) {
  return record ? record->Grade : -1;
}

// Whether everything in these rows is at its highest level.
template <class Rows, class Find>
bool allAtMaximum(const Rows& rows, Find&& find) {
  return std::ranges::all_of(rows, [&](const auto& row) { return levelOf(find(row)) >= row.MaxLevel; });
}

// When the player's best stage reaches a multiple of this number, each mastery deck gets a point.
constexpr int32 stagesPerMasteryPoint = 20;
int32 masteryPointsOf(int32 deck);            // unspent
bool isMasteryOpen(const MasteryData& node);  // in the active deck

// Announces to everybody that something has reached its highest level.
inline void announceMaximum(SystemMsgType message, int32 id, int64 value = 0) {
  player().chatReq(ChatType::SYSTEM_BROADCAST, message, ItemGrade::GRADE_24, id, value);
}

struct BoughtLevels {
  int32 count = 0;
  int64 spent = 0;
  explicit operator bool() const { return count > 0; }
};

// Buys up to `count` levels one by one, as far as the player can pay. `priceOf(level)` returns the price of
// the level after `level`.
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
