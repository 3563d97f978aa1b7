/*
 * Adds up the bonuses in the player's state and applies them to the creature's stats from the
 * tables. The table countings says which abilities of a source count, and at which stage;
 * sharesOf() turns each of its rows into a Share, and combine() totals the shares by stage and
 * works out the stats. Calculate() and Explain() both rest on these two functions, so the text
 * lists the same shares that the result is made of. Nothing is stored between calls. A bonus that
 * no row of countings selects doesn't reach combine().
 */
#include "battle/BattleParameterCalculator.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <optional>
#include <stdexcept>

#include "app/DataGame.h"
#include "base/Format.h"
#include "player/growth/Shares.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

using enum AbilityType;
using enum BonusSource;
using Formula = AbilityFormulaType;

namespace {

// The stages of the calculation. Plain values and sums are added to the creature's own value, replace it, or
// raise it by a percentage: see combine(). Then each amplifier is a factor.
enum class Stage { Plain, Sum, Amplifier, Amplifier2, Amplifier3 };
using Values = std::array<double, static_cast<std::size_t>(ATTACK_SPEED) + 1>;  // indexed by AbilityType
// What one row of countings has yielded. The values are as the source gives them; only combine()
// converts their units.
struct Share {
  Stage stage;
  BonusSource source;
  Values values;
};

constexpr std::size_t at(AbilityType ability) { return static_cast<std::size_t>(ability); }

// Makes a mask in which bit n stands for the ability with number n, so the abilities must be
// numbered below 32. DAMAGE is 1 and HP is 2, so only({DAMAGE, HP}) is 2 + 4 = 6.
constexpr uint32 only(std::initializer_list<AbilityType> abilities) {
  uint32 bits = 0;
  for (AbilityType ability : abilities) bits |= 1U << at(ability);
  return bits;
}
// These are the four stats that combine() multiplies by the amplifiers. An amplifier row for
// another stat would show up in Explain() but change nothing.
constexpr uint32 amplified = only({DAMAGE, HP, CRITICAL_DAMAGE, SKILL_DAMAGE});
constexpr uint32 most = amplified | only({DEFENSE, PENETRATION, SKILL_DEFENSE, SKILL_PENETRATION});

// Returns a reference into the tables, not a copy. It throws rather than returning null, so the
// callers use the row without a check.
const CreatureData& creatureOf(const HeroProperty& hero) {
  const CreatureData* creature = DataGame::Instance->CommonData()->GetCreature(hero.DataId);
  if (!creature) throw std::out_of_range(fmt::format("there is no creature {}", hero.DataId));
  return *creature;
}

// Says which stats a source of bonuses raises, and at which stage. If a source gives sums and amplifiers,
// `formula` selects one kind. NONE selects all.
struct Counting {
  Stage stage;
  BonusSource source;
  // A mask from only(). sharesOf() silently drops the abilities that aren't in it.
  uint32 stats;
  Formula formula = Formula::NONE;
};
// Rows of one stage must stay together, because Explain() writes a heading whenever the stage
// changes; the totals don't depend on the order. A source can have several rows, and a value
// counts once for each row that matches. Where rows of one source have no formula, only their
// stats keep them apart: Liandans count as sums for the penetrations, and as a second amplifier
// for the amplified stats.
constexpr Counting countings[] = {
    {Stage::Plain, LevelAbilities, only({DAMAGE, HP, CRITICAL_PROB})},
    {Stage::Plain, Stats, only({DAMAGE, HP}), Formula::SUM},
    {Stage::Plain, Training, only({DAMAGE, HP}), Formula::SUM},
    {Stage::Plain, CostumeFrames, only({DAMAGE, HP}),
     Formula::SUM},  // on purpose also counted as a sum below
    {Stage::Plain, SoldierMastery, only({DAMAGE, HP}), Formula::SUM},

    {Stage::Sum, AdBuffs, only({DAMAGE, HP})},
    {Stage::Sum, Training, only({DAMAGE, HP, CRITICAL_DAMAGE}), Formula::MULTIPLY},
    {Stage::Sum, Mastery, most},
    {Stage::Sum, Equipment, only({DAMAGE, HP, CRITICAL_DAMAGE, DEFENSE}), Formula::SUM},
    {Stage::Sum, Medals,
     only({DAMAGE, HP, CRITICAL_DAMAGE, CRITICAL_RESIST, DEFENSE, SKILL_DAMAGE, MOVE_SPEED, ATTACK_SPEED})},
    {Stage::Sum, AdvancedMedals, only({DEFENSE, PENETRATION, SKILL_DEFENSE, SKILL_PENETRATION})},
    {Stage::Sum, Elixirs, only({DAMAGE, HP, CRITICAL_DAMAGE, CRITICAL_RESIST, SKILL_DEFENSE})},
    {Stage::Sum, AdvancedElixirs, only({DEFENSE, PENETRATION}), Formula::SUM},
    {Stage::Sum, Tattoos, amplified},
    {Stage::Sum, AssistOptions, amplified},
    {Stage::Sum, Baguas, amplified | only({PENETRATION, SKILL_DEFENSE, ATTACK_SPEED})},
    {Stage::Sum, AdvancedBaguas, only({DEFENSE, PENETRATION, SKILL_DEFENSE, SKILL_PENETRATION}),
     Formula::SUM},
    {Stage::Sum, Artifacts, amplified | only({DEFENSE, PENETRATION})},
    {Stage::Sum, Liandans, only({PENETRATION, SKILL_PENETRATION})},
    {Stage::Sum, RingCollections, amplified | only({PENETRATION, SKILL_PENETRATION})},
    {Stage::Sum, EquipmentCollections, most},
    {Stage::Sum, SkillCollections, most},
    {Stage::Sum, Pets, only({MOVE_SPEED})},
    {Stage::Sum, Pets, amplified, Formula::SUM},
    {Stage::Sum, DimensionSwords, only({DAMAGE, HP, CRITICAL_DAMAGE})},
    {Stage::Sum, Promotions, only({DAMAGE, HP, CRITICAL_DAMAGE}), Formula::SUM},
    {Stage::Sum, Promotions, only({DAMAGE, HP, CRITICAL_DAMAGE}), Formula::MULTIPLY},
    {Stage::Sum, Costumes, most, Formula::SUM},
    {Stage::Sum, CostumeFrames, most, Formula::SUM},
    {Stage::Sum, Titles, most | only({CRITICAL_PROB, CRITICAL_RESIST}), Formula::SUM},
    {Stage::Sum, AdvancedTattoos, only({PENETRATION, CRITICAL_PROB})},
    {Stage::Sum, Jewels, only({DEFENSE, PENETRATION, SKILL_PENETRATION}), Formula::SUM},
    {Stage::Sum, Territory, most | only({MOVE_SPEED}), Formula::SUM},
    {Stage::Sum, SoldierMastery, only({DAMAGE, HP, PENETRATION, SKILL_PENETRATION}), Formula::MULTIPLY},
    {Stage::Sum, HeroPassives, amplified | only({DEFENSE, PENETRATION})},
    {Stage::Sum, Stats, only({CRITICAL_DAMAGE, SKILL_DAMAGE}), Formula::SUM},

    {Stage::Amplifier, Stats, amplified, Formula::AMPLIFIER},
    {Stage::Amplifier, Pets, amplified, Formula::AMPLIFIER},
    {Stage::Amplifier, Promotions, only({DAMAGE, HP, CRITICAL_DAMAGE}), Formula::AMPLIFIER},
    {Stage::Amplifier, DevilAbilities, only({DAMAGE, HP, CRITICAL_DAMAGE}), Formula::AMPLIFIER},
    {Stage::Amplifier, AdvancedAssistOptions, amplified},
    {Stage::Amplifier, Titles, amplified, Formula::AMPLIFIER},
    {Stage::Amplifier, Costumes, amplified, Formula::AMPLIFIER},
    {Stage::Amplifier, CostumeFrames, amplified, Formula::AMPLIFIER},
    {Stage::Amplifier, AdvancedMedals, amplified},
    {Stage::Amplifier, WornAccessories, amplified, Formula::AMPLIFIER},
    {Stage::Amplifier, OwnedAccessories, amplified, Formula::AMPLIFIER},
    {Stage::Amplifier, AdvancedTattoos, amplified},
    {Stage::Amplifier, Territory, amplified, Formula::AMPLIFIER},
    {Stage::Amplifier, SoldierMastery, only({DAMAGE, HP}), Formula::AMPLIFIER},
    {Stage::Amplifier, AdvancedElixirs, amplified, Formula::AMPLIFIER},

    {Stage::Amplifier2, Stats, amplified, Formula::AMPLIFIER_2},
    {Stage::Amplifier2, Pets, amplified, Formula::AMPLIFIER_2},
    {Stage::Amplifier2, Liandans, amplified},
    {Stage::Amplifier2, Territory, amplified, Formula::AMPLIFIER_2},
    {Stage::Amplifier2, DevilAbilities, only({DAMAGE, HP, CRITICAL_DAMAGE}), Formula::AMPLIFIER_2},
    {Stage::Amplifier2, AdvancedEmblems, amplified},
    {Stage::Amplifier2, Jewels, amplified, Formula::AMPLIFIER_2},
    {Stage::Amplifier2, SoldierMastery, only({DAMAGE, HP}), Formula::AMPLIFIER_2},
    {Stage::Amplifier2, Costumes, amplified, Formula::AMPLIFIER_2},
    {Stage::Amplifier2, CostumeFrames, amplified, Formula::AMPLIFIER_2},
    {Stage::Amplifier2, Titles, amplified, Formula::AMPLIFIER_2},

    {Stage::Amplifier3, Stats, amplified, Formula::AMPLIFIER_3},
    {Stage::Amplifier3, SoldierMastery, only({DAMAGE, HP}), Formula::AMPLIFIER_3},
    {Stage::Amplifier3, Titles, amplified, Formula::AMPLIFIER_3},
    {Stage::Amplifier3, DevilAbilities, amplified, Formula::AMPLIFIER_3},
    {Stage::Amplifier3, AdvancedElixirs, amplified, Formula::AMPLIFIER_3},
    {Stage::Amplifier3, AdvancedBaguas, amplified, Formula::AMPLIFIER_3},
    {Stage::Amplifier3, Costumes, amplified, Formula::AMPLIFIER_3},
};

// The order must be that of AbilityType, since the result is indexed by it; the 0 fills the place
// before DAMAGE. A stat in the wrong place would appear under another name in Explain().
Values valuesOf(const BattleNumbers& stats) {
  return {0,
          stats.Damage,
          stats.Hp,
          stats.CriticalDamage,
          stats.CriticalProb,
          stats.CriticalResist,
          stats.Defense,
          stats.Penetration,
          stats.SkillDamage,
          stats.SkillDefense,
          stats.SkillPenetration,
          stats.MoveSpeed,
          stats.AttackSpeed};
}

// Returns one share for each row of countings, in the same order, even if all its values are 0. If
// `kept` isn't null, each value is also noted there.
std::vector<Share> sharesOf(const HeroProperty& hero, const PropertyStorage& state,
                            BattleFormula* kept = nullptr) {
  std::vector<Share> shares;
  for (const Counting& counting : countings) {
    Share share{counting.stage, counting.source, {}};
    // The source is walked anew for each of its rows, and the row picks its part: Pets has four
    // rows, so its bonuses are visited four times.
    forEachBonus(state, hero, counting.source, [&](Formula formula, AbilityType ability, double value) {
      bool counts = counting.formula == Formula::NONE || counting.formula == formula;
      // The size is checked before the shift: abilities after ATTACK_SPEED have no place in the
      // values, and a shift by 32 or more would be undefined.
      if (counts && at(ability) < share.values.size() && (counting.stats >> at(ability) & 1))
        share.values[at(ability)] += value;
    });
    // The null check is part of the loop's condition, so without `kept` the loop doesn't run at
    // all. Zeros are noted too.
    for (std::size_t ability = 0; kept && ability < share.values.size(); ++ability)
      noteShare(*kept, counting.source, counting.formula, static_cast<AbilityType>(ability),
                share.values[ability]);
    shares.push_back(share);
  }
  return shares;
}

// Percentages within one stage add up, while the stages multiply: 10 and 10 in one stage make 1.2,
// in two stages 1.21. For example, a creature with 100 damage, plain values of 50 and sums of 200
// has 350; a first amplifier of 20 makes it 420, and a second of 10 makes it 462.
BattleParameter combine(const BattleParameter& creature, const std::vector<Share>& shares) {
  std::array<Values, 5> totals{};
  for (const Share& share : shares)
    for (std::size_t ability = 0; ability < share.values.size(); ++ability)
      totals[static_cast<std::size_t>(share.stage)][ability] += share.values[ability];
  // The names follow the order of Stage. A new stage needs a place in the array and a name here.
  const auto& [plain, sum, amplifier, amplifier2, amplifier3] = totals;

  // A negative total counts as 0, so sums can't push a stat below the creature's own value.
  auto added = [&sum](AbilityType ability) { return std::max(sum[at(ability)], 0.); };
  // The creature's own value stands unless the sum is above 0; then it is dropped, not added to.
  // With a defense of 0.3 and a sum of 45 the result is 0.45, not 0.75.
  auto replace = [&sum](double& stat, AbilityType ability, double unit) {
    if (sum[at(ability)] > 0) stat = unit * sum[at(ability)];
  };
  // Works on a copy, because `creature` belongs to the tables.
  BattleParameter result = creature;
  result.Damage += plain[at(DAMAGE)] + added(DAMAGE);
  result.Hp += plain[at(HP)] + added(HP);
  // The creature's own value doesn't count here, even if both totals are 0. The bonuses are
  // fractions and the result is a percentage: 0.25 becomes 25.
  result.CriticalProb = 100 * (plain[at(CRITICAL_PROB)] + added(CRITICAL_PROB));
  result.CriticalDamage += 0.01 * added(CRITICAL_DAMAGE);
  result.MoveSpeed += 0.01 * added(MOVE_SPEED);
  // Here the sum is a percentage of the creature's own speed: 20 makes it 1.2 times as fast. For
  // MOVE_SPEED above, 20 adds 0.2.
  result.AttackSpeed *= 1 + 0.01 * added(ATTACK_SPEED);
  replace(result.CriticalResist, CRITICAL_RESIST, 100);
  replace(result.Defense, DEFENSE, 0.01);
  replace(result.Penetration, PENETRATION, 0.01);
  replace(result.SkillDamage, SKILL_DAMAGE, 0.01);
  replace(result.SkillDefense, SKILL_DEFENSE, 0.01);
  replace(result.SkillPenetration, SKILL_PENETRATION, 0.01);
  // The amplifiers must come after the sums, because they raise the creature's own value and the
  // bonuses together. A negative total counts as 0, so no factor is below 1.
  for (const Values& percent : {amplifier, amplifier2, amplifier3}) {
    auto factor = [&percent](AbilityType ability) { return 1 + 0.01 * std::max(percent[at(ability)], 0.); };
    result.Damage *= factor(DAMAGE);
    result.Hp *= factor(HP);
    result.CriticalDamage *= factor(CRITICAL_DAMAGE);
    result.SkillDamage *= factor(SKILL_DAMAGE);
  }
  return result;
}

std::string entry(AbilityType ability, double value) {
  return value != 0 ? formatText("  {0} {1:#,##0.####}", ability, value) : "";
}

// Returns an empty text if all values are 0, because entry() leaves zeros out. So callers can
// append the result without a check, and sources that give nothing take no line.
std::string sourceLine(const std::string& name, const std::map<AbilityType, double>& values) {
  std::string list;
  for (auto [ability, value] : values) list += entry(ability, value);
  return list.empty() ? "" : fmt::format("{:24}{}\n", name, list);
}

// Returns a text with the bonuses that don't change the hero's stats: for rewards, for skills, and those that
// only apply in one battle mode.
std::string otherBonusesText(const HeroProperty& hero, const PropertyStorage& state) {
  std::string text;
  for (auto [source, name] : members<BonusSource>()) {
    std::map<AbilityType, double> values;
    forEachBonus(state, hero, source, [&](Formula, AbilityType ability, double value) {
      // Leaves out both ends: the stats up to ATTACK_SPEED, which go through countings, and the
      // abilities from CRITICAL_DAMAGE_2 on, where the upper critical chances begin.
      if (ability > ATTACK_SPEED && ability < CRITICAL_DAMAGE_2) values[ability] += value;
    });
    text += sourceLine("  " + nameOf(source), values);
  }
  // Grouped by contents first, so that emblems for the same contents share a line and equal
  // abilities add up.
  std::map<ContentsType, std::map<AbilityType, double>> emblems;
  forEachEmblem(state, EmblemClassType::NORMAL, [&](const EmblemInfoData& emblem, double value) {
    emblems[emblem.ContentsType][emblem.AbilityType] += value;
  });
  for (const auto& [contents, values] : emblems)
    text += sourceLine("  Emblems in " + nameOf(contents), values);
  return text.empty() ? "" : "\nBeside the stats (percentages)\n" + text;
}

}  // namespace

