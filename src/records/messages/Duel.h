// Duels with other players. The client receives the opponent's state, runs the fight and reports the winner.
#pragma once

#include "records/RewardData.h"
#include "records/messages/Ranking.h"

class PropertyStorage;

// HeroIdList and HeroLevelList have one entry each, for the player's hero.
OBJECT_RECORD(DuelRankingUser, (int32, Rank), (int32, Rating), (int64, UserNo), (Text, UserName),
              (Text, GuildName), (int32, MaxStageNo), (List<int32>, HeroIdList), (List<int32>, HeroLevelList),
              LOOK_HEAD_TO_WEAPONS, (int32, HelmetId), LOOK_SHIELD_TO_COUNTRY, (DateTime, LastLogin));

RECORD(SearchDuelTargetReqPacket);
RECORD(SearchDuelTargetSuccessResPacket, (List<Ref<DuelRankingUser>>, TargetList));
FAILURE(SearchDuelTargetFailResPacket);

// Type is DUEL, GUILD_ASSAULT or GUILD_REVENGE. For a revenge, GuildAssaultInstanceId is the assault that the
// player takes revenge for.
RECORD(RequestDuelReqPacket, (ContentsType, Type), (int64, TargetUserNo), (int64, GuildAssaultInstanceId));
RECORD(RequestDuelSuccessResPacket, (ContentsType, Type), (int64, GuildAssaultInstanceId),
       (Ref<PropertyStorage>, TargetPropertyStorage));
FAILURE(RequestDuelFailResPacket);

RECORD(FinishDuelReqPacket, (int64, WinnerUserNo), (int64, LoserUserNo));
RECORD(FinishDuelSuccessResPacket, (int64, WinnerUserNo), (int32, CurrentRank), (int64, RewardDiamond));
FAILURE(FinishDuelFailResPacket);
RECORD(FinishDuelNotifyPacket, (Text, ChallengerName), (int32, CurrentRank));

RECORD(DuelRankingReqPacket);
RECORD(DuelRankingSuccessResPacket, (List<Ref<DuelRankingUser>>, Ranking), (int32, MyRank));
FAILURE(DuelRankingFailResPacket);
RECORD(GetDuelRankingRewardReqPacket);
RECORD(GetDuelRankingRewardSuccessResPacket, (Ref<RewardData>, Reward));
FAILURE(GetDuelRankingRewardFailResPacket);

RECORD(RequestLeagueBattleReqPacket);
FAILURE(RequestLeagueBattleFailResPacket);
