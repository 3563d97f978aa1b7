// The rankings of players by stage and by battle power, and the details of one ranked player. In each
// ranking, the order of the list gives the ranks, and an absent list means that no ranking is ready yet.
// MyRank counts from 1; 0: the player isn't in the ranking.
#pragma once

#include "records/GrowthProperties.h"
#include "records/messages/PacketResult.h"

// The appearance of a ranked player's hero, in two groups of fields. Some records have the helmet between
// them.
#define LOOK_HEAD_TO_WEAPONS                                                                 \
  (int32, Head), (int32, Hair), (uint8, HelmetVisible), (uint8, Mounted), (int32, WeaponId), \
      (int32, SecondaryWeaponId)
#define LOOK_SHIELD_TO_COUNTRY                                                                      \
  (int32, ShieldId), (int32, ArmorId), (int16, CostumeId), (int16, CostumeFrameId), (int16, PetId), \
      (Text, CountryCode)

OBJECT_RECORD(StageRankingUser, (int64, UserNo), (Text, UserName), (Text, GuildName), (int32, MaxStageNo),
              LOOK_HEAD_TO_WEAPONS, (int32, HelmetId), LOOK_SHIELD_TO_COUNTRY);
RECORD(StageRankingReqPacket);
RECORD(StageRankingSuccessResPacket, (List<Ref<StageRankingUser>>, Ranking), (int32, MyRank));
FAILURE(StageRankingFailResPacket);

OBJECT_RECORD(BattlePowerRankingUser, (int64, UserNo), (Text, UserName), (Text, GuildName),
              (double, BattlePower), LOOK_HEAD_TO_WEAPONS, (int32, HelmetId), LOOK_SHIELD_TO_COUNTRY);
RECORD(BattlePowerRankingReqPacket);
RECORD(BattlePowerRankingSuccessResPacket, (List<Ref<BattlePowerRankingUser>>, Ranking), (int32, MyRank));
FAILURE(BattlePowerRankingFailResPacket);

OBJECT_RECORD(RankerDetailInfo, (int64, UserNo), (Text, UserName), (int64, GuildNo), (Text, GuildName),
              (int32, Level), (int32, MaxStageNo), (uint8, Mounted), (int16, CostumeId), (int16, PetId),
              (int16, ActionSkillDeckIndex), (int16, PassiveSkillDeckIndex),
              (List<Ref<SkillProperty>>, SkillPropList),
              (List<Ref<ActionSkillDeckProperty>>, ActionSkillDeckPropList),
              (List<Ref<EquipmentProperty>>, EquipmentPropList));
RECORD(GetRankerInfoReqPacket, (int64, UserNo));
RECORD(GetRankerInfoResPacket, (Ref<RankerDetailInfo>, RankerInfo));
FAILURE(GetRankerInfoFailPacket);
