// The records of a guild. The names and the order of the fields are used on the wire.
#pragma once

#include "records/GameEnums.h"
#include "records/Record.h"

PROPERTY(GuildProperty, (int64, GuildNo), (Text, GuildName), (uint8, GuildLevel), (int16, ServerLevel),
         (int32, ServerNo), (int64, LeaderUserNo), (int16, EmblemId), (uint8, OpenType), (uint8, JoinType),
         (int64, GuildContribution), (int64, GuildFunds), (uint8, RelicWarCount), (Text, Introduction),
         (Text, Notice), (DateTime, NameChanged), (DateTime, Created));

PROPERTY(GuildMemberProperty, (int64, UserNo), (int64, GuildNo), (uint8, Grade), (int64, Contribution),
         (int64, GuildFunds), (int64, PrevGuildNo), (DateTime, RegistrationDate), (DateTime, AttendanceDate),
         (DateTime, WithdrawalDate));

PROPERTY(GuildWaitingMemberProperty, (int64, UserNo), (int64, GuildNo), (uint8, State),
         (DateTime, RegistrationDate));

PROPERTY(GuildInvitationProperty, (int64, UserNo), (int64, GuildNo), (DateTime, InvitedDate));

// A purchase in which a member has spent the guild's or their own funds. BuffId is the id of a guild buff, or
// firstShopEntry (GuildRules.h) plus the id of goods from the guild's shop.
PROPERTY(GuildAccountBookProperty, (int64, InstanceId), (int64, GuildNo), (Text, UserName), (int64, Expense),
         (uint8, BuffId), (DateTime, TransactionDate));

PROPERTY(GuildBuffProperty, (int64, GuildNo), (int16, DataId), (DateTime, BuffExpiredTime));

// A fight between members of two guilds. If the winner isn't the attacker, the defender has won.
PROPERTY(GuildAssaultProperty, (int64, InstanceId), (int64, TargetGuildNo), (int64, TargetUserNo),
         (int32, TargetStageNo), (Text, TargetGuildName), (Text, TargetUserName), (int64, AttackerGuildNo),
         (int64, AttackerUserNo), (int32, AttackerStageNo), (Text, AttackerGuildName),
         (Text, AttackerUserName), (int64, WinnerUserNo), (int64, Contribution), (uint8, Revenge),
         (DateTime, RegistrationDate));
