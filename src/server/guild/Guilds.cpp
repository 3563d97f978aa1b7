#include "server/guild/Guilds.h"

#include <algorithm>

#include "base/PlainText.h"

using namespace GuildRules;

namespace {

constexpr int64 attendancePoints = 100;

GuildMemberListNotifyPacket news(const ServerGuild& guild, MemberNews what,
                                 const std::vector<Account*>& who) {
  return {what, memberList<GuildMemberListNotifyPacket::GuildMemberInfo>(guild, who)};
}

template <class Record>
void tellOfficers(World& world, const ServerGuild& guild, const Record& record,
                  const Account* but = nullptr) {
  world.tellAll(record, [&](const Account& account) {
    auto member = guild.members.find(account.no());
    return &account != but && member != guild.members.end() && isOfficer(*member->second);
  });
}

void propose(World& world, Proposal::Kind kind, const ServerGuild& guild, const Account& account) {
  world.database.run("REPLACE INTO guild_proposal VALUES (?, ?, ?, ?)", int32{kind}, guild.record->GuildNo,
                     account.no(), world.now().ticks());
}

void withdraw(World& world, Proposal::Kind kind, int64 guildNo, int64 userNo) {
  world.database.run("DELETE FROM guild_proposal WHERE kind = ? AND guild = ? AND account = ?", int32{kind},
                     guildNo, userNo);
}

GuildAdmissionWaitingListNotifyPacket applicants(World& world, const ServerGuild& guild, int64 userNo) {
  using Info = GuildAdmissionWaitingListNotifyPacket::GuildAdmissionWaitingInfo;
  GuildAdmissionWaitingListNotifyPacket list;
  for (const Proposal& application : proposals(world, Proposal::Application, guild.record->GuildNo, userNo)) {
    const Account* applicant = world.find(application.userNo);
    if (!applicant) continue;
    const UserProperty& user = applicant->user();
    auto record = std::make_shared<GuildWaitingMemberProperty>(
        GuildWaitingMemberProperty{user.UserNo, application.guildNo, Waits, application.made});
    list.MemberList.push_back(
        std::make_shared<Info>(Info{user.CurrentLeagueNo, user.MaxStageNo, user.UserName, record}));
  }
  return list;
}

void tellApplicants(World& world, const Seat& officer) {
  if (!officer.account.session) return;
  auto list = applicants(world, officer.guild, anybody);
  if (!list.MemberList.empty()) officer.account.session->send(list);
}

// Deletes the list of applicants on the player's client, for example when the player is no officer any more.
// Clients keep the list until they are notified.
void takeApplicantsAway(World& world, const Seat& officer) {
  if (!officer.account.session) return;
  for (const Proposal& application : proposals(world, Proposal::Application, officer.member.GuildNo, anybody))
    officer.account.session->send(RefuseGuildAdmissionNotifyPacket{application.userNo});
}

void tellInvitations(World& world, const Account& guest, int64 guildNo) {
  using Info = GuildInvitationListNotifyPacket::GuildInvitationInfo;
  GuildInvitationListNotifyPacket list;
  for (const Proposal& invitation : proposals(world, Proposal::Invitation, guildNo, guest.no())) {
    const ServerGuild* guild = findGuild(world, invitation.guildNo);
    if (!guild) continue;
    auto record = std::make_shared<GuildInvitationProperty>(
        GuildInvitationProperty{guest.no(), invitation.guildNo, invitation.made});
    list.InfoList.push_back(
        std::make_shared<Info>(Info{record, guild->record->EmblemId, guild->record->GuildName}));
  }
  if (guest.session && !list.InfoList.empty()) guest.session->send(list);
}

void setGrade(World& world, const Seat& seat, GuildMemberGrade grade) {
  const bool wasOfficer = isOfficer(seat.member);
  seat.member.Grade = static_cast<uint8>(grade);
  publish(world, seat);
  if (isOfficer(seat.member) == wasOfficer) return;
  if (wasOfficer)
    takeApplicantsAway(world, seat);
  else
    tellApplicants(world, seat);
}

void endGuild(World& world, int64 guildNo) {
  for (const Proposal& invitation : proposals(world, Proposal::Invitation, guildNo, anybody))
    if (const Account* guest = world.find(invitation.userNo); guest && guest->session)
      guest->session->send(RefuseGuildInvitationResPacket{guildNo});
  world.database.run("DELETE FROM guild_proposal WHERE guild = ?", guildNo);
  world.database.run("DELETE FROM guild_paper WHERE guild = ?", guildNo);
  world.database.run("DELETE FROM guild WHERE no = ?", guildNo);
  world.guilds.erase(guildNo);
  tellEverybodysRanks(world);
}

uint8 levelAt(const CommonData& tables, int64 contribution) {
  int32 reached = 1;
  for (const GuildLevelData& level : tables.GetGuildLevelDatas()) {
    reached = level.Level;
    contribution -= level.Exp;
    if (contribution < 0) break;
  }
  return static_cast<uint8>(reached);
}

}  // namespace

