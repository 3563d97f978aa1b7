#include <functional>

#include "battle/BattleFixture.h"

using enum SkillEffectType;

namespace {

struct Case {
  const char* name;
  std::function<void(Dummy& hero, Dummy& monster)> given;
  double damage;
  SkillEffectType blow = NORMAL_ATTACK;
  std::initializer_list<double> draws = {};  // of all chances; else they come out high, and nothing happens
};

// A normal blow does 100, a skill 200.
const Case cases[] = {
    {"plain blow", {}, 100},
    {"plain skill", {}, 200, DAMAGE},
    {"the mode helps the damage", [](Dummy& hero, Dummy&) { hero.ofMode.Damage = 0.5; }, 150},
    {"and not against it", [](Dummy& hero, Dummy&) { hero.ofMode.Damage = -0.5; }, 100},
    {"buffs of normal blows",
     [](Dummy& hero, Dummy&) {
       hero.AttachSkillEffect(DAMAGE_UP, 0.5);
       hero.AttachSkillEffect(DAMAGE_DOWN, 0.2);
       hero.AttachSkillEffect(PASSIVE_DAMAGE_DOWN, 0.5);
     },
     60},
    {"don't touch skills", [](Dummy& hero, Dummy&) { hero.AttachSkillEffect(DAMAGE_UP, 0.5); }, 200, DAMAGE},
    {"which have their own",
     [](Dummy& hero, Dummy&) {
       hero.now.SkillDamage = 0.5;
       hero.AttachSkillEffect(SKILL_DAMAGE_UP, 1);
     },
     600, DAMAGE},
    {"defence", [](Dummy&, Dummy& monster) { monster.now.Defense = 0.3; }, 70},
    {"penetration beyond the defence",
     [](Dummy& hero, Dummy& monster) {
       monster.now.Defense = 0.3;
       hero.now.Penetration = 0.5;
     },
     100},
    {"more than full defence leaves 1", [](Dummy&, Dummy& monster) { monster.now.Defense = 1.2; }, 1},
    {"the defence against skills is another one", [](Dummy&, Dummy& monster) { monster.now.Defense = 0.9; },
     200, DAMAGE},
    {"debuffs of the defence",
     [](Dummy&, Dummy& monster) {
       monster.now.Defense = 0.9;
       monster.AttachSkillEffect(DEFENSE_DOWN, 0.1);
       monster.AttachSkillEffect(PASSIVE_DEFENSE_DOWN, 0.5);
     },
     60},
    {"a shield of the mode comes after it",
     [](Dummy&, Dummy& monster) {
       monster.now.Defense = 0.5;
       monster.ofMode.Defense = 0.5;
     },
     25},
    {"DEFENSE_UP takes its part of the damage",
     [](Dummy&, Dummy& monster) { monster.AttachSkillEffect(DEFENSE_UP, 0.25); }, 75},
    {"a sure critical hit",
     [](Dummy& hero, Dummy&) {
       hero.now.CriticalProb = 10000;
       hero.now.CriticalDamage = 3;
     },
     300,
     NORMAL_ATTACK,
     {0.9999}},
    {"that is resisted",
     [](Dummy& hero, Dummy& monster) {
       hero.now.CriticalProb = 10000;
       hero.now.CriticalDamage = 3;
       monster.now.CriticalResist = 5000;
     },
     100,
     NORMAL_ATTACK,
     {0.5}},
    {"skills are never critical",
     [](Dummy& hero, Dummy&) {
       hero.now.CriticalProb = 10000;
       hero.now.CriticalDamage = 3;
     },
     200,
     DAMAGE,
     {0}},
};

class DamageTest : public BattleFixture {};

}  // namespace

TEST_F(DamageTest, ComesFromBothSides) {
  for (const Case& each : cases) {
    Dummy &hero = add(BattleTag::Character), &monster = add(BattleTag::Monster);
    hero.now.Damage = 100;
    if (each.given) each.given(hero, monster);
    SkillData row = blow(each.blow, 200);
    cast(row, hero, monster);
    chance().script(each.draws.size() ? each.draws : std::initializer_list<double>{0.9999});
    skills(0.1);
    EXPECT_NEAR(monster.taken(), each.damage, 1e-6) << each.name;
    EXPECT_NEAR(hero.TotalAttackDamage, each.damage, 1e-6) << each.name;
    hero.node().destroy();
    monster.node().destroy();
    frame();
  }
}
