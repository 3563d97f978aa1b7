#include "player/growth/LevelStep.h"

#include "player/growth/Levels.h"

namespace {

constexpr auto knight = CreatureType::KNIGHT;

LevelStep stepOf(int32 level, int32 highest, int32 count, auto&& valueAt) {
  LevelStep step{.level = level, .highest = highest, .value = valueAt(level)};
  step.count = std::clamp(highest - level, 0, count);
  if (step.count > 0) step.next = valueAt(level + step.count);
  return step;
}

}  // namespace

int32 chosenScaleFactor(int place) {
  const int32 kept = DataGame::Instance->clientStoredData.ReservedIntValues[static_cast<std::size_t>(place)];
  return kept >= 0 && kept < std::ssize(levelsAtOnce) ? kept : 0;
}

std::vector<AbilityType> reinforcedAbilities() {
  using enum AbilityType;
  std::vector abilities = {DAMAGE, HP, CRITICAL_PROB};
  for (auto [ability, name] : members<AbilityType>())
    if (ability >= CRITICAL_DAMAGE_2 && ability <= CRITICAL_DAMAGE_21) abilities.push_back(ability);
  return abilities;
}

int32 unspentStatPoints() {
  auto status = store().GetHeroStatus(knight);
  return status ? status->StatPoint : 0;
}

int32 currentStatTier() { return levelOf(player().GetMainHero()) / levelsPerTier; }

LevelStep statStep(StatType stat, int32 count) {
  LevelStep step = stepOf(player().GetStatLevel(stat), tables().GetLevelStatData(stat).MaxLevel, count,
                          [&](int32 level) { return tables().GetLevelStatValue(stat, level); });
  step.refused = unspentStatPoints() < 1;
  return step;
}

LevelStep reinforcementStep(AbilityType ability, int32 count) {
  LevelStep step =
      stepOf(player().GetAbilityLevel(ability), tables().GetLevelAbilityMaxLevel(knight, ability), count,
             [&](int32 level) { return tables().GetLevelAbilityValue(knight, ability, level); });
  step.price = gold(0);
  for (int32 level = step.level; level < step.level + step.count; ++level)
    step.price.amount += tables().GetLevelAbilityCost(ability, level);
  step.refused = player().CheckHeroAbilityIsNotOpen(knight, ability);
  return step;
}
