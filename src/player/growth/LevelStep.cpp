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

LevelStep stepAlong(const std::vector<double>& values, int32 level, int32 highest, const Price& price) {
  LevelStep step = stepOf(level, highest, 1, [&](int32 at) { return levelValue(values, at); });
  step.price = price;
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
  const int32 points = unspentStatPoints();
  if (points > 0) count = std::min(count, points);
  LevelStep step = stepOf(player().GetStatLevel(stat), tables().GetLevelStatData(stat).MaxLevel, count,
                          [&](int32 level) { return tables().GetLevelStatValue(stat, level); });
  step.refused = points < 1;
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

LevelStep masteryStep(const MasteryData& node) {
  const int32 level = levelOf(store().GetMastery(account().MasteryDeckIndex, node.GroupId, node.Id));
  LevelStep step = stepAlong(node.LevelValueList, level, node.MaxLevel, {});
  step.refused = !isMasteryOpen(node);
  return step;
}

LevelStep medalStep(const MedalInfoData& medal) {
  const AbilityType ability = medal.AbilityType;
  const AbilityLevelData& values = medal.Type == MedalType::NORMAL
                                       ? tables().GetMedalAbilityData(ability)
                                       : tables().GetMedalAdvancedAbilityData(ability);
  return stepAlong(values.LevelValues, levelOf(store().GetMedal(medal.Type, ability)), medal.MaxLevel,
                   player().GetMedalPrice(medal.Type, ability));
}

LevelStep elixirStep(const ElixirInfoData& elixir) {
  const AbilityType ability = elixir.AbilityType;
  const AbilityLevelData& values = elixir.ElixirType == ElixirType::NORMAL
                                       ? tables().GetElixirAbilityData(ability)
                                       : tables().GetElixirAdvancedAbilityData(ability);
  return stepAlong(values.LevelValues,
                   levelOf(store().GetElixir(elixir.ElixirType, elixir.CreatureType, ability)),
                   elixir.MaxLevel, player().GetElixirPrice(elixir.ElixirType, elixir.CreatureType, ability));
}

LevelStep passiveStep(int32 heroId, int32 place) {
  const HeroPassiveData& passive = *tables().GetHeroPassiveData(heroId, place);
  LevelStep step =
      stepOf(levelOf(store().GetHeroPassive(passive.CreatureId, passive.PassiveId)), passive.MaxLevel, 1,
             [&](int32 level) { return tables().GetHeroPassiveValue(passive, level); });
  step.price = player().GetHeroPassivePrice(heroId, place);
  step.refused = levelOf(store().GetHero(knight, passive.CreatureId)) < passive.OpenLevel;
  return step;
}

LevelStep petStep(const PetData& pet) {
  LevelStep step = stepOf(levelOf(store().GetPet(pet.Id)), pet.MaxLevel, 1,
                          [&](int32 level) { return petBonuses(pet, level).equipped.Value; });
  step.price = player().GetPetLevelUpPrice(pet.Id);
  return step;
}

LevelStep swordStep(const DimensionSwordInfoData& sword) {
  const DimensionSwordAbilityData* values = tables().GetDimensionSwordAbilityData(sword.Id);
  LevelStep step = stepOf(
      levelOf(store().GetDimensionSword(sword.Type, sword.Id)), sword.MaxLevel, 1,
      [&](int32 level) { return values ? levelValue(values->LevelValues, level) * sword.AbilityRatio : 0; });
  step.price = player().GetDimensionSwordPrice(sword.Type, sword.Id);
  return step;
}

PetBonuses petBonuses(const PetData& pet, int32 level) {
  PetBonuses bonuses{pet.EquipAbilityInfo,
                     pet.HoldingAbilityInfo,
                     {AbilityType::MOVE_SPEED, AbilityFormulaType::MULTIPLY, pet.MoveSpeed}};
  bonuses.equipped.Value += pet.EquipLevelUpValue * level;
  bonuses.owned.Value += pet.HoldingLevelUpValue * level;
  return bonuses;
}
