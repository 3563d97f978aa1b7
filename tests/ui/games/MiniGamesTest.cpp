#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/ContentsNotification.h"
#include "player/PlayerAccess.h"
#include "player/territory/Lottery.h"
#include "player/territory/MonsterRace.h"
#include "player/territory/Roulette.h"
#include "support/RunningGame.h"

namespace {

int32 followersOwned(std::optional<int32> ofGrade = {}) {
  int32 count = 0;
  for (const auto& [grade, followers] : store().FollowerList)
    if (!ofGrade || grade == ofGrade) count += followers->MaxCount;
  return count;
}

// Followers always have the first grade of their class.
int32 gradeOf(const Node& candidate) {
  const std::string& shown = candidate.child("Grade")->get<Label>()->text();
  for (int32 grade = 0; grade < static_cast<int32>(ItemGrade::GRADE_End); ++grade)
    if (GetItemClassText(ItemGrade(grade)) == shown) return grade;
  return -1;
}

// Returns the slot at the top of the wheel, where the pointer is.
Node& slotUnderPointer(RunningGame& game) {
  const auto height = [](const Node* slot) { return slot->child("ItemIcon")->canvasPosition().y; };
  return *std::ranges::max(game->await("wheel/objList").children(), {}, height);
}

}  // namespace

TEST(MiniGames, theWheelPaysWhatItShowsAndTheLotteryIsDrawnAtMidnight) {
  RunningGame game("--account mid");
  game->play("arrive; tap btnContents");
  for (int spin = 0; spin < 2; ++spin) {
    game->play("tap btnRolling; await winnerLight; wait 0.4");
    EXPECT_EQ(slotUnderPointer(game).child("Text")->get<Label>()->text(), game->text("lastPrize/lastCount"));
    EXPECT_EQ(slotUnderPointer(game).child("ItemIcon")->get<Image>()->sprite(),
              game->await("lastIcon").get<Image>()->sprite());
    game->play("wait 1");
  }
  game->play("tap btnRolling; wait 0.1; back; tap btnContents; await lastPrize; await btnRollingAd");
  EXPECT_EQ(Roulette::spins.left(), Roulette::spins.full() - 3);
  EXPECT_TRUE(game.isOn("btnRollingAd"));
  game->play("tap claimAllOff; tap btnRollingAd");
  EXPECT_TRUE(game->comes([] { return Roulette::spins.left() == Roulette::spins.full() - 4; }))
      << "an advert pays for one spin";

  game->play("tap CONTENTS_LOTTERY_TICKET; tap objList1/ball#6");
  game->play("server refuse BUY_LOTTERY_TICKETS_REQ DB_ERROR; tap btnConfirm");
  ASSERT_TRUE(game->comes([] { return lotteryTickets.left() == 1; })) << "a refusal costs nothing";
  game->play("server refuse; arrive; tap btnContents; tap objList1/ball#6");
  game->play("tap btnConfirm; await lotteryDrawDesc");
  EXPECT_EQ(lotteryTicket(), 7);

  game->play("away 24");  // the computer sleeps during the draw
  EXPECT_TRUE(game->comes([] { return lotteryTicket() == 0 && lotteryTickets.left() == 1; }));
  game->play("await UIContentsLotteryTicket/btnConfirm");
  EXPECT_TRUE(
      ContentsNotification::Instance->IsContentsAvailable(NotificationType::LOTTERY_FREE_QUOTA_REMAINED));
}

TEST(MiniGames, aTicketNeedsANameAndFreedomFromAdvertsFreesAllSpins) {
  RunningGame game("--account new");
  game->play("arrive; tap btnContents; tap CONTENTS_LOTTERY_TICKET; tap objList1/ball#2");
  account().UserName = Player::defaultName;
  game->play("tap btnConfirm; await ChangeUserName; back");
  EXPECT_EQ(lotteryTickets.left(), 1);

  constexpr int32 freedomFromAdverts = 201;
  player().UpdateItem(ItemType::IAP, freedomFromAdverts, 1, 0);
  game->play("tap CONTENTS_ROULETTE; tap claimAllOff; tap btnRolling; await lastPrize");
  EXPECT_EQ(Roulette::spins.left(), 0);
}

TEST(MiniGames, theGuidesHandLeadsToTheGameOfItsQuestOnce) {
  RunningGame game("--account new");
  game->play("server quest new 203; arrive; follow; await UIContentsMonsterRace");
  game->play("tap CONTENTS_LOTTERY_TICKET; back; tap btnContents; await UIContentsLotteryTicket");
}

