// Tests that each skill of the hero does what its text in the shipped tables says.
#include "battle/BattleFixture.h"

using enum SkillEffectType;

namespace {

constexpr int level = 20;

struct ShippedSkillsTest : BattleFixture {
  Dummy *hero, *monster, *farAway;

  void lineUp() {
    removeDummies();
    hero = &add(BattleTag::Character, {50, 50});
    monster = &add(BattleTag::Monster, {51, 50});
    farAway = &add(BattleTag::Monster, {90, 50});
    hero->now.Damage = 100;
    hero->now.CriticalDamage = 1;
  }
  static const SkillData& row(int32 id, SkillType type = SkillType::ACTIVE) {
    return *tables().GetSkillData(type, CreatureType::KNIGHT, id);
  }
  void use(int32 id) {
    chance().script({0, 0, 0, 0});  // everything that can happen by chance happens
    cast(row(id), *hero, row(id).Target == SkillTarget::ME ? *hero : *monster, level);
  }
  static int effectsOn(const Dummy& unit) { return unit.countSkillEffects(NONE, IMMUNE); }
  // Removes the hunt's own units.
  void clearField() {
    for (BattleTag tag : {BattleTag::Character, BattleTag::Monster})
      for (BattleUnit* unit : std::vector(battle().units(tag))) battle().RemoveBattleUnit(tag, *unit);
  }

