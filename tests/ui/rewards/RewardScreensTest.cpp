#include "engine/Engine.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"
#include "support/OtherPlayer.h"
#include "support/RunningGame.h"

namespace {

int countOf(RunningGame& game, const std::string& widget) {
  int count = 0;
  while (game->find(formatText("{0}#{1}", widget, count))) ++count;
  return count;
}

std::string nameOfQuest(int32 id) { return GetText(tables().GetFirstAchievementData(id)->NameAlias); }

// Returns how many diamonds the player gains while the steps are played.
int64 diamondsOf(RunningGame& game, std::string_view steps) {
  const int64 before = account().Diamond;
  game->play(steps);
  return account().Diamond - before;
}

}  // namespace

TEST(AchievementPopup, listsAndPaysQuests) {
  RunningGame game("--account new");
  game->play("fight; tap btnAchievement");
  const int32 quests = tables().GetAchievementTypeCount(AchievementType::ACHIEVEMENT_DAILY);
  EXPECT_EQ(countOf(game, "AchievementPopup/row"), quests);
  EXPECT_FALSE(game.isOn("btnGetAll"));
  EXPECT_EQ(game->text("AchievementPopup/row#2/slider"), "0/30");

  // Completed quests are at the top of the list, and at its end once their reward is claimed.
  player().DoQuest(5, 30);
  game->play("back; tap btnAchievement");
  EXPECT_EQ(game->text("AchievementPopup/row/name"), nameOfQuest(5));
  EXPECT_EQ(diamondsOf(game, "tap row/rewardBtn"), 100);
  const std::string last = formatText("AchievementPopup/row#{0}", quests - 1);
  EXPECT_EQ(game->text(last + "/name"), nameOfQuest(5));
  EXPECT_TRUE(game->find(last + "/mask"));
  EXPECT_FALSE(game.isOn("btnGetAll"));

  // The quest is completed five and a half times. A tap claims one reward, and holding the button claims the
  // other four. The window opens on the tab of this quest, because the daily quests have no reward left.
  Change().quest(103, 275);
  game->play("back; tap btnAchievement");
  EXPECT_EQ(diamondsOf(game, "tap row/rewardBtn"), 50);
  EXPECT_EQ(game->text("AchievementPopup/row/slider"), "225/50");
  Node& button = game->await("row/rewardBtn");
  button.engine().input.press(button.canvasPosition());
  game->wait(2);
  button.engine().input.release(button.canvasPosition());
  EXPECT_EQ(store().GetAchievement(103)->RepeatCount, 25);

  // The list shows only one of this quest's ten tiers. Three of them are completed.
  player().DoQuest(205, 200);
  game->play("tap AchievementPopup/Tab#2");
  EXPECT_EQ(countOf(game, "AchievementPopup/row"), 17);
  EXPECT_EQ(diamondsOf(game, "tap row/rewardBtn"), 100);
  EXPECT_EQ(game->text("AchievementPopup/row/slider"), "200/90");
  EXPECT_EQ(diamondsOf(game, "tap btnGetAll"), 200 + 300);
  EXPECT_FALSE(game.isOn("btnGetAll"));
}

TEST(AttendancePopup, givesADayOnceAndBeginsAnewWhenFull) {
  RunningGame game("--account mid");
  game->play("fight; await WeeklyAttendancePopup/itemList/focus");
  EXPECT_EQ(diamondsOf(game, "tap WeeklyAttendancePopup/btnGet"), 200);
  EXPECT_FALSE(game->find("WeeklyAttendancePopup"));
  game->play("back");

  const struct {
    uint8 taken;
    bool today;
    int checks, focus;  // -1: none
  } books[] = {{0, false, 0, 0}, {3, true, 3, -1}, {28, true, 0, -1}, {27, false, 27, 27}, {28, false, 0, 0}};
  for (const auto& [taken, today, checks, focus] : books) {
    SCOPED_TRACE(formatText("{0} days", taken));
    store().UpdateAttendanceDay(taken, serverTime().addDays(today ? 1 : -1));
    game->play("open AttendancePopup");
    EXPECT_EQ(countOf(game, "AttendancePopup/check"), checks);
    EXPECT_EQ(countOf(game, "AttendancePopup/focus"), focus < 0 ? 0 : 1);
    EXPECT_EQ(game.isOn("AttendancePopup/btnGet"), focus >= 0);
    if (focus < 0) {
      game->play("back");
      continue;
    }
    EXPECT_TRUE(game->find(formatText("AttendancePopup/row#{0}/focus", focus)));
    EXPECT_GE(diamondsOf(game, "tap AttendancePopup/btnGet"),
              tables().GetAttendanceData(focus + 1)->Reward.Value);
    EXPECT_EQ(account().AttendanceDay, focus + 1);
    EXPECT_FALSE(game->find("AttendancePopup"));
  }
}

