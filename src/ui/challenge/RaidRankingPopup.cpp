// The ranking of a raid by damage, for players and for guilds. The guilds' tab also shows the rewards for
// their places.
#include "app/Amounts.h"
#include "engine/Templates.h"
#include "records/messages/Guild.h"
#include "records/messages/GuildActions.h"
#include "records/messages/RaidAndTower.h"
#include "ui/challenge/RaidRankingReward.h"
#include "ui/challenge/RankBands.h"
#include "ui/challenge/RankingWindow.h"
#include "widgets/TabStrip.h"

namespace {

class RaidRankingPopup : public RankingWindow {
 public:
  void request(int32 raidId) override {
    raidId_ = raidId;
    // Each new request starts with the players' ranking, whichever tab was chosen when the window
    // was last open.
    ChangeMenu(RAID);
  }

  void created() override {
    // A tab is only chosen when its list has arrived.
    menuList->mayChoose = [this](int tab) {
      // A click on a tab only sends the request. Returning false refuses the change for now, and
      // the handler of the answer chooses the tab later, so the tab and the list below it always
      // belong together.
      ChangeMenu(tab);
      return false;
    };
    // Passing true opens the window even if the server has no list yet. The player can then still
    // reach the other tab.
    onAnswer<RaidRankingSuccessResPacket>(&RaidRankingPopup::SetRaidRankingData, true);
    onAnswer<GuildRaidRankingSuccessResPacket>(&RaidRankingPopup::SetGuildRaidRankingData, true);
  }

 private:
  enum MenuType { RAID, GUILD };
  PARTS((TabStrip, menuList), (Podium, rankerFrame), (Node, guildFrame), (RankBands, guildRankingReward))

  void ChangeMenu(int tab) {
    if (tab == GUILD)
      ask(GuildRaidRankingReqPacket{raidId_});
    else
      ask(RaidRankingReqPacket{raidId_});
  }

  void SetRaidRankingData(const RaidRankingSuccessResPacket& answer) {
    menuList->choose(RAID);
    guildFrame->setActive(false);
    // `Podium::show` also makes the podium visible again, which undoes what the guilds' tab did to
    // it.
    rankerFrame->show(answer.Ranking);
    showPlayers(answer.Ranking, answer.MyRank, [](auto& user) { return ToDamageString(user.MaxDamage); });
  }

  void SetGuildRaidRankingData(const GuildRaidRankingSuccessResPacket& answer) {
    menuList->choose(GUILD);
    guildFrame->setActive(true);
    rankerFrame->node().setActive(false);
    // The rank is the guild's position in the received list. A guild that isn't in the list gets
    // 0, and then no band of the rewards is marked, because the bands start at rank 1.
    const int32 myRank =
        showGuilds(answer.Ranking, [](auto& guild) { return ToDamageString(guild.TotalDamage); });
    guildRankingReward->show(tables().GetRaidRankingRewards(raidOfRewards, RaidType::GUILD), myRank);
  }

  int32 raidId_ = 1;
};

COMPONENT(RaidRankingPopup)

}  // namespace
