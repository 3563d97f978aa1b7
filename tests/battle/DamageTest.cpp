#include <cmath>
#include <functional>

#include "battle/BattleFixture.h"

using enum SkillEffectType;

namespace {

struct Case {
  const char* name;
  std::function<void(Dummy& hero, Dummy& monster)> given;
  double damage;
  SkillEffectType blow = NORMAL_ATTACK;
  std::initializer_list<double> draws = {};  // the next random numbers; empty: 0.9999, which is bad luck
};

// A normal attack deals 100, a skill 200.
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
    {"and so is the penetration of skills",
     [](Dummy& hero, Dummy& monster) {
       monster.now.SkillDefense = 0.5;
       hero.now.SkillPenetration = 0.2;
       hero.now.Penetration = 0.5;
     },
     140, DAMAGE},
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
    {"who is immune to skills", [](Dummy&, Dummy& monster) { monster.immuneToSkills = true; }, 0, DAMAGE},
    {"takes blows", [](Dummy&, Dummy& monster) { monster.immuneToSkills = true; }, 100},
};

class DamageTest : public BattleFixture {};

}  // namespace

TEST_F(DamageTest, comesFromBothSides) {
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
    removeDummies();
  }
}

namespace {

using enum PassiveSkillId;

// A passive skill that makes a hit stronger. `given` creates the occasion for it. The test also checks that
// the skill does nothing without this occasion, without luck, or if it isn't in the deck.
struct Passive {
  PassiveSkillId id;
  std::function<void(Dummy& hero, Dummy& monster)> given;
  int percent;  // its chance
  SkillEffectType blow = NORMAL_ATTACK;
};
const Passive boosts[] = {
    {LUCKY_STRIKE, [](Dummy& hero, Dummy&) { hero.PassiveSkillCriticalCount = 3; }, 100},
    {BEAST_OF_WAR, [](Dummy& hero, Dummy&) { hero.AttachSkillEffect(DAMAGE_UP, 0); }, 50},
    {LIGHTSPEED_COMBO, [](Dummy& hero, Dummy&) { hero.AttachSkillEffect(ATTACK_SPEED_UP, 0); }, 50},
    {JUDGMENT_OF_THUNDER, [](Dummy&, Dummy& monster) { monster.AttachSkillEffect(MAGIC_HINDRANCE, 0); }, 60},
    {WRATH_OF_THE_FALLEN, [](Dummy&, Dummy& monster) { monster.AttachSkillEffect(CRITICAL_PROB_DOWN, 0); },
     50},
    {WILL_COLLAPSE,
     [](Dummy&, Dummy& monster) {
       for (SkillEffectType debuff : {DAMAGE_DOWN, MOVE_STOP, STUN}) monster.AttachSkillEffect(debuff, 0);
     },
     20},
    {FINAL_BLOW, [](Dummy& hero, Dummy&) { hero.now.Hp = 300; }, 100, DAMAGE},
};

double valueOf(PassiveSkillId passive) {
  return skillValue(*tables().GetSkillData(SkillType::PASSIVE, CreatureType::KNIGHT, int32(passive)), 0, 0);
}

}  // namespace

TEST_F(DamageTest, passiveSkillsAndCriticalHitsAdd) {
  auto fighters = [this] {
    removeDummies();
    Dummy &hero = add(BattleTag::Character), &monster = add(BattleTag::Monster);
    hero.now.Damage = 100;
    hero.now.CriticalProb = 10000;
    hero.now.CriticalDamage = 1;
    return std::tie(hero, monster);
  };
  auto hit = [this](Dummy& hero, Dummy& monster, std::initializer_list<double> draws,
                    SkillEffectType kind = NORMAL_ATTACK) {
    const SkillData row = blow(kind, 200);
    double before = monster.taken();
    cast(row, hero, monster);
    chance().script(draws);
    skills(1);
    return monster.taken() - before;
  };

  enum Lack { Nothing, Deck, Occasion, Luck };
  for (const Passive& passive : boosts)
    for (Lack lack : {Nothing, Deck, Occasion, Luck}) {
      if (lack == Luck && passive.percent == 100) continue;
      auto [hero, monster] = fighters();
      if (lack != Deck) hero.passives = {passive.id};
      if (lack != Occasion) passive.given(hero, monster);
      double draw = (passive.percent + (lack == Luck ? 0.5 : -0.5)) / 100;
      double plain = passive.blow == DAMAGE ? 200 : 100;
      EXPECT_NEAR(hit(hero, monster, {0, draw}, passive.blow),
                  plain * (lack ? 1 : 1 + valueOf(passive.id) / 100), 1e-6)
          << nameOf(passive.id) << ", lack " << lack;
    }

  {
    auto [hero, monster] = fighters();
    hero.passives = {BERSERKER};
    hero.now.Hp = 250;
    EXPECT_NEAR(hit(hero, monster, {0}), 100 * (1 + valueOf(BERSERKER) * 0.75), 1e-6);
  }
  {  // An exposed weakness makes only the next hit stronger.
    auto [hero, monster] = fighters();
    monster.now.SkillDefense = 0.5;
    hero.WeaknessExposureValue = 0.25;
    EXPECT_NEAR(hit(hero, monster, {}, DAMAGE), 150, 1e-6);
    EXPECT_NEAR(hit(hero, monster, {}, DAMAGE), 100, 1e-6);
  }
  {  // The reflected damage is a share of the damage that was taken. It isn't added to anybody's total.
    auto [hero, monster] = fighters();
    monster.now.Defense = 0.5;
    monster.AttachSkillEffect(REFLECTION, 0.2);
    hero.AttachSkillEffect(VAMPIRE, 0.1);
    hit(hero, monster, {0});
    EXPECT_NEAR(hero.taken(), 10, 1e-6);
    EXPECT_NEAR(hero.healed, 5, 1e-6);
    EXPECT_EQ(monster.TotalAttackDamage, 0);
  }
  {  // All twelve upper critical steps succeed: each deals its own damage, and the last eight are shown.
    auto [hero, monster] = fighters();
    std::fill_n(hero.now.UpperCriticalDamageList.begin(), 12, 10000);
    hit(hero, monster, {0});
    ASSERT_EQ(monster.hits.size(), 13U);
    for (int step = 1; step <= 12; ++step) {
      const Hit& extra = monster.hits[static_cast<std::size_t>(step)];
      EXPECT_EQ(extra.damage,
                std::trunc(tables().GetRuleServer("UPPER_CRITICAL_DAMAGE_" + std::to_string(step))));
      EXPECT_EQ(extra.damageHide, step <= 4);
      EXPECT_EQ(extra.upperCriticalNo, std::max(step - 4, 0));
    }
    EXPECT_EQ(hero.TotalAttackDamage, monster.taken());
  }
}
