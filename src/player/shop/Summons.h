// Where the player stands with the goddess. Each kind of draw has a level, which rises with the draws made
// and chooses the shop's row, and with it the odds. Levels count from 0; the player is told one more.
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
// What it takes to reach a level from 1 on, and its gift; null beyond the last one.
const AchievementData* drawLevelStep(DrawType kind, int32 level);
// Gifts are claimed one after the other: those behind the next one are not yet to be had.
REWARD_STATE giftState(DrawType kind, int32 level);
bool isGiftWaiting(DrawType kind);

// The row that a button sells at the player's level.
const ShopData* summonEntry(DrawType kind, int32 baseId);
Price summonPrice(DrawType kind, int32 baseId);
// That of the same row of the equipment's draws, with the VIP discount for heroes.
Price heroDrawPrice(DrawType kind, int32 baseId);
// In percent.
double oddsOf(DrawType kind, int32 level, ItemGrade grade);
// Among the best few of a hundred that the level yields, and not common.
bool isRareAt(DrawType kind, int32 level, ItemGrade grade);

// The sum of all levels as they are told. Each ten open one more of the goddess's gowns.
int32 totalSummonLevel();
constexpr int32 summonLevelOfGown(int32 gown) { return 10 * (gown - 1); }

// The piece that the player is told of where there is no room for all that he has drawn.
const EquipmentDrawInfo& bestOf(const std::vector<EquipmentDrawInfo>& drawn);
