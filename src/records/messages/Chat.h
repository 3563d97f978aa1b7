// Chat lines and reports.
#pragma once

#include "records/GameEnums.h"
#include "records/messages/PacketResult.h"

// In a system message, DataId and Value say what was gained or reached. Each client writes its own text for
// it.
RECORD(ChatReqPacket, (ChatType, Type), (::SystemMsgType, SystemMsgType), (::ItemGrade, ItemGrade),
       (int32, DataId), (int64, Value), (Text, Message), (Text, BattleParam));
FAILURE(ChatFailResPacket);

// UserNo is 0 if no player has written the line. League is a stage number, StageRanking counts from 0.
RECORD(Chat, (int64, UserNo), (Text, Name), (Text, Content), (int32, ServerLevel), (int32, ServerNo),
       (uint8, Language), (int32, League), (int32, StageRanking), (int32, CostumeId), (int32, CostumeFrameId),
       (int64, Index), (DateTime, ChatTime), (ChatType, Type), (::SystemMsgType, SystemMsgType),
       (::ItemGrade, ItemGrade), (int32, DataId), (int64, Value));
RECORD(ChatNotifyPacket, (List<Chat>, ChatList));

RECORD(ReportChatViolationReq, (Text, UserName));
FAILURE(ReportChatViolationFailRes);
