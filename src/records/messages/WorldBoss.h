// Messages for the fight against the world boss. All players of a server fight the same boss.
#pragma once

#include "records/AccountProperties.h"
#include "records/messages/Ranking.h"

OBJECT_RECORD(WorldBossParticipantInfo, (int64, UserNo), (Text, UserName), (Text, GuildName),
              LOOK_HEAD_TO_WEAPONS, LOOK_SHIELD_TO_COUNTRY);

RECORD(WorldBossEnterReqPacket, (uint8, IsAdsEntry));
RECORD(WorldBossEnterResPacket, (int32, BossId), (double, CurrentHp), (double, MaxHp), (DateTime, SpawnTime),
       (List<Ref<WorldBossParticipantInfo>>, Participants), (double, MyDailyDamage), (double, MyWeeklyDamage),
       (double, MyBestDamage), (int64, LastKillerUserNo), (Text, LastKillerUserName),
       (Text, LastKillerGuildName), (int32, RemainingDailyQuota), (int32, RemainingAdsQuota));
FAILURE(WorldBossEnterFailPacket);

// Damage is the damage since the last report. A report of 0 means that the player leaves the fight.
RECORD(WorldBossDamageReqPacket, (int32, BossId), (double, Damage));

// WeeklyDamage is the damage that the requested ranking compares. It can also be the damage of a day or of
// the current fight.
OBJECT_RECORD(WorldBossRankingUser, (Text, UserName), (Text, GuildName), (double, WeeklyDamage));
RECORD(WorldBossRankingReqPacket, (WorldBossRankingType, RankingType));
RECORD(WorldBossRankingResPacket, (WorldBossRankingType, RankingType),
       (List<Ref<WorldBossRankingUser>>, Ranking), (int32, MyRank), (double, MyDamage));
FAILURE(WorldBossRankingFailPacket);

RECORD(WorldBossHpNotifyPacket, (int32, BossId), (double, CurrentHp));
RECORD(WorldBossKillNotifyPacket, (Ref<WorldBossProperty>, Prop));
RECORD(WorldBossSpawnNotifyPacket, (int32, BossId), (double, MaxHp), (DateTime, SpawnTime));
RECORD(WorldBossDamageNotifyPacket, (Ref<WorldBossDamageProperty>, Prop));
