// Tests what a skill does from its cast to its end.
#include <functional>

#include "battle/BattleFixture.h"

using enum SkillEffectType;

namespace {

class SkillTest : public BattleFixture {
 protected:
  static SkillData lasting(SkillEffectType effect, double value, SkillActionType action) {
    SkillData row = blow(effect, value);
    row.ActionType = action;
    row.Duration = 1;
    return row;
  }
};

TEST_F(SkillTest, hitsWhomItReaches) {
  auto flies = [](SkillData& row, Dummy&) {
    row.Target = SkillTarget::WORLD;
    row.ActionType = SkillActionType::THROW;
    row.MoveType = SkillMoveType::FORWARD;
    row.CollisionCheck = true;
    row.MoveDistance = 8;
    row.Duration = 1;
  };
  // The places of the monsters: the target, one far above it, one behind it, and one out of the usual reach.
  const Vec2 places[] = {{52, 50}, {52, 59}, {53, 50}, {57, 50}};
  const struct {
    const char* name;
    int32 targetCount;
    std::vector<std::size_t> hits;
    std::function<void(SkillData& row, Dummy& hero)> given = [](SkillData&, Dummy&) {};
    bool cancelled = false;
  } cases[] = {
      {"as many as it can", 2, {1, 1, 0, 0}},
      {"all in reach, at any height", 9, {1, 1, 1, 0}},
      {"all of them, in a random order",
       99,
       {1, 1, 1, 1},
       [](SkillData& row, Dummy&) {
         row.Target = SkillTarget::RANDOM_ENEMY;
         row.SkillRange = 9;
       }},
      {"also when it hangs on its target",
       9,
       {1, 1, 1, 0},
       [](SkillData& row, Dummy&) { row.TargetAttach = true; }},
      {"a critical blow reaches more",
       2,
       {1, 1, 1, 0},
       [](SkillData& row, Dummy& hero) {
         row.EffectList = {NORMAL_ATTACK};
         hero.now.CriticalProb = 10000;
       }},
      {"again and again",
       1,
       {3, 0, 0, 0},
       [](SkillData& row, Dummy&) {
         row.ActionType = SkillActionType::DOT;
         row.Duration = 1;
         row.ExecCount = 3;
       }},
      {"a missile stays in the first", 1, {1, 0, 0, 0}, flies},
      {"or goes through each once", 9, {1, 1, 1, 1}, flies},
      {"a hindered one through none", 1, {0, 0, 0, 0}, flies, true},
  };
  for (const auto& each : cases) {
    Dummy& hero = add(BattleTag::Character);
    std::vector<Dummy*> monsters;
    for (Vec2 place : places) monsters.push_back(&add(BattleTag::Monster, place));
    SkillData row = blow(DAMAGE, 10);
    row.TargetCount = each.targetCount;
    each.given(row, hero);
    int64 id = cast(row, hero, *monsters[0], 0, each.cancelled);
    skills(3);
    std::vector<std::size_t> hits;
    for (Dummy* monster : monsters) hits.push_back(monster->hits.size());
    EXPECT_EQ(hits, each.hits) << each.name;
    EXPECT_FALSE(SkillManager::Instance->DoesSkillExist(id)) << each.name;
    removeDummies();
  }
}

TEST_F(SkillTest, putsEffectsOnAndTakesThemOff) {
  const SkillData debuff = lasting(DEFENSE_DOWN, 20, SkillActionType::DEBUFF);
  Dummy &hero = add(BattleTag::Character), &monster = add(BattleTag::Monster);
  BattleTag iconSide = BattleTag::Untagged;
  const Subscription hearing =
      SkillManager::OnBuffAdded.subscribe([&](const SkillData&, BattleTag side) { iconSide = side; });
  cast(debuff, hero, monster);
  EXPECT_EQ(iconSide, BattleTag::Monster);
  EXPECT_NEAR(monster.skillEffect(DEFENSE_DOWN), 0.2, 1e-6);
  skills(0.9);
  EXPECT_TRUE(monster.hasSkillEffect(DEFENSE_DOWN));
  skills(0.2);
  EXPECT_FALSE(monster.hasSkillEffect(DEFENSE_DOWN));

  monster.resistance = 1;
  cast(debuff, hero, monster);
  EXPECT_FALSE(monster.hasSkillEffect(DEFENSE_DOWN));
  monster.resistance = 0;

  // Removing the enemies' buffs and the own side's debuffs leaves all others.
  SkillData buff = lasting(DAMAGE_UP, 20, SkillActionType::BUFF);
  buff.Target = SkillTarget::ME;
  const SkillData removals[] = {blow(BUFF_REMOVAL, 101), blow(DEBUFF_REMOVAL, 101)};
  cast(buff, hero, hero);
  cast(buff, monster, monster);
  cast(debuff, monster, hero);
  cast(debuff, hero, monster);
  for (const SkillData& removal : removals) cast(removal, hero, monster);
  skills(0.1);
  EXPECT_TRUE(hero.hasSkillEffect(DAMAGE_UP));
  EXPECT_FALSE(hero.hasSkillEffect(DEFENSE_DOWN));
  EXPECT_FALSE(monster.hasSkillEffect(DAMAGE_UP));
  EXPECT_TRUE(monster.hasSkillEffect(DEFENSE_DOWN));

  // Raid bosses take the damage of a stunning skill once, and are never stunned.
  Dummy& boss = add(BattleTag::Monster, {50, 50}, CreatureType::RAID_BOSS);
  SkillData stunning = blow(DAMAGE, 10);
  stunning.EffectList.push_back(STUN);
  stunning.BaseValues.push_back(100);
  stunning.LevelUpValues.push_back(0);
  const int64 ids[] = {cast(stunning, hero, boss), cast(debuff, hero, boss)};
  skills(0.1);
  EXPECT_EQ(boss.taken(), 10);
  EXPECT_EQ(boss.countSkillEffects(DEBUFF_TYPE_START, DEBUFF_TYPE_END), 0);
  for (int64 id : ids) EXPECT_FALSE(SkillManager::Instance->DoesSkillExist(id));
  cast(stunning, hero, monster);
  skills(0.1);
  EXPECT_EQ(monster.State(), CreatureState::STUN);

  // After a monster's death, its figure is used for another one. Effects that were attached to it must be
  // gone, and their skill ends.
  SkillData hanging = debuff;
  hanging.TargetAttach = true;
  BattleUnit& victim = enemy();
  const std::size_t parts = victim.node().children().size();
  int64 id = SkillManager::Instance->CreateSkill({&hanging, 0, 0, &hero, &victim, BattleTag::Monster});
  victim.ForceKill();
  EXPECT_EQ(victim.node().children().size(), parts);
  skills(1.1);
  EXPECT_FALSE(SkillManager::Instance->DoesSkillExist(id));
  removeDummies();
}

}  // namespace
