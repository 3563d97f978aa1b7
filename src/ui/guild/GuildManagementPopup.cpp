// The window for the guild's officers, with its four panels.
#include "app/Popup.h"
#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/GuildRequests.h"
#include "ui/chat/ClearOnFailure.h"
#include "ui/guild/GuildForm.h"
#include "ui/guild/GuildTexts.h"
#include "ui/shared/OpenCondition.h"

namespace {

class GuildManagementPopup : public StackPopup {
 public:
  void created() override { listen(reply<PROTOCOL::UPDATE_GUILD_INFO_RES>(), &GuildManagementPopup::Hide); }

 private:
  void redraw() override { applicantDot->setActive(!Guild::Instance->AdmissionWaitingList.empty()); }

  PARTS((Node, applicantDot))
};

class ModifyGuildInfo : public View {
 public:
  void created() override {
    confirmBtn->clicked = [this] { confirmAction(); };
    disbandBtn->clicked = [] { disbandGuild(); };
    leaveBtn->clicked = [] { confirmLeaving(); };
    listen(reply<PROTOCOL::DISBAND_GUILD_RES>(), [] { toast("GUILD_DISBAND_FINISHED"); });
    listen(reply<PROTOCOL::UPDATE_GUILD_INFO_RES>(), [] { toast("GUILD_INFO_UPDATED"); });
  }

  void redraw() override {
    const bool leader = Guild::Instance->IsLeader(player().UserNo());
    disbandBtn->node().setActive(leader);
    leaveBtn->node().setActive(!leader);
  }

  void shown() override { form->show(Guild::Instance->GuildProp); }

 private:
  PARTS((GuildForm, form), (Button, confirmBtn), (Button, disbandBtn), (Button, leaveBtn))

  void confirmAction() {
    const GuildProperty& guild = Guild::Instance->GuildProp;
    const auto request = form->filledIn<UpdateGuildInfoReqPacket>();
    if (!admitsGuildInfo(request)) return;
    if (request.GuildName == guild.GuildName) {
      send(request);
    } else if (!GuildRules::mayRename(guild, serverTime())) {
      restoreName();
      toast("UPDATE_GUILD_INFO_FAIL_GUILD_NAME_CHANGE_TIME_LIMIT");
    } else {
      Popup::ShowOKCancel({.title = GetText("TEXT_GUILD_NAME_CHANGE_TITLE"),
                           .content = GetText("TEXT_GUILD_NAME_CHANGE_DESC"),
                           .onOK = [request] { send(request); },
                           .onCancel = [this] { restoreName(); }});
    }
  }

  void restoreName() { form->guildNameInputField->setText(Guild::Instance->GuildProp.GuildName); }

  static void disbandGuild() {
    if (!gradeAdmitsOrToast(GuildMemberGrade::LEADER)) return;
    Popup::ShowOKCancel({.title = GetText("TEXT_GUILD_DISBAND_TITLE"),
                         .content = GetText("TEXT_GUILD_DISBAND_DESC"),
                         .onOK = [] { send(DisbandGuildReqPacket{}); },
                         .cancel = true});
  }
};

class AcceptGuildAdmission : public View {
  void redraw() override {
    const auto& applicants = Guild::Instance->AdmissionWaitingList;
    empty->setActive(applicants.empty());
    itemList.fill(applicants, [](ItemWiget& row, const Ref<Guild::Applicant>& applicant) {
      if (const LeagueData* league = tables().GetLeague(applicant->StageNo))
        row.icon->setSprite("UI_LeagueIcon", league->IconImg);
      row.level->setText(leagueRankText(applicant->StageNo));
      row.name->setText(namedText("TEXT_APPLICANT", foreignText(applicant->UserName)));
      row.accept->clicked = answer(AcceptGuildAdmissionReqPacket{applicant->Prop->UserNo});
      row.refuse->clicked = answer(RefuseGuildAdmissionReqPacket{applicant->Prop->UserNo});
    });
  }

  PARTS((Node, empty))
  ROW(ItemWiget, (Image, icon, "Icon"), (Label, name, "Name"), (Label, level, "Note"),
      (Button, accept, "Button_Accept"), (Button, refuse, "Button_Refuse"))
  ROWS((ItemWiget, itemList))

  static std::function<void()> answer(auto request) {
    return [request] {
      if (gradeAdmitsOrToast(GuildMemberGrade::CO_LEADER)) send(request);
    };
  }
};

// A text field with a button that sends the text to the server.
template <class Request>
class OfficerTextField : public View {
 public:
  void created() override {
    clearOnFailure(*this, *inputField);
    confirmBtn->clicked = inputField->entered = [this] {
      if (gradeAdmitsOrToast(GuildMemberGrade::CO_LEADER) && !inputField->text().empty())
        send(Request{inputField->text()});
    };
  }

 protected:
  PARTS((TextInput, inputField), (Button, confirmBtn))
};

class InviteGuildMember : public OfficerTextField<InviteGuildReqPacket> {
 public:
  void created() override {
    OfficerTextField::created();
    listen(reply<PROTOCOL::INVITE_GUILD_RES>(), [this] {
      inputField->setText("");
      toast("TEXT_GUILD_INVITE_USER_OK");
    });
  }
};

class ModifyGuildNotice : public OfficerTextField<ChangeGuildNoticeReqPacket> {
 public:
  void created() override {
    OfficerTextField::created();
    listen(reply<ChangeGuildNoticeResPacket>(), [] { toast("TEXT_GUILD_MODIFY_NOTICE_OK"); });
  }
  void shown() override { inputField->setText(Guild::Instance->GuildProp.Notice); }
};

}  // namespace

COMPONENT(GuildManagementPopup)
COMPONENT(ModifyGuildInfo)
COMPONENT(AcceptGuildAdmission)
COMPONENT(InviteGuildMember)
COMPONENT(ModifyGuildNotice)