TEST(MiniGames, aRaceIsPaidOnceHoweverItIsLeft) {
  RunningGame game("--account mid");
  int64 owned = 0;
  auto isPaidOnce = [&] {
    constexpr int64 mostDropped = 50;  // by the monsters that the hero kills during the race
    const int64 paid = account().Diamond - std::exchange(owned, account().Diamond);
    return std::ranges::any_of(std::array{1, 2, 3}, [=](int32 rank) {
      const int64 rest = paid - whole(MonsterRace::prizeOf(rank).Value);
      return rest >= 0 && rest < mostDropped;
    });
  };
  game->play("arrive; tap btnContents; tap CONTENTS_MONSTER_RACE; wait 0.2");
  EXPECT_FALSE(game.isOn("startBtn"));

  game->play("tap Button_Select; tap startBtn; await resultFrame; wait 0.5");
  owned = account().Diamond;
  const std::string shown = game->text("rewardValue");
  game->await("confirmBtn").get<Button>()->click();
  EXPECT_EQ(ToMoneyString(account().Diamond - owned), shown);
  EXPECT_TRUE(isPaidOnce());

  game->play("wait 0.2; tap Button_Select; tap startBtn; wait 2; back; wait 0.2");
  EXPECT_TRUE(isPaidOnce());
  game->play("tap toggleRaceOff; tap Button_Select; tap startBtn; wait 0.2");
  EXPECT_TRUE(isPaidOnce());

  game->play("tap toggleRaceOff; tap Button_Select; tap startBtn; wait 2");
  const int64 running = account().Diamond;
  game.restart();
  game.arrive();
  EXPECT_GE(account().Diamond, running + MonsterRace::prizeOf(3).Value);
  EXPECT_EQ(MonsterRace::races.left(), MonsterRace::races.full() - 4);

  // Nobody can win all races by leaving at the start, where all runners are equal.
  constexpr int32 many = 10;
  store().UpdateContentQuota(MonsterRace::races.type, MonsterRace::races.subType, serverTime(), many);
  owned = account().Diamond;
  game->play("tap btnContents; tap CONTENTS_MONSTER_RACE");
  for (int race = 0; race < many; ++race) game->play("tap Button_Select; tap startBtn; wait 0.1; back");
  EXPECT_EQ(MonsterRace::races.left(), 0);
  EXPECT_LT(account().Diamond, owned + many * MonsterRace::prizeOf(1).Value);
}

TEST(MiniGames, followersRunErrandsWhileTheGameIsClosedAndCardsWork) {
  RunningGame game("--account new");
  game->play("arrive; stage RANDOMCARD; give DIAMOND 3000; arrive; tap btnContents; tap CONTENTS_FOLLOWER");
  for (int hired = 1; hired <= 10; ++hired) {
    game->play(hired <= 3 ? "tap btnRecruitmentFree; wait 0.1" : "tap btnRecruitmentPaid; wait 0.1");
    std::vector<int32> grades;
    for (const Node* candidate : game->await("FollowerRecruitmentPopup/objList").children())
      grades.push_back(gradeOf(*candidate));
    const bool chooses = hired % 2 == 0;
    const int32 grade = chooses ? grades.front() : std::ranges::max(grades), before = followersOwned(grade);
    game->play(chooses ? "tap Button_Hire" : "back; wait 1");
    EXPECT_EQ(followersOwned(), hired) << "he has paid for him";
    EXPECT_EQ(followersOwned(grade), before + 1) << (chooses ? "his choice" : "the best one");
  }
  for (const auto& [grade, followers] : store().FollowerList)
    EXPECT_TRUE(tables().GetFollowerQuestDatas().first([wanted =
                                                            ItemGrade(grade)](const FollowerQuestData& row) {
      return row.FellowerGrade == wanted;
    })) << "no errand takes grade "
        << grade;

  for (int more = 0; more < 3; ++more)  // enough for any errand of the player's league
    for (ItemGrade grade : {ItemGrade::GRADE_1, ItemGrade::GRADE_5}) player().HireFollower(grade);
  const Node& lastErrand = *game->await("UIContentsFollower/itemList").children().back();
  lastErrand.child("Button_Accept")->get<Button>()->click();
  game.restartAfter(8);
  game->play("arrive; tap btnContents; tap CONTENTS_FOLLOWER");
  Button& claim = *game->await("Button_GetReward").get<Button>();
  EXPECT_TRUE(
      ContentsNotification::Instance->IsContentsAvailable(NotificationType::FOLLOWER_CONTENT_REMAINING));
  claim.click();
  game->play("wait 0.2");
  EXPECT_FALSE(claim.isShown());

  game->play("tap CONTENTS_RADOMCARD; wait 1; tap Button_Select; tap Button_Card#1; tap Button_Select#2");
  game->play("await buffDescList/row");
  EXPECT_FALSE(game.isOn("Button_Select"));
}
