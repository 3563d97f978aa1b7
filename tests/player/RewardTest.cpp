#include "records/messages/Chat.h"
#include "support/PlayerFixture.h"

namespace {

struct RewardTest : PlayerFixture {
  static RewardData reward(ItemType type, int32 id, double value) { return {type, id, value}; }
};

TEST_F(RewardTest, givesEachKind) {
  begin({{GROCERY, "id=5; idalias=ITEM_X; item_type=GROCERY"},
         {COSTUME, "type=COSTUME; data_id=3; available=y"},
         {PET, "data_id=4; available=y"},
         {RANDOM_BOX, "data_id=9; random_reward_group_id=1"},
         {RANDOM_REWARD, "group_id=1; reward_type=GOLD; value_min=10; prob=10000"}});
  struct Case {
    RewardData reward;
    bool known;
    std::function<double()> owned;
    double expected;
  };
  auto gold = [] { return account().Gold; };
  auto grocery = [] { return static_cast<double>(player().GetItemCount(5)); };
  for (const Case& c :
       {Case{reward(ItemType::GOLD, 0, 7.5), true, gold, 8},
        {reward(ItemType::DIAMOND, 0, 7.9), true, [] { return static_cast<double>(account().Diamond); }, 7},
        {reward(ItemType::GROCERY, 5, 2.9), true, grocery, 2},
        {reward(ItemType::GROCERY, 6, 2), true, grocery, 2},
        {reward(ItemType::RANDOM_BOX, 9, 5), true, gold, 58},
        {reward(ItemType::RANDOM_BOX, 9, 0), true, gold, 68},
        {reward(ItemType::COSTUME, 3, 1), true,
         [] { return store().GetCostume(CostumeType::COSTUME, 3) != nullptr; }, 1},
        {reward(ItemType::COSTUME_FRAME, 8, 1), true,
         [] { return store().GetCostume(CostumeType::COSTUME_FRAME, 8) != nullptr; }, 1},
        {reward(ItemType::PET, 4, 1), true, [] { return store().GetPet(4) != nullptr; }, 1},
        {reward(ItemType::TREASURE_PLATE, 1, 1), false, gold, 68}}) {
    EXPECT_EQ(player().GiveReward(c.reward), c.known) << nameOf(c.reward.ItemType);
    EXPECT_EQ(c.owned(), c.expected) << nameOf(c.reward.ItemType);
  }
}

TEST_F(RewardTest, privateBuffsLastLonger) {
  begin({{PRIVATE_BUFF, "data_id=3; duration=60"}});
  DateTime now = serverTime();
  player().GiveReward(reward(ItemType::PRIVATE_BUFF, 3, 1));
  passTime(600);
  player().GiveReward(reward(ItemType::PRIVATE_BUFF, 3, 1));
  EXPECT_EQ(store().GetItem(ItemType::PRIVATE_BUFF, 1)->Expired, now.addMinutes(120));
  player().GiveReward(reward(ItemType::PRIVATE_BUFF, 3, 2));  // two mails that were opened together
  EXPECT_EQ(store().GetItem(ItemType::PRIVATE_BUFF, 1)->Expired, now.addMinutes(240));
}

TEST_F(RewardTest, tellsTheAmount) {
  begin({{"text_client", "alias=TEXT_GETTING_ITEM_VALUE; en=@0: @1"}});
  for (auto [count, text] : {std::pair(99'999.9, "TEXT_GOLD: 99999"),
                             {100'000, "TEXT_GOLD: 100,000"},
                             {99'999'999, "TEXT_GOLD: 99,999,999"}}) {
    player().ShowItemAcquisitionNotification(ItemType::GOLD, 0, count);
    EXPECT_EQ(told(), text);
  }
}

TEST_F(RewardTest, announcesWhatIsRareEnough) {
  begin({{SYSTEM_CHAT, "msg_type=ACQUIRE_UPPER_SKILL; league=LEAGUE_18; item_grade=GRADE_12"}});
  online();
  auto announce = [](ItemGrade grade) {
    return player().Announce(SystemMsgType::ACQUIRE_UPPER_SKILL, grade, 3);
  };
  EXPECT_FALSE(announce(ItemGrade::GRADE_11));
  EXPECT_TRUE(announce(ItemGrade::GRADE_12));
  EXPECT_EQ(heard<ChatReqPacket>().ItemGrade, ItemGrade::GRADE_12);

  // Nothing is announced about new players, nor about players without a name.
  account().Created = serverTime().addHours(-11);
  announce(ItemGrade::GRADE_13);
  account().Created = serverTime().addHours(-13);
  account().UserName = Player::defaultName;
  announce(ItemGrade::GRADE_14);
  account().UserName = "Kim";
  announce(ItemGrade::GRADE_15);
  EXPECT_EQ(heard<ChatReqPacket>().ItemGrade, ItemGrade::GRADE_15);
}

}  // namespace
