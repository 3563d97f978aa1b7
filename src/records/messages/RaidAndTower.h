// Raids and the dimension tower: the client reports its score, and the server answers with the reward. A
// sweep reports the saved score again, without a fight.
#pragma once

#include "records/RewardData.h"
#include "records/messages/Ranking.h"

// Carries raid and tower scores to the server, and rewards and rankings back. Raids rank single
// players, with a separate request for the ranking reward, while the tower ranks guilds.
// RaidRankingUser joins both LOOK groups directly, so it has no HelmetId.
OBJECT_RECORD(RaidRankingUser, (int64, UserNo), (Text, UserName), (Text, GuildName), (double, MaxDamage),
              LOOK_HEAD_TO_WEAPONS, LOOK_SHIELD_TO_COUNTRY);
RECORD(RaidRankingReqPacket, (int32, RaidId));
RECORD(RaidRankingSuccessResPacket, (int32, RaidId), (List<Ref<RaidRankingUser>>, Ranking), (int32, MyRank));
FAILURE(RaidRankingFailResPacket);

RECORD(RaidResultReqPacket, (int32, RaidId), (double, Damage), (bool, IsSweep));
RECORD(RaidResultSuccessResPacket, (int32, RaidId), (double, Damage), (int64, RewardDiamond),
       (int32, RewardGrocery), (bool, IsSweep));
FAILURE(RaidResultFailResPacket);

RECORD(GetRaidRankingRewardReqPacket, (int32, RaidId), (uint8, RaidType));
RECORD(GetRaidRankingRewardSuccessResPacket, (int32, RaidId), (uint8, RaidType), (Ref<RewardData>, Reward));
FAILURE(GetRaidRankingRewardFailResPacket);

OBJECT_RECORD(TowerRankingGuildInfo, (Text, GuildName), (int64, Score));
// The id has 16 bits here but 32 in the answer, so a region above 32767 can't be requested.
RECORD(TowerRankingReqPacket, (int16, RegionId));
RECORD(TowerRankingResPacket, (int32, RegionId), (List<Ref<TowerRankingGuildInfo>>, Ranking),
       (int64, MyGuildScore));
FAILURE(TowerRankingFailPacket);

RECORD(TowerResultReqPacket, (int32, RegionId), (int64, Score), (bool, IsSweep));
// Unlike the raid's answer, this one doesn't say what it belongs to: a client that needs the
// region must remember it from its request.
RECORD(TowerResultResPacket, (int64, Score), (Ref<RewardData>, Reward), (bool, IsSweep));
FAILURE(TowerResultFailPacket);
