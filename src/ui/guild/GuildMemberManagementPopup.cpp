#include "ui/guild/GuildMemberManagementPopup.h"

#include "engine/Templates.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/social/Guild.h"
#include "ui/guild/GuildTexts.h"

using enum GuildMemberGrade;

void GuildMemberManagementPopup::created() {
  actionBtnList->chosen = [this](int) { chosen_ = true; };
  confirmBtn->clicked = [this] { confirmAction(); };
  listen(reply<PROTOCOL::BANISH_GUILD_MEMBER_RES>(), [this] { finish("TEXT_ACTION_COMPLETED"); });
  listen(reply<ChangeGuildMemberGradeResPacket>(), [this](const ChangeGuildMemberGradeResPacket& answer) {
    const bool handedOver = answer.GradeToChange == static_cast<uint8>(LEADER);
    finish(handedOver ? "DELEGATE_GUILD_COMPLETED" : "CHANGE_GUILD_MEMBER_GRADE_COMPLETED");
  });
}

void GuildMemberManagementPopup::SetData(int64 userNo, int32 grade) {
  targetUserNo_ = userNo;
  actionBtnList->choose(grade - 1);
  chosen_ = true;
  dirty();
}

// Closes the window if the member leaves the guild. With --show, there is no member.
void GuildMemberManagementPopup::frame() {
  if (targetUserNo_ > 0 && !Guild::Instance->GetMember(targetUserNo_)) Hide();
}

void GuildMemberManagementPopup::redraw() {
  const Guild& guild = *Guild::Instance;
  const Guild::Member* target = guild.GetMember(targetUserNo_);
  targetName->setText(target ? foreignText(target->UserName) : "");

  const GuildLevelData* level = tables().GetGuildLevelData(guild.GuildProp.GuildLevel);
  if (!level) return;
  for (GuildMemberGrade grade : {CO_LEADER, ELITE, ADVANCED, INTERMEDIATE, MEMBER}) {
    const auto place = static_cast<std::size_t>(grade) - 1;
    if (place >= level->MemberGradeList.size()) break;
    Label& seats = *actionBtnList->tabs[place].node().child("Seats")->get<Label>();
    seats.setText(formatText("({0}/{1})", guild.GetMemberGradeCount(grade), level->MemberGradeList[place]));
  }
}

void GuildMemberManagementPopup::confirmAction() {
  const auto grade = static_cast<GuildMemberGrade>(actionBtnList->current() + 1);
  if (!chosen_) return toast("SELECT_GUILD_MEMBER_GRADE_TO_CHANGE");
  if (grade > MEMBER)
    send(BanishGuildMemberReqPacket{targetUserNo_});
  else
    send(ChangeGuildMemberGradeReqPacket{targetUserNo_, static_cast<uint8>(grade)});
}

void GuildMemberManagementPopup::finish(std::string_view alias) {
  toast(alias);
  Hide();
}

COMPONENT(GuildMemberManagementPopup)
