/*
 * Simulates a player who hunts, wins fights and spends what he earns, with time measured in
 * seconds of play. hunt turns time into kills, which kill pays in gold, experience and drops; each
 * full day of play adds the rewards of newDay. win moves on a stage and pays its prizes. The money
 * waits in the purse until spend divides it among the open systems. hero works out the fighter
 * anew from the growth, pieces and skills, so a purchase shows at the next call.
 */
#include "pace/Player.h"

#include <fmt/format.h>

#include <cmath>

using enum AbilityType;
using AbilityFormulaType::SUM, AbilityFormulaType::MULTIPLY, AbilityFormulaType::AMPLIFIER;

namespace {

constexpr double hoursOfDay = 4;  // of play; for the rest of it, the hero hunts alone

}  // namespace

double Bonuses::of(AbilityType type, AbilityFormulaType formula) const {
  auto found = sums.find({formula, type});
  return found == sums.end() ? 0 : found->second;
}
double Bonuses::sum(AbilityType type) const { return of(type, SUM) + of(type, MULTIPLY); }
// The three amplifiers are percentages that multiply one another: 50 and 20 in different ones give
// 1.5 * 1.2 = 1.8, while within one they add up.
double Bonuses::factor(AbilityType type) const {
  return (1 + .01 * of(type, AMPLIFIER)) * (1 + .01 * of(type, AbilityFormulaType::AMPLIFIER_2)) *
         (1 + .01 * of(type, AbilityFormulaType::AMPLIFIER_3));
}

// growthOf gets a player who is still being built. It reads tables at once, so that member must be
// set before growth; the rest is read only when the closures run.
Player::Player(const CommonData& tables)
    : tables(tables), growth(growthOf(*this)), task_(tables.GetAchievementData(2001, 0)) {}

std::vector<std::string_view> Player::opens() const {
  constexpr std::string_view limit = "CONTENTS_LIMIT_FOR_";
  std::vector<std::string_view> names;
  for (const RuleData& rule : tables.GetRules())
    if (rule.IdAlias.starts_with(limit) && rule.Value == stage)
      names.push_back(std::string_view(rule.IdAlias).substr(limit.size()));
  return names;
}

Bonuses Player::bonuses() const {
  Bonuses bonuses;
  int32 soldiers = 0;
  for (const Growth& one : growth) {
    if (one.level > 0 && one.gives) one.gives(one.level, bonuses);
    // The first step of a soldier is hiring him, so it does not count as a level.
    if (one.system == "soldiers" && one.level > 0) soldiers += one.level - 1;
  }
  for (const TerritorySoldierMasteryData& row : tables.GetTerritorySoldierMasteryDatas())
    if (row.LevelSum <= soldiers)
      bonuses.add(row.AbilityInfo.Type, row.AbilityInfo.FormulaType, row.AbilityInfo.Value);
  if (stage < 7) return bonuses;
  // The guide has led him to the buffs of adverts by now, and he keeps them up.
  for (const AdBuffData& buff : tables.GetAdBuffDatas()) {
    // Starts at 1 and gains one for each number of kills reached. MaxLevel caps it only where the
    // value is worked out.
    int32 buffLevel = 1;
    for (const AchievementData& step : tables.GetAchievementDatas(11500 + buff.Id))
      buffLevel += kills >= static_cast<double>(step.RepeatCount);
    bool flat = buff.AbilityType == DAMAGE || buff.AbilityType == HP;
    bonuses.add(buff.AbilityType, flat ? SUM : AMPLIFIER,
                buff.BaseValue + std::min(buffLevel, buff.MaxLevel) * buff.LevelUpValue);
  }
  return bonuses;
}

