// Everything that can happen in guilds, for players' requests and for extras. Functions that change a guild
// also store it, and notify the members who are online. The caller checks who may do it:
//
//   const Seat seat = officersSeat(world, player, codeForStrangers, codeForMembers);
//   afterReply(player, [=, &world] { invite(world, seat.guild, guest); });
#pragma once

#include <vector>

#include "records/GuildRules.h"
#include "records/messages/Guild.h"
#include "server/Rankings.h"
#include "tables/CommonData.h"

struct RequestDuelReqPacket;

// Runs `deed` after the reply to the player's request, so that the messages of `deed` follow the reply.
inline void afterReply(Account& player, std::function<void()> deed) {
  player.session->afterReply = std::move(deed);
}

// A player's place in their guild.
struct Seat {
  Account& account;
  ServerGuild& guild;
  GuildMemberProperty& member;
};
// These functions return the player's place in the guild: as a member, an officer or the leader. They refuse
// the request if the player doesn't have such a place.
Seat seatOf(World& world, Account& account, PACKET_RESULT stranger = PACKET_RESULT::ERROR);
Seat officersSeat(World& world, Account& account, PACKET_RESULT stranger, PACKET_RESULT tooLow);
Seat leadersSeat(World& world, Account& account, PACKET_RESULT stranger, PACKET_RESULT tooLow);

std::vector<Account*> membersOf(const World& world, const ServerGuild& guild);
bool isFull(World& world, const ServerGuild& guild);
bool hasFreeSeat(World& world, const ServerGuild& guild, GuildMemberGrade grade);
ServerGuild* findGuild(World& world, int64 guildNo);
ServerGuild* findGuild(World& world, std::string_view name);  // compares names like World::findName()

template <class Info>
List<Ref<Info>> memberList(const ServerGuild& guild, const std::vector<Account*>& accounts) {
  List<Ref<Info>> list;
  list.makePresent();
  for (const Account* account : accounts) {
    const UserProperty& user = account->user();
    list.push_back(
        std::make_shared<Info>(Info{guild.members.at(user.UserNo), user.UserName, user.MaxStageNo}));
  }
  return list;
}

template <class Record>
void tellMembers(World& world, const ServerGuild& guild, const Record& news) {
  world.tellAll(news, [&](const Account& account) { return guild.members.contains(account.no()); });
}
void publish(World& world, const ServerGuild& guild);  // stores and sends a changed guild record
void publish(World& world, const Seat& seat);          // stores and sends a changed member record
// Sends a member everything about the guild except its applicants: clients would list those twice.
void tellEverything(World& world, const Seat& seat);

// These functions load and store a guild's lists: its buffs, its account book and its assaults. Each list is
// the message that sends it to clients. saveGuildList() also sends it to the members.
std::string readGuildList(World& world, const ServerGuild& guild, std::string_view name);
void writeGuildList(World& world, const ServerGuild& guild, std::string_view name, const Bytes& payload);
template <class GuildList>
GuildList guildList(World& world, const ServerGuild& guild) {
  GuildList list;
  const std::string stored = readGuildList(world, guild, GuildList::recordName);
  std::string_view payload = stored;
  if (payload.empty() || readPayload(payload, list)) return list;
  logWarning("the {} of guild {} is lost", GuildList::recordName, guild.record->GuildNo);
  writeGuildList(world, guild, GuildList::recordName, {writePayload(list = {})});
  return list;
}
template <class GuildList>
void saveGuildList(World& world, const ServerGuild& guild, const GuildList& list) {
  writeGuildList(world, guild, GuildList::recordName, {writePayload(list)});
  tellMembers(world, guild, list);
}
// Adds an entry at the front. The list keeps only the newest 30.
template <class Entry>
void addEntry(List<Ref<Entry>>& list, Entry entry) {
  constexpr std::size_t longestList = 30;
  list.insert(list.begin(), std::make_shared<Entry>(std::move(entry)));
  list.resize(std::min(list.size(), longestList));
}

// Joining and leaving

// A player's application to a guild, or a guild's invitation to a player.
struct Proposal {
  enum Kind : int32 { Application, Invitation };
  int64 guildNo, userNo;
  DateTime made;
};
constexpr int64 anybody = 0;
std::vector<Proposal> proposals(World& world, Proposal::Kind kind, int64 guildNo, int64 userNo);
void apply(World& world, const ServerGuild& guild, const Account& applicant);
void invite(World& world, const ServerGuild& guild, const Account& guest);
// Ends an application, and notifies the guild's officers, except `officer`, who has answered it.
void closeApplication(World& world, const ServerGuild& guild, int64 applicant, bool accepted,
                      const Account* officer = nullptr);
void closeInvitation(World& world, int64 guildNo, int64 guest);
void tellProposals(World& world, Account& player);

// Creates a guild without members.
ServerGuild& foundGuild(World& world, GuildProperty record);
void admit(World& world, ServerGuild& guild, Account& account,
           GuildMemberGrade grade = GuildMemberGrade::MEMBER);
void dismiss(World& world, Account& account);
// If the leader has left, the next in rank becomes the leader. If no member is left, the guild ends.
void findLeader(World& world, ServerGuild& guild);
// Changes a member's grade. If the member becomes the leader, the old leader gets the member's former grade.
void appoint(World& world, const Seat& seat, GuildMemberGrade grade);

// Contributions

// Adds the points that a member has earned. They count as the guild's experience. Both the guild and the
// member can spend them.
void contribute(World& world, const Seat& seat, int64 points);
bool hasAttended(const World& world, const Seat& seat);  // today
void attend(World& world, const Seat& seat, DateTime when, int64 days = 1);
void startBuff(World& world, const Seat& buyer, const GuildBuffData& buff, bool fromFunds);
void bookExpense(World& world, const Seat& spender, int32 entry, int64 points);

// Stores that the player begins this assault or revenge. Refuses the request if that isn't allowed.
void beginAssault(World& world, Account& player, Account& target, const RequestDuelReqPacket& request);
// Adds an assault to the attacked guild's list, and returns the points that the attacker has earned.
int64 recordAssault(World& world, const Seat& attacker, const Seat& target, bool won, DateTime when);
Measure assaultPoints(World& world);

void tellRelicRanks(World& world, const Seat& seat);
void tellEverybodysRanks(World& world);
Measure relicDamage(World& world);  // in this season
