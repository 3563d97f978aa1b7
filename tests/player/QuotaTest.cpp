#include <set>

#include "player/account/Quota.h"
#include "records/messages/Account.h"
#include "support/PlayerFixture.h"

namespace {

struct QuotaTest : PlayerFixture {
  static Ref<ContentQuotaProperty> quota(ContentQuotaType type, int32 subType = 1) {
    return store().GetContentQuota(type, subType);
  }
};

TEST(ChargingTime, followsTheCalendar) {
  using enum ChargingIntervalType;
  struct Case {
    ChargingIntervalType interval;
    double hour;
    DateTime now, due;
  };
  // 2026-03-14 is a Saturday.
  for (const auto& [interval, hour, now, due] :
       {Case{CHARGING_INTERVAL_HOURLY, 0, {2026, 3, 14, 9, 59, 59}, {2026, 3, 14, 9}},
        {CHARGING_INTERVAL_PERMENANT, 0, {2026, 3, 14, 10}, {2026, 3, 14, 10}},
        {CHARGING_INTERVAL_DAILY, 0, {2026, 3, 14, 0, 0, 1}, {2026, 3, 14}},
        {CHARGING_INTERVAL_DAILY, 5, {2026, 3, 14, 4, 59}, {2026, 3, 13, 5}},
        {CHARGING_INTERVAL_DAILY, 5, {2026, 3, 14, 5}, {2026, 3, 14, 5}},
        {CHARGING_INTERVAL_DAILY, 4.5, {2026, 3, 14, 5}, {2026, 3, 14, 4, 30}},
        {CHARGING_INTERVAL_WEEKLY, 0, {2026, 3, 13, 23, 59}, {2026, 3, 14}},
        {CHARGING_INTERVAL_WEEKLY, 0, {2026, 3, 14}, {2026, 3, 21}},
        {CHARGING_INTERVAL_MONTHLY, 0, {2026, 1, 31, 12}, {2026, 2, 1}},
        {CHARGING_INTERVAL_MONTHLY, 0, {2026, 12, 1}, {2027, 1, 1}}})
    EXPECT_EQ(GetChargingTime(interval, hour, now).text(), due.text()) << nameOf(interval) << now.text();
}

TEST_F(QuotaTest, countsAnewOnceAPeriod) {
  begin({{CONTENT_QUOTA,
          "type=RAID_FREE_ENTRANCE; sub_type=1; interval_type=CHARGING_INTERVAL_DAILY; hour=5; "
          "charging_value=3; available=y"}});
  player().initContentQuota();
  Change().use(ContentQuotaType::RAID_FREE_ENTRANCE, 1);
  auto leftAt = [&](DateTime now) {
    setTime(now);
    player().checkContentQuotaExpiredTime();
    return quota(ContentQuotaType::RAID_FREE_ENTRANCE)->Value;
  };
  EXPECT_EQ(raised(Player::OnRaidQuotaChanged, [&] { EXPECT_EQ(leftAt({2026, 3, 15, 4, 59}), 2); }), 0);
  EXPECT_EQ(raised(Player::OnRaidQuotaChanged, [&] { EXPECT_EQ(leftAt({2026, 3, 18, 5, 0, 7}), 3); }), 1);
  Change().use(ContentQuotaType::RAID_FREE_ENTRANCE, 1);
  EXPECT_EQ(leftAt({2026, 3, 18, 23}), 2);
  store().GetContentQuota(ContentQuotaType::RAID_FREE_ENTRANCE, 1)->ChargingTime = {2027, 3, 18};
  EXPECT_EQ(leftAt({2026, 3, 18, 23}), 2) << "a time in the future counts as now";
  EXPECT_EQ(leftAt({2026, 3, 19, 5, 0, 7}), 3);
  EXPECT_FALSE(player().IsContentQuotaOpen(ContentQuotaType::RAID_FREE_ENTRANCE, 2));
}

TEST_F(QuotaTest, mailsAGiftAtNoonAndOneInTheEvening) {
  const std::string row =
      "type=DAILY_GIFT; interval_type=CHARGING_INTERVAL_HOURLY; charging_value=1; available=y";
  begin({{CONTENT_QUOTA, row + "; sub_type=1\n" + row + "; sub_type=2"},
         {RULE_SERVER, "id_alias=DAILY_GIFT_DIAMOND_VALUE; value=300"}});
  player().initContentQuota();
  online();
  for (auto [hour, until] : {std::pair(3, "2026-03-15 12:00:00"),
                             {12, "2026-03-16 03:00:00"},
                             {20, "2026-03-16 03:00:00"},
                             {21, "2026-03-16 12:00:00"}}) {
    setTime({2026, 3, 15, hour, 30});
    player().checkContentQuotaExpiredTime();
    auto mail = heard<InsertMailReq>().MailProp;
    ASSERT_TRUE(mail);
    EXPECT_EQ(mail->Value, 300);
    EXPECT_EQ(mail->ExpiredTime.text(), until) << hour;
    EXPECT_TRUE(server.heard().empty());  // only one of the two gifts is due
  }
}

TEST_F(QuotaTest, dealsThreeDifferentCards) {
  begin({{RANDOM_CARD,
          "data_id=1; ability_type=GOLD\ndata_id=2\ndata_id=3; ability_type=EXP\n"
          "data_id=4; ability_type=EXP"},
         {LEAGUE, "league=LEAGUE_1; data_id=1; starting_rank=100; available=y"},
         {BONUS_GAME_REWARD,
          "league_id=1; reward_type_1=DIAMOND; reward_value_1=70; reward_type_2=GROCERY; reward_value_2=3"}});
  for (int round = 0; round < 20; ++round) {
    player().ResetRandomCard();
    const auto& cards = *store().ItemList.find(ItemType::RANDOMCARD);
    ASSERT_EQ(cards.size(), 3u);
    for (const auto& [id, card] : cards) EXPECT_EQ(card->Count, id == 2 ? 70 : 1);
  }
}

}  // namespace
