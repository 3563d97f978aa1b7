// The summon levels. There is one for each kind of draw. It rises with the number of draws and decides the
// row of the shop, and so the odds. Levels count from 0, but players see one more.
#pragma once

#include <vector>

#include "player/Price.h"
#include "records/GameEnums.h"

struct AchievementData;
struct EquipmentDrawInfo;
struct ShopData;
struct SummonData;

const SummonData* summonOf(DrawType kind);

int32 drawLevelOf(DrawType kind);
int32 lastDrawLevelOf(DrawType kind);
int64 drawsMade(DrawType kind);
// Returns the achievement for reaching a level, from 1 on, with its gift, or null beyond the last level.
const AchievementData* drawLevelStep(DrawType kind, int32 level);
// Gifts are claimed one after the other. Those after the next one can't be claimed yet.
REWARD_STATE giftState(DrawType kind, int32 level);
bool isGiftWaiting(DrawType kind);

// Returns the row that a button sells at the player's level.
const ShopData* summonEntry(DrawType kind, int32 baseId);
Price summonPrice(DrawType kind, int32 baseId);
// Returns the price of the same row in the shop for equipment, with the VIP discount for heroes.
Price heroDrawPrice(DrawType kind, int32 baseId);
// In percent.
double oddsOf(DrawType kind, int32 level, ItemGrade grade);
// Whether a piece of this grade is among the best few percent at this level, and not common.
bool isRareAt(DrawType kind, int32 level, ItemGrade grade);

// Returns the sum of all levels as players see them. Each ten levels unlock another dress of the goddess.
int32 totalSummonLevel();
constexpr int32 summonLevelOfGown(int32 gown) { return 10 * (gown - 1); }

// Returns the best piece, for places that can only show one.
const EquipmentDrawInfo& bestOf(const std::vector<EquipmentDrawInfo>& drawn);
