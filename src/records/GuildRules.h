// Rules about guilds and chat that server and client share. Lengths are in UTF-16 units.
#pragma once

#include "records/GuildProperties.h"

namespace GuildRules {

constexpr int64 shortestName = 2, longestName = 15;
constexpr int64 longestIntroduction = 80, longestNotice = 200;
constexpr int64 longestChatLine = 59;
// A player may write this many lines in this many seconds. A player who writes more is blocked for a while.
constexpr std::size_t TOO_MANY_CHAT_CHECK_COUNT = 3;
constexpr double TOO_MANY_CHAT_CHECK_TIME = 10;
constexpr double daysBetweenNames = 30;
constexpr int32 firstShopEntry = 100;  // added to the ids of goods in the guild's account book

// The result of an application to a guild.
enum Applied : uint8 { Waits = 1, Joins };
// The reason for sending a list of members.
enum MemberNews : uint8 { WholeList = 1, Joined, Left, Changed };
enum Revenge : uint8 { NotTaken, RevengeWon, RevengeLost };

inline GuildMemberGrade gradeOf(const GuildMemberProperty& member) {
  return static_cast<GuildMemberGrade>(member.Grade);
}
inline bool isOfficer(const GuildMemberProperty& member) {
  return gradeOf(member) == GuildMemberGrade::LEADER || gradeOf(member) == GuildMemberGrade::CO_LEADER;
}
inline bool maySpendFunds(const GuildMemberProperty& member) {
  return gradeOf(member) < GuildMemberGrade::MEMBER;
}
inline bool mayRename(const GuildProperty& guild, DateTime now) {
  return now >= guild.NameChanged.addDays(daysBetweenNames);
}
inline bool isLost(const GuildAssaultProperty& assault) {
  return assault.WinnerUserNo == assault.AttackerUserNo;
}
inline bool callsForRevenge(const GuildAssaultProperty& assault) {
  return isLost(assault) && assault.Revenge == NotTaken;
}
inline int64 revengePoints(const GuildAssaultProperty& assault) { return assault.Contribution / 2; }

}  // namespace GuildRules
