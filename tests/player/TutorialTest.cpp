#include "player/quests/QuestState.h"
#include "records/GuildRules.h"
#include "records/messages/Guild.h"
#include "support/PlayerFixture.h"

namespace {

std::string quest(int32 id, const char* type, int32 target, const std::string& more = "",
                  int32 preceding = 0) {
  return "id=" + std::to_string(id) + "; repeat_type=ACHIEVEMENT_TUTORIAL_QUEST; quest_type=" + type +
         "; repeat_count=" + std::to_string(target) + "; available=y; preceding_id=" +
         std::to_string(preceding   ? preceding
                        : id > 2001 ? id - 1
                                    : 0) +
         (more.empty() ? "" : "; " + more) + "\n";
}

struct TutorialTest : PlayerFixture {
  void beginWith(const std::string& quests) {
    begin({{ACHIEVEMENT, quests}});
    player().prepareTutorialQuests();
  }
  static int32 current() { return static_cast<int32>(player().GetCurrentTutorialQuestId()); }
  static void hold(int32 id, REWARD_STATE state) {
    store().AddAchievement(std::make_shared<AchievementProperty>(
        AchievementProperty{1, id, 0, 1, static_cast<uint8>(state), {}}));
    player().InvalidateTutorialQuestCache();
  }
};

TEST_F(TutorialTest, onlyTheCurrentQuestCounts) {
  beginWith(quest(2001, "KILL_MONSTER", 2) + quest(2002, "MY_INFO", 1) + quest(2003, "KILL_MONSTER", 5));
  player().DoTutorialQuests(TutorialQuestType::MY_INFO, 1);
  EXPECT_TRUE(store().AchievementList.empty());
  player().DoTutorialQuests(TutorialQuestType::KILL_MONSTER, 2);
  EXPECT_EQ(current(), 2001);
  EXPECT_EQ(raised(Player::OnTutorialGetReward, [] { EXPECT_TRUE(player().GetTutorialQuestReward()); }), 1);
  EXPECT_EQ(current(), 2002);
  EXPECT_FALSE(player().GetTutorialQuestReward());
  player().DoTutorialQuests(TutorialQuestType::KILL_MONSTER, 2);
  EXPECT_EQ(store().GetAchievement(2003), nullptr);
  player().DoTutorialQuests(TutorialQuestType::MY_INFO, 1);
  EXPECT_EQ(store().GetAchievement(2001), nullptr);  // the next quest has replaced it
  EXPECT_EQ(stateOf(2002), REWARD_STATE::COMPLETED);
}

TEST_F(TutorialTest, whatAsksForOneDeedCountsNoOtherOfItsKind) {
  begin({{ACHIEVEMENT, quest(2019, "WEAPON", 2) + quest(2020, "WEAPON", 1) + quest(2204, "GUILD", 1) +
                           quest(2205, "GUILD", 1)},
         {EQUIPMENT, "equipment_type=MAIN_WEAPON; data_id=1001; creature_type=KNIGHT; available=y"}});
  player().prepareTutorialQuests();
  hold(2019, REWARD_STATE::NOT_YET);
  player().DoTutorialQuests(TutorialQuestType::WEAPON, 1);  // a weapon was enhanced
  EXPECT_TRUE(isRunning(2019));
  store().AddEquipment(std::make_shared<EquipmentProperty>(
      EquipmentProperty{1, EquipmentType::MAIN_WEAPON, CreatureType::KNIGHT, 1001}));
  player().ProcessAutoEquipmentEquipped(EquipmentType::MAIN_WEAPON);
  EXPECT_TRUE(isReached(2019));

  hold(2204, REWARD_STATE::NOT_YET);
  received<ApplyGuildResPacket>()({7, GuildRules::Joins});
  EXPECT_TRUE(isReached(2204));
  EXPECT_EQ(store().GetAchievement(2205), nullptr) << "he hasn't checked in yet";
}

TEST_F(TutorialTest, theChainEndsAtAGap) {
  beginWith(quest(2100, "PET", 1) + quest(2101, "PET", 1) + quest(2201, "PET", 1) +
            quest(2202, "PET", 1, "", 9));
  EXPECT_EQ(current(), 2001);
  hold(2100, REWARD_STATE::FINISHED);
  EXPECT_EQ(current(), 2101);
  hold(2201, REWARD_STATE::FINISHED);
  EXPECT_EQ(current(), 2201);
}

TEST_F(TutorialTest, someQuestsAreFollowedByMore) {
  beginWith(quest(2018, "DRAW_WEAPON", 1) + quest(2019, "WEAPON", 1) + quest(2202, "SHIELD", 1) +
            quest(2203, "MONSTER_RACE", 1) + quest(2572, "PET", 1) + quest(2999, "NONE", 1, "", 2572));
  for (int32 id : {2018, 2202}) {  // 2203 is completed at once: the race isn't open yet
    hold(id, REWARD_STATE::COMPLETED);
    EXPECT_EQ(raised(Player::OnTutorialGetReward, [] { player().GetTutorialQuestReward(); }), 0);
    EXPECT_EQ(store().GetAchievement(id + 1)->RepeatCount, 1);
    store().AchievementList.clear();
  }

  hold(2572, REWARD_STATE::COMPLETED);
  EXPECT_EQ(raised(Player::OnTutorialAllCleared, [] { player().GetTutorialQuestReward(); }), 1);
  EXPECT_TRUE(player().IsTutorialQuestFinished());
  EXPECT_EQ(store().GetAchievement(2572), nullptr);
  EXPECT_TRUE(player().GetTutorialQuestReward());  // the reward for the whole chain
  EXPECT_FALSE(player().GetTutorialQuestReward());
}

TEST_F(TutorialTest, namesTheCategoryOfAQuest) {
  using enum AchievementDataId;
  const std::pair<AchievementDataId, const char*> cases[] = {{TUTORIAL_D_STAGE_1, "STAGE"},
                                                             {TUTORIAL_SSS_DRAW_ORB_1, "DRAW_ORB"},
                                                             {TUTORIAL_LEVEL_STR, "STR"},
                                                             {DAILY_SHOW_ADS, "DAILY_SHOW_ADS"},
                                                             {AchievementDataId{987654}, "987654"}};
  for (auto [id, category] : cases) EXPECT_EQ(Player::ExtractTutorialCategory(id), category);
}

TEST_F(TutorialTest, rewardsForWhatHasOpenedBeginWithTheTower) {
  std::string rows;
  for (int32 id : {4002, 4003, 4017})
    rows +=
        "id=" + std::to_string(id) + "; repeat_type=ACHIEVEMENT_CONTENTS_OPEN; repeat_count=1; available=y\n";
  beginWith(rows);
  for (int32 id : {4002, 4003, 4005, 4017}) hold(id, REWARD_STATE::COMPLETED);
  EXPECT_TRUE(player().GetContentsOpenReward());
  EXPECT_TRUE(isRewarded(4003));
  EXPECT_FALSE(isRewarded(4017));
  EXPECT_TRUE(player().GetContentsOpenReward());
  EXPECT_FALSE(player().GetContentsOpenReward());

  EXPECT_FALSE(player().IsPrologueCompleted());
  hold(2011, REWARD_STATE::NOT_YET);
  EXPECT_TRUE(player().IsPrologueCompleted());
}

TEST_F(TutorialTest, whatCantBeDoneIsDone) {
  std::string quests = quest(2001, "NONE", 1, "target_count=5") + quest(2002, "NONE", 1) +
                       quest(2003, "PET", 1) + quest(2004, "RELIC_WAR", 1) + quest(2005, "MONSTER_RACE", 1) +
                       quest(2006, "TOWER", 1) + quest(2007, "KILL_MONSTER", 1) + quest(2008, "ARTIFACT", 1) +
                       quest(2009, "TERRITORY_LEVELUP", 1) + quest(2010, "TERRITORY_BUILD", 1) +
                       quest(2011, "TERRITORY", 1) + quest(2081, "MY_INFO", 1) + quest(2204, "GUILD", 1);
  begin({{ACHIEVEMENT, quests},
         {PET, "data_id=1; open_stage_no=50; available=y"},
         {ARTIFACT_INFO, "data_id=1; ability_type=HP; max_level=3"},
         {TERRITORY,
          "building_id=1; level=1; available=y\nbuilding_id=1; level=2; castle_level=2; available=y"}});
  account().MaxStageNo = 5;
  const bool expected[] = {true, false, true, true, true, false, false, false, true, false};
  for (int32 i = 0; i < 10; ++i)
    EXPECT_EQ(player().ShouldAutoCompleteTutorialQuest(2001 + i), expected[i]) << 2001 + i;
  account().UserName = Player::defaultName;
  for (int32 id : {2011, 2081, 2204}) EXPECT_FALSE(player().ShouldAutoCompleteTutorialQuest(id)) << id;

  account().UserName = "Kim";
  account().GuildNo = 7;
  account().MaxStageNo = 50;
  store().AddContentQuota(std::make_shared<ContentQuotaProperty>(
      ContentQuotaProperty{1, static_cast<uint8>(ContentQuotaType::TOWER_FREE_ENTRANCE), 1, {}, 0}));
  store().AddArtifact(std::make_shared<ArtifactProperty>(ArtifactProperty{1, 2, 3, 0}));
  for (int16 building : {1, 2})  // the castle needs two buildings first
    store().AddTerritory(std::make_shared<TerritoryProperty>(TerritoryProperty{1, building, 1}));
  const bool then[] = {true, false, false, false, true, true, false, true, false, true};
  for (int32 i = 0; i < 10; ++i)
    EXPECT_EQ(player().ShouldAutoCompleteTutorialQuest(2001 + i), then[i]) << 2001 + i;
  for (int32 id : {2011, 2081, 2204}) EXPECT_TRUE(player().ShouldAutoCompleteTutorialQuest(id)) << id;
}

TEST_F(TutorialTest, passiveSkillsCountThatWereLearnedAndEquippedBefore) {
  std::string skills, offers;
  for (int32 skill : {1, 2}) {
    const std::string id = std::to_string(skill);
    skills += "skill_type=PASSIVE; creature_type=KNIGHT; group_id=" + id + "; data_id=1; available=y\n";
    offers += "shop_type=SHOP_PASSIVE_SKILL; data_id=" + id + "; purchase_condition=OPEN_STAGE_NO; " +
              "condition_value=" + id + "0; available=y\n";
  }
  begin({{ACHIEVEMENT, quest(2571, "PASSIVE_SKILL", 1) + quest(2572, "PASSIVE_SKILL", 1)},
         {SKILL, skills},
         {SHOP, offers}});
  account().MaxStageNo = 19;
  EXPECT_FALSE(player().ShouldAutoCompleteTutorialQuest(2571));
  player().GiveReward({ItemType::PASSIVE_SKILL, 1, 1});
  EXPECT_TRUE(player().ShouldAutoCompleteTutorialQuest(2571));
  account().MaxStageNo = 20;  // opens the second one
  EXPECT_FALSE(player().ShouldAutoCompleteTutorialQuest(2571));

  EXPECT_FALSE(player().ShouldAutoCompleteTutorialQuest(2572));
  store().AddActionSkillDeck(std::make_shared<ActionSkillDeckProperty>(
      ActionSkillDeckProperty{.SkillType = static_cast<uint8>(SkillType::PASSIVE)}));
  player().ChangeSkillSlot(SkillType::PASSIVE, 1, 0);
  EXPECT_TRUE(player().ShouldAutoCompleteTutorialQuest(2572));
}

TEST_F(TutorialTest, aQuestIsDoneWithTheLastOfWhatItCounts) {
  begin({{ACHIEVEMENT, quest(2001, "ARTIFACT", 8)},
         {ARTIFACT_INFO, "data_id=1; ability_type=HP; max_level=3"}});
  player().prepareTutorialQuests();
  auto artifact = std::make_shared<ArtifactProperty>(ArtifactProperty{1, 2, 2, 0});
  store().AddArtifact(artifact);
  Change().tutorial(TutorialQuestType::ARTIFACT);
  EXPECT_TRUE(isRunning(2001));
  artifact->Level = 3;
  Change().tutorial(TutorialQuestType::ARTIFACT);
  EXPECT_TRUE(isReached(2001));
}

TEST_F(TutorialTest, stagesCountWhileTheRewardBeforeThemWaits) {
  beginWith(quest(2001, "KILL_MONSTER", 1) + quest(2002, "NONE", 1, "target_count=5") +
            quest(2003, "NONE", 1, "target_count=7") + quest(2004, "NONE", 1, "target_count=8"));
  account().MaxStageNo = 7;
  Change().tutorial(TutorialQuestType::KILL_MONSTER);
  for (int32 reached : {2001, 2002, 2003}) EXPECT_TRUE(isReached(reached)) << reached;
  EXPECT_EQ(store().GetAchievement(2004), nullptr);
}

TEST_F(TutorialTest, tellsNoMoreThanAQuestAsksFor) {
  begin({{ACHIEVEMENT, quest(2001, "LEVEL_STR", 3)},
         {"text_client", "alias=TEXT_TUTORIAL_QUEST_COMPLETED; en=@1 of @2"}});
  player().prepareTutorialQuests();
  player().CurrentTutorialQuestId = 2001;
  player().DoTutorialQuests(TutorialQuestType::LEVEL_STR, 10);  // with "x10", a tap spends ten points
  EXPECT_EQ(told(), "3 of 3");
}

}  // namespace
