// The summon levels: one for each kind of draw. A level rises with the number of draws. It decides which row
// of the shop is sold, and therefore the chances. Levels count from 0, but players see a number that is
// higher by one.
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
// Returns the achievement whose reward is the gift for this level, or null if there is no such level. The
// first gift is for level 1.
const AchievementData* drawLevelStep(DrawType kind, int32 level);
// Returns the state of a level's gift. Gifts are claimed one after the other, so only the next gift can be
// claimed.
REWARD_STATE giftState(DrawType kind, int32 level);
bool isGiftWaiting(DrawType kind);

// Whether everything of this kind is at its maximum, so that a draw can't give anything.
bool givesNothing(DrawType kind);

// Returns the shop's row that a button sells at the player's summon level. `baseId` is the id of the row for
// the first level.
const ShopData* summonEntry(DrawType kind, int32 baseId);
Price summonPrice(DrawType kind, int32 baseId);
// Returns the price that showDrawnHeroes() shows: that of the equipment shop's row for the player's summon
// level, with the VIP discount for heroes. `baseId` is the id of the row for the first level.
Price heroDrawPrice(DrawType kind, int32 baseId);
// Returns the chance that a draw at this level has this grade, in percent.
double oddsOf(DrawType kind, int32 level, ItemGrade grade);
// Whether at most 1.5 percent of the draws at this level give this grade or a better one. Pieces of the
// lowest class are never rare.
bool isRareAt(DrawType kind, int32 level, ItemGrade grade);

// Returns the sum of all levels as players see them. Each ten levels unlock another dress of the goddess.
int32 totalSummonLevel();
constexpr int32 summonLevelOfGown(int32 gown) { return 10 * (gown - 1); }

// Returns the best piece, for places that can only show one.
const EquipmentDrawInfo& bestOf(const std::vector<EquipmentDrawInfo>& drawn);
