// Events about the player's state. An event says what has changed, and its listeners read the new state.
// Rules raise most events through their Change, so that listeners are called when the whole change is
// complete.
//
// Many events have no listeners, because visible screens are redrawn after each change, whatever it was. An
// event is for code that has to know which change it was, for example to show an effect or to update the
// hero.
#pragma once

#include <string>
#include <vector>

#include "base/Event.h"
#include "player/NotificationType.h"
#include "records/GameEnums.h"
#include "records/RewardData.h"

struct PlayerEvents {
  // The hero
  inline static Event<> OnAbilityChanged, OnHeroLevelChanged, OnStatChanged, OnTrainingChanged,
      OnTrainingCompleted, OnAppearanceChanged, OnHeroSkillLevelUp, OnCharacterTitleLevelChanged,
      OnPromotionChanged;

  // Equipment
  inline static Event<EquipmentType> OnEquipmentChanged;       // a piece was acquired, enhanced or put on
  inline static Event<EquipmentType> OnEquipmentCountChanged;  // copies of a piece that the player owns
  inline static Event<> OnEquipmentEnhancementChanged, OnEquipmentCollected, OnAccessoryCollected,
      OnEquipmentDrawLevelUp;

  // Skills, by the skill's id
  inline static Event<int32> OnSkillChanged;       // 0: several skills, or a transcended passive skill
  inline static Event<int32> OnSkillCountChanged;  // always 0
  inline static Event<int32> OnSkillLevelUp, OnSkillSlotChanged;
  inline static Event<> OnSkillCollected, OnPassiveSkillCollected, OnSkillDeckChanged,
      OnSkillSlotEnabledChanged;

  // Heroes, soldiers, costumes and pets
  inline static Event<CreatureType> OnAssistChanged, OnHeroChanged, OnSoldierLevelChanged;
  inline static Event<CreatureType, int32 /*creature*/, uint8 /*equip state*/> OnHeroEquipped;
  inline static Event<> OnCostumeChanged, OnCostumeFrameChanged, OnPetChanged, OnEquippedPetChanged,
      OnVehicleChanged;  // never raised: no shop sells vehicles

  // The growth systems
  inline static Event<> OnArtifactChanged, OnLiandanChanged, OnElixirChanged, OnTattooChanged, OnMedalChanged,
      OnAssistOptionChanged, OnBaguaChanged, OnRingChanged, OnDevilAbilityChanged, OnDimensionSwordChanged,
      OnEmblemChanged, OnEmblemLevelChanged, OnMasteryPointChanged, OnMasteryAbilityChanged,
      OnMasteryPointReset, OnJewelListChanged, OnJewelDeckChanged;
  inline static Event<bool /*succeeded*/> OnArtifactLevelUpChanged, OnLiandanLevelUpChanged;
  inline static Event<int32 /*jewel*/> OnJewelSlotChanged;
  inline static Event<TattooType, int32 /*option*/, ItemClass> OnHigherTattooAcquired;
  inline static Event<AssistOptType, int32 /*option*/, int32 /*slot*/, ItemClass>
      OnHigherAssistOptionAcquired;
  inline static Event<int32 /*option*/, ItemClass> OnHigherBaguaAcquired;

  // League, fights and their rewards. A reward of the type NONE means that there is no reward.
  inline static Event<> OnStageReached;  // a new best stage, which may unlock something
  inline static Event<> OnLeagueChanged, OnDimensionPlunderChanged, OnWorldBossDamagePropChanged;
  inline static Event<LeagueType> OnFirstPlaceAchieved;
  inline static Event<BattleResult, int32 /*stage before*/, int32 /*and now*/, const std::vector<RewardData>&>
      OnBattleResult;
  inline static Event<int32 /*cleared stage*/, const RewardData&, const RewardData&> OnDungeonResult;
  inline static Event<double /*damage*/, const RewardData&, const RewardData&> OnDevilsWorldResult;
  inline static Event<double /*damage*/, const RewardData&> OnRelicWarResult;
  inline static Event<int32 /*kills*/, const RewardData&> OnDefensiveBattleResult;
  inline static Event<ItemType, int32 /*item*/, double /*value*/> OnRewardEarned;  // from a league battle
  inline static Event<const RewardData&, int64 /*the unit that has dropped it, or 0*/> OnRewardDropped;
  inline static Event<const std::string& /*news of a new feature*/, NotificationType> OnSpecialReleased;
  inline static Event<NotificationType> OnContentsOpen;

  // Daily contents: a quota was refilled, or what it pays for has changed
  inline static Event<> OnAttendanceAvailable, OnAdsBuffChanged, OnAdsRewardChanged, OnDuelQuotaChanged,
      OnRaidQuotaChanged, OnTowerQuotaChanged, OnDevilsWorldQuotaChanged, OnDungeonQuotaChanged,
      OnGuildAssaultQuotaChanged, OnRelicGuardianQuotaChanged, OnRelicWarQuotaChanged,
      OnPickRandomCardQuotaChanged, OnGuildShopQuotaChanged, OnTerritoryTaxQuotaChanged,
      OnRouletteQuotaChanged, OnWorldBossQuotaChanged, OnShopDiamondsBonusQuotaChanged,
      OnFollowerQuestChanged, OnFollowerQuestCompleted, OnMonsterRaceChanged, OnGuildAttendanceRewardChanged,
      OnEventPrizeChanged, OnEventJackpotChanged;

  // Economy and shop
  inline static Event<ItemType, int32 /*item, or 0*/> OnMoneyAcquired;
  inline static Event<const std::vector<RewardData>&> OnItemAcquired;
  inline static Event<const RewardData&> OnRewardTold,  // shown in a toast or a result
      OnRewardTaken;                                    // flies to the display of gold and diamonds
  inline static Event<ItemType, int32 /*item*/, double /*value*/, bool /*bought*/> OnItemPurchased;
  inline static Event<int32 /*multiplier*/, int64 /*diamonds*/> OnEventJackpotResult;
  inline static Event<> OnPackageExpired, OnLeaguePackageExpired;
  inline static Event<> OnIapAbilityGranted, OnVipExpired, OnAdsExpired;  // never raised

  // Account, social, tutorial and territory
  inline static Event<> OnMailChanged, OnChatChanged, OnNicknameChanged, OnChattingOpenChanged,
      OnDailyAchievementReset, OnTutorialAllCleared, OnTerritoryBuildingChanged;
  inline static Event<AchievementDataId /*to show next*/> OnTutorialGetReward;
  inline static Event<AchievementDataId> OnTutorialCompleted;
  inline static Event<TutorialQuestType> OnTutorialQuestShortcut;
};
