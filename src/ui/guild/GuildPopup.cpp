// The guild's main window: ways to join a guild, and for members its state, its people and its other windows.
#include "app/HelpPopup.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/GuildRequests.h"
#include "records/messages/Duel.h"
#include "ui/guild/GuildMemberManagementPopup.h"
#include "ui/guild/GuildTexts.h"
#include "ui/main/Navigation.h"
#include "ui/relic/WorldMapPopup.h"
#include "ui/shared/HeroName.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/Counter.h"
#include "widgets/RankingList.h"
#include "widgets/StandOut.h"

namespace {

constexpr const char* relicWarRule = "CONTENTS_LIMIT_FOR_RELIC_WAR";

class GuildPopup : public StackPopup {
 public:
  void created() override {
    listen(reply<PROTOCOL::LEAVE_GUILD_RES>(), [] { toast("TEXT_GUILD_LEAVE_OK"); });
    listen(reply<WorldMapInfoResPacket>(), [](const WorldMapInfoResPacket& map) {
      if (auto* popup = PopupManager::Instance->ShowPopup<WorldMapPopup>("WorldMapPopup"))
        popup->SetData(map.MarkerInfoList);
    });
    listen(reply<RequestDuelSuccessResPacket>(), &GuildPopup::Hide);
    listen(Battle::OnBattleChanged, [this](BattleContentsType mode) {
      if (mode == BattleContentsType::RELIC_WAR) Hide();
    });
    bindButtons();
    guildPoints->value = [] { return static_cast<double>(Guild::Instance->GuildProp.GuildFunds); };
    memberPoints->value = [] {
      return ownMembership() ? static_cast<double>(ownMembership()->GuildFunds) : 0;
    };
  }

  void OnActivated() override {
    findOwnRow_ = true;
    if (Battle::Instance->BattleContentsType() == BattleContentsType::RELIC_WAR) ShowWorldMap(true);
  }

 protected:
  void redraw() override {
    const bool member = account().GuildNo >= 1;
    memberPage->setActive(member);
    nonMemberPage->setActive(!member);
    invitationDot->setActive(!Guild::Instance->InvitationList.empty());
    applicantDot->setActive(!Guild::Instance->AdmissionWaitingList.empty());
    relicLock->setActive(!isOpen(relicWarRule));
    if (!member)
      return speech->below<Label>()->setText(GetText("TEXT_GUILD_MANAGER_INTRODUCTION", heroName(store())));
    updateGuildInfo();
    updateBuffs();
    updateMemberList();
  }

 private:
  PARTS((Node, nonMemberPage), (Node, speech), (Button, btnCreate), (Button, btnJoin),
        (Button, btnInvitations), (Node, invitationDot), (Button, btnHelp))
  PARTS((Node, memberPage), (Image, mark), (Label, guildName), (Label, level), (Label, memberCount),
        (Slider, expBar), (Label, notice), (Counter, guildPoints), (Counter, memberPoints), (Node, buffHint),
        (ScrollView, memberScroll))
  PARTS((Button, btnRelicWar), (Node, relicLock), (Button, btnAssault), (Button, btnBuff), (Button, btnShop),
        (Button, btnAccountBook), (Button, btnMemberRanking), (Button, btnManagement), (Node, applicantDot))
  ROW(BuffIcon, (Image, icon, ""))
  ROW(ItemWidget, (Node, own, "Mine"), (Image, leagueIcon), (Label, grade), (Label, userName),
      (Label, league), (Label, attendance), (Button, btnAttendance), (Button, btnManage))
  ROWS((BuffIcon, buffIcons), (ItemWidget, itemList))

  void bindButtons() {
    const std::pair<Button*, const char*> doors[] = {
        {btnCreate.get(), "GuildCreationPopup"},
        {btnJoin.get(), "GuildListPopup"},
        {btnInvitations.get(), "GuildInvitationPopup"},
        {btnBuff.get(), "GuildBuffPopup"},
        {btnShop.get(), "GuildShopPopup"},
        {btnAccountBook.get(), "GuildAccountBookPopup"},
        {btnAssault.get(), "GuildAssaultRevengePopup"},
        {btnMemberRanking.get(), "GuildMemberRankingPopup"},
    };
    for (const auto& door : doors) door.first->clicked = [popup = door.second] { openPopup(popup); };
    btnRelicWar->clicked = [] { ShowWorldMap(false); };
    btnHelp->clicked = [] { showHelp("guild"); };
    btnManagement->clicked = [] {
      const GuildMemberProperty* member = ownMembership();
      if (!member) return;
      if (GuildRules::isOfficer(*member))
        openPopup("GuildManagementPopup");
      else
        confirmLeaving();
    };
  }

