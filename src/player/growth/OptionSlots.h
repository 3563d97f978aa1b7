// The slots of drawn options: which of them a draw rolls, what that costs, and their locks.
#pragma once

#include <optional>
#include <vector>

#include "player/Price.h"

struct BaguaData;
struct TattooData;

// A draw of tattoos or fates rolls all unlocked slots of a page, and each of them is paid for.
int32 tattooShopId(TattooType type);
int32 lastOpenPage(TattooType type);
std::vector<const TattooData*> unlockedTattoos(TattooType type, int32 page);
Price tattooDrawPrice(TattooType type, int32 page);

constexpr int32 fateSlots = 8;
int32 fateShopId(AssistOptType type);
int32 activeFatePage(AssistOptType type);
int32 fateSlotStage(AssistOptType type, int32 slot);   // from which on it is open
std::vector<int32> unlockedFates(AssistOptType type);  // of the active page
Price fateDrawPrice(AssistOptType type);

// Stars are drawn one by one, and a good one opens the next.
int32 baguaShopId(BaguaType type, int32 page);
int32 lastOpenPage(BaguaType type);
bool isStarOpen(const BaguaData& star);
Price baguaDrawPrice(BaguaType type, int32 page);

// An empty slot can't be locked, and the player is told so.
void lockTattoo(TattooType type, int32 page, int32 id, bool locked);
void lockStar(BaguaType type, int32 page, int32 id, bool locked);
void lockFate(AssistOptType type, int32 page, int32 slot, bool locked);

// What a draw of fates stops at, as this device keeps it: a decimal digit for each row of the options' table
// and for each class, from the right, behind a 1 that says that the player has chosen.
struct WantedOptions {
  static constexpr int32 digits = 6, nothing = 1'000'000;
  int32 abilities = nothing, classes = nothing;

  static WantedOptions of(AssistOptType type);
  void keep(AssistOptType type) const;

  bool hasAbility(int32 row) const;
  std::optional<int32> lowestClass(int32 among = digits) const;
  void addAbility(int32 row);
  void setLowestClass(int32 itemClass);
};
