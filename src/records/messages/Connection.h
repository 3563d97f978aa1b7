// Opening and keeping a connection, the account itself, and uploads, which have no answer.
#pragma once

#include "records/AccountProperties.h"
#include "records/messages/PacketResult.h"
#include "records/messages/Ranking.h"

class PropertyStorage;

// UserId is the account's key. It is absent before there is an account.
RECORD(VersionReqPacket, (Text, PacketVer), (int32, CommonDataCount), (Secret, UserId));
RECORD_WITH(VersionSuccessResPacket,
            INNER_RECORD(VersionSuccessResPacket, VersionInfo, (int32, Version), (CommonDataType, Type)),
            (List<VersionInfo>, CommonDataVersions));
FAILURE(VersionFailResPacket);

// Data is a table as in the local cache: the length of the text, then the text in gzip.
RECORD(DownloadDataReqPacket, (CommonDataType, Type));
RECORD(DownloadDataSuccessResPacket, (CommonDataType, Type), (Array<uint8>, Data));

RECORD(CreateUserReqPacket, (Text, Name), (::MarketType, MarketType), (::Language, Language),
       (Text, CountryCode), (uint8, InstallationSource));
RECORD(CreateUserSuccessResPacket, (PACKET_RESULT, Result), (Secret, Guid), (int16, ServerLevel),
       (int32, ServerNo));
FAILURE(CreateUserFailResPacket);

// The server sends the account's state before ConnectSuccessResPacket. TotalDataSize is the length of all
// design tables in UTF-16 units. If the client's tables have another length, it reports that to the server's
// audit log.
RECORD(ConnectReqPacket, (Secret, Guid), (::Language, Language));
RECORD(ConnectSuccessResPacket, (DateTime, ServerTime), (Ref<ServerProperty>, ServerProp),
       (Ref<ServerMergerReservationProperty>, ServerMergerProp), (List<Ref<StageRankingUser>>, RankerList),
       (Secret, ResumeToken), (int64, BattleKey), (int64, TotalDataSize));
FAILURE(ConnectFailResPacket);

RECORD(ReconnectReqPacket, (Secret, Guid), (Secret, ResumeToken), (Text, PacketVer));
RECORD(ReconnectSuccessResPacket, (DateTime, ServerTime), (Secret, ResumeToken));
FAILURE(ReconnectFailResPacket);

RECORD(DeleteUserReqPacket);
FAILURE(DeleteUserFailPacket);
RECORD(ChangeServerReqPacket, (int32, SelectedServer));
RECORD(ChangeServerSuccessResPacket, (int32, ChangedServer));
FAILURE(ChangeServerFailResPacket);

RECORD(UserBlockNotifyPakcet, (BlockReasonType, Type), (DateTime, BlockTime));

// An upload of a player's state. Collections that haven't changed are absent. A large upload consists of
// several messages, and only the last one contains the account row.
RECORD(PropertySyncReqPacket, (Ref<PropertyStorage>, Storage));
RECORD(ClientLogReqPacket, (Text, ClientLog), (int32, LogType), (int64, LogValue1), (int64, LogValue2),
       (int64, LogValue3), (int64, LogValue4), (int64, LogValue5));
RECORD_WITH(AchievementAllReqPacket,
            INNER_RECORD(AchievementAllReqPacket, AchievementInfo, (int32, Id), (int32, SubId),
                         (int64, Value)),
            (List<AchievementInfo>, AchievementInfoList));
