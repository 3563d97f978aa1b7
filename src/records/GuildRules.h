// What server and client agree on about guilds and chat. Lengths count UTF-16 units.
#pragma once

#include "records/GuildProperties.h"

namespace GuildRules {

constexpr int64 shortestName = 2, longestName = 15;
constexpr int64 longestIntroduction = 80, longestNotice = 200;
constexpr int64 longestChatLine = 59;
// So many lines of one player within so many seconds; who says more has to be silent for a while.
constexpr std::size_t TOO_MANY_CHAT_CHECK_COUNT = 3;
constexpr double TOO_MANY_CHAT_CHECK_TIME = 10;
constexpr double daysBetweenNames = 30;
constexpr int32 firstShopEntry = 100;  // in the account book, goods have their id plus this

// What an application has led to.
enum Applied : uint8 { Waits = 1, Joins };
// What a list of members tells.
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