  // Requests the map of the relic war from the server. The map opens when the answer arrives.
  static void ShowWorldMap(bool force) {
    if (stageAdmitsOrToast(relicWarRule) && (force || mayOpenMenuOrToast())) send(WorldMapInfoReqPacket{});
  }

  void updateGuildInfo() {
    const GuildProperty& guild = Guild::Instance->GuildProp;
    mark->setSprite(guildMarkOf(*this, guild.EmblemId));
    guildName->setText(foreignText(guild.GuildName));
    notice->setText(guild.Notice.empty() ? GetText("TEXT_GUILD_NO_NOTICE") : foreignText(guild.Notice));
    memberCount->setText(memberCountText(Guild::Instance->MemberList.size(), guild.GuildLevel));
    level->setText(
        GetText("TEXT_NAMED_NUMBER", GetText("TEXT_GUILD_LEVEL"), formatText("Lv.{0}", guild.GuildLevel)));

    const bool highest = !tables().GetGuildLevelData(guild.GuildLevel + 1);
    const int64 current = tables().GetCurrentGuildExp(guild.GuildContribution);
    const int32 next = highest ? 0 : tables().GetNextGuildExp(guild.GuildContribution);
    expBar->node().below<Label>()->setText(formatText("{0}/{1}", current, next));
    expBar->setValueSilently(next > 0 ? static_cast<float>(current) / static_cast<float>(next) : 1);
    btnManagement->node().below<Label>()->setAlias(
        Guild::Instance->IsManager(player().UserNo()) ? "TEXT_GUILD_MANAGE" : "TEXT_GUILD_LEAVE");
  }

  void updateBuffs() {
    std::vector<AbilityType> running;
    for (const GuildBuffData& buff : tables().GetGuildBuffDatas())
      if (Guild::Instance->GetBuffSecondsLeft(buff.Id) > 0) running.push_back(buff.BuffAbility);
    buffIcons.fill(running, [](BuffIcon& row, AbilityType ability) {
      row.icon->setSprite("UI_Guild", "buff_" + nameOf(ability));
    });
    buffHint->setActive(running.empty());
  }

  void updateMemberList() {
    const Node* ownRow = nullptr;
    itemList.fill(Guild::Instance->MemberList, [&](ItemWidget& row, const Ref<Guild::Member>& member) {
      drawMember(row, *member);
      if (row.own->active()) ownRow = &row.node();
    });
    if (ownRow && std::exchange(findOwnRow_, false)) memberScroll->show(*ownRow);
  }

  static void drawMember(ItemWidget& row, const Guild::Member& member) {
    const GuildMemberProperty& record = *member.MemberProp;
    row.grade->setText(gradeText(record.Grade));
    standOut(*row.grade, gradeColor(record.Grade));
    row.userName->setText(foreignText(member.UserName));
    row.league->setText(leagueRankText(member.StageNo));
    if (const LeagueData* league = tables().GetLeague(member.StageNo))
      row.leagueIcon->setSprite("UI_LeagueIcon", league->IconImg);
    const bool attended = record.AttendanceDate != DateTime();
    row.attendance->setText(
        namedText("TEXT_GUILD_MEMBER_ATTENDANCE", attended ? record.AttendanceDate.text() : "-"));

    const bool own = record.UserNo == player().UserNo();
    row.own->setActive(own);
    row.btnAttendance->node().setActive(own);
    row.btnAttendance->setInteractable(guildAttendances.left() > 0);
    row.btnAttendance->clicked = [] {
      if (isConnected()) player().GiveGuildAttendanceReward();
    };
    const bool managed = !own && Guild::Instance->IsLeader(player().UserNo());
    row.btnManage->node().setActive(managed);
    // The texts for grade and check-in end before the row's button. If the row has no button, they use its
    // space, too.
    const float end = own || managed ? 225 : 450;
    for (Label* fact : {row.grade.get(), row.attendance.get()})
      fact->node().position.x = end - fact->node().size().x / 2;
    row.btnManage->clicked = [userNo = record.UserNo, grade = record.Grade] {
      if (auto* popup =
              PopupManager::Instance->ShowPopup<GuildMemberManagementPopup>("GuildMemberManagementPopup"))
        popup->SetData(userNo, grade);
    };
  }

  bool findOwnRow_ = false;  // scroll to the player's own row, because it has the check-in button
};

}  // namespace

COMPONENT(GuildPopup)
