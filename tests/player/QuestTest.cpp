#include "player/quests/QuestState.h"
#include "records/messages/Account.h"
#include "records/messages/Connection.h"
#include "support/PlayerFixture.h"

namespace {

std::string row(int32 id, int32 subId, const char* type, int32 target, const std::string& more = "") {
  return "id=" + std::to_string(id) + "; sub_id=" + std::to_string(subId) + "; repeat_type=ACHIEVEMENT_" +
         type + "; repeat_count=" + std::to_string(target) + "; available=y" +
         (more.empty() ? "" : "; " + more) + "\n";
}
std::string diamonds(int32 count) { return "reward_type=DIAMOND; reward_value=" + std::to_string(count); }

struct QuestTest : PlayerFixture {
  static int64 progress(int32 id) { return store().GetAchievement(id)->RepeatCount; }
};
using enum REWARD_STATE;

TEST_F(QuestTest, countsByKind) {
  begin({{ACHIEVEMENT, row(2, 0, "DAILY", 5) + row(201, 0, "PERMANENT", 5) +
                           row(202, 0, "PERMANENT", 8, "preceding_id=201") +
                           row(203, 0, "PERMANENT", 1, "preceding_id=999") +
                           row(10003, 0, "COSTUME_FRAME", 1)}});
  for (int32 id : {2, 201, 202}) player().DoQuest(id, 4);
  EXPECT_EQ(store().GetAchievement(202), nullptr);  // the quest before it isn't completed
  for (int32 id : {2, 201, 2, 201}) player().DoQuest(id, 3);
  EXPECT_EQ(stateOf(2), COMPLETED);
  EXPECT_EQ(progress(2), 7);     // completed daily quests stop counting
  EXPECT_EQ(progress(201), 10);  // other quests continue to count
  player().DoQuest(202, 1);
  EXPECT_EQ(progress(202), 10);  // continues with the count of the quest before
  EXPECT_EQ(stateOf(202), COMPLETED);
  player().DoQuest(203, 1);
  player().DoQuest(1234, 1);
  EXPECT_EQ(store().AchievementList.size(), 3u);

  player().DoQuest(10003, 1);  // is claimed automatically
  EXPECT_EQ(stateOf(10003), FINISHED);
  EXPECT_TRUE(player().FrameUnlockNotification);
  EXPECT_EQ(told(), "TEXT_NEW_FRAME_UNLOCK");
}

TEST_F(QuestTest, announcesNoCostumeThatThePlayerOwnsAlready) {
  begin({{ACHIEVEMENT,
          row(12104, 0, "EQUIPMENT_COLLECTION", 1, "reward_type=COSTUME; reward_id=3; reward_value=1") +
              row(12106, 0, "EQUIPMENT_COLLECTION", 1, "reward_type=COSTUME; reward_id=3; reward_value=1")},
         {COSTUME, "available=y; type=COSTUME; data_id=3"}});
  for (auto [id, announced] : {std::pair(12104, "TEXT_GETTING_ITEM_VALUE"), {12106, ""}}) {
    player().DoQuest(id, 1);
    told();
    player().GiveAchievementReward(id, 1);
    EXPECT_EQ(told(), announced);
    EXPECT_EQ(stateOf(id), FINISHED);
  }
}

TEST_F(QuestTest, claimsStepsOneAfterTheOther) {
  begin({{ACHIEVEMENT,
          row(101, 0, "REPEAT", 10, diamonds(7)) + row(11501, 1, "AD_BUFF", 5, diamonds(10)) +
              row(11501, 2, "AD_BUFF", 15, diamonds(20)) + row(11501, 3, "AD_BUFF", 50, diamonds(30)) +
              row(102, 0, "REPEAT", 0, diamonds(1)) + row(201, 0, "PERMANENT", 1, diamonds(100))}});
  struct Case {
    int32 id, count;
    int64 diamonds, progress;
    int32 subId;
    REWARD_STATE state;
  };
  player().DoQuest(101, 25);
  player().DoQuest(11501, 20);
  for (const auto& [id, count, diamonds, left, subId, after] : {Case{101, 1, 7, 15, 0, COMPLETED},
                                                                {101, 1, 7, 5, 0, NOT_YET},
                                                                {101, 1, 0, 5, 0, NOT_YET},
                                                                {11501, 5, 30, 20, 3, NOT_YET}}) {
    account().Diamond = 0;
    player().GiveAchievementReward(id, count);
    EXPECT_EQ(account().Diamond, diamonds) << id;
    EXPECT_EQ(progress(id), left);
    EXPECT_EQ(stateOf(id), after);
    EXPECT_EQ(store().GetAchievement(id)->SubId, subId);
  }
  player().DoQuest(11501, 30);
  player().GiveAchievementReward(11501, 9);
  EXPECT_EQ(stateOf(11501), FINISHED);
  player().DoQuest(11501, 30);
  EXPECT_EQ(progress(11501), 50);

  account().Diamond = 0;
  player().DoQuest(101, 40);
  player().DoQuest(102, 3);  // its goal is 0: claiming it must end, too
  player().GiveAllAchievementReward(AchievementType::ACHIEVEMENT_REPEAT);
  EXPECT_EQ(account().Diamond, 4 * 7 + 1);
  EXPECT_EQ(progress(101), 5);
}

TEST_F(QuestTest, tellsTheServerOfSeveralSteps) {
  begin(
      {{ACHIEVEMENT, row(1301, 1, "DRAW_REWARD", 5, diamonds(100)) +
                         row(1301, 2, "DRAW_REWARD", 10, diamonds(100)) + row(1301, 3, "DRAW_REWARD", 99)}});
  online();
  player().DoQuest(1301, 12);
  player().GiveAchievementReward(1301, 2);
  auto request = heard<AchievementAllReqPacket>();
  ASSERT_EQ(request.AchievementInfoList.size(), 2u);
  EXPECT_EQ(request.AchievementInfoList[1].SubId, 2);
  EXPECT_EQ(account().Diamond, 200);
}

TEST_F(QuestTest, aNewDayBeginsDailyQuestsAnew) {
  constexpr auto end = static_cast<int32>(AchievementDataId::DAILY_ACHIEVEMENT_END);
  std::string rows = row(1, 0, "DAILY", 1) + row(201, 0, "PERMANENT", 1);
  for (int32 id = 2; id < end; ++id) rows += row(id, 0, "DAILY", 1);
  begin({{ACHIEVEMENT, rows}});
  player().DoQuest(201, 1);
  for (int32 id = 2; id < end; ++id) {
    EXPECT_EQ(stateOf(1), NOT_YET);
    player().DoQuest(id, 1);
  }
  EXPECT_EQ(stateOf(1), COMPLETED);  // its goal is to complete the other daily quests
  player().checkAchievementResetTime();
  EXPECT_EQ(stateOf(1), COMPLETED);
  passTime(12 * 3600 + 1);  // midnight has passed
  player().checkAchievementResetTime();
  EXPECT_EQ(stateOf(1), NOT_YET);
  EXPECT_EQ(progress(9), 0);
  EXPECT_EQ(stateOf(201), COMPLETED);
}

// The hero goes on hunting at midnight, and the player may claim a reward before the quests are restarted.
TEST_F(QuestTest, aNewDayAlsoRestartsWhatIsCountedOrClaimedJustAfterMidnight) {
  constexpr int32 freePass = 30001, boughtPass = 30002;
  begin({{ACHIEVEMENT, row(2, 0, "DAILY", 1) + row(freePass, 1, "PASS", 5) + row(freePass, 2, "PASS", 9) +
                           row(boughtPass, 1, "PASS", 5)}});
  player().DoQuest(2, 1);
  for (int32 pass : {freePass, boughtPass}) player().DoQuest(pass, 5);
  passTime(12 * 3600 + 1);
  player().GiveAchievementReward(2, 1);
  player().DoQuest(freePass, 1);
  player().checkAchievementResetTime();
  EXPECT_EQ(stateOf(2), NOT_YET);
  EXPECT_EQ(progress(freePass), 0);
  EXPECT_EQ(progress(boughtPass), 0);
}

TEST_F(QuestTest, aNewSeasonBeginsTheFestivalAnew) {
  begin(
      {{RULE_SERVER, "id_alias=EVENT_SEASON; value=2"},
       {ACHIEVEMENT,
        row(20001, 0, "EVENT", 5, diamonds(1)) + row(20002, 0, "EVENT", 5, diamonds(1000)) +
            row(20101, 1, "EVENT_PASS", 5, diamonds(10)) + row(20101, 2, "EVENT_PASS", 9, diamonds(20)) +
            row(20102, 1, "EVENT_PASS", 5, diamonds(100)) + row(20111, 1, "EVENT_PASS", 99, diamonds(1000)) +
            row(20112, 1, "EVENT_PASS", 5, diamonds(1000)) + row(20201, 1, "EVENT_ATTENDANCE", 1) +
            row(20201, 2, "EVENT_ATTENDANCE", 2) + row(20201, 3, "EVENT_ATTENDANCE", 3) +
            row(20301, 0, "EVENT_PLAYTIME", 5, diamonds(2)) + row(6001, 0, "EVENT_MASTERY", 5)},
       {PASS,
        "available=y; pass_type=PASS_EVENT; iap_id=611; free_id=20101; paid_id=20102\n"
        "available=y; pass_type=PASS_EVENT; iap_id=612; free_id=20111; paid_id=20112"},
       {IAP,
        "available=y; market=MARKET_GOOGLE; inapp_type=IAP_EVENT_PASS_PACKAGE; data_id=611\n"
        "available=y; market=MARKET_GOOGLE; inapp_type=IAP_EVENT_PASS_PACKAGE; data_id=612"}});
  online();
  player().UpdateItem(ItemType::IAP, 611, 1);
  for (int day = 0; day < 2; ++day) player().countEventDay();
  for (int32 id : {20001, 20101, 20102, 20111, 20112, 20301, 6001}) player().DoQuest(id, 9);
  player().DoQuest(20002, 4);
  player().GiveAchievementReward(20101, 1);

  player().checkEventSeason();
  EXPECT_EQ(heard<InsertMailReq>().MailProp->Value, 1 + 20 + 100 + 2) << "what he has reached and not taken";
  for (int32 id : {20001, 20002, 20101, 20102, 20111, 20112, 20301}) EXPECT_FALSE(store().GetAchievement(id));
  EXPECT_FALSE(store().GetItem(ItemType::IAP, 611));
  EXPECT_EQ(progress(6001), 9);
  EXPECT_EQ(store().GetAchievement(20201)->SubId, 2) << "its first day";

  player().DoQuest(20001, 3);
  player().checkEventSeason();
  EXPECT_EQ(progress(20001), 3);
}

TEST_F(QuestTest, followsThePlayersState) {
  begin({{ACHIEVEMENT, row(31001, 0, "PASS", 100) + row(31040, 0, "PASS", 20) + row(32005, 0, "PASS", 100) +
                           row(33122, 0, "PASS", 100) + row(7001, 0, "LEVEL_REWARD", 1, "target_count=30") +
                           row(7002, 0, "LEVEL_REWARD", 1, "target_count=60") +
                           row(1311, 1, "DRAW_REWARD", 10) + row(1311, 2, "DRAW_REWARD", 500)},
         {MEDAL_INFO, "type=NORMAL; ability_type=HP; max_level=9"},
         {SKILL, "skill_type=ACTIVE; creature_type=KNIGHT; group_id=1; data_id=1; available=y"}});
  store().AddHeroLevel(CreatureType::KNIGHT, 1, 34);
  account().MaxStageNo = 120;
  player().DoQuest(31001, 30);
  player().DoQuest(1311, 44);
  for (int i = 0; i < 2; ++i) {
    player().checkAchievementRepeatCount(AchievementDataId::NONE);
    EXPECT_EQ(progress(31001), 35);
    EXPECT_EQ(stateOf(31040), COMPLETED);
    EXPECT_EQ(progress(32005), 120);
    EXPECT_EQ(progress(33122), 44);  // draws of skills
  }
  player().checkLevelRewardAchievement();
  EXPECT_EQ(stateOf(7001), COMPLETED);
  EXPECT_EQ(store().GetAchievement(7002), nullptr);
  EXPECT_TRUE(dot(NotificationType::MAIL_REMAINED));
}

}  // namespace
