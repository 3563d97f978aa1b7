#include "support/PlayerFixture.h"

namespace {

const char* pieces =
    "equipment_type=MAIN_WEAPON; data_id=1; creature_type=KNIGHT; grade=GRADE_2; available=y\n"
    "equipment_type=MAIN_WEAPON; data_id=2; creature_type=KNIGHT; grade=GRADE_2; available=y\n"
    "equipment_type=MAIN_WEAPON; data_id=3; creature_type=KNIGHT; grade=GRADE_3; available=y";
const char* boxes =
    "data_id=1; draw_type=DRAW_WEAPON; grade_1=0; grade_2=70; grade_3=30\n"
    "data_id=2; draw_type=DRAW_SKILL; grade_1=100";
const char* shops =
    "shop_type=SHOP_EQUIPMENT_DRAW; data_id=1; price_type=DIAMOND; price_value=95; reward_type=RANDOM_BOX; "
    "reward_data_id=1; reward_value=4; available=y\n"
    "shop_type=SHOP_RUBY; data_id=11; reward_type=RANDOM_BOX; reward_data_id=1; reward_value=1; available=y\n"
    "shop_type=SHOP_SKILL_DRAW; data_id=1; price_type=DIAMOND; price_value=10; reward_type=RANDOM_BOX; "
    "reward_data_id=2; reward_value=2; available=y";
const char* levels =
    "id=1301; sub_id=1; repeat_type=ACHIEVEMENT_DRAW_REWARD; repeat_count=10; available=y\n"
    "id=1301; sub_id=2; repeat_type=ACHIEVEMENT_DRAW_REWARD; repeat_count=50; available=y\n"
    "id=1301; sub_id=3; repeat_type=ACHIEVEMENT_DRAW_REWARD; repeat_count=100; available=y";

struct DrawTest : PlayerFixture {
  static int64 draws() {
    auto progress = store().GetAchievement(1301);
    return progress ? progress->RepeatCount : 0;
  }
  static int32 copies(int32 weapon) {
    auto piece = store().GetEquipment(EquipmentType::MAIN_WEAPON, CreatureType::KNIGHT, weapon);
    return piece ? piece->Count : 0;
  }
};

TEST_F(DrawTest, drawsAGradeByItsWeightAndThenAnyPiece) {
  begin({{EQUIPMENT, pieces}, {RANDOM_BOX, boxes}, {SHOP, shops}, {ACHIEVEMENT, levels}});
  account().Diamond = 100;
  chance().script({0.36, 0.69, 0.71, 0});
  auto drawn = player().DrawEquipment(ShopType::SHOP_EQUIPMENT_DRAW, 1);
  ASSERT_TRUE(drawn);
  std::vector<std::pair<int32, int32>> found;
  for (const auto& [piece, count] : *drawn) found.emplace_back(piece->Id, count);
  EXPECT_EQ(found, (std::vector<std::pair<int32, int32>>{{2, 2}, {3, 1}, {1, 1}}));
  EXPECT_EQ(account().Diamond, 5);
  EXPECT_EQ(draws(), 4);
  for (auto [id, count] : found) EXPECT_EQ(copies(id), count) << id;

  drawn = player().DrawEquipment(ShopType::SHOP_EQUIPMENT_DRAW, 1);
  EXPECT_TRUE(drawn && drawn->empty());
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_DIAMOND");
  EXPECT_EQ(player().DrawEquipment(ShopType::SHOP_RUBY, 11)->size(), 1u);  // free, and no quest counts it
  EXPECT_EQ(account().Diamond, 5);
  EXPECT_EQ(draws(), 4);
}

TEST_F(DrawTest, vipPaysLessAndEventsCountTwice) {
  begin({{EQUIPMENT, pieces},
         {RANDOM_BOX, boxes},
         {SHOP, shops},
         {ACHIEVEMENT, levels},
         {VIP, "data_id=1; vip_point=1; weapon_draw_cost_down=10"},
         {RULE_SERVER, "id_alias=EVENT_EQUIPMENT_DRAW; value=1"}});
  store().AddAchievement(std::make_shared<AchievementProperty>(
      AchievementProperty{1, PlayerAds::vipAchievement(PlayerAds::vipLevels), 1, 5, 0, {}}));
  account().Diamond = 85;  // the price is 85.5, rounded down
  auto drawn = player().DrawEquipment(ShopType::SHOP_EQUIPMENT_DRAW, 1);
  ASSERT_TRUE(drawn);
  int32 shown = 0;
  for (const auto& [piece, count] : *drawn) shown += count;
  EXPECT_EQ(account().Diamond, 0);
  EXPECT_EQ(shown, 8);
  EXPECT_EQ(copies(1) + copies(2) + copies(3), 8);
  EXPECT_EQ(draws(), 8);
}

TEST_F(DrawTest, levelsComeWithDraws) {
  begin({{ACHIEVEMENT, levels}});
  EXPECT_EQ(player().GetEquipmentDrawLevel(DrawType::DRAW_WEAPON, 1301), 0);
  store().AddAchievement(std::make_shared<AchievementProperty>(AchievementProperty{1, 1301, 1, 0, 0, {}}));
  for (auto [count, level] : {std::pair(9, 0), {10, 1}, {60, 2}, {500, 3}}) {
    store().UpdateAchievementRepeatCount(1301, count);
    EXPECT_EQ(player().GetEquipmentDrawLevel(DrawType::DRAW_WEAPON, 1301), level) << count;
  }
}

TEST_F(DrawTest, noSkillIsDrawnOfWhichThereAreEnough) {
  begin({{SKILL,
          "skill_type=ACTIVE; creature_type=KNIGHT; group_id=0; data_id=1; grade=GRADE_1; available=y\n"
          "skill_type=ACTIVE; creature_type=KNIGHT; group_id=1; data_id=2; grade=GRADE_1; available=y\n"
          "skill_type=ACTIVE; creature_type=KNIGHT; group_id=2; data_id=3; grade=GRADE_1; available=y"},
         {SKILL_TRANSCENDENCE,
          "skill_type=ACTIVE; skill_id=1; level=19; required_skill_count=2\n"
          "skill_type=ACTIVE; skill_id=1; level=20; required_skill_count=3"},
         {RANDOM_BOX, boxes},
         {SHOP, shops}});
  account().Diamond = 30;
  auto own = [](int32 id, int32 count, uint8 transcendence) {
    if (!store().GetSkill(SkillType::ACTIVE, CreatureType::KNIGHT, id))
      store().AddSkill(
          std::make_shared<SkillProperty>(SkillProperty{.UserNo = 1, .CreatureType = 1, .DataId = id}));
    *store().GetSkill(SkillType::ACTIVE, CreatureType::KNIGHT, id) = SkillProperty{
        .UserNo = 1, .CreatureType = 1, .DataId = id, .Count = count, .TranscendenceLevel = transcendence};
  };
  auto draw = [](std::initializer_list<double> rolls) {
    chance().script(rolls);
    std::vector<int32> groups;
    for (const auto& [skill, count] : player().DrawSkill(ShopType::SHOP_SKILL_DRAW, 1))
      groups.insert(groups.end(), static_cast<std::size_t>(count), skill->GroupId);
    return groups;
  };
  own(1, 5, 18);  // as many copies as its last two levels need
  EXPECT_EQ(draw({0, 0}), (std::vector{1, 1}));
  EXPECT_EQ(store().GetSkill(SkillType::ACTIVE, CreatureType::KNIGHT, 1)->Count, 7);
  own(1, 6, 18);
  EXPECT_EQ(draw({0, 0}), (std::vector{2, 2}));  // skill 1 has more copies than it needs
  own(2, 1, 20);
  EXPECT_EQ(draw({}), std::vector<int32>());
  EXPECT_EQ(account().Diamond, 10);  // nothing left to draw, so nothing is paid
}

}  // namespace
