#include <gtest/gtest.h>

#include "support/TableFixture.h"

TEST(SkillTables, groupsHaveARowForEachRangeOfCreatures) {
  CommonData tables = tablesOf({{SKILL,
                                 "data_id=1; available=y; creature_type=MONSTER; group_id=0\n"
                                 "data_id=2; available=y; creature_type=MONSTER; group_id=3\n"
                                 "data_id=3; available=y; creature_type=MONSTER; group_id=0\n"
                                 "data_id=4; available=n; creature_type=MONSTER; group_id=4"}});
  auto ids = [](TableRows<SkillData> skills) {
    std::string text;
    for (const SkillData& skill : skills) text += std::to_string(skill.Id);
    return text;
  };
  EXPECT_EQ(ids(tables.GetSkillDatas(SkillType::ACTIVE, CreatureType::MONSTER)), "132");
  EXPECT_EQ(ids(tables.GetSkillGroups(SkillType::ACTIVE, CreatureType::MONSTER)), "12");
  EXPECT_EQ(tables.GetSkillData(SkillType::ACTIVE, CreatureType::MONSTER, 0)->Id, 1);
  EXPECT_EQ(tables.GetSkillData(SkillType::ACTIVE, CreatureType::MONSTER, 4), nullptr);
}

TEST(SkillTables, effectsGrowWithTheSkill) {
  SkillData skill{.BaseValues = {10, 20}, .LevelUpValues = {1.5}};
  EXPECT_EQ(skillValue(skill, 0, 4), 16);
  EXPECT_EQ(skillValue(skill, 1, 4), 20);
  EXPECT_EQ(skillValue(skill, 2, 4), 0);
}

TEST(SkillTables, integrationLevels) {
  CommonData tables = tablesOf({{SKILL_INTEGRATION_LEVEL, "id=1; level_sum=10\nid=2; level_sum=20"}});
  EXPECT_EQ(tables.GetSkillIntegrationLevelData(9), nullptr);
  EXPECT_EQ(tables.GetSkillIntegrationLevelData(19)->Id, 1);
  EXPECT_EQ(tables.GetSkillIntegrationLevelData(20)->Id, 2);
}

TEST(SkillTables, collectionsAreRaised) {
  CommonData tables = tablesOf({{SKILL_COLLECTION,
                                 "type=ACTIVE; data_id=1; available=y; value_1=2.5\n"
                                 "type=ACTIVE; data_id=2; available=y; value_1=3"},
                                {SKILL_COLLECTION_UPGRADE_ABILITY, "type=ACTIVE; data_id=1; level_1=4.5"}});
  auto value = [&](int32 id, int32 level) {
    return tables.GetSkillCollectionValue(*tables.GetSkillCollectionData(SkillCollectionType::ACTIVE, id),
                                          level);
  };
  EXPECT_EQ(value(1, 0), 2);
  EXPECT_EQ(value(1, 1), 4.5);
  EXPECT_EQ(value(1, 2), 0);
  EXPECT_EQ(value(2, 1), 3);
}
