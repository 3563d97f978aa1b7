#include "player/social/GuildRequests.h"

#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "records/GuildRules.h"

using namespace GuildRules;

namespace {

bool holds(bool condition, std::string_view otherwise) {
  if (!condition) toast(otherwise);
  return condition;
}

bool admitsName(const std::string& name, int64 shortest) {
  const int64 length = utf16Length(name);
  return holds(length >= shortest && length <= longestName, "CREATE_GUILD_FAIL_INVALID_GUILD_NAME");
}

bool admitsForm(const auto& form, int64 shortest) {
  return admitsName(form.GuildName, shortest) &&
         holds(utf16Length(form.Introduction) <= longestIntroduction, "COMMON_GUILD_FAIL_INVALID_NOTICE") &&
         holds(form.EmblemId >= 1, "PLEASE_SELECT_GUILD_EMBLEM");
}

bool fightsForAnother(const RelicWarData& relic) {
  return tables().GetRelicWarDatas(relic.GroupId).first([&](const RelicWarData& other) {
    const auto record = store().GetRelicWar(other.RegionId);
    return other.RegionId != relic.RegionId && record && record->TotalDamage > 0;
  });
}

}  // namespace

const GuildMemberProperty* ownMembership() {
  const Guild::Member* member = Guild::Instance->GetMember(player().UserNo());
  return member && account().GuildNo >= 1 ? member->MemberProp.get() : nullptr;
}

bool gradeAdmitsOrToast(GuildMemberGrade lowest) {
  const GuildMemberProperty* member = ownMembership();
  return holds(member && gradeOf(*member) <= lowest, "COMMON_GUILD_FAIL_NO_AUTHORITY");
}

void repeatLostAttendance() {
  const GuildMemberProperty* member = ownMembership();
  const DateTime today = serverTime().date();
  if (member && guildAttendances.left() < 1 && member->RegistrationDate < today &&
      member->AttendanceDate < today)
    send(UpdateGuildAttendanceReqPacket{});
}

void payForFounding() {
  const Price paid = payForCompletedRequest(PROTOCOL::CREATE_GUILD_REQ, Guild::Instance->GetCreationPrice());
  auditSpent(whole(paid.amount), formatText("CD, GC, val:{0}, cur:{1}", -paid.amount, account().Diamond));
}

void payForLostFounding() {
  const ::GuildProperty& guild = Guild::Instance->GuildProp;
  const bool leads = guild.GuildNo > 0 && guild.LeaderUserNo == player().UserNo();
  if (leads && Deposits::Instance->isUnpaid(PROTOCOL::CREATE_GUILD_REQ)) payForFounding();
}

void foundGuild(const CreateGuildReqPacket& form) {
  if (admitsForm(form, shortestName) &&
      holds(Guild::Instance->GetCreationPrice().canPay(), "TEXT_NOTIFICATION_NOT_ENOUGH_DIAMOND"))
    send(form);
}

void searchGuild(const std::string& name) {
  if (admitsName(name, shortestName)) send(SearchGuildReqPacket{name});
}

bool admitsGuildInfo(const UpdateGuildInfoReqPacket& form) {
  return gradeAdmitsOrToast(GuildMemberGrade::LEADER) && admitsForm(form, 0);
}

std::string relicObstacle(const RelicWarData& relic) {
  const GuildMemberProperty* member = ownMembership();
  if (!member) return GetText("COMMON_GUILD_FAIL_NOT_GUILD_MEMBER");
  if (Guild::Instance->GuildProp.GuildLevel < relic.GuildLevelLimit)
    return GetText("TEXT_NOTIFICATION_RELIC_GUILD_LEVEL_LIMIT", relic.GuildLevelLimit);
  if (member->RegistrationDate.addHours(relic.GuildMemberLimit) > serverTime())
    return GetText("TEXT_NOTIFICATION_RELIC_MEMBER_JOIN_LIMIT", relic.GuildMemberLimit);
  if (account().MaxStageNo < relic.GuardianStageLimit)
    return GetText("TEXT_NOTIFICATION_RELIC_MEMBER_LEAGUE_LIMIT");
  if (fightsForAnother(relic)) return GetText("TEXT_RELIC_WAR_ALREADY_JOIN_OTHER_RELIC_IN_REGION");
  return "";
}

bool enterRelicWar(const RelicWarData& relic) {
  if (std::string obstacle = relicObstacle(relic); !obstacle.empty()) {
    notice(std::move(obstacle));
    return false;
  }
  Change change;
  if (!isConnected() || !relicEntries.spend(change, "UQ, RW, cur:{0}, id:{1}")) return false;
  Deposits::Instance->beginFight(change.receipt());
  return true;
}
