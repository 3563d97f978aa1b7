#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(CreatureTables, takeStatsFromTheirRow) {
  CommonData tables = tablesOf({{CREATURE,
                                 "id=1; available=y; type=KNIGHT; hp=100; attack_speed=1.5; skill_defense=9\n"
                                 "id=1; available=n; hp=7\n"
                                 "id=2; hp=7"}});
  const CreatureData* hero = tables.GetCreature(1);
  ASSERT_TRUE(hero);
  EXPECT_EQ(hero->BattleParameter.Hp, 100);
  EXPECT_EQ(hero->BattleParameter.AttackSpeed, 1.5);
  EXPECT_EQ(hero->BattleParameter.SkillDefense, 0);
  EXPECT_EQ(hero->ActiveSkillId, 0);
  EXPECT_EQ(tables.GetCreature(2), nullptr);
}

TEST(CreatureTables, greetings) {
  CommonData tables =
      tablesOf({{NPC_PRESET, "npc_id=1; greetings_1=A; greetings_2=B\nnpc_id=2; greetings_2=A"}});
  EXPECT_EQ(tables.GetNpcPreset(1)->GreetingList, (std::vector<std::string>{"A", "B"}));
  EXPECT_TRUE(tables.GetNpcPreset(2)->GreetingList.empty());
}

TEST(BattleParameter, asText) {
  BattleParameter parameter;
  parameter.Hp = 1234567.8;
  parameter.CriticalDamage = 2.5;
  parameter.Defense = 0.25;
  EXPECT_EQ(parameter.ToString(),
            "hp:1,234,568, dmg:0, criDmg:3, defense:25, penetration:0, skillDmg:0, defense:0, penetration:0");
}
