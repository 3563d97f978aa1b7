// The rankings of all players and guilds on the server. The main screen creates this window hidden, because
// the window also opens the player profiles that other screens request.
#include "app/Amounts.h"
#include "engine/Templates.h"
#include "records/messages/Duel.h"
#include "records/messages/Guild.h"
#include "records/messages/GuildActions.h"
#include "records/messages/RaidAndTower.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/challenge/RankerInfoPopup.h"
#include "ui/challenge/RankingWindow.h"
#include "ui/guild/GuildAssault.h"
#include "widgets/TabStrip.h"

namespace {

class RankingPopup : public RankingWindow {
 public:
  // Any subject other than `ofGuilds` asks for the current tab again, so reopening the window
  // refreshes what the player last looked at.
  void request(int32 subject) override { ChangeMenu(subject == ofGuilds ? GUILD : menuList->current()); }

  void created() override {
    // A tab is only chosen when its list has arrived.
    menuList->mayChoose = [this](int tab) {
      // The click only asks the server. The tab changes in `choose`, once the answer is there, so
      // that the old list never stands under the new tab.
      ChangeMenu(tab);
      return false;
    };
    // The index of a row is used directly in `subjects_`, so that vector must be filled in the
    // same order as the list and have an entry for each row.
    list->tapped = [this](int index) { showInfo(subjects_[static_cast<std::size_t>(index)]); };

    onPlayers<StageRankingSuccessResPacket>(STAGE, [](auto& user) { return leagueText(user.MaxStageNo); });
    onPlayers<BattlePowerRankingSuccessResPacket>(
        BATTLE_POWER, [](auto& user) { return ToDamageString(user.BattlePower); });
    onPlayers<RaidRankingSuccessResPacket>(RAID, [](auto& user) { return ToDamageString(user.MaxDamage); });
    onPlayers<DuelRankingSuccessResPacket>(DUEL, [](auto& user) {
      // Only the level of the first hero counts as the score. A user without heroes gets an empty
      // text instead of an access past the end.
      return user.HeroLevelList.empty() ? "" : GetText("TEXT_USER_LEVEL_INFO", user.HeroLevelList[0]);
    });
    onAnswer<GuildRankingSuccessResPacket>(&RankingPopup::SetGuildRankingData);

    // These replies bypass `onAnswer` and its count of requests, so profiles also open when
    // another screen has asked for them.
    listen(reply<GetRankerInfoResPacket>(), [](const GetRankerInfoResPacket& answer) {
      if (answer.RankerInfo) showRankerInfo(*answer.RankerInfo);
    });
    listen(reply<GetGuildMemberResPacket>(), [](const GetGuildMemberResPacket& guild) {
      // Without a member list there are no targets to show, so nothing opens.
      if (!guild.MemberList.absent()) showAssaultTargets(guild);
    });
    // Once a duel request has succeeded, the ranking gives way.
    listen(reply<RequestDuelSuccessResPacket>(), [this] { Hide(); });
  }

 private:
  // The values are also the positions of the tabs, because they are compared with
  // `menuList->current()`. The order here and in the tab strip must stay the same.
  enum MenuType { STAGE, BATTLE_POWER, RAID, DUEL, GUILD };
  PARTS((TabStrip, menuList), (Podium, rankerFrame), (Node, guildFrame))

  void ChangeMenu(int tab) {
    switch (tab) {
      case STAGE:
        return ask(StageRankingReqPacket());
      case BATTLE_POWER:
        return ask(BattlePowerRankingReqPacket());
      case RAID:
        // Players who have opened the second raid see its ranking, others that of the first.
        return ask(RaidRankingReqPacket{isOpen("CONTENTS_LIMIT_FOR_RAID_2") ? 2 : 1});
      case DUEL:
        return ask(DuelRankingReqPacket());
      default:
        return ask(GuildRankingReqPacket());
    }
  }

  template <class Reply, class Score>
  void onPlayers(MenuType tab, Score score) {
    // The answer is handled in a fixed order: `choose` empties `subjects_`, then the loop fills
    // it, then the list is shown. Calling `choose` later would delete the new entries and leave
    // the rows without subjects.
    auto show = [this, tab, score](const Reply& answer) {
      choose(tab);
      for (const auto& user : answer.Ranking) subjects_.push_back(user->UserNo);
      rankerFrame->show(answer.Ranking);
      showPlayers(answer.Ranking, answer.MyRank, score);
    };
    // Only the raid tab opens the window without a list. For the others, the player gets the
    // message and the window stays as it was.
    onAnswer<Reply>(show, tab == RAID);
  }

  void SetGuildRankingData(const GuildRankingSuccessResPacket& answer) {
    choose(GUILD);
    // For this tab the vector holds guild numbers instead of user numbers; `showInfo` tells them
    // apart by the chosen tab.
    for (const auto& guild : answer.Ranking) subjects_.push_back(guild->GuildNo);
    showGuilds(answer.Ranking, [](auto& guild) { return formatText("Lv.{0}", int{guild.GuildLevel}); });
  }

  // Switches everything that depends on the tab. Podium and guild frame exclude each other: guilds
  // have no heroes to put on the podium.
  void choose(MenuType tab) {
    menuList->choose(tab);
    rankerFrame->node().setActive(tab != GUILD);
    guildFrame->setActive(tab == GUILD);
    subjects_.clear();
  }

  void showInfo(int64 subject) {
    // Numbers below 1 belong to no player or guild, so no request is sent for them.
    if (subject < 1)
      toast("TEXT_TARGET_NOT_FOUND");
    else if (menuList->current() == GUILD)
      send(GetGuildMemberReqPacket{static_cast<int32>(subject)});
    else
      send(GetRankerInfoReqPacket{subject});
  }

  std::vector<int64> subjects_;  // the player or guild of each row
};

COMPONENT(RankingPopup)

}  // namespace