Seat seatOf(World& world, Account& account, PACKET_RESULT stranger) {
  ServerGuild* guild = world.guildOf(account);
  if (!guild || !guild->members.contains(account.no())) throw Refusal{stranger};
  return {account, *guild, *guild->members.at(account.no())};
}

Seat officersSeat(World& world, Account& account, PACKET_RESULT stranger, PACKET_RESULT tooLow) {
  Seat seat = seatOf(world, account, stranger);
  if (!isOfficer(seat.member)) throw Refusal{tooLow};
  return seat;
}

Seat leadersSeat(World& world, Account& account, PACKET_RESULT stranger, PACKET_RESULT tooLow) {
  Seat seat = seatOf(world, account, stranger);
  if (gradeOf(seat.member) != GuildMemberGrade::LEADER) throw Refusal{tooLow};
  return seat;
}

std::vector<Account*> membersOf(const World& world, const ServerGuild& guild) {
  std::vector<Account*> accounts;
  for (auto& [no, member] : guild.members)
    if (Account* account = world.find(no); account && account->user().GuildNo == member->GuildNo)
      accounts.push_back(account);
  return accounts;
}

bool isFull(World& world, const ServerGuild& guild) {
  const GuildLevelData* level = world.tables().GetGuildLevelData(guild.record->GuildLevel);
  return !level || std::ssize(guild.members) >= level->MaxMember;
}

bool hasFreeSeat(World& world, const ServerGuild& guild, GuildMemberGrade grade) {
  const GuildLevelData* level = world.tables().GetGuildLevelData(guild.record->GuildLevel);
  const auto place = static_cast<std::size_t>(grade) - 1;
  if (!level || place >= level->MemberGradeList.size()) return false;
  auto taken = std::ranges::count(guild.members, grade, [](auto& entry) { return gradeOf(*entry.second); });
  return taken < level->MemberGradeList[place];
}

ServerGuild* findGuild(World& world, int64 guildNo) {
  auto guild = world.guilds.find(guildNo);
  return guild == world.guilds.end() ? nullptr : &guild->second;
}

ServerGuild* findGuild(World& world, std::string_view name) {
  const std::u32string wanted = capitals(name);
  ServerGuild* similar = nullptr;
  for (auto& [no, guild] : world.guilds) {
    if (guild.record->GuildName == name) return &guild;
    if (!similar && capitals(guild.record->GuildName.str()) == wanted) similar = &guild;
  }
  return similar;
}

void publish(World& world, const ServerGuild& guild) {
  world.save(guild);
  tellMembers(world, guild, GuildInfoNotifyPacket{guild.record});
}

void publish(World& world, const Seat& seat) {
  world.save(seat.member);
  tellMembers(world, seat.guild, news(seat.guild, Changed, {&seat.account}));
}

