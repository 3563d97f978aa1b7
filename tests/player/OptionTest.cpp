#include "player/growth/JewelCase.h"
#include "support/PlayerFixture.h"

namespace {

// A box with one grade of each class, and the weights 50, 20, 15, 10, 4 and 1.
const std::string box = [] {
  std::string row = "data_id=1";
  for (int32 grade = 1, weights[] = {50, 20, 15, 10, 4, 1}; grade <= 24; ++grade)
    row += "; grade_" + std::to_string(grade) + "=" + std::to_string(grade % 4 == 1 ? weights[grade / 4] : 0);
  return row;
}();
constexpr double common = 0.1, fourth = 0.86, fifth = 0.96, sixth = 0.995;

std::string shop(const char* type, const char* price) {
  return "shop_type=" + std::string(type) + "; data_id=1; " + price +
         "; reward_type=RANDOM_BOX; reward_data_id=1; reward_value=3; available=y\n";
}
std::string ranges() {
  std::string columns;
  for (int32 grade = 1; grade <= 6; ++grade)
    columns += "; grade_" + std::to_string(grade) + "_min=" + std::to_string(grade * 10 + 1) + "; grade_" +
               std::to_string(grade) + "_max=" + std::to_string(grade * 10 + 10);
  return columns + "\n";
}
std::string chats() {
  std::string rows;
  for (const auto& [type, name] : members<SystemMsgType>())
    rows += "msg_type=" + std::string(name) + "; league=LEAGUE_18; item_grade=GRADE_13\n";
  return rows;
}

struct OptionTest : PlayerFixture {};

TEST_F(OptionTest, aTableRowWithAGapEndsWithTheValueBeforeIt) {
  begin({{RANDOM_BOX, box},
         {TATTOO, "type=NORMAL; data_id=1; ability=HP; grade_1_min=5; grade_1_max=5; grade_3_min=7"},
         {SHOP, shop("SHOP_TATTOO_DRAW", "price_type=GROCERY; price_data_id=5; price_value=10")}});
  own(5, 10);
  chance().script({fourth, 0});
  player().DrawTattoo(TattooType::NORMAL, 0, 1, 1);
  EXPECT_EQ(store().GetTattoo(TattooType::NORMAL, 0, 1)->AbilityValue, 5);
}

TEST_F(OptionTest, aGoodTattooStopsTheSeriesAndTheRestIsPaidBack) {
  std::string tattoos;
  for (int32 id = 1; id <= 5; ++id)
    tattoos += "type=NORMAL; data_id=" + std::to_string(id) + "; ability=HP" + ranges();
  begin({{RANDOM_BOX, box},
         {TATTOO, tattoos},
         {SHOP, shop("SHOP_TATTOO_DRAW", "price_type=GROCERY; price_data_id=5; price_value=10")},
         {ACHIEVEMENT, "id=215; repeat_type=ACHIEVEMENT_PERMANENT; repeat_count=1000; available=y"}});
  store().AddTattoo(TattooType::NORMAL, 0,
                    std::make_shared<TattooProperty>(TattooProperty{1, 1, 0, 2, 3, 7, 1}));
  own(5, 80);
  // The first draw rolls the four slots that the player hasn't locked. The second one stops after two slots,
  // because its second roll is good.
  chance().script({common, 0, common, 0.5, common, 0.99, common, 0, common, 0, fifth, 0});
  int stops =
      raised(Player::OnHigherTattooAcquired, [] { player().DrawTattoo(TattooType::NORMAL, 0, 1, 10); });
  EXPECT_EQ(stops, 1);
  EXPECT_EQ(player().GetItemCount(5), 20);  // it was 0 while the draws were running
  EXPECT_EQ(store().GetTattoo(TattooType::NORMAL, 0, 2)->AbilityValue, 7);
  EXPECT_EQ(store().GetTattoo(TattooType::NORMAL, 0, 3)->Grade, 16);
  EXPECT_EQ(store().GetTattoo(TattooType::NORMAL, 0, 3)->AbilityValue, 51);
  EXPECT_EQ(store().GetTattoo(TattooType::NORMAL, 0, 4)->AbilityValue, 20);
  EXPECT_EQ(store().GetAchievement(215)->RepeatCount, 6);  // the number of paid slots
  player().DrawTattoo(TattooType::NORMAL, 0, 1, 1);
  EXPECT_EQ(player().GetItemCount(5), 20);
  player().ResetContentsLock();
  player().DrawTattoo(TattooType::NORMAL, 0, 1, 1);
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY");
  EXPECT_EQ(store().GetAchievement(215)->RepeatCount, 6);
}

TEST_F(OptionTest, aFullPageOpensTheNextOne) {
  begin({{RANDOM_BOX, box},
         {SYSTEM_CHAT, chats()},
         {BAGUA, "type=NORMAL; page=0; data_id=1; ability=HP" + ranges() +
                     "type=NORMAL; page=0; data_id=2; ability=HP" + ranges() +
                     "type=NORMAL; page=1; data_id=1; ability=HP" + ranges()},
         {SHOP, shop("SHOP_BAGUA_DRAW", "price_type=DIAMOND; price_value=10")}});
  account().Diamond = 100;
  chance().script({common, 0, fourth, 0, fourth, 0});
  player().DrawBagua(0, 1, 1, 1);
  EXPECT_EQ(store().GetBagua(BaguaType::NORMAL, 0, 2), nullptr);
  player().DrawBagua(0, 1, 1, 1);
  ASSERT_NE(store().GetBagua(BaguaType::NORMAL, 0, 2), nullptr);  // a better option opens the next slot
  for (auto [slot, luck, value] : {std::tuple(1, 0., 61), {2, 0.99, 70}}) {
    chance().script({sixth, luck});
    player().ResetContentsLock();
    player().DrawBagua(0, slot, 1, 5);
    EXPECT_EQ(store().GetBagua(BaguaType::NORMAL, 0, slot)->AbilityValue, value);
    EXPECT_TRUE(player().baguaOptionLocked);
    EXPECT_EQ(account().BaguaPage, slot - 1);
  }
  EXPECT_NE(store().GetBagua(BaguaType::NORMAL, 1, 1), nullptr);
  EXPECT_EQ(account().Diamond, 60);
}

TEST_F(OptionTest, fateStopsAtWhatThePlayerWants) {
  std::string options;
  for (const char* ability : {"HP", "DAMAGE", "GOLD"})
    for (const char* type : {"NORMAL", "ADVANCED"})
      options += "type=" + std::string(type) + "; data_id=" +
                 (ability[0] == 'H'   ? "1"
                  : ability[0] == 'D' ? "2"
                                      : "3") +
                 "; ability=" + ability +
                 "; grade_1=5; grade_2=12; grade_3=15; grade_4=20; grade_5=25; grade_6=30\n";
  begin({{RANDOM_BOX, box},
         {ASSIST_OPTION, options},
         {SHOP, shop("SHOP_ASSIST_OPTION_DRAW", "price_type=DIAMOND; price_value=10")},
         {RULE_SERVER,
          "id_alias=ASSIST_OPTION_UNLOCK_CONDITION_3; value=50\n"
          "id_alias=ADVANCED_ASSIST_OPTION_UNLOCK_CONDITION_2; value=50"}});
  account().Diamond = 1000;
  EXPECT_EQ(player().GetAvailableAssistOptionSlotCount(AssistOptType::NORMAL), 2);
  auto& wanted = DataGame::Instance->clientStoredData.ReservedIntValues;
  wanted[Reserved::FateAbilityMask] = 1000010;  // second digit from the right: DAMAGE
  wanted[Reserved::FateClass] = 1000100;        // third digit from the right: the third class or better
  // Each slot rolls its class, its option and its value.
  constexpr double hp = 0, damage = 0.4, third = 0.75;
  chance().script({third, hp, 0, common, damage, 0, third, damage, 0});
  EXPECT_EQ(raised(Player::OnHigherAssistOptionAcquired,
                   [] { player().DrawAssistOption(AssistOptType::NORMAL, 1, 10); }),
            1);
  EXPECT_EQ(account().Diamond, 960);
  EXPECT_EQ(store().GetAssistOptionByIndex(AssistOptType::NORMAL, 0, 0)->AbilityValue, 13);

  // Advanced options have one decimal place. Halves are rounded to even.
  player().ResetContentsLock();
  wanted[Reserved::AdvancedFateAbilityMask] = 1000000;
  chance().script({third, hp, (13.25 - 12.1) / 2.9});
  player().DrawAssistOption(AssistOptType::ADVANCED, 1, 1);
  EXPECT_DOUBLE_EQ(store().GetAssistOptionByIndex(AssistOptType::ADVANCED, 0, 0)->AbilityValue, 13.2);
  EXPECT_FALSE(player().assistOptionLocked);
  EXPECT_EQ(raised(Player::OnAssistOptionChanged,
                   [] { player().UpdateAssistOptionPage(AssistOptType::NORMAL, 3); }),
            0);
}

TEST_F(OptionTest, jewelsAreMadeWornAndTakenApart) {
  std::string columns;
  for (int32 grade = 1; grade <= 6; ++grade)
    columns += "; grade_" + std::to_string(grade) + "_min=1.2; grade_" + std::to_string(grade) + "_max=2.5";
  begin({{RANDOM_BOX, box},
         {JEWEL_ABILITY, "type=RUBY; id=1; ability_type=HP" + columns},
         {JEWEL_CRAFT,
          "type=RUBY; price_type_1=DIAMOND; price_value_1=1000; price_type_2=GROCERY; price_data_id_2=5; "
          "price_value_2=15; "
          "random_box=1"},
         {RULE_SERVER, "id_alias=DISMANTLE_JEWEL_PAY_BACK_RATIO; value=0.3"}});
  account().Diamond = 3000;
  own(5, 14);
  EXPECT_FALSE(player().CraftJewel(JewelType::RUBY));
  EXPECT_EQ(account().Diamond, 3000);
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY");
  own(5, 30);
  store().AddJewel(std::make_shared<JewelProperty>(JewelProperty{1, 12, JewelType::RUBY, 17, 1, 1}));
  chance().script({common, 0, 0.999, common, 0, 0});
  EXPECT_TRUE(player().CraftJewel(JewelType::RUBY));
  EXPECT_TRUE(player().CraftJewel(JewelType::RUBY));
  EXPECT_DOUBLE_EQ(store().GetJewel(13)->OptionValue, 2.5);
  EXPECT_DOUBLE_EQ(store().GetJewel(14)->OptionValue, 1.2);
  EXPECT_EQ(player().GetItemCount(5), 0);

  store().AddJewelDeck(std::make_shared<JewelDeckProperty>(JewelDeckProperty{.UserNo = 1}));
  player().ChangeJewelSlot(JewelType::RUBY, 13, 0);
  player().ChangeJewelSlot(JewelType::RUBY, 13, 2);
  EXPECT_EQ(store().GetJewelDeck(JewelType::RUBY, 0)->JewelInstanceIdList, (Array<int32>{0, 0, 13}));
  told();
  player().DismantleJewel(13);
  EXPECT_EQ(told(), "TEXT_JEWEL_CANNOT_DISMANTLE_2");
  account().Diamond = 0;
  EXPECT_EQ(player().DismantleJewelBatch({JewelType::RUBY, JewelType::TOPAZ}, ItemClass::CLASS_4),
            (std::vector<int32>{14}));
  EXPECT_EQ(account().Diamond, 300);
  EXPECT_EQ(player().GetItemCount(5), 4);  // it was 0 before
}

TEST_F(OptionTest, onlyPaidDrawsCountForQuests) {
  begin({{RANDOM_BOX, box},
         {BAGUA, "type=NORMAL; page=0; data_id=1; ability=HP" + ranges()},
         {ASSIST_OPTION, "type=NORMAL; data_id=1; ability=HP; grade_1=5"},
         {SHOP, shop("SHOP_BAGUA_DRAW", "price_type=DIAMOND; price_value=10") +
                    shop("SHOP_ASSIST_OPTION_DRAW", "price_type=DIAMOND; price_value=10")},
         {ACHIEVEMENT,
          "id=214; repeat_type=ACHIEVEMENT_PERMANENT; repeat_count=1000; available=y\n"
          "id=216; repeat_type=ACHIEVEMENT_PERMANENT; repeat_count=1000; available=y"}});
  account().Diamond = 25;
  chance().script({common, 0, common, 0});
  player().DrawBagua(0, 1, 1, 5);
  EXPECT_EQ(store().GetAchievement(216)->RepeatCount, 2);
  DataGame::Instance->clientStoredData.ReservedIntValues[Reserved::FateAbilityMask] = 0;
  account().Diamond = 8 * 10;
  player().DrawAssistOption(AssistOptType::NORMAL, 1, 5);
  EXPECT_EQ(store().GetAchievement(214)->RepeatCount, 8);
}

TEST_F(OptionTest, aJewelWithoutAbilitiesIsNotMadeOrPaid) {
  begin({{RANDOM_BOX, box},
         {JEWEL_ABILITY, "type=TOPAZ; id=1; ability_type=HP"},
         {JEWEL_CRAFT, "type=RUBY; price_type_1=DIAMOND; price_value_1=10; random_box=1"}});
  account().Diamond = 10;
  EXPECT_FALSE(player().CraftJewel(JewelType::RUBY));
  EXPECT_EQ(account().Diamond, 10);
}

TEST_F(OptionTest, theJewelCaseHasWhatIsWornFirstAndThenTheBest) {
  using enum JewelType;
  begin();
  // Each jewel comes before the next one for a different reason: slot, worn, kind, grade, ability, value,
  // age.
  const JewelProperty inOrder[] = {{1, 9, EMERALD, 0, 1, 1}, {1, 8, EMERALD, 9, 1, 1}, {1, 7, RUBY, 0, 1, 1},
                                   {1, 6, TOPAZ, 9, 2, 1},   {1, 5, TOPAZ, 5, 1, 1},   {1, 4, TOPAZ, 5, 2, 7},
                                   {1, 2, TOPAZ, 5, 2, 3},   {1, 3, TOPAZ, 5, 2, 3}};
  for (std::size_t i = std::size(inOrder); i-- > 0;)
    store().AddJewel(std::make_shared<JewelProperty>(inOrder[i]));
  store().AddJewelDeck(std::make_shared<JewelDeckProperty>(JewelDeckProperty{1, EMERALD, 0, {9, 0, 8}}));
  std::vector<int32> ids;
  for (const auto& jewel : sortedJewels(EMERALD, {})) ids.push_back(jewel->InstanceId);
  EXPECT_EQ(ids, (std::vector{9, 8, 7, 6, 5, 4, 2, 3}));
  EXPECT_EQ(sortedJewels(EMERALD, RUBY).size(), 1u);
}

}  // namespace
