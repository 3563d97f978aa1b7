#include "player/quests/QuestState.h"
#include "support/PlayerFixture.h"

namespace {

constexpr auto knight = CreatureType::KNIGHT;
constexpr auto weapon = EquipmentType::MAIN_WEAPON;

struct EquipmentTest : PlayerFixture {
  static void give(int32 id, int32 step, int32 count) {
    store().AddEquipment(
        std::make_shared<EquipmentProperty>(EquipmentProperty{1, weapon, knight, id, step, count, 0}));
  }
  static EquipmentProperty piece(int32 id) { return *store().GetEquipment(weapon, knight, id); }
  static std::string chances(int32 chance) {
    std::string rows;
    for (int32 step = 1; step <= 100; ++step)
      rows += "step=" + std::to_string(step) + "; enhancement_prob=" + std::to_string(chance) + "\n";
    return rows;
  }
};
std::string row(int32 id, const char* more = "") {
  return "equipment_type=MAIN_WEAPON; data_id=" + std::to_string(id) +
         "; creature_type=KNIGHT; grade=GRADE_" + std::to_string(id - 1000) + "; one_hand=y; available=y" +
         more + "\n";
}

TEST_F(EquipmentTest, whoHasAllPiecesCompleteHasNoDrawsToDo) {
  begin({{EQUIPMENT, row(1001)},
         {EQUIPMENT_ENHANCEMENT_PROB, chances(1000)},
         {ACHIEVEMENT, "id=3; repeat_type=ACHIEVEMENT_DAILY; repeat_count=30; available=y"},
         {ACHIEVEMENT_PASS,
          "id=33002; sub_id=1; repeat_type=ACHIEVEMENT_PASS; repeat_count=400; available=y\n"
          "id=33002; sub_id=2; repeat_type=ACHIEVEMENT_PASS; repeat_count=900; available=y"}});
  give(1001, 98, 2);
  auto isDone = [] {
    return player().getAchievementRepeatCount(AchievementDataId::DAILY_DRAW_WEAPON) >= 30 &&
           player().getAchievementRepeatCount(AchievementDataId::PASS_DRAW_WEAPON_PAID) >= 900;
  };
  for (bool complete : {false, true}) {
    player().UpdateEquipmentntStep(weapon, knight, 1001, true);
    EXPECT_EQ(isDone(), complete);
  }
  setTime(serverTime().addDays(1));
  player().checkAchievementResetTime();
  EXPECT_TRUE(isDone()) << "the next day's, too";
}

TEST_F(EquipmentTest, aTryTakesACopy) {
  begin({{EQUIPMENT, row(1001) + row(1002)}, {EQUIPMENT_ENHANCEMENT_PROB, chances(300)}});
  give(1001, 0, 2);
  chance().script({0.3, 0.299});
  EXPECT_FALSE(player().UpdateEquipmentntStep(weapon, knight, 1001, true));
  EXPECT_EQ(told(), "TEXT_ENHANCEMENT_FAILURE");
  EXPECT_TRUE(player().UpdateEquipmentntStep(weapon, knight, 1001, true));
  EXPECT_FALSE(player().UpdateEquipmentntStep(weapon, knight, 1001, true));
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY");
  EXPECT_EQ(piece(1001).EnhancementStep, 1);
  EXPECT_EQ(piece(1001).Count, 0);

  give(1002, 98, 5);
  chance().script({0.1, 0.9, 0.1});
  EXPECT_TRUE(player().ProcessAutoEquipmentEnhancement(weapon));
  EXPECT_EQ(piece(1002).EnhancementStep, 100);
  EXPECT_EQ(piece(1002).Count, 2);  // only the copies that the tries needed are gone
  EXPECT_FALSE(player().ProcessAutoEquipmentEnhancement(weapon));
}

TEST_F(EquipmentTest, copiesBecomeBetterPieces) {
  std::string rules =
      "id_alias=EQUIPMENT_EXTRACTION_AVAILABLE_COUNT; value=3\n"
      "id_alias=EQUIPMENT_EXTRACTION_ITEM_COUNT_OBTAINED; value=2\n";
  begin({{EQUIPMENT, row(1001) + row(1002) + row(1003) + row(1024)},
         {GROCERY, "id=7; idalias=ITEM_BLOOD_SOTNE; item_type=GROCERY"},
         {RULE_SERVER, rules + "id_alias=EQUIPMENT_SYNTHESIS_AVAILABLE_COUNT; value=10"}});
  give(1001, 0, 125);
  EXPECT_TRUE(player().ProcessAutoEquipmentSynthesis(weapon));
  EXPECT_EQ(piece(1001).Count, 5);
  EXPECT_EQ(piece(1002).Count, 2);  // ten of the twelve copies were merged again
  EXPECT_EQ(piece(1003).Count, 1);
  give(1024, 0, 37);
  EXPECT_EQ(player().SyntheticEquipment(weapon, knight, ItemGrade::GRADE_24, true), 0);
  player().ExtractEquipment(weapon, knight, ItemGrade::GRADE_24);
  EXPECT_EQ(player().GetItemCount(7), 24);
  EXPECT_EQ(piece(1024).Count, 1);
}

TEST_F(EquipmentTest, withoutARuleNothingIsMade) {
  begin({{EQUIPMENT, row(1001)}});
  give(1001, 0, 10);
  EXPECT_FALSE(player().ProcessAutoEquipmentSynthesis(weapon));
  EXPECT_EQ(piece(1001).Count, 10);
}

TEST_F(EquipmentTest, wearsTheBest) {
  begin({{EQUIPMENT, row(1001, "; equip_value=5; upgrade_id=1") + row(1002, "; equip_value=9; upgrade_id=2")},
         {EQUIPMENT_UPGRADE_ABILITY, "data_id=1; e_1=20"}});
  give(1001, 1, 0);
  give(1002, 0, 0);
  player().ProcessAutoEquipmentEquipped(weapon);
  EXPECT_EQ(store().GetEquipped(weapon, knight)->DataId, 1001);
  player().ProcessAutoEquipmentEquipped(weapon);
  EXPECT_EQ(told(), "TEXT_AUTO_EQUIPPING_RECOMMENDED");
  player().ChangeEquipment(weapon, knight, ItemGrade::GRADE_2, true);
  EXPECT_EQ(store().GetEquipped(weapon, knight)->DataId, 1002);
}

TEST_F(EquipmentTest, aCompleteCollectionIsThereForGood) {
  begin({{EQUIPMENT, row(1001) + row(1002)},
         {EQUIPMENT_COLLECTION,
          "type=EQUIPMENT; data_id=1; achievement_id=50; piece_1=1001; piece_2=1002; enhancement_step=10; "
          "levelup_item_id=5; base_cost=10; level_up_cost=5; available=y"},
         {ACHIEVEMENT, "id=50; repeat_type=ACHIEVEMENT_EQUIPMENT_COLLECTION; repeat_count=1; available=y"}});
  auto check = [] { player().checkEquipmentCollectionAchievement(CollectionType::EQUIPMENT); };
  give(1001, 10, 0);
  give(1002, 9, 0);
  EXPECT_EQ(raised(Player::OnEquipmentCollected, check), 0);
  store().UpdateEquipmentStep(weapon, knight, 1002, 1);
  EXPECT_EQ(raised(Player::OnEquipmentCollected, check), 1);
  EXPECT_EQ(raised(Player::OnEquipmentCollected, check), 0);
  own(5, 25);
  EXPECT_TRUE(player().UpdateEquipmentCollectionLevel(CollectionType::EQUIPMENT, 1));
  EXPECT_TRUE(player().UpdateEquipmentCollectionLevel(CollectionType::EQUIPMENT, 1));
  EXPECT_FALSE(player().UpdateEquipmentCollectionLevel(CollectionType::EQUIPMENT, 1));
  EXPECT_EQ(player().GetItemCount(5), 0);
}

TEST_F(EquipmentTest, oneAssistOfAKindIsAtHisSide) {
  begin();
  for (int32 id : {7, 8})
    store().AddAssist(std::make_shared<AssistProperty>(
        AssistProperty{.CreatureType = static_cast<uint8>(knight), .DataId = id}));
  for (int32 id : {7, 8}) {
    player().ChangeAssist(knight, id);
    EXPECT_EQ(store().GetAssistEquipped(knight)->DataId, id);
  }
}

TEST_F(EquipmentTest, othersSeeHimRideWhatHeRides) {
  begin({{COSTUME,
          "type=COSTUME; data_id=1; mount_type=HORSE; available=y\n"
          "type=COSTUME; data_id=2; mount_type=ELEPHANT; available=y"}});
  for (int32 id : {1, 2}) player().GiveReward({ItemType::COSTUME, id, 1});
  auto rides = [](int32 costume) {
    player().ChangeCostume(CostumeType::COSTUME, costume);
    return player().GetMainHero()->Mounted != 0;
  };
  EXPECT_TRUE(rides(1));
  player().UpdateMounted(1, false);
  EXPECT_TRUE(rides(2));
  EXPECT_FALSE(rides(1));
}

struct SkillTest : PlayerFixture {
  static SkillProperty skill(int32 id) { return *store().GetSkill(SkillType::ACTIVE, knight, id); }
};

TEST_F(SkillTest, copiesLiftASkillStepByStep) {
  std::string steps;
  for (int32 level = 1; level <= 4; ++level)
    steps += "skill_type=ACTIVE; skill_id=1; level=" + std::to_string(level) +
             "; required_skill_count=" + std::to_string(level * 10) +
             "; max_enhancement_level=" + std::to_string(level * 5) + "\n";
  begin({{SKILL, "skill_type=ACTIVE; creature_type=KNIGHT; group_id=1; data_id=1; available=y"},
         {SKILL_TRANSCENDENCE, steps},
         {SKILL_INTEGRATION_LEVEL, "id=1; level_sum=3; cooltime_reduction=20"},
         {SKILL_COLLECTION,
          "type=ACTIVE; data_id=1; achievement_id=50; skill_1=1; transcendence_level=4; available=y"},
         {ACHIEVEMENT, "id=50; repeat_type=ACHIEVEMENT_SKILL_COLLECTION; repeat_count=1; available=y"}});
  EXPECT_FALSE(player().EnhanceSkill(SkillType::ACTIVE, knight, 1, 1, 1)) << "he hasn't got it";
  player().UpdateSkillCount(SkillType::ACTIVE, knight, 1, 19);
  EXPECT_TRUE(player().EnhanceSkill(SkillType::ACTIVE, knight, 1, 1, 9));
  EXPECT_EQ(skill(1).Level, 5);
  EXPECT_EQ(told(), "TEXT_SKILL_MAX_LEVEL");
  EXPECT_FALSE(player().TranscendSkill(SkillType::ACTIVE, 1));
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY");
  EXPECT_TRUE(player().TranscendSkillAll(SkillType::ACTIVE).empty());
  player().UpdateSkillCount(SkillType::ACTIVE, knight, 1, 1);
  EXPECT_TRUE(player().TranscendSkill(SkillType::ACTIVE, 1)) << "with exactly enough copies";
  player().UpdateSkillCount(SkillType::ACTIVE, knight, 1, 30 + 45);
  EXPECT_EQ(raised(Player::OnSkillChanged,
                   [] {
                     auto results = player().TranscendSkillAll(SkillType::ACTIVE);
                     ASSERT_EQ(results.size(), 1u);
                     EXPECT_EQ(results[0].PrevTranscendLevel, 2);
                     EXPECT_EQ(results[0].NewTranscendLevel, 4);
                   }),
            1);
  EXPECT_FLOAT_EQ(player().GetSkillIntegrationLevelAbility(), 0.2f);
  EXPECT_EQ(skill(1).Level, 20);
  EXPECT_EQ(skill(1).Count, 5);
  EXPECT_NE(store().GetSkillCollection(SkillCollectionType::ACTIVE, 1), nullptr);
}

TEST_F(SkillTest, aNewSkillCountsForItsTitleAtOnce) {
  constexpr std::pair<SkillType, TitleGroup> kinds[] = {{SkillType::ACTIVE, TitleGroup::SKILL},
                                                        {SkillType::PASSIVE, TitleGroup::PASSIVE_SKILL}};
  std::string skills, titles;
  for (auto [type, title] : kinds) {
    skills += "skill_type=" + nameOf(type) + "; creature_type=KNIGHT; group_id=1; data_id=1; available=y\n";
    titles += "id=" + std::to_string(static_cast<int32>(title)) +
              "; repeat_type=ACHIEVEMENT_TITLE; repeat_count=1; target_count=1; available=y\n";
  }
  begin({{SKILL, skills}, {ACHIEVEMENT, titles}});
  for (auto [type, title] : kinds) {
    player().UpdateSkillCount(type, knight, 1, 1);
    EXPECT_TRUE(isReached(static_cast<int32>(title))) << nameOf(type);
  }
}

TEST_F(SkillTest, aSkillIsInOneSlot) {
  begin();
  store().AddActionSkillDeck(std::make_shared<ActionSkillDeckProperty>(ActionSkillDeckProperty{.UserNo = 1}));
  player().ChangeSkillSlot(SkillType::ACTIVE, 3, 0);
  player().ChangeSkillSlot(SkillType::ACTIVE, 3, 2);
  EXPECT_EQ(store().GetActionSkillDeck(SkillType::ACTIVE, 0)->SkillIdList, (Array<int16>{0, 0, 3, 0, 0}));
  player().ToggleSkillSlotEnabled(SkillType::ACTIVE, 2);
  player().ToggleSkillSlotEnabled(SkillType::ACTIVE, 1);  // nothing is in this slot
  EXPECT_FALSE(player().IsSkillSlotEnabled(SkillType::ACTIVE, 2));
  EXPECT_TRUE(player().IsSkillSlotEnabled(SkillType::ACTIVE, 1));
}

}  // namespace
