// Chat lines and reports.
#pragma once

#include "records/GameEnums.h"
#include "records/messages/PacketResult.h"

// A system message says in DataId and Value what was acquired or reached; each client makes its own text.
RECORD(ChatReqPacket, (ChatType, Type), (::SystemMsgType, SystemMsgType), (::ItemGrade, ItemGrade),
       (int32, DataId), (int64, Value), (Text, Message), (Text, BattleParam));
FAILURE(ChatFailResPacket);

// UserNo 0 is no player. League is a stage number, StageRanking counts from 0.
RECORD(Chat, (int64, UserNo), (Text, Name), (Text, Content), (int32, ServerLevel), (int32, ServerNo),
       (uint8, Language), (int32, League), (int32, StageRanking), (int32, CostumeId), (int32, CostumeFrameId),
       (int64, Index), (DateTime, ChatTime), (ChatType, Type), (::SystemMsgType, SystemMsgType),
       (::ItemGrade, ItemGrade), (int32, DataId), (int64, Value));
RECORD(ChatNotifyPacket, (List<Chat>, ChatList));

RECORD(ReportChatViolationReq, (Text, UserName));
FAILURE(ReportChatViolationFailRes);
