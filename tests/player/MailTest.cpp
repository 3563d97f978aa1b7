#include "records/messages/Connection.h"
#include "support/PlayerFixture.h"

namespace {

struct MailTest : PlayerFixture {
  int64 last = 0;
  Ref<MailProperty> mail(ItemType type, int32 id, double value) {
    auto mail = std::make_shared<MailProperty>(MailProperty{
        .InstanceId = ++last, .Title = "gift", .AttachItemType = type, .AttachItemId = id, .Value = value});
    store().AddMail(mail);
    return mail;
  }
};

TEST_F(MailTest, equalThingsAreOneReward) {
  begin({{GROCERY, "id=5; idalias=ITEM_X; item_type=GROCERY"}});
  own(5, 10);
  account().Diamond = 50;
  online();
  std::vector<RewardData> listed;
  auto hear = Player::OnItemAcquired.subscribe([&](const std::vector<RewardData>& all) { listed = all; });
  player().GetMailItem({mail(ItemType::GROCERY, 5, 5), mail(ItemType::DIAMOND, 0, 300),
                        mail(ItemType::GROCERY, 5, 7), mail(ItemType::DIAMOND, 0, 200)});
  EXPECT_EQ(player().GetItemCount(5), 22);
  EXPECT_EQ(account().Diamond, 550);
  EXPECT_EQ(store().GetMailCount(), 0);
  ASSERT_EQ(listed.size(), 2u);
  EXPECT_EQ(listed[0].Value, 12);
  for (const char* line :
       {"AG, ML, dataId:5, val:5, cur:15, title:gift", "AD, ML, val:300, cur:350, title:gift",
        "AG, ML, dataId:5, val:7, cur:22, title:gift", "AD, ML, val:200, cur:550, title:gift"})
    EXPECT_EQ(heard<ClientLogReqPacket>().ClientLog.str(), line);
}

TEST_F(MailTest, eachBoxIsOpenedAnew) {
  begin({{GROCERY, "id=5; idalias=ITEM_X; item_type=GROCERY\nid=6; idalias=ITEM_Y; item_type=GROCERY"},
         {RANDOM_BOX, "data_id=9; random_reward_group_id=1"},
         {RANDOM_REWARD,
          "group_id=1; reward_type=GROCERY; id=5; value_min=1; prob=5000\n"
          "group_id=1; reward_type=GROCERY; id=6; value_min=1; prob=5000"}});
  chance().script({0.1, 0.9, 0.1});
  player().GetMailItem({mail(ItemType::RANDOM_BOX, 9, 3)});
  EXPECT_EQ(player().GetItemCount(5), 2);
  EXPECT_EQ(player().GetItemCount(6), 1);
}

// An upload lists the mails that the player still has. If a mail expired while it is being claimed, the
// server would believe that the player has already received its contents.
TEST_F(MailTest, aMailThatIsBeingClaimedDoesNotExpire) {
  begin();
  const Ref<MailProperty> claimed = mail(ItemType::GOLD, 0, 5);
  mail(ItemType::GOLD, 0, 7);
  for (const auto& each : store().GetAllMail()) {
    each->UserNo = player().UserNo();
    each->ExpiredTime = serverTime().addDays(7);
  }
  PostOffice::Instance->claim({claimed});
  passTime(8 * 24 * 3600);
  BinaryLog::OnTimeAway(serverTime());
  EXPECT_EQ(store().GetAllMail(), List<Ref<MailProperty>>({claimed}));
}

TEST_F(MailTest, aSingleRewardIsToldAtOnce) {
  begin({{PRIVATE_BUFF, "data_id=1; duration=60; name_alias=BLESSING"}});
  player().GetMailItem({mail(ItemType::GOLD, 0, 5)});
  EXPECT_EQ(told(), "TEXT_GETTING_ITEM_VALUE");
  player().GetMailItem({mail(ItemType::PRIVATE_BUFF, 1, 1)});
  EXPECT_EQ(told(), "BLESSING") << "the mail's title may be in another language";
}

}  // namespace
