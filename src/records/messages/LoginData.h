// The state of an account at login: one notification for each part.
#pragma once

#include "records/AccountProperties.h"
#include "records/GrowthProperties.h"

// Each message wraps one part of the saved state in a single field: a Ref where the part is one
// record, otherwise a flat List of Refs. A row of the state table points to that field through
// StatePart::login, so shared code can read the parts without knowing the field's name.
// eachRecord() accepts both forms and skips a null Ref, also inside a list. The messages come
// before ConnectSuccessResPacket, so a client must be able to take them before that answer.
// UserProperty needs the leading :: because the field has the same name as its type.
RECORD(ConnectUserNotifyPacket, (Ref<::UserProperty>, UserProperty));
// The list stays flat even where the state keeps a part in nested maps, because the keys are read
// from the records. With two keys, a record with 3 and 7 belongs at [3][7].
RECORD(ConnectHeroNotifyPacket, (List<Ref<HeroProperty>>, PropList));
RECORD(ConnectHeroStatusNotifyPacket, (List<Ref<HeroStatusProperty>>, PropList));
RECORD(ConnectHeroAbilityNotifyPacket, (List<Ref<HeroAbilityProperty>>, PropList));
RECORD(ConnectContentQuotaNotifyPacket, (List<Ref<ContentQuotaProperty>>, QuotaList));
// This is the mailbox as it is at login. Later changes come in the mail messages of Account.h.
RECORD(ConnectMailNotifyPacket, (List<Ref<MailProperty>>, MailList));
RECORD(ConnectItemNotifyPacket, (List<Ref<ItemProperty>>, ItemList));
RECORD(ConnectEquipmentNotifyPacket, (List<Ref<EquipmentProperty>>, EquipmentList));
RECORD(ConnectTrainingNotifyPacket, (List<Ref<TrainingProperty>>, PropList));
RECORD(ConnectSkillNotifyPacket, (List<Ref<SkillProperty>>, PropList));
RECORD(ConnectAchievementNotifyPacket, (List<Ref<AchievementProperty>>, AchievementList));
RECORD(ConnectMedalNotifyPacket, (List<Ref<MedalProperty>>, PropList));
RECORD(ConnectArtifactNotifyPacket, (List<Ref<ArtifactProperty>>, PropList));
RECORD(ConnectElixirNotifyPacket, (List<Ref<ElixirProperty>>, PropList));
RECORD(ConnectRankingNotifyPacket, (Ref<RankingProperty>, RankingProp));
RECORD(ConnectRaidRankingNotifyPacket, (List<Ref<RaidRankingProperty>>, PropList));
RECORD(ConnectTattooNotifyPacket, (List<Ref<TattooProperty>>, PropList));
RECORD(ConnectLotteryTicketNotifyPacket, (Ref<LotteryTicketProperty>, Prop));
RECORD(ConnectAssistNotifyPacket, (List<Ref<AssistProperty>>, PropList));
RECORD(ConnectAssistOptionNotifyPacket, (List<Ref<AssistOptionProperty>>, PropList));
RECORD(ConnectSkillCollectionNotifyPacket, (List<Ref<SkillCollectionProperty>>, PropList));
// RankerDetailInfo in Ranking.h also carries this record type, as well as SkillProperty and
// EquipmentProperty, so a changed field affects both places.
RECORD(ConnectActionSkillDeckNotifyPacket, (List<Ref<ActionSkillDeckProperty>>, PropList));
RECORD(ConnectDungeonNotifyPacket, (List<Ref<DungeonProperty>>, PropList));
RECORD(ConnectCostumeNotifyPacket, (List<Ref<CostumeProperty>>, PropList));
RECORD(ConnectPetNotifyPacket, (List<Ref<PetProperty>>, PropList));
RECORD(ConnectRingNotifyPacket, (List<Ref<RingProperty>>, PropList));
RECORD(ConnectRingCollectionNotifyPacket, (List<Ref<RingCollectionProperty>>, PropList));
RECORD(ConnectBaguaNotifyPacket, (List<Ref<BaguaProperty>>, PropList));
RECORD(ConnectDevilChallengegNotifyPacket, (List<Ref<DevilChallengeProperty>>, PropList));
RECORD(ConnectSpecialRingNotifyPacket, (List<Ref<SpecialRingProperty>>, PropList));
RECORD(ConnectDimensionTowerNotifyPacket, (List<Ref<DimensionTowerProperty>>, PropList));
RECORD(ConnectDimensionSwordNotifyPacket, (List<Ref<DimensionSwordProperty>>, PropList));
RECORD(ConnectEmblemNotifyPacket, (List<Ref<EmblemProperty>>, PropList));
RECORD(ConnectHeroPassiveNotifyPacket, (List<Ref<HeroPassiveProperty>>, PropList));
RECORD(ConnectFollowerNotifyPacket, (List<Ref<FollowerProperty>>, PropList));
RECORD(ConnectFollowerQuestNotifyPacket, (List<Ref<FollowerQuestProperty>>, PropList));
RECORD(ConnectEquipmentCollectionNotifyPacket, (List<Ref<EquipmentCollectionProperty>>, PropList));
RECORD(ConnectJewelNotifyPacket, (List<Ref<JewelProperty>>, PropList));
// A deck has no single key field: deckKey() computes the key from JewelType and PresetIndex, so
// two records with the same pair get the same key.
RECORD(ConnectJewelDeckNotifyPacket, (List<Ref<JewelDeckProperty>>, PropList));
RECORD(ConnectTerritoryNotifyPacket, (List<Ref<TerritoryProperty>>, PropList));
RECORD(ConnectMasteryNotifyPacket, (List<Ref<MasteryProperty>>, PropList));
RECORD(ConnectRelicWarNotifyPacket, (List<Ref<RelicWarProperty>>, PropList));
RECORD(ConnectPresetConfigNotifyPacket, (List<Ref<PresetConfigProperty>>, PropList));
RECORD(ConnectLiandanNotifyPacket, (List<Ref<LiandanProperty>>, PropList));
RECORD(ConnectDimensionPlunderNotifyPacket, (List<Ref<DimensionPlunderProperty>>, PropList));
RECORD(ConnectWorldBossDamageNotifyPacket, (Ref<WorldBossDamageProperty>, Prop));
RECORD(ConnectWorldBossNotifyPacket, (List<Ref<WorldBossProperty>>, PropList));
