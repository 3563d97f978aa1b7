#include "player/quests/QuestState.h"
#include "support/PlayerFixture.h"
#include "tables/BattleParameter.h"

namespace {

struct TitleTest : PlayerFixture {
  static int64 progress(int32 title) {
    return player().getAchievementRepeatCount(static_cast<AchievementDataId>(title));
  }
};

std::string title(int32 id, int32 target) {
  return "id=" + std::to_string(id) +
         "; repeat_type=ACHIEVEMENT_TITLE; repeat_count=1; available=y; target_count=" +
         std::to_string(target) + "\n";
}

TEST_F(TitleTest, eachGroupCountsItsOwnSystem) {
  std::string medals, artifacts, tattoos;
  for (const char* ability : {"HP", "DAMAGE", "DEFENSE"}) {
    medals += "type=NORMAL; ability_type=" + std::string(ability) + "; max_level=90\n";
    artifacts += "data_id=" + std::to_string(ability[1]) + "; ability_type=" + ability + "; max_level=90\n";
    tattoos += "type=NORMAL; data_id=" +
               std::to_string(ability[1] == 'P'   ? 1
                              : ability[1] == 'A' ? 2
                                                  : 3) +
               "; ability=" + ability + "\n";
  }
  begin(
      {{ACHIEVEMENT, title(40011, 5) + title(40012, 6) + title(41041, 2) + title(41042, 3) + title(41071, 7) +
                         title(41072, 8) + title(41081, 2) + title(41082, 3) + title(44011, 10) +
                         title(44031, 4) + title(44032, 5) + title(44041, 100) + title(44042, 10)},
       {MEDAL_INFO, medals},
       {ARTIFACT_INFO, artifacts},
       {TATTOO, tattoos},
       {DUNGEON, "region_id=1; available=y\nregion_id=2; available=y\nregion_id=3; available=y"}});
  account().MaxStageNo = 5;
  int16 level = 49;
  for (auto ability : {AbilityType::HP, AbilityType::DAMAGE, AbilityType::DEFENSE}) {
    auto type = static_cast<uint8>(ability);
    // This does nothing yet, because the title for artifacts needs all of them.
    player().CheckCharacterTitleAchievement(static_cast<AchievementDataId>(41071));
    store().AddMedal(std::make_shared<MedalProperty>(MedalProperty{1, 1, type, level++}));
    store().AddArtifact(
        std::make_shared<ArtifactProperty>(ArtifactProperty{1, type, static_cast<int16>(level - 43), 0}));
  }
  account().TattooPage = 1;
  for (auto [page, slot] : {std::pair{0, 1}, {0, 3}, {1, 1}})  // slot 3 doesn't count: slot 2 is empty
    store().AddTattoo(
        TattooType::NORMAL, page,
        std::make_shared<TattooProperty>(TattooProperty{1, 1, static_cast<uint8>(page), slot, 19, 0, 0}));
  for (int32 region : {1, 2, 3})
    store().AddDungeon(
        std::make_shared<DungeonProperty>(DungeonProperty{1, region, static_cast<int16>(region * 7)}));
  store().AddDimensionTower(std::make_shared<DimensionTowerProperty>(DimensionTowerProperty{1, 5, 0, 0}));
  store().RankingProp = std::make_shared<RankingProperty>(RankingProperty{.UserNo = 1, .Rank = 50});

  player().CheckCharacterTitleAchievement(AchievementDataId::NONE);
  const std::pair<int32, int64> expected[] = {{40011, 1}, {40012, 0}, {41041, 1}, {41042, 0}, {41071, 1},
                                              {41072, 0}, {41081, 1}, {41082, 0}, {44011, 2}, {44031, 0},
                                              {44032, 1}, {44041, 1}, {44042, 0}};
  for (auto [id, count] : expected) EXPECT_EQ(progress(id), count) << id;
  player().CheckCharacterTitleAchievement(static_cast<AchievementDataId>(41041));
  EXPECT_EQ(progress(41041), 2);
  EXPECT_EQ(progress(40011), 1);
}

TEST_F(TitleTest, battleTitlesNeedAHero) {
  begin({{ACHIEVEMENT, title(43031, 1) + title(43041, 250)}});
  BattleParameter hero;
  hero.CriticalProb = 98.5;
  hero.CriticalDamage = 2.5;
  auto check = [](int32 title) {
    player().CheckCharacterTitleAchievement(static_cast<AchievementDataId>(title));
  };
  check(43041);
  EXPECT_TRUE(store().AchievementList.empty());
  player().Fight.hero = &hero;
  check(43031);
  check(43041);
  EXPECT_EQ(progress(43031), 0);
  EXPECT_EQ(progress(43041), 1);
  hero.CriticalProb = 99;
  check(43031);
  EXPECT_EQ(progress(43031), 1);
  player().Fight.hero = nullptr;
}

TEST_F(TitleTest, tellsWhatATitleGives) {
  begin({{ACHIEVEMENT, title(40011, 1)},
         {CHARACTER_TITLE,
          "title_type=LEAGUE; achievement_id=40011; formula_type=AMPLIFIER; ability_type=GOLD; level_1=5; "
          "available=y"},
         {"text_client", "alias=TEXT_ABILITY_AND_WORD; en=@0 @1"}});
  player().CheckCharacterTitleAchievement(static_cast<AchievementDataId>(40011));
  EXPECT_DOUBLE_EQ(player().AbilityOpt().GoldRewardUp, 1);
  EXPECT_EQ(raised(Player::OnCharacterTitleLevelChanged, [] { player().ActivateTitleAchievement(40011); }),
            1);
  EXPECT_EQ(stateOf(40011), REWARD_STATE::FINISHED);
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_TITLE_ACHIEVED (TEXT_ABILITY_GOLD TEXT_AMPLIFIER +5%)");
  EXPECT_DOUBLE_EQ(player().AbilityOpt().GoldRewardUp, 1.05);
}

}  // namespace
