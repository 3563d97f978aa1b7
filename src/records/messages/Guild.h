// Guilds: founding, joining and managing them, and their state. Grades, open types and join types are values
// of GuildMemberGrade, GuildOpenType and GuildJoinType, sent as bytes.
#pragma once

#include "records/GuildProperties.h"
#include "records/messages/PacketResult.h"

OBJECT_RECORD(GuildRecommendationInfo, (Ref<GuildProperty>, Prop), (int32, CurrentMemberCount),
              (Text, GuildLeaderName));

RECORD(CreateGuildReqPacket, (Text, GuildName), (int16, EmblemId), (uint8, OpenType), (uint8, JoinType),
       (Text, Introduction));
RECORD(CreateGuildResPacket, (Ref<GuildProperty>, GuildProp));
FAILURE(CreateGuildFailPacket);

// LastIndex is 0 in the first request. After that, it is the NextIndex from the last answer.
RECORD(GetGuildRecommendationReqPacket, (int32, LastIndex));
RECORD(GetGuildRecommendationResPacket, (int32, NextIndex), (List<Ref<GuildRecommendationInfo>>, InfoList));
FAILURE(GetGuildRecommendationFailPacket);
RECORD(SearchGuildReqPacket, (Text, GuildName));
RECORD(SearchGuildResPacket, (Ref<GuildRecommendationInfo>, GuildInfo));
FAILURE(SearchGuildFailPacket);

// State is 2 if the player has joined at once. Otherwise the guild's officers must accept the application.
RECORD(ApplyGuildReqPacket, (int64, GuildNo), (uint8, HasInvitation));
RECORD(ApplyGuildResPacket, (int64, GuildNo), (uint8, State));
FAILURE(ApplyGuildFailPacket);
RECORD(InviteGuildReqPacket, (Text, UserName));
FAILURE(InviteGuildFailPacket);
RECORD(RefuseGuildInvitationReqPacket, (int64, GuildNo));
RECORD(RefuseGuildInvitationResPacket, (int64, GuildNo));
FAILURE(RefuseGuildInvitationFailPacket);

// UserNo is the applicant. The notifications tell a client to remove the applicant from its list.
RECORD(AcceptGuildAdmissionReqPacket, (int64, UserNo));
RECORD(AcceptGuildAdmissionResPacket, (int64, UserNo));
FAILURE(AcceptGuildAdmissionFailPacket);
RECORD(AcceptGuildAdmissionNotifyPacket, (int64, UserNo));
RECORD(RefuseGuildAdmissionReqPacket, (int64, UserNo));
RECORD(RefuseGuildAdmissionResPacket, (int64, UserNo));
FAILURE(RefuseGuildAdmissionFailPacket);
RECORD(RefuseGuildAdmissionNotifyPacket, (int64, UserNo));

RECORD(UpdateGuildInfoReqPacket, (int16, EmblemId), (uint8, OpenType), (uint8, JoinType), (Text, GuildName),
       (Text, Introduction));
FAILURE(UpdateGuildInfoFailPacket);
RECORD(ChangeGuildNoticeReqPacket, (Text, Notice));
RECORD(ChangeGuildNoticeResPacket, (Text, Notice));
FAILURE(ChangeGuildNoticeFailPacket);
RECORD(ChangeGuildMemberGradeReqPacket, (int64, TargetUserNo), (uint8, GradeToChange));
RECORD(ChangeGuildMemberGradeResPacket, (uint8, GradeToChange));
FAILURE(ChangeGuildMemberGradeFailPacket);
RECORD(BanishGuildMemberReqPacket, (int64, UserNo));
FAILURE(BanishGuildMemberFailPacket);
RECORD(LeaveGuildReqPacket);
FAILURE(LeaveGuildFailPacket);
RECORD(DisbandGuildReqPacket);
FAILURE(DisbandGuildFailPacket);

// NotifyReason says what the list of members is: 1 the whole list, 2 new members, 3 members who have left, 4
// members who have changed.
RECORD(GuildInfoNotifyPacket, (Ref<GuildProperty>, GuildProp));
RECORD_WITH(GuildMemberListNotifyPacket,
            INNER_OBJECT(GuildMemberListNotifyPacket, GuildMemberInfo, (Ref<GuildMemberProperty>, MemberProp),
                         (Text, UserName), (int32, StageNo)),
            (uint8, NotifyReason), (List<Ref<GuildMemberInfo>>, MemberList));
RECORD_WITH(GuildAdmissionWaitingListNotifyPacket,
            INNER_OBJECT(GuildAdmissionWaitingListNotifyPacket, GuildAdmissionWaitingInfo, (int32, League),
                         (int32, StageNo), (Text, UserName), (Ref<GuildWaitingMemberProperty>, Prop)),
            (List<Ref<GuildAdmissionWaitingInfo>>, MemberList));
RECORD_WITH(GuildInvitationListNotifyPacket,
            INNER_OBJECT(GuildInvitationListNotifyPacket, GuildInvitationInfo,
                         (Ref<GuildInvitationProperty>, Prop), (int16, EmblemId), (Text, GuildName)),
            (List<Ref<GuildInvitationInfo>>, InfoList));
RECORD(GuildBuffNotifyPacket, (List<Ref<GuildBuffProperty>>, BuffList));
RECORD(GuildAccountBookNotifyPacket, (List<Ref<GuildAccountBookProperty>>, AccountBookList));
RECORD(GuildAssaultNotifyPacket, (List<Ref<GuildAssaultProperty>>, PropList));