Fighter Player::hero() const {
  Bonuses up = bonuses();
  Fighter hero{{tables.GetCreature(1)->BattleParameter}};
  // The sum is a percentage that replaces the creature's own value instead of adding to it.
  // Without any bonus, the creature's value stays.
  auto share = [&](double& value, AbilityType type) {
    if (double sum = up.sum(type); sum > 0) value = .01 * sum;
  };
  share(hero.Defense, DEFENSE);
  share(hero.Penetration, PENETRATION);
  share(hero.SkillDefense, SKILL_DEFENSE);
  share(hero.SkillPenetration, SKILL_PENETRATION);
  share(hero.SkillDamage, SKILL_DAMAGE);
  hero.SkillDamage *= up.factor(SKILL_DAMAGE);
  // Flat amounts are added to the base first, so the amplifiers raise them too.
  hero.Damage = (hero.Damage + up.damage + up.sum(DAMAGE)) * up.factor(DAMAGE);
  hero.Hp = (hero.Hp + up.hp + up.sum(HP)) * up.factor(HP);
  hero.CriticalDamage = (hero.CriticalDamage + .01 * up.sum(CRITICAL_DAMAGE)) * up.factor(CRITICAL_DAMAGE);
  // Chances are kept in ten-thousandths, as perSecond expects: 35 percent becomes 3500.
  hero.CriticalProb = 100 * (up.criticalChance + up.sum(CRITICAL_PROB));
  hero.CriticalResist = 100 * up.sum(CRITICAL_RESIST);
  hero.AttackSpeed *= 1 + .01 * up.sum(ATTACK_SPEED);
  for (std::size_t step = 0; step < 20; ++step)
    hero.UpperCriticalDamageList[step] = 100 * up.upperCriticals[step];

  // Attacks need no place in the deck: he casts all that he has.
  Skills used;
  for (auto [id, state] : skills) {
    // At transcendence 1 the skill counts with enhancement 0, and the row is not read.
    const auto* reached = tables.GetSkillTranscendenceData(SkillType::ACTIVE, id, state.first);
    used.emplace_back(id, state.first > 1 ? reached->MaxEnhancementLevel : 0);
  }
  hero.skills = damageOf(used);
  return hero;
}

// He looks like a player of that stage, and has the stage's numbers.
Fighter Player::enemy(int32 stage) const {
  const LeagueData& league = *tables.GetLeague(stage);
  Skills used;
  for (int32 id : tables.GetDummyInfoByIndex(stage - 1)->SkillList) {
    const SkillData* skill = tables.GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, id);
    // An id of 0 or one without a skill adds nothing.
    if (!skill || id == 0) continue;
    // Four grades share one entry of the league's list: grade 9 uses entry 2.
    int32 step = league.SkillTranscendenceLevelList[static_cast<std::size_t>(skill->Grade) / 4];
    used.emplace_back(id, tables.GetSkillTranscendenceData(SkillType::ACTIVE, id, step)->MaxEnhancementLevel);
  }
  return {{tables.GetBattleContentsData(stage).BattleParam}, damageOf(used)};
}

double Player::damageOf(const Skills& used) const {
  double total = 0;
  for (auto [id, reached] : used) {
    const SkillData& skill = *tables.GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, id);
    // Only skills whose first effect is damage count, spread over their whole cycle. A value of
    // 600 with 3 hits, 8 seconds of cooldown and 2 of duration makes 180 a second. An ExecCount of
    // 0 counts as one hit.
    if (skill.EffectList[0] == SkillEffectType::DAMAGE)
      total +=
          skillValue(skill, 0, reached) * std::max(skill.ExecCount, 1) / (skill.Cooltime + skill.Duration);
  }
  return total;
}

