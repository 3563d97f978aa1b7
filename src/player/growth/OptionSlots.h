// The slots of random options: which slots a draw changes, what it costs, and which slots are locked.
#pragma once

#include <optional>
#include <vector>

#include "player/Price.h"

struct BaguaData;
struct TattooData;

// A draw of tattoos or fates changes all slots of a page that the player hasn't locked. The player pays the
// price of one slot for each of them.
int32 tattooShopId(TattooType type);
int32 lastOpenPage(TattooType type);
std::vector<const TattooData*> unlockedTattoos(TattooType type, int32 page);
Price tattooDrawPrice(TattooType type, int32 page);

constexpr int32 fateSlots = 8;
int32 fateShopId(AssistOptType type);
int32 activeFatePage(AssistOptType type);
int32 fateSlotStage(AssistOptType type, int32 slot);   // the stage from which the player has the slot
std::vector<int32> unlockedFates(AssistOptType type);  // on the active page
Price fateDrawPrice(AssistOptType type);

// Stars are drawn one by one. A star with a good grade makes the next star available.
int32 baguaShopId(BaguaType type, int32 page);
int32 lastOpenPage(BaguaType type);
bool isStarOpen(const BaguaData& star);
Price baguaDrawPrice(BaguaType type, int32 page);

// These lock or unlock a slot. If the slot is empty, they only show a toast.
void lockTattoo(TattooType type, int32 page, int32 id, bool locked);
void lockStar(BaguaType type, int32 page, int32 id, bool locked);
void lockFate(AssistOptType type, int32 page, int32 slot, bool locked);

// The results at which automatic draws of fates stop: table rows and classes. Each is saved on this device as
// a number. Its first digit is always 1, and the others are switches, counted from the right: 1'000'101
// stands for rows 0 and 2.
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