void tellEverything(World& world, const Seat& seat) {
  Session* session = seat.account.session;
  if (!session) return;
  session->send(GuildInfoNotifyPacket{seat.guild.record});
  session->send(news(seat.guild, WholeList, membersOf(world, seat.guild)));
  auto buffs = guildList<GuildBuffNotifyPacket>(world, seat.guild);
  std::erase_if(buffs.BuffList, [&](auto& buff) { return buff->BuffExpiredTime <= world.now(); });
  session->send(buffs);
  session->send(guildList<GuildAccountBookNotifyPacket>(world, seat.guild));
  session->send(guildList<GuildAssaultNotifyPacket>(world, seat.guild));
  tellRelicRanks(world, seat);
}

std::string readGuildList(World& world, const ServerGuild& guild, std::string_view name) {
  std::string stored;
  world.database.each(
      "SELECT content FROM guild_paper WHERE guild = ? AND name = ?",
      [&](std::string_view content) { stored = content; }, guild.record->GuildNo, name);
  return stored;
}

void writeGuildList(World& world, const ServerGuild& guild, std::string_view name, const Bytes& payload) {
  world.database.run("REPLACE INTO guild_paper VALUES (?, ?, ?)", guild.record->GuildNo, name, payload);
}

// Joining and leaving

std::vector<Proposal> proposals(World& world, Proposal::Kind kind, int64 guildNo, int64 userNo) {
  std::vector<Proposal> found;
  world.database.each(
      "SELECT guild, account, made FROM guild_proposal"
      " WHERE kind = ?1 AND ?2 IN (0, guild) AND ?3 IN (0, account) ORDER BY made",
      [&](int64 guild, int64 account, int64 made) {
        found.push_back({guild, account, DateTime(made)});
      },
      int32{kind}, guildNo, userNo);
  return found;
}

void apply(World& world, const ServerGuild& guild, const Account& applicant) {
  propose(world, Proposal::Application, guild, applicant);
  tellOfficers(world, guild, applicants(world, guild, applicant.no()));
}

void invite(World& world, const ServerGuild& guild, const Account& guest) {
  propose(world, Proposal::Invitation, guild, guest);
  tellInvitations(world, guest, guild.record->GuildNo);
}

void closeApplication(World& world, const ServerGuild& guild, int64 applicant, bool accepted,
                      const Account* officer) {
  withdraw(world, Proposal::Application, guild.record->GuildNo, applicant);
  if (accepted)
    tellOfficers(world, guild, AcceptGuildAdmissionNotifyPacket{applicant}, officer);
  else
    tellOfficers(world, guild, RefuseGuildAdmissionNotifyPacket{applicant}, officer);
}

void closeInvitation(World& world, int64 guildNo, int64 guest) {
  withdraw(world, Proposal::Invitation, guildNo, guest);
}

void tellProposals(World& world, Account& player) {
  tellInvitations(world, player, anybody);
  if (!world.guildOf(player)) return;
  if (Seat seat = seatOf(world, player); isOfficer(seat.member)) tellApplicants(world, seat);
}

ServerGuild& foundGuild(World& world, GuildProperty record) {
  record.GuildNo = world.database.next("guild", world.guilds);
  record.GuildLevel = std::max<uint8>(record.GuildLevel, 1);
  record.ServerLevel = World::serverLevel;
  record.ServerNo = World::serverNo;
  ServerGuild& guild = world.guilds[record.GuildNo];
  guild.record = std::make_shared<GuildProperty>(std::move(record));
  world.save(guild);
  return guild;
}

void admit(World& world, ServerGuild& guild, Account& account, GuildMemberGrade grade) {
  const int64 no = account.no(), guildNo = guild.record->GuildNo;
  for (const Proposal& application : proposals(world, Proposal::Application, anybody, no))
    if (const ServerGuild* asked = findGuild(world, application.guildNo))
      closeApplication(world, *asked, no, asked == &guild);
  closeInvitation(world, guildNo, no);

  auto member = std::make_shared<GuildMemberProperty>(GuildMemberProperty{
      .UserNo = no, .GuildNo = guildNo, .Grade = static_cast<uint8>(grade), .RegistrationDate = world.now()});
  guild.members[no] = member;
  account.user().GuildNo = guildNo;
  world.save(*member);
  world.save(account, &PropertyStorage::UserProp);

  world.tellAll(news(guild, Joined, {&account}),
                [&](const Account& other) { return other.no() != no && guild.members.contains(other.no()); });
  tellEverything(world, {account, guild, *member});
}

