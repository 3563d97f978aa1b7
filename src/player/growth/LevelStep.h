// The next step of something that is bought level by level, as screens show it.
//
//   const LevelStep step = reinforcementStep(AbilityType::HP, 10);
//   if (step.canTake()) player().UpgradeAbility(AbilityType::HP, step.count);
#pragma once

#include <optional>
#include <vector>

#include "player/Price.h"
#include "tables/Table.h"

struct DimensionSwordInfoData;
struct ElixirInfoData;
struct MasteryData;
struct MedalInfoData;
struct PetData;

struct LevelStep {
  int32 level = 0, highest = 0;
  double value = 0;                 // the current bonus
  std::optional<double> next = {};  // the bonus after the step; none at the highest level
  Price price = {};                 // for the whole step
  int32 count = 1;                  // the number of levels
  bool refused = false;             // not possible now, for a reason other than the price

  bool isAtMaximum() const { return level >= highest; }
  float partDone() const { return highest > 0 ? static_cast<float>(level) / static_cast<float>(highest) : 0; }
  bool canTake() const { return !isAtMaximum() && !refused && price.canPay(); }
};

// The numbers of levels that one tap can buy. chosenScaleFactor() returns the index of the number that the
// player has chosen. `place` is the Reserved::Int that contains the saved choice.
constexpr int32 levelsAtOnce[] = {1, 10, 100};
int32 chosenScaleFactor(int place);

std::vector<AbilityType> reinforcedAbilities();

// These return steps of up to `count` levels. The step of a stat can't have more levels than there are
// unspent stat points. Without points, it is refused.
LevelStep statStep(StatType stat, int32 count);
LevelStep reinforcementStep(AbilityType ability, int32 count);

// Steps of one level
LevelStep masteryStep(const MasteryData& node);  // refused until the previous group has enough levels
LevelStep medalStep(const MedalInfoData& medal);
LevelStep elixirStep(const ElixirInfoData& elixir);
LevelStep passiveStep(int32 heroId, int32 place);  // refused until the hero has the required level
LevelStep petStep(const PetData& pet);             // the value is the pet's bonus for rewards
LevelStep swordStep(const DimensionSwordInfoData& sword);

struct PetBonuses {
  AbilityInfo equipped, owned, speed;
};
PetBonuses petBonuses(const PetData& pet, int32 level);

int32 unspentStatPoints();
// Stats have four tiers, numbered from 0. The hero spends points in one tier and has completed the ones
// below.
constexpr int32 statTiers = 4, statsPerTier = 4, levelsPerTier = 10'000;
int32 currentStatTier();
