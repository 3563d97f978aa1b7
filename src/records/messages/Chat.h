// Chat lines and reports.
#pragma once

#include "records/GameEnums.h"
#include "records/messages/PacketResult.h"

// An announcement (SYSTEM_BROADCAST) has no text: DataId and Value say what the player has gained or reached,
// and each client shows that in its own language.
RECORD(ChatReqPacket, (ChatType, Type), (::SystemMsgType, SystemMsgType), (::ItemGrade, ItemGrade),
       (int32, DataId), (int64, Value), (Text, Message), (Text, BattleParam));
FAILURE(ChatFailResPacket);

// UserNo is the player who has written the line, or whom an announcement is about; 0: no player. League is
// the player's best stage. StageRanking is the player's rank by stage, and 0 is the best.
RECORD(Chat, (int64, UserNo), (Text, Name), (Text, Content), (int32, ServerLevel), (int32, ServerNo),
       (uint8, Language), (int32, League), (int32, StageRanking), (int32, CostumeId), (int32, CostumeFrameId),
       (int64, Index), (DateTime, ChatTime), (ChatType, Type), (::SystemMsgType, SystemMsgType),
       (::ItemGrade, ItemGrade), (int32, DataId), (int64, Value));
RECORD(ChatNotifyPacket, (List<Chat>, ChatList));

RECORD(ReportChatViolationReq, (Text, UserName));
FAILURE(ReportChatViolationFailRes);
