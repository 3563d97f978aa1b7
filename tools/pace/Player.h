// A model of a player, for balance-pace: he hunts, spends what he earns on all that is open, and fights his
// way up the leagues. Luck is what it is on average.
#pragma once

#include <functional>
#include <limits>
#include <map>
#include <string>
#include <vector>

#include "base/Random.h"
#include "tables/CommonData.h"

constexpr double never = std::numeric_limits<double>::infinity();

// What is paid with, beside goods by their number.
enum Money { Gold = -4, Diamonds, StatPoints, MasteryPoints, Nothing };

// What all growth together adds to the hero.
struct Bonuses {
  std::map<std::pair<AbilityFormulaType, AbilityType>, double> sums;
  double damage = 0, hp = 0, criticalChance = 0;  // before everything else
  std::array<double, 20> upperCriticals{};

  void add(AbilityType type, AbilityFormulaType formula, double value) { sums[{formula, type}] += value; }
  double of(AbilityType type, AbilityFormulaType formula) const;
  double sum(AbilityType type) const;     // what is simply added
  double factor(AbilityType type) const;  // of the three groups that multiply
};

// Something that is raised step by step. Those of one system share their money, and the cheapest comes first.
struct Growth {
  std::string system, name;
  int32 opens;  // stage
  int money;
  int32 steps;
  std::function<double(int32)> cost;             // of the step up from a level; never: it can't be raised yet
  std::function<void(int32, Bonuses&)> gives{};  // at a level from 1 on
  std::function<void()> bought{};
  int32 level = 0;

  double next() const { return level < steps ? cost(level) : never; }
};

struct Fighter : BattleParameter {
  double skills = 0;  // their damage in a second, before SkillDamage
};

struct Player {
  explicit Player(const CommonData& tables);

  // What opens at his stage, as the rules call it.
  std::vector<std::string_view> opens() const;

  Bonuses bonuses() const;
  Fighter hero() const;
  Fighter enemy(int32 stage) const;
  double perSecond(const Fighter& attacker, const Fighter& target) const;
  double skillsToSword() const;  // what his attack skills deal, in parts of what his blows do
  // The seconds of a won fight; never when the hero falls or takes too long.
  double fight(const Fighter& enemy) const;

  // With "strength", the monsters are as strong as if an enemy of the leagues took him so many seconds.
  void hunt(double duration, double strength = 0);
  void win(double duration);
  void spend();

  const CommonData& tables;
  Random random;
  double seconds = 0;
  int32 stage = 0, level = 1;
  std::vector<Growth> growth;
  std::map<int, double> purse, earned;
  std::map<int32, int32> pieces;                    // of equipment, and their steps
  std::map<int32, std::pair<int32, int32>> skills;  // transcendence, spare copies
  double kills = 0;

 private:
  using Skills = std::vector<std::pair<int32, int32>>;  // with their levels

  double damageOf(const Skills& skills) const;
  void receive(const RewardData& reward, double times = 1);
  void kill(double monsters, double share);
  void newDay();

  std::map<std::string, double> budgets_;
  double exp_ = 0;
  int32 days_ = 0;
  const AchievementData* task_;
};

// All growth systems of the game.
std::vector<Growth> growthOf(Player& player);
