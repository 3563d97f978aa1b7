#include "app/Amounts.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "records/messages/RaidAndTower.h"
#include "support/OtherPlayer.h"
#include "widgets/RankingList.h"
#include "widgets/TabStrip.h"

namespace {

// Returns the ranks of the lines that can be tapped, in ascending order.
std::vector<int> ranksInView(RunningGame& game) {
  std::vector<int> ranks;
  for (Node* line : game->await("list/lines").children())
    if (line->active() && game->isReachable(*line))
      ranks.push_back(std::atoi(line->child("Text_Rank")->get<Label>()->text().c_str()));
  std::ranges::sort(ranks);
  return ranks;
}

TEST(Ranking, opensWithItsListScrollsToItsEndAndShowsProfiles) {
  RunningGame game("--account mid");
  game.arrive();
  game->play("server refuse STAGE_RANKING_REQ; tap btnRanking; wait 0.5; server refuse");
  EXPECT_FALSE(game->find("RankingPopup"));
  game->tap("btnRanking");
  EXPECT_EQ(game->text("RankingPopup/myScore"), "61");

  game->await("list/scroll").get<ScrollView>()->setPosition(0);
  game->wait(0.1);
  const std::vector<int> ranks = ranksInView(game);
  ASSERT_GE(ranks.size(), 6);
  EXPECT_EQ(ranks.back(), 100);
  EXPECT_EQ(ranks.back() - ranks.front() + 1, ranks.size());

  // Lines are used again when the list scrolls: a tap opens the profile of the player who is shown now.
  for (Node* line : game->await("list/lines").children()) {
    if (line->child("Text_Rank")->get<Label>()->text() != "99") continue;
    line->get<Button>()->click();
    EXPECT_TRUE(
        game->text("RankerInfoPopup/txtUserName").ends_with(line->child("Text_Name")->get<Label>()->text()));
  }

  // The icons of one profile don't appear in the next one.
  game->play("back; tap BATTLE_POWER; wait 0.5; tap list/line#1; await RankerInfoPopup; back; tap list/line");
  EXPECT_TRUE(game->text("RankerInfoPopup/txtUserName").ends_with("Maxine"));
  EXPECT_EQ(game->await("RankerInfoPopup/equipment").children().size(), 4);
  EXPECT_EQ(game->await("RankerInfoPopup/accessories").children().size(), 3);
  EXPECT_EQ(game->await("RankerInfoPopup/activeSkills").children().size(), 5);
  EXPECT_EQ(game->await("RankerInfoPopup/passiveSkills").children().size(), 5);

  // The last tab that is tapped counts, even if the list of the one before hasn't arrived yet.
  game->play("back");
  for (const char* tab : {"STAGE", "DUEL"}) game->await(tab).get<Button>()->click();
  game->wait(0.5);
  EXPECT_EQ(game->await("RankingPopup/menuList").get<TabStrip>()->current(), 3);

  game->play("tap GUILD; wait 0.5");
  EXPECT_EQ(game->text("list/line/Text_Name"), "Iron Wolves");
  EXPECT_EQ(game->text("RankingPopup/myScore"), "1") << "the rank of the player's own guild";

  // The raids' ranking is that of the last raid that the player has opened. The second player there isn't the
  // second in the other rankings.
  const auto ranking = OtherPlayer("Kim").ask<RaidRankingSuccessResPacket>(RaidRankingReqPacket{2}).Ranking;
  game->play("tap RAID; wait 0.5");
  EXPECT_EQ(game->text("list/line/Text_Score"), ToDamageString(ranking.at(0)->MaxDamage));
  game->tap("list/line#1");
  EXPECT_TRUE(game->text("RankerInfoPopup/txtUserName").ends_with(game->text("list/line#1/Text_Name")));
  game->play("back; tap BATTLE_POWER; wait 0.5");

  // If the list of a tab doesn't arrive, the tab isn't chosen. An answer doesn't open a window that was
  // closed.
  game->play("server refuse DUEL_RANKING_REQ; tap DUEL; wait 0.5; server refuse");
  EXPECT_EQ(game->await("RankingPopup/menuList").get<TabStrip>()->current(), 1);
  game->await("RankingPopup/RAID").get<Button>()->click();
  PopupManager::Instance->HideAllPopups();
  game->wait(0.5);
  EXPECT_FALSE(game->find("RankingPopup"));
}

TEST(Ranking, placesArePaidAgainAfterANightThatTheComputerSlept) {
  RunningGame game("--account mid");
  game.arrive();
  auto isPaid = [] {
    return store().GetRankingProperty()->GetReward && store().GetRaidRanking(1)->GetReward &&
           store().GetRaidRanking(2)->GetReward;
  };
  auto isDue = [] {
    return !store().GetRankingProperty()->GetReward && !store().GetRaidRanking(1)->GetReward;
  };
  game->play("tap btnChallenge; tap CHALLENGE_DUEL; tap btnGetRankingReward; tap btnGetReward; wait 1; back");
  game->play("tap CHALLENGE_RAID; tap UIContentsRaid/btnGetRankingReward; tap btnGetReward; wait 1");
  game->play("back; tap rightArrowBtn; tap UIContentsRaid/btnGetRankingReward; tap btnGetReward");
  EXPECT_TRUE(game->comes(isPaid));
  game->away(24);
  EXPECT_TRUE(game->comes(isDue));
}

}  // namespace
