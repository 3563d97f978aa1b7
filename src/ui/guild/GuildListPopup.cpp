// Guilds that the player can join: a page of recommended ones, or the result of a search.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/TextInput.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/GuildRequests.h"
#include "ui/guild/GuildTexts.h"
#include "widgets/RankingList.h"

namespace {

class GuildListPopup : public StackPopup {
 public:
  void created() override {
    listen(reply<ApplyGuildResPacket>(), [this] {
      if (isShown() && account().GuildNo < 1) toast("TEXT_APPLY_GUILD_WAITING_OK");
    });
    listen(failed(), [this](PACKET_RESULT result) {
      if (result == PACKET_RESULT::SEARCH_GUILD_FAIL_NO_GUILD) guildNameInputField->setText("");
    });
    refreshBtn->clicked = [] { refreshGuildList(); };
    searchBtn->clicked = guildNameInputField->entered = [this] { searchGuild(guildNameInputField->text()); };
  }

  void OnActivated() override {
    if (Guild::Instance->RecommendedGuildList.empty()) refreshGuildList();
  }

  // Closes the window once the player is in a guild: right after applying, or later, when an officer accepts.
  void frame() override {
    if (account().GuildNo >= 1) Hide();
  }

 protected:
  void redraw() override {
    itemList.fill(
        Guild::Instance->RecommendedGuildList,
        [this](ItemWiget& row, const Ref<GuildRecommendationInfo>& info) { drawGuild(row, *info); });
  }

 private:
  PARTS((TextInput, guildNameInputField), (Button, searchBtn), (Button, refreshBtn))
  ROW(ItemWiget, (Image, icon, "Icon"), (Label, guildLevel), (Label, guildName), (Label, leaderName),
      (Label, memberCount), (Label, joinType), (Label, introduction), (Button, applyBtn, "Button_Apply"))
  ROWS((ItemWiget, itemList))

  static void refreshGuildList() {
    send(GetGuildRecommendationReqPacket{Guild::Instance->NextRecommendedIndex});
  }

  void drawGuild(ItemWiget& row, const GuildRecommendationInfo& info) {
    const GuildProperty& guild = *info.Prop;
    const bool free = guild.JoinType == static_cast<uint8>(GuildJoinType::JOIN_FREE);
    row.icon->setSprite(guildMarkOf(*this, guild.EmblemId));
    row.guildLevel->setText(formatText("Lv.{0}", guild.GuildLevel));
    row.guildName->setText(foreignText(guild.GuildName));
    row.leaderName->setText(namedText("TEXT_GUILD_MEMBER_GRADE_LEADER", foreignText(info.GuildLeaderName)));
    row.memberCount->setText(
        memberCountText(static_cast<std::size_t>(info.CurrentMemberCount), guild.GuildLevel));
    row.joinType->setText(GetText(free ? "TEXT_JOIN_FREE" : "TEXT_JOIN_PERMISSION"));
    row.joinType->color = Color::rgb(free ? 0x7dffa0 : 0xffd84c);
    row.introduction->setText(foreignText(guild.Introduction));
    row.applyBtn->clicked = [guildNo = guild.GuildNo] { send(ApplyGuildReqPacket{guildNo, false}); };
  }
};

}  // namespace

COMPONENT(GuildListPopup)