double Player::perSecond(const Fighter& attacker, const Fighter& target) const {
  auto chance = [&](double prob) { return std::clamp((prob - target.CriticalResist) / 10'000, 0., 1.); };
  // Penetration beyond the defense is lost. A defense of .6 against a penetration of .25 lets .65
  // through. The lower limit keeps some damage in each blow, so that fight does not divide by 0
  // because of defense.
  auto through = [](double defense, double penetration) {
    return std::clamp(1 - std::max(defense - penetration, 0.), 1e-6, 1.);
  };
  double critical = chance(attacker.CriticalProb);
  // The average blow: at a critical chance of .5 and a critical damage of 3, it is twice the plain
  // one.
  double blow = attacker.Damage * (1 + critical * (attacker.CriticalDamage - 1)) *
                through(target.Defense, attacker.Penetration);
  for (int step = 0; step < 20; ++step) {
    auto type = static_cast<AbilityType>(static_cast<int>(CRITICAL_DAMAGE_2) + step);
    blow += critical * chance(attacker.UpperCriticalDamageList[static_cast<std::size_t>(step)]) *
            tables.GetUpperCriticalDamageMultiple(type);
  }
  // The clip of a blow lasts .7 seconds at speed 1, and there is a pause behind it.
  double period = .23 + .7 / attacker.AttackSpeed;
  return blow / period + attacker.skills * (1 + attacker.SkillDamage) *
                             through(target.SkillDefense, attacker.SkillPenetration);
}

double Player::skillsToSword() const {
  // Comparing him with and without skills gives their share relative to the sword: 150 against 100
  // makes .5.
  Fighter swordAlone = hero();
  swordAlone.skills = 0;
  return perSecond(hero(), {}) / perSecond(swordAlone, {}) - 1;
}

double Player::fight(const Fighter& enemy) const {
  Fighter self = hero();
  // Both times include one extra second. He must win before he would fall and in less than 29
  // seconds; a tie counts as lost.
  double time = 1 + enemy.Hp / perSecond(self, enemy), life = 1 + self.Hp / perSecond(enemy, self);
  return time < std::min(life, 29.) ? time : never;
}

void Player::receive(const RewardData& reward, double times) {
  int money = reward.ItemType == ItemType::GOLD      ? int{Gold}
              : reward.ItemType == ItemType::DIAMOND ? int{Diamonds}
                                                     : reward.DataId;
  // spend empties the purse, while earned only grows and keeps the total.
  purse[money] += reward.Value * times;
  earned[money] += reward.Value * times;
}

// Monsters of the hunting ground; "share" is what they pay of what they pay while he is there.
void Player::kill(double monsters, double share) {
  const BattleContentsData& row = tables.GetBattleContentsData(std::max(stage, 1));
  const HuntingData& ground = *tables.GetHuntingData(std::max(stage, 1));
  double paid = 0;
  // Works with averages instead of single monsters, so monsters may be a fraction. The
  // probabilities are percentages.
  for (std::size_t kind = 0; kind < ground.CreatureRewardList.size(); ++kind)
    paid += .01 * ground.CreatureProbList[kind] * monsters * share * double{ground.CreatureRewardList[kind]};
  Bonuses up = bonuses();
  auto factor = [&](AbilityType type) { return (1 + .01 * up.sum(type)) * up.factor(type); };
  receive({ItemType::GOLD, 0, paid * row.Gold * factor(GOLD)});
  exp_ += paid * static_cast<double>(row.Exp) * factor(EXP);
  // One large payment can bring several levels, and the experience left over counts towards the
  // next.
  for (; level < 40'000 && exp_ >= tables.GetLevelRequireEXP(level); ++level) {
    exp_ -= tables.GetLevelRequireEXP(level);
    purse[StatPoints] += tables.ruleInt("LEVEL_UP_STATUS_POINT");
  }
  for (const RandomRewardData& drop : tables.GetRandomRewardDatas(row.RandomBoxId))
    receive({drop.RewardType, drop.Id, (drop.ValueMin + drop.ValueMax) / 2},
            monsters * share * drop.Prob / 10'000);
  receive({ItemType::GROCERY, tables.GetGroceryData("ITEM_WILD_ESSENCE")->Id,
           tables.GetRuleServer("PET_ITEM_DROP_PROB") / 1000},
          monsters);
  kills += monsters;
}

void Player::hunt(double duration, double strength) {
  const BattleContentsData& row = tables.GetBattleContentsData(std::max(stage, 1));
  const HuntingData& ground = *tables.GetHuntingData(std::max(stage, 1));
  // A strength of 0 asks for the time he needs for the stage's own hp; a caller who knows it can
  // pass it in.
  if (strength == 0) strength = row.BattleParam.Hp / perSecond(hero(), {{row.BattleParam}});
  double each = 0;
  // Average seconds for one monster, never below .9. At a strength of 2, a creature with an
  // ability of .5 takes 1.4 seconds; at .2 it would be .5, so .9 counts.
  for (std::size_t kind = 0; kind < ground.CreatureAbilityList.size(); ++kind)
    each += .01 * ground.CreatureProbList[kind] *
            std::max(.9, .4 + strength * double{ground.CreatureAbilityList[kind]});
  kill(duration / each, 1);
  // Long hunts can pass several days. win also adds to the time, and the next hunt catches up on
  // it.
  for (seconds += duration; seconds >= (days_ + 1) * hoursOfDay * 3600; ++days_) newDay();
}

// What came in while he was away, the day's missions, and the fights that a day offers, three of each.
void Player::newDay() {
  kill(3600 * tables.GetRuleServer("MAX_OFFLINE_REWARD_TIME") /
           tables.GetRuleServer("OFFLINE_REAWRD_PLAY_TIME_UNIT"),
       tables.GetRuleServer("OFFLINE_REAWRD_BASE_REWARD_RATIO"));
  for (const AchievementData& mission : tables.GetAchievementDatasByType(AchievementType::ACHIEVEMENT_DAILY))
    receive(mission.Reward);
  // days_ rises only after newDay, so the first day takes reward 1, and after the last one the
  // list starts again.
  receive(tables.GetAttendanceData(days_ % tables.GetAttendanceDataSize() + 1)->Reward);

  double damage = perSecond(hero(), {});
  auto three = [&](bool open, const auto* tier) {
    if (!open || !tier) return;
    for (const RewardData& reward : tier->RewardList) receive(reward, 3);
  };
  for (const DungeonData& dungeon : tables.GetDungeonDatas()) {
    int32 won = 0;  // one boss after the other, five seconds each
    // Stops at the first boss too strong for five seconds of damage, so a weaker one behind it
    // does not count.
    while (won < dungeon.BattleEndId - dungeon.BattleStartId &&
           tables.GetBattleContentsData(dungeon.BattleStartId + won).BattleParam.Hp < damage * 5)
      ++won;
    three(stage >= dungeon.OpenStageNo, tables.GetDungeonRewardData(dungeon.RegionId).row(won - 1));
  }
  three(stage >= tables.ruleInt("CONTENTS_LIMIT_FOR_RAID"), tables.GetRaidChallengeReward(1, damage * 45));
  three(stage >= tables.ruleInt("CONTENTS_LIMIT_FOR_RAID_2"), tables.GetRaidChallengeReward(2, damage * 45));
  for (int32 devil = 1; devil <= tables.GetDevilBossCount(); ++devil)
    three(stage >= tables.GetDevilAbilityData(devil)[0].OpenStageNo,
          tables.GetDevilChallengeReward(devil, damage * 20));
  const WorldBossChallengeRewardData* tier = tables.GetWorldBossChallengeReward(damage * 120);
  if (tier && stage >= tables.GetFirstWorldBossData()->OpenStageNo) {
    receive({tier->RewardType, 0, tier->RewardValue}, 3);
    receive({tier->RewardType2, tier->RewardDataId2, tier->RewardValue2}, 3);
  }
  for (const DimensionPlunderData& dimension : tables.GetDimensionPlunderDatas())
    if (stage >= dimension.OpenStageNo)
      receive(
          {ItemType::GROCERY, tables.GetGroceryData("ITEM_DIMENSION_STONE")->Id, 1. * dimension.BaseReward},
          3);
  int32 building = 0;
  // The entries carry no building id, so it is counted along. The count must rise for unbuilt ones
  // too, hence the order of the tests.
  for (const Growth& one : growth)
    if (one.system == "land" && ++building > 1 && one.level > 0)  // the castle pays no tax
      receive({ItemType::DIAMOND, 0,
               24. * 60 * tables.GetTerritoryData(building, one.level)->TaxRewardPerMinute});
}

void Player::win(double duration) {
  seconds += duration + 5;
  // The stage rises before the kill, so the reward comes from the row of the new stage.
  ++stage;
  kill(1, 1);
  receive({ItemType::DIAMOND, 0,
           std::min(stage * tables.GetRuleServer("BOSS_KILL_DIAMOND_REWARD_VALUE"),
                    tables.GetRuleServer("BOSS_KILL_MAX_DIAMOND_REWARD_VALUE"))});
  if (stage % 20 == 0) ++purse[MasteryPoints];
  const LeagueData& league = *tables.GetLeague(stage);
  // Compares the addresses of the rows: a different one for the next stage means that the league
  // ends here.
  if (tables.GetLeague(stage + 1) != &league)
    receive(
        {ItemType::DIAMOND, 0, tables.GetRuleServer(fmt::format("FIRST_PLACE_REWARD_{}", league.DataId))});
  // The guide's tasks up to this stage.
  for (; task_ && task_->TargetCount <= stage; task_ = tables.GetAchievementData(task_->Id + 1, 0))
    receive(task_->Reward);
}

// All systems that are open get equal parts, and save them for their next step.
void Player::spend() {
  std::map<int, std::map<std::string, std::vector<Growth*>>> open;
  // The stage must be tested before the price, because asking a training line for its price starts
  // its clock. The stage ahead counts as open already.
  for (Growth& one : growth)
    if (one.opens <= stage + 1 && one.next() < never) open[one.money][one.system].push_back(&one);
  for (auto& [money, systems] : open) {
    // Parts are equal for each system, not for each entry: 900 gold for three systems makes 300
    // each. A currency without an open system stays in the purse.
    double part = std::exchange(purse[money], 0) / static_cast<double>(systems.size());
    for (auto& [name, steps] : systems) {
      // What is not spent stays under the system's name and adds to its next part.
      double& budget = budgets_[name] += part;
      for (;;) {
        // Looked up again after each purchase, since a purchase can change the prices of other
        // entries.
        Growth& one = **std::ranges::min_element(steps, {}, &Growth::next);
        double cost = one.next();
        // A price of 0 passes even with an empty budget, which is how training, ranks and devils
        // advance.
        if (cost > budget) break;
        budget -= cost;
        // The level must rise before bought runs, because the draws read it there.
        ++one.level;
        if (one.bought) one.bought();
      }
    }
  }
}
