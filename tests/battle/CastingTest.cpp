// Tests which targets units choose, and when they cast.
#include <functional>

#include "battle/BattleFixture.h"

using enum SkillEffectType;

namespace {

class CastingTest : public BattleFixture {};

TEST_F(CastingTest, choosesTheNearestInReachOrWalks) {
  // Monsters are 1 wide and 2 high. The attack reaches 2.
  constexpr int nobody = -1;
  const struct {
    const char* name;
    BattleContentsType mode;
    std::vector<Vec2> monsters;  // relative to the hero
    int struck, walksTo = nobody;
    std::function<void(Dummy& first)> given = {};
  } cases[] = {
      {"the nearest", BattleContentsType::HUNTING, {{1.5, 0}, {-1, 0}, {0, 1.9f}}, 1},
      {"an open field counts the middle of a box", BattleContentsType::HUNTING, {{2.2f, 0}}, 0},
      {"and no more", BattleContentsType::HUNTING, {{2.3f, 0}}, nobody, 0},
      {"nor in its height", BattleContentsType::HUNTING, {{0, 2.4f}}, nobody, 0},
      {"or walks to the nearest", BattleContentsType::HUNTING, {{5, 0}, {-4, 0}, {0, 6}}, nobody, 1},
      {"of two as far the later one", BattleContentsType::HUNTING, {{5, 0}, {-5, 0}}, nobody, 1},
      {"not the dead",
       BattleContentsType::HUNTING,
       {{1, 0}, {-1.5, 0}},
       1,
       nobody,
       [](Dummy& first) { first.ChangeState(CreatureState::DEAD, true); }},
      {"nor who is no target",
       BattleContentsType::HUNTING,
       {{1, 0}, {6, 0}},
       nobody,
       1,
       [](Dummy& first) { first.IsTargetable = false; }},
      {"elsewhere the whole box counts", BattleContentsType::DUNGEON, {{2.45f, 0}}, 0},
      {"and no more", BattleContentsType::DUNGEON, {{2.55f, 0}}, nobody, 0},
  };
  SkillData row = blow(NORMAL_ATTACK);
  row.SkillRange = 0;
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    if (battle().BattleContentsType() != each.mode) enter(each.mode);
    Dummy& hero = add(BattleTag::Character);
    hero.learn(row);
    std::vector<Dummy*> monsters;
    for (Vec2 place : each.monsters)
      monsters.push_back(&add(BattleTag::Monster, hero.getCenterPos() + place));
    if (each.given) each.given(*monsters[0]);
    hero.act();
    skills(0.1);
    for (int i = 0; Dummy * monster : monsters) {
      EXPECT_EQ(monster->hits.size(), i == each.struck ? 1U : 0U) << i;
      EXPECT_EQ(hero.State() == CreatureState::MOVE && hero.TargetPos == monster->getCenterPos(),
                i == each.walksTo)
          << i;
      ++i;
    }
    removeDummies();
  }
}

