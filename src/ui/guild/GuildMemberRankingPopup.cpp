// The guild's members, ranked by raids, assaults, the tower and the relic war.
#include "app/Amounts.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "records/messages/GuildActions.h"
#include "records/messages/Ranking.h"
#include "ui/challenge/RankingWindow.h"
#include "ui/guild/GuildTexts.h"
#include "widgets/TabStrip.h"

namespace {

class GuildMemberRankingPopup : public StackPopup {
 public:
  void created() override {
    menuList->chosen = [this](int) { request(); };
    list->tapped = [this](int place) { showRankerInfo(static_cast<std::size_t>(place)); };
    listen(reply<GuildMemberRankingResPacket>(), [this](const GuildMemberRankingResPacket& answer) {
      if (answer.RankingType != menuList->current()) return;
      rankingList_ = answer.RankingList;
      dirty();
    });
  }

  // Keeps the last list when the window opens again, unless the player has changed guilds.
  void OnActivated() override {
    if (std::exchange(guildNo_, account().GuildNo) == account().GuildNo) return;
    rankingList_.clear();
    request();
  }

 protected:
  void redraw() override {
    std::vector<RankingLine::Entry> entries;
    for (const auto& member : rankingList_)
      entries.push_back({.name = member->UserName,
                         .score = ToDamageString(member->Score),
                         .guild = formatText("[{0}]", gradeText(member->Grade)),
                         .face = faceOf(*this, member->CostumeId),
                         .frame = faceFrameOf(*this, member->CostumeFrameId),
                         .flag = flagOf(*this, member->CountryCode),
                         .mine = member->UserNo == player().UserNo(),
                         .guildColor = gradeColor(member->Grade)});
    list->show(std::move(entries));
    podium->show(rankingList_);
  }

 private:
  using Info = GuildMemberRankingResPacket::GuildMemberRankingInfo;
  PARTS((TabStrip, menuList), (Podium, podium), (RankingList, list))

  void request() { send(GuildMemberRankingReqPacket{static_cast<uint8>(menuList->current())}); }

  void showRankerInfo(std::size_t place) {
    if (place >= rankingList_.size()) return;
    const int64 userNo = rankingList_[place]->UserNo;
    if (userNo < 1) return toast("TEXT_TARGET_NOT_FOUND");
    send(GetRankerInfoReqPacket{userNo});
  }

  List<Ref<Info>> rankingList_;
  int64 guildNo_ = 0;  // the guild of the list
};

}  // namespace

COMPONENT(GuildMemberRankingPopup)