TEST(AttendancePopup, opensWhenThePlayerCanSeeIt) {
  RunningGame game("--account mid");
  game.arrive();
  const struct {
    const char *cover, *uncover;
  } covers[] = {{"away 1; wait 1; tap offlineReward", "back"},
                {"tap btnGuild; tap GuildPopup/btnHelp", "back"},
                {"tap btnSetting; tap btnSaving", "hold Canvas LowMode 1.2"}};
  for (const auto& [cover, uncover] : covers) {
    SCOPED_TRACE(cover);
    game->play(cover);
    Player::OnAttendanceAvailable();  // as at midnight
    game->wait(1);
    EXPECT_FALSE(PopupManager::Instance->IsPopupOpen("WeeklyAttendancePopup"));
    game->play(uncover);
    game->play("await WeeklyAttendancePopup; await AttendancePopup");
    PopupManager::Instance->HideAllPopups();
  }
}

TEST(MailPopup, givesWhatTheServerReleases) {
  RunningGame game("--account new");
  game->play("fight; wait 12; tap btnMailbox");
  auto mails = [] { return store().GetMailCount(); };
  auto gifts = [] { return store().GetAllMailExcept(ItemType::PRIVATE_BUFF).size(); };
  auto rows = [&] { return countOf(game, "MailPopup/row"); };

  // "Claim all" doesn't claim buffs, nor the six rewards for levels that the player hasn't reached.
  player().InsertMail("buff", ItemType::PRIVATE_BUFF, 1, 1);
  game->play("server give new DIAMOND 0 500; server give new DIAMOND 0 70; wait 2");
  EXPECT_EQ(rows(), mails() + 6);
  int64 before = account().Diamond;
  game->play("tap btnGetAll");
  ASSERT_TRUE(game->comes([&] { return gifts() == 0; }));
  EXPECT_GE(account().Diamond, before + 570);
  const int buffs = mails();
  EXPECT_GE(buffs, 1);
  EXPECT_EQ(rows(), buffs + 6);
  EXPECT_FALSE(game.isOn(formatText("MailPopup/row#{0}/btnGet", buffs)));

  // If the server refuses to pay a mail's content, the mail stays in the mailbox.
  player().InsertMail("<b>Hello", ItemType::DIAMOND, 0, 1234);
  ASSERT_TRUE(game->comes([&] { return gifts() == 1; }));
  const std::string row = formatText("MailPopup/row#{0}", buffs);
  EXPECT_EQ(game->text(row + "/Count"), "x1,234");
  EXPECT_NE(game->text(row + "/content"), "<b>Hello");  // must not be read as markup
  game->play("server refuse RECEIVE_MAIL_ITEM_REQ; tap " + row + "/btnGet");
  EXPECT_EQ(rows(), buffs + 6);
  game->play("wait 2; server refuse; back; tap btnMailbox");
  EXPECT_EQ(rows(), buffs + 7);
  EXPECT_GE(diamondsOf(game, "tap " + row + "/btnGet; wait 2"), 1234);

  player().DoQuest(7001, 1);
  player().DoQuest(7002, 1);
  game->play("back; tap btnMailbox");
  EXPECT_EQ(diamondsOf(game, "tap " + row + "/btnGet"), 1000);
  EXPECT_EQ(diamondsOf(game, "tap btnGetAll"), 2000);
  EXPECT_EQ(rows(), buffs + 4);

  // A mail that was sent while the connection was broken is shown as soon as it arrives.
  game->play("server cut new; server give new DIAMOND 0 30");
  ASSERT_TRUE(game->comes([&] { return gifts() == 1; }));
  game->wait(0.1);
  EXPECT_EQ(rows(), buffs + 5);
}

// Another window pays the reward of a ranking while the mailbox is open. The mailbox must not show it again.
TEST(MailPopup, celebratesOnlyWhatItHasAskedFor) {
  RunningGame game("--account mid");
  int flights = 0;
  const Subscription heard = Player::OnRewardTaken.subscribe([&](const RewardData&) { ++flights; });
  game->play("arrive; tap btnMailbox; open DuelRankingReward; tap btnGetReward; wait 2");
  EXPECT_EQ(flights, 1);
  game->play("back; tap MailPopup/row/btnGet; wait 2");
  EXPECT_EQ(flights, 2);

  // The second mail gives nothing, because the player already owns the costume by then.
  for (int mails = 0; mails < 2; ++mails) {
    const auto before = store().GetMailCount();
    game->play("server give mid COSTUME 22 1");
    ASSERT_TRUE(happens(game, [&] { return store().GetMailCount() > before; }));
    game->play("wait 1; tap MailPopup/row#3/btnGet; wait 2");
  }
  EXPECT_EQ(flights, 3);
}

TEST(MailPopup, aDoubleTapStartsNoBuff) {
  RunningGame game("--account mid");
  game->play("arrive; tap btnMailbox; tap MailPopup/btnGet; wait 1; tap MailPopup/btnGet; wait 1");
  // Only one gift is left. When it is claimed, the buff below it moves up, so the second tap hits the buff.
  game->play("tap MailPopup/btnGet; wait 0.1; tap MailPopup/btnGet; wait 1");
  EXPECT_EQ(store().GetMailCount(), 1);
}