TEST_F(CastingTest, waitsForItsCooldown) {
  // The skill has a cool-down of 2 seconds, which begins when the skill ends.
  const struct {
    const char* name;
    std::function<void(Dummy& hero, SkillData& row)> given;
    double seconds;  // from one cast to the next
    std::function<void(Dummy& hero)> afterCast = {};
  } cases[] = {
      {"plain", [](Dummy&, SkillData&) {}, 2},
      {"mastered skills save a share", [](Dummy& hero, SkillData&) { hero.integration = 0.25f; }, 1.5},
      {"the clock stands while a buff lasts",
       [](Dummy&, SkillData& row) {
         row.EffectList = {DAMAGE_UP};
         row.Target = SkillTarget::ME;
         row.ActionType = SkillActionType::BUFF;
         row.Duration = 3;
       },
       5},
      {"a hindered cast costs it, too",
       [](Dummy& hero, SkillData&) { hero.AttachSkillEffect(MAGIC_HINDRANCE, 2); }, 2},
      {"skills put the clocks forward", [](Dummy&, SkillData&) {}, 1,
       [](Dummy& hero) { hero.changeTotalSkillCooltime(0.5f); }},
      {"one's own by a share of what is left to wait",
       [](Dummy& hero, SkillData&) { hero.integration = 0.5f; }, 0.5,
       [](Dummy& hero) { hero.changeAttackSkillCooltime(999, 0.5f); }},
      {"speed is nothing to skills", [](Dummy& hero, SkillData&) { hero.now.AttackSpeed = 2; }, 2},
      {"but to the normal attack, which mastery doesn't help",
       [](Dummy& hero, SkillData& row) {
         row.GroupId = 0;
         hero.integration = 0.25f;
         hero.now.AttackSpeed = 2;
         hero.AttachSkillEffect(ATTACK_SPEED_UP, 1);
         hero.AttachSkillEffect(ATTACK_SPEED_DOWN, 0.5);
       },
       1},
  };
  for (const auto& each : cases) {
    Dummy& hero = add(BattleTag::Character);
    add(BattleTag::Monster);
    SkillData row = blow(DAMAGE, 1);
    row.Cooltime = 2;
    each.given(hero, row);
    hero.learn(row);
    const SkillInfo& skill = *hero.GetSkillInfo(row.GroupId);
    hero.act();
    const int64 first = skill.skillInstanceId;
    ASSERT_GT(first, 0) << each.name;
    if (each.afterCast) each.afterCast(hero);
    double waited = 0;
    for (; skill.skillInstanceId <= first && waited < 10; waited += Time::fixedStep) {
      SkillManager::Instance->frame();
      hero.clocks();
      hero.act();
    }
    EXPECT_NEAR(waited, each.seconds + Time::fixedStep, 1.5 * Time::fixedStep) << each.name;
    removeDummies();
  }
}

TEST_F(CastingTest, strikesMoreOftenWithAnyMoreSpeed) {
  SkillData row = blow(NORMAL_ATTACK);
  row.Cooltime = 0.04f;  // both speeds end it in the second frame
  const auto framesForThirtyAttacks = [&](double speed) {
    Dummy& hero = add(BattleTag::Character);
    add(BattleTag::Monster);
    hero.learn(row);
    hero.now.AttackSpeed = speed;
    int passed = 0;
    for (std::set<int64> attacks; attacks.size() < 30 && passed < 1000; ++passed) {
      SkillManager::Instance->frame();
      hero.clocks();
      hero.act();
      attacks.insert(hero.GetSkillInfo(0)->skillInstanceId);
    }
    removeDummies();
    return passed;
  };
  EXPECT_LT(framesForThirtyAttacks(1.15), framesForThirtyAttacks(1.01));
}

TEST_F(CastingTest, healsAndCleansesWhenItIsWorthIt) {
  auto casts = [this](SkillEffectType effect, double value) {
    Dummy& helper = add(BattleTag::Character);
    add(BattleTag::Monster);
    SkillData row = blow(effect, value);
    row.Target = SkillTarget::ME;
    helper.learn(row);
    for (int frame = 0; frame < 6; ++frame) helper.act();
    bool cast = helper.GetSkillInfo(row.GroupId)->activated;
    removeDummies();
    return cast;
  };
  // Units heal if the first unit of their side has lost half of its hit points, or nearly as many as the
  // skill would restore. Here it has lost 30%.
  ownHero().ResetBattleInfo();
  strike(ownHero(), 0.3 * ownHero().BattleParam().Hp);
  EXPECT_FALSE(casts(HEAL, 40));
  EXPECT_TRUE(casts(HEAL, 35));
  strike(ownHero(), 0.25 * ownHero().BattleParam().Hp);
  EXPECT_TRUE(casts(HEAL, 1000));

  EXPECT_FALSE(casts(DEBUFF_REMOVAL, 100));
  ownHero().AttachSkillEffect(MOVE_STOP, 1);
  EXPECT_TRUE(casts(DEBUFF_REMOVAL, 100));
  EXPECT_FALSE(casts(BUFF_REMOVAL, 100));
  enemy().AttachSkillEffect(VAMPIRE, 1);
  EXPECT_TRUE(casts(BUFF_REMOVAL, 100));
}

}  // namespace
