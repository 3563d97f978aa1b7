// Messages for what a guild's members do together: buffs, the guild's shop, attendance, assaults, revenge,
// rankings and the relic war.
#pragma once

#include "records/GuildProperties.h"
#include "records/messages/PacketResult.h"

RECORD(PurchaseGuildBuffReqPacket, (int16, DataId), (bool, UseGuildPoint));
FAILURE(PurchaseGuildBuffFailPacket);
RECORD(BuyGuildShopItemReqPacket, (int32, DataId));
FAILURE(BuyGuildShopItemFailPacket);
RECORD(UpdateGuildAttendanceReqPacket);

RECORD(GetGuildMemberReqPacket, (int32, GuildNo));
RECORD_WITH(GetGuildMemberResPacket,
            INNER_OBJECT(GetGuildMemberResPacket, GuildMemberInfo, (Ref<GuildMemberProperty>, MemberProp),
                         (Text, UserName), (int32, StageNo)),
            (int32, GuildLevel), (List<Ref<GuildMemberInfo>>, MemberList));
FAILURE(GetGuildMemberFailPacket);

RECORD(FinishGuildAssaultReqPacket, (int64, TargetGuildNo), (int64, TargetUserNo), (int64, WinnerUserNo));
RECORD(FinishGuildAssaultResPacket, (Text, TargetGuildName), (uint8, TargetMemberGrade),
       (int64, WinnerUserNo), (int32, GulidOccupation), (int64, RewardDiamond));
FAILURE(FinishGuildAssaultFailPacket);
RECORD(FinishRevengeReqPacket, (int64, InstanceId), (bool, Win));
RECORD(FinishRevengeResPacket, (int64, InstanceId), (bool, Win), (int64, GuildOccupation),
       (int64, RewardDiamond));
FAILURE(FinishRevengeFailPacket);

OBJECT_RECORD(GuildRankingInfo, (int64, GuildNo), (Text, GuildName), (int16, EmblemId), (uint8, GuildLevel),
              (int64, GuildContribution));
RECORD(GuildRankingReqPacket);
RECORD(GuildRankingSuccessResPacket, (List<Ref<GuildRankingInfo>>, Ranking), (int32, MyGuildRank));
FAILURE(GuildRankingFailResPacket);

OBJECT_RECORD(GuildRaidRankingInfo, (int64, GuildNo), (Text, GuildName), (double, TotalDamage),
              (int16, EmblemId));
RECORD(GuildRaidRankingReqPacket, (int32, RaidId));
RECORD(GuildRaidRankingSuccessResPacket, (int32, RaidId), (List<Ref<GuildRaidRankingInfo>>, Ranking));
FAILURE(GuildRaidRankingFailResPacket);

// RankingType: 0 raid, 1 guild assault, 2 tower, 3 relic war.
RECORD(GuildMemberRankingReqPacket, (uint8, RankingType));
RECORD_WITH(GuildMemberRankingResPacket,
            INNER_OBJECT(GuildMemberRankingResPacket, GuildMemberRankingInfo, (int64, UserNo),
                         (Text, UserName), (uint8, Grade), (double, Score), (int16, CostumeId),
                         (int16, CostumeFrameId), (Text, CountryCode), (int32, PetId), (uint8, HelmetVisible),
                         (uint8, Mounted)),
            (uint8, RankingType), (List<Ref<GuildMemberRankingInfo>>, RankingList));
FAILURE(GuildMemberRankingFailPacket);

// GuildNo is the guild that holds the region, or below 1 if no guild does.
RECORD(WorldMapInfoReqPacket);
RECORD_WITH(WorldMapInfoResPacket,
            INNER_OBJECT(WorldMapInfoResPacket, MapMarkerInfo, (int32, RegionId), (int64, GuildNo),
                         (Text, GuildName), (int16, EmblemId)),
            (List<Ref<MapMarkerInfo>>, MarkerInfoList));
FAILURE(WorldMapInfoFailPacket);

OBJECT_RECORD(RelicRankingInfo, (int16, EmblemId), (int64, GuildNo), (Text, GuildName),
              (Text, GuildLeaderName), (double, Score));
RECORD(RelicInfoReqPacket, (int32, RegionId));
RECORD(RelicInfoResPacket, (int32, RegionId), (List<Ref<RelicRankingInfo>>, RankingList),
       (int64, MyGuildScore));
FAILURE(RelicInfoFailPacket);

// Rank is the rank of the player's guild in this region of the relic war, from 1. If it is 0, the guild has
// no buff from this region.
OBJECT_RECORD(RelicRankInfo, (int32, RegionId), (int16, Rank));
RECORD(RelicBuffInfoNotifyPacket, (List<Ref<RelicRankInfo>>, BuffList));
RECORD(RelicBattleResultReqPacket, (int32, RegionId), (double, Score));
FAILURE(RelicBattleResultFailPacket);