  ~ShippedSkillsTest() override { Skill::passiveTest = Skill::criticalTest = false; }
};

TEST_F(ShippedSkillsTest, activeOnesDoWhatTheySayAndEnd) {
  struct Case {
    int32 id;
    int hits = 0;
    std::vector<SkillEffectType> onMonster = {}, onHero = {};
  };
  const Case cases[] = {
      {1, 1},
      {2, 1},
      {3, 0, {}, {DAMAGE_UP}},
      {5, 1},
      {6, 0, {}, {ATTACK_SPEED_UP}},
      {7, 1},
      {8, 0, {}, {DEFENSE_UP}},
      {9, 1, {MOVE_SPEED_DOWN}},
      {10, 0, {DAMAGE_DOWN, CRITICAL_PROB_DOWN}},
      {11, 3},
      {13, 1, {STUN}},
      {14, 0, {}, {VAMPIRE}},
      {15, 0, {DEFENSE_DOWN}},
      {16, 0, {}, {SHIELD}},
      {17, 5},
      {18, 0, {}, {SKILL_DAMAGE_UP}},
      {19, 0, {ATTACK_SPEED_DOWN, MOVE_STOP}},
      {20, 0, {MAGIC_HINDRANCE}},
      {21, 1},
      {22, 0, {}, {REFLECTION}},
      {23, 4},
      {24, 1},
  };
  clearField();
  for (const auto& [id, hits, onMonster, onHero] : cases) {
    SCOPED_TRACE(GetText(row(id).NameAlias));
    lineUp();
    const double value = skillValue(row(id), 0, level);
    chance().script({0, 0, 0, 0});
    hero->learn(row(id));
    hero->findSkill(id)->level = level;
    hero->act();
    ASSERT_TRUE(hero->findSkill(id)->activated) << "it isn't cast against a monster";
    skills(0.5);

    for (auto [unit, effects] : {std::pair(monster, onMonster), {hero, onHero}}) {
      EXPECT_EQ(effectsOn(*unit), std::ssize(effects));
      for (SkillEffectType effect : effects) EXPECT_TRUE(unit->hasSkillEffect(effect)) << nameOf(effect);
      if (hits > 0 || effects.empty()) continue;
      EXPECT_NEAR(unit->skillEffect(effects[0]), value / 100 * (effects[0] == SHIELD ? hero->full.Hp : 1),
                  1e-3);
    }
    EXPECT_EQ(effectsOn(*farAway), 0);

    skills(10);
    EXPECT_EQ(std::ssize(monster->hits), hits);
    EXPECT_DOUBLE_EQ(monster->taken(), value * hits);
    EXPECT_EQ(farAway->taken(), 0);
    EXPECT_EQ(effectsOn(*monster) + effectsOn(*hero), 0) << "it never ends";
  }

  lineUp();
  use(4);
  skills(0.5);
  EXPECT_DOUBLE_EQ(hero->healed, skillValue(row(4), 0, level));

  cast(row(10), *monster, *hero);
  ASSERT_TRUE(hero->hasSkillEffect(DAMAGE_DOWN));
  use(12);
  skills(0.5);
  EXPECT_EQ(effectsOn(*hero), 0);
}

TEST_F(ShippedSkillsTest, passiveOnesActWithTheSkillsThatTheyName) {
  using enum PassiveSkillId;
  using Measure = std::function<double()>;
  auto blows = [this](int count) {
    for (int i = 0; i < count; ++i) {
      cast(row(0), *hero, *monster);
      skills(0.25);
    }
    return monster->hits.back().damage;
  };
  const Measure blow = [&] { return blows(1); };
  const Measure wounded = [&] { return hero->now.Hp = 0, blows(1); };
  const Measure fourthBlow = [&] { return blows(4); };
  const Measure withHealing = [&] { return blows(1) + hero->healed; };
  const Measure lastSpell = [&] {
    hero->now.Hp = 300;
    use(2);
    skills(0.5);
    return monster->taken();
  };
  const Measure readiness = [&] {
    hero->learn(row(2));
    use(2);
    skills(0.5);
    return hero->findSkill(2)->passedTime;
  };
  const Measure secondThroughArmour = [&] { return monster->now.Defense = 0.5, blows(2) + 50; };
  const Measure monstersArmour = [&] { return monster->now.Defense = 0.5, 100 - blows(1); };
  auto strikeBack = [this] {
    monster->now.Damage = 100;
    monster->now.CriticalDamage = 1;
    cast(row(0), *monster, *hero);
    skills(0.25);
    return hero->hits.back().damage;
  };
  const Measure herosArmour = [&] {
    hero->now.Defense = 0.5;
    return 100 * (1 - hero->skillEffect(DEFENSE_UP)) - strikeBack();
  };

  struct Case {
    PassiveSkillId passive;
    std::vector<int32> skills;
    Measure measure;
    double ofValue = 0.01;  // 0.01: the skill's value is in percent; negative: lowers the result
    bool namesThem = true;
  };
  const Case cases[] = {
      {BERSERKER, {}, wounded, 1},
      {LUCKY_STRIKE, {}, fourthBlow},
      {VITAL_HARVEST, {}, withHealing},
      {INFLICTION, {14}, strikeBack, -0.01},
      {MANA_FOCUS, {}, readiness},
      {WRATH_OF_THE_FALLEN, {10}, blow},
      {PARALYSIS, {20, 13}, monstersArmour, -0.01},
      {BEAST_OF_WAR, {3}, blow},
      {FINAL_BLOW, {}, lastSpell},
      {JUDGMENT_OF_THUNDER, {20}, blow},
      {LIGHTSPEED_COMBO, {6}, blow},
      {WEAKNESS_EXPOSURE, {}, secondThroughArmour},
      {IMPENETRABLE_DEFENSE, {8, 22}, herosArmour},
      {WILL_COLLAPSE, {10, 19}, blow, 0.01, false},
  };
  clearField();
  Skill::passiveTest = Skill::criticalTest = true;
  for (const Case& one : cases) {
    const SkillData& passive = row(static_cast<int32>(one.passive), SkillType::PASSIVE);
    const std::string text = GetText(passive.DescAlias, 0);
    SCOPED_TRACE(text);
    auto measure = [&](bool equipped) {
      lineUp();
      if (equipped) hero->passives = {one.passive};
      for (int32 id : one.skills) {
        hero->learn(row(id));
        use(id);
        skills(0.2);
      }
      return one.measure();
    };
    const double without = measure(false);
    EXPECT_NEAR(measure(true) / without, 1 + skillValue(passive, 0, 0) * one.ofValue, 1e-4);
    for (int32 id : one.skills)
      EXPECT_EQ(text.find(GetText(row(id).NameAlias)) != text.npos, one.namesThem) << id;
  }
}

}  // namespace
