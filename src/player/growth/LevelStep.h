// The next step of something that is bought level by level: all that a screen shows of it.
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
  double value = 0;                 // of the bonus, now
  std::optional<double> next = {};  // and after the step; none at the highest level
  Price price = {};                 // of the whole step
  int32 count = 1;                  // its levels
  bool refused = false;             // for another reason than its price

  bool isAtMaximum() const { return level >= highest; }
  float partDone() const { return highest > 0 ? static_cast<float>(level) / static_cast<float>(highest) : 0; }
  bool canTake() const { return !isAtMaximum() && !refused && price.canPay(); }
};

// How many levels a press is to buy. The choice is kept at a place of Reserved::Int.
constexpr int32 levelsAtOnce[] = {1, 10, 100};
int32 chosenScaleFactor(int place);

std::vector<AbilityType> reinforcedAbilities();

// Of up to so many levels. A stat's step takes no more than there are points.
LevelStep statStep(StatType stat, int32 count);
LevelStep reinforcementStep(AbilityType ability, int32 count);

// Of one level.
LevelStep masteryStep(const MasteryData& node);  // refused until the group before it is far enough
LevelStep medalStep(const MedalInfoData& medal);
LevelStep elixirStep(const ElixirInfoData& elixir);
LevelStep passiveStep(int32 heroId, int32 place);  // refused until the hero has its level
LevelStep petStep(const PetData& pet);             // the value is that of the pet that comes along
LevelStep swordStep(const DimensionSwordInfoData& sword);

struct PetBonuses {
  AbilityInfo equipped, owned, speed;
};
PetBonuses petBonuses(const PetData& pet, int32 level);

int32 unspentStatPoints();
// Stats come in tiers, numbered from 0. The hero spends his points in one of them and has passed those below.
constexpr int32 statTiers = 4, statsPerTier = 4, levelsPerTier = 10'000;
int32 currentStatTier();