BattleParameter BattleParameterCalculator::Calculate(const HeroProperty& hero, const PropertyStorage& state,
                                                     BattleFormula* formula) {
  BattleParameter result = combine(creatureOf(hero).BattleParameter, sharesOf(hero, state, formula));
  // The upper critical chances have no place in Values, so they bypass combine().
  // CRITICAL_DAMAGE_2 goes to index 0, and the list needs a place for each ability up to
  // CRITICAL_DAMAGE_21. The value is assigned, not added, and becomes a percentage: 0.25 is stored
  // as 25.
  forEachBonus(state, hero, LevelAbilities, [&](Formula, AbilityType ability, double value) {
    if (ability >= CRITICAL_DAMAGE_2 && ability <= CRITICAL_DAMAGE_21)
      result.UpperCriticalDamageList[at(ability) - at(CRITICAL_DAMAGE_2)] = 100 * value;
  });
  return result;
}

std::string BattleParameterCalculator::Explain(const HeroProperty& hero, const PropertyStorage& state) {
  // Indexed by Stage, so the order must be the same.
  constexpr const char* headings[] = {"Plain values", "Sums (percentages, but for DAMAGE and HP)",
                                      "First amplifier (percentages)", "Second amplifier (percentages)",
                                      "Third amplifier (percentages)"};
  std::string text;
  auto line = [&](const std::string& name, const Values& values) {
    std::map<AbilityType, double> named;
    for (std::size_t ability = 0; ability < values.size(); ++ability)
      named[static_cast<AbilityType>(ability)] = values[ability];
    text += sourceLine(name, named);
  };

  line("Creature", valuesOf(creatureOf(hero).BattleParameter));
  // Empty at first, so that the first share that isn't skipped gets a heading.
  std::optional<Stage> stage;
  for (const Share& share : sharesOf(hero, state)) {
    if (share.values == Values()) continue;
    // std::exchange() stores the new stage and returns the previous one, so a heading appears only
    // at a change. Empty shares are skipped before this, so a stage without bonuses has no
    // heading.
    if (std::exchange(stage, share.stage) != share.stage)
      text += fmt::format("\n{}\n", headings[static_cast<std::size_t>(share.stage)]);
    line("  " + nameOf(share.source), share.values);
  }

  const BattleParameter result = Calculate(hero, state);
  text += "\n";
  line("Hero", valuesOf(result));
  std::string chances;
  // Turns the index back into the ability, the reverse of what Calculate() does when it fills the
  // list.
  for (std::size_t step = 0; step < result.UpperCriticalDamageList.size(); ++step)
    chances +=
        entry(static_cast<AbilityType>(at(CRITICAL_DAMAGE_2) + step), result.UpperCriticalDamageList[step]);
  if (!chances.empty()) text += fmt::format("{:24}{}\n", "Upper critical chances", chances);
  return text + otherBonusesText(hero, state);
}