void dismiss(World& world, Account& account) {
  const Seat seat = seatOf(world, account);
  ServerGuild& guild = seat.guild;
  if (isOfficer(seat.member)) takeApplicantsAway(world, seat);
  const auto farewell = news(guild, Left, {&account});
  guild.members.erase(account.no());
  account.user().GuildNo = 0;
  world.database.run("DELETE FROM guild_member WHERE account = ?", account.no());
  world.save(account, &PropertyStorage::UserProp);
  tellMembers(world, guild, farewell);

  findLeader(world, guild);
}

void findLeader(World& world, ServerGuild& guild) {
  const std::vector<Account*> members = membersOf(world, guild);
  if (members.empty()) return endGuild(world, guild.record->GuildNo);
  if (guild.members.contains(guild.record->LeaderUserNo)) return;
  Account* next =
      std::ranges::min(members, {}, [&](Account* other) { return guild.members.at(other->no())->Grade; });
  appoint(world, seatOf(world, *next), GuildMemberGrade::LEADER);
}

void appoint(World& world, const Seat& seat, GuildMemberGrade grade) {
  const GuildMemberGrade before = gradeOf(seat.member);
  setGrade(world, seat, grade);
  if (grade != GuildMemberGrade::LEADER) return;
  const int64 former = std::exchange(seat.guild.record->LeaderUserNo, seat.account.no());
  if (Account* leader = world.find(former); leader && seat.guild.members.contains(former))
    setGrade(world, seatOf(world, *leader), before);
  publish(world, seat.guild);
}

// Contributions

void contribute(World& world, const Seat& seat, int64 points) {
  GuildProperty& guild = *seat.guild.record;
  guild.GuildContribution += points;
  guild.GuildFunds += points;
  guild.GuildLevel = std::max(guild.GuildLevel, levelAt(world.tables(), guild.GuildContribution));
  seat.member.Contribution += points;
  seat.member.GuildFunds += points;
  publish(world, seat.guild);
  publish(world, seat);
}

bool hasAttended(const World& world, const Seat& seat) {
  return seat.member.AttendanceDate.date() == world.now().date();
}

void attend(World& world, const Seat& seat, DateTime when, int64 days) {
  seat.member.AttendanceDate = when;
  contribute(world, seat, days * attendancePoints);
}

// Starts a buff, or extends it if it is already running.
void startBuff(World& world, const Seat& buyer, const GuildBuffData& buff, bool fromFunds) {
  auto buffs = guildList<GuildBuffNotifyPacket>(world, buyer.guild);
  DateTime from = world.now();
  for (const auto& running : buffs.BuffList)
    if (running->DataId == buff.Id) from = std::max(from, running->BuffExpiredTime);
  std::erase_if(buffs.BuffList, [&](auto& other) {
    return other->DataId == buff.Id || other->BuffExpiredTime <= world.now();
  });
  buffs.BuffList.push_back(std::make_shared<GuildBuffProperty>(
      GuildBuffProperty{buyer.member.GuildNo, static_cast<int16>(buff.Id), from.addMinutes(buff.BuffTime)}));
  saveGuildList(world, buyer.guild, buffs);
  if (!fromFunds) return;

  buyer.guild.record->GuildFunds -= buff.GuildPointCost;
  publish(world, buyer.guild);
  bookExpense(world, buyer, buff.Id, buff.GuildPointCost);
}

void bookExpense(World& world, const Seat& spender, int32 entry, int64 points) {
  auto book = guildList<GuildAccountBookNotifyPacket>(world, spender.guild);
  addEntry(book.AccountBookList, {.InstanceId = world.database.next("guild expense"),
                                  .GuildNo = spender.member.GuildNo,
                                  .UserName = spender.account.user().UserName,
                                  .Expense = points,
                                  .BuffId = static_cast<uint8>(entry),
                                  .TransactionDate = world.now()});
  saveGuildList(world, spender.guild, book);
}
