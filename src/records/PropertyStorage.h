// A player's whole state: the account row, a few single records, and collections of everything that is owned
// or reached. StateParts.inc lists them all.
//
// Common rules: an Add function stores the given record itself, not a copy. It returns false if that isn't
// possible, mostly because its keys are already in use. A Get function returns null if there is no such
// record; an Update function does nothing then. Every change marks its part of the state as changed, so that
// it is saved and uploaded. Functions that don't do this have the comment "unmarked".
#pragma once

#include <array>

#include "base/Event.h"
#include "records/AccountProperties.h"
#include "records/GrowthProperties.h"

class PropertyStorage {
 public:
  static constexpr std::string_view recordName = "GameStruct.PropertyStorage";
  static constexpr bool isObject = true;
  static constexpr int32 STORAGE_VERSION = 54;  // increased when older saved files can't be read any more

#define STATE_TYPE(...) __VA_ARGS__
#define STATE_PART(Name, Type, ...) STATE_TYPE Type Name;
#include "records/StateParts.inc"
#undef STATE_PART
#undef STATE_TYPE
  Map<PropertySyncType, bool> dataChanged;

  // Raised by SendAll(): the state should be uploaded now. A copy of the store has no subscribers, and a
  // store keeps its own when another one is assigned to it.
  Event<> PropertyChangedEvent;

  PropertyStorage();  // all members are absent, as in a message without them
  explicit PropertyStorage(bool init);
  // Replaces the whole state by an empty one. If `init` is false, all members are absent, except the mail,
  // the raid rankings and the lottery ticket.
  void Reset(bool init);
  // Repairs a store that was read from outside: absent members become empty, null records are removed, and
  // decks get their slots.
  void FillGaps();
  template <class Self, class Visitor>
  static void eachField(Self& self, Visitor&& visit);  // in StateTable.h

  void SendAll() const { PropertyChangedEvent(); }
  void SetAllDataChanged();
  void SetAchievementDataChanged() { setDataChanged(PropertySyncType::ACHIEVEMENT); }
  void setDataChanged(PropertySyncType kind);
  void ResetDataChanged(PropertySyncType kind);
  bool DataChanged(PropertySyncType kind) const;
  int64 UserNo() const { return UserProp ? UserProp->UserNo : 0; }
  Text UserName() const { return UserProp ? UserProp->UserName : Text(); }

  // Adds a record of any type. Its keys are read from its fields.
  template <class Record>
  bool Add(Ref<Record> record);  // in StateRules.h

  // The account row (UserProperty)
  void SetProperty(Ref<UserProperty> property);
  void UpdateLastUpdateTime(DateTime now) { account().LastUpdated = now; }
  void UpdateMoney(double addGold, int64 addDiamond);
  void UpdateCurrentLeague(int32 leagueNo) { account().CurrentLeagueNo = leagueNo; }
  void UpdateCurrentStage(int32 stageNo) { account().CurrentStageNo = stageNo; }
  void UpdateMaxStage(int32 stageNo) { account().MaxStageNo = stageNo; }
  void UpdateMasteryPoint(int32 deckIndex, int32 addPoint);
  void SetBlock(uint8 reason, DateTime until);
  void UpdateAttendanceDay(uint8 day, DateTime now);
  void UpdateWeeklyAttendanceDay(uint8 day, DateTime now);
  void UpdateFollowerQuestUpdateTime(DateTime now) { account().FollowerQuestUpdated = now; }
  void UpdateTerritoryTaxUpdateTime(DateTime now) { account().TerritoryTaxUpdated = now; }
  void UpdateUserName(Text userName) { account().UserName = std::move(userName); }
  void UpdateGuildNo(int64 guildNo) { account().GuildNo = guildNo; }
  void UpdateTattooPage(uint8 page) { account().TattooPage = page; }
  void UpdateAdvancedTattooPage(uint8 page) { account().AdvancedTattooPage = page; }
  void UpdateAssistOptionPage(uint8 page) { account().AssistOptionPage = page; }
  void UpdateAdvancedAssistOptionPage(uint8 page) { account().AdvancedAssistOptionPage = page; }
  void UpdateBaguaPage(uint8 page) { account().BaguaPage = page; }
  void UpdateAdvancedBaguaPage(uint8 page) { account().AdvancedBaguaPage = page; }
  void UpdateActionSkillDeckIndex(SkillType type, uint8 index);
  void UpdateMasteryDeckIndex(uint8 index) { account().MasteryDeckIndex = index; }
  void UpdateGoddessNo(uint8 goddessNo) { account().GoddessNo = goddessNo; }
  void UpdateBattlePower(double battlePower) { account().BattlePower = battlePower; }
  void UpdateCountryCode(Text countryCode) { account().CountryCode = std::move(countryCode); }
  void UpdateLanguageCode(uint8 languageCode) { account().LanguageCode = languageCode; }
  void SetUserAgreement() { account().UserAgreement = 1; }

  // Presets: the player's chosen decks and pages of skills, masteries, fate and jewels, saved and loaded
  // together
  bool AddPresetConfig(Ref<PresetConfigProperty> preset);
  Ref<PresetConfigProperty> GetOrCreatePresetConfig(int32 presetIndex);  // unmarked
  void SaveCurrentPresetConfig();
  void LoadPreset(int32 presetIndex);

  // Rankings and the lottery; all unmarked, except the world boss
  void SetRankingProperty(Ref<RankingProperty> ranking) { RankingProp = std::move(ranking); }
  Ref<RankingProperty> GetRankingProperty() const { return RankingProp; }
  void UpdateDuelRank(int32 rank);
  void UpdateDuelRewardRank(int32 rank, uint8 getReward);
  void SetRaidRankingProperty(int32 raidId, Ref<RaidRankingProperty> ranking);
  Ref<RaidRankingProperty> GetRaidRanking(int32 raidId) const;
  void UpdateRaidRewardRank(int32 raidId, int32 rank, uint8 getReward);
  void UpdateGuildRaidRewardRank(int32 raidId, int32 rank, uint8 getReward);
  void UpdateRaidInfo(int32 raidId, double currentDamage, double prevDamage, double maxDamage);
  void SetLotteryTicketProp(Ref<LotteryTicketProperty> ticket) { LotteryTicketProp = std::move(ticket); }
  Ref<LotteryTicketProperty> GetLotteryTicketProperty() const { return LotteryTicketProp; }
  void UpdateLotteryNumbers(int32 numbers);
  void SetWorldBossDamage(Ref<WorldBossDamageProperty> damage);
  Ref<WorldBossDamageProperty> GetWorldBossDamage() const { return WorldBossDamageProp; }

  // Items
  bool AddItem(Ref<ItemProperty> item);
  Ref<ItemProperty> GetItem(ItemType type, int32 itemId) const;
  // Adds `value` to the item's count, or replaces the count if `replace` is true. An item is removed when its
  // count reaches 0.
  bool UpdateItem(ItemType type, int32 itemId, int64 value, bool replace);
  bool UpdateItemExpiredTime(ItemType type, int32 itemId, DateTime expired);
  bool RemoveItem(ItemType type, int32 itemId);

  // Mail; unmarked, because the server owns it
  bool AddMail(Ref<MailProperty> mail);
  void RemoveMail(const MailProperty& mail);
  List<Ref<MailProperty>> GetAllMail() const;
  List<Ref<MailProperty>> GetAllMailExcept(ItemType excludedType) const;
  int32 GetMailCount() const { return static_cast<int32>(MailList.size()); }

  // Quotas, achievements and quests
  bool AddContentQuota(Ref<ContentQuotaProperty> quota);
  Ref<ContentQuotaProperty> GetContentQuota(ContentQuotaType type, int32 subType) const;
  void UpdateContentQuota(ContentQuotaType type, int32 subType, DateTime chargingTime, int32 value);
  bool AddAchievement(Ref<AchievementProperty> achievement);
  Ref<AchievementProperty> GetAchievement(int32 id) const;
  void UpdateAchievementRepeatCount(int32 id, int64 repeatCount);  // unmarked
  void UpdateAchievementReward(int32 id, uint8 finished, DateTime resetTime);
  void UpdateAchievementSubId(int32 id, int32 subId);
  bool DeleteAchievement(int32 id);

  // Heroes
  bool AddHero(CreatureType type, Ref<HeroProperty> hero);
  Ref<HeroProperty> GetHero(CreatureType type, int32 dataId) const;
  Ref<HeroProperty> GetEquippedHero(CreatureType type) const;
  int32 GetHeroEquippedCount(CreatureType type) const;
  void SetHeroExp(CreatureType type, int32 dataId, double exp);
  void AddHeroExp(CreatureType type, int32 dataId, double exp);
  void AddHeroLevel(CreatureType type, int32 dataId, int32 level);
  void SetHeroEquipState(CreatureType type, int32 dataId, uint8 equipState);
  void UpdateHeroAppearanceHair(CreatureType type, int32 dataId, int32 hair);
  void UpdateHeroAppearanceHead(CreatureType type, int32 dataId, int32 head);
  void UpdateHeroHelmetVisible(CreatureType type, int32 dataId, uint8 visible);
  void UpdateHeroMounted(CreatureType type, int32 dataId, uint8 mounted);

  // Stat points, enhancements and talents. Each tier of 10,000 hero levels has its own counters for spent
  // stat points. The functions take `cri` before `luck`, but HeroStatusProperty has them the other way round.
  bool AddHeroStatus(Ref<HeroStatusProperty> status);
  Ref<HeroStatusProperty> GetHeroStatus(CreatureType type) const;
  void UpdateSP(CreatureType type, int32 addPoint);
  void UpgradeStat(CreatureType type, int16 str, int16 hp, int16 cri, int16 luck) {
    upgradeStat(0, type, {str, hp, cri, luck});
  }
  void UpgradeStat2(CreatureType type, int16 str, int16 hp, int16 cri, int16 luck) {
    upgradeStat(1, type, {str, hp, cri, luck});
  }
  void UpgradeStat3(CreatureType type, int16 str, int16 hp, int16 cri, int16 luck) {
    upgradeStat(2, type, {str, hp, cri, luck});
  }
  void UpgradeStat4(CreatureType type, int16 str, int16 hp, int16 cri, int16 luck) {
    upgradeStat(3, type, {str, hp, cri, luck});
  }
  void ResetHeroStat(CreatureType type);  // only for the tier of the hero's current level
  bool AddHeroAbility(Ref<HeroAbilityProperty> ability);
  Ref<HeroAbilityProperty> GetHeroAbility(uint8 dataId, uint8 abilityType) const;
  void UpdateHeroAbility(uint8 dataId, uint8 abilityType, int32 abilityValue);
  bool AddHeroPassive(Ref<HeroPassiveProperty> passive);
  Ref<HeroPassiveProperty> GetHeroPassive(int32 heroId, int32 passiveId) const;
  void UpdateHeroPassive(int32 heroId, int32 passiveId, int16 level);

  // Equipment, its collection and costumes
  bool AddEquipment(Ref<EquipmentProperty> equipment);
  Ref<EquipmentProperty> GetEquipment(EquipmentType type, CreatureType creatureType, int32 dataId) const;
  const Map<int32, Ref<EquipmentProperty>>* GetEquipmentDict(EquipmentType type, CreatureType creature) const;
  Ref<EquipmentProperty> GetEquipped(EquipmentType type, CreatureType creatureType) const;
  bool UpdateEquipmentStep(EquipmentType type, CreatureType creatureType, int32 dataId, int32 addStep);
  bool UpdateEquipmentCount(EquipmentType type, CreatureType creatureType, int32 dataId, int32 addCount);
  void ChangeEquipped(EquipmentType type, CreatureType creatureType, int32 dataId);
  void ClearEquipment();  // unmarked
  bool AddEquipmentCollection(Ref<EquipmentCollectionProperty> collection);
  Ref<EquipmentCollectionProperty> GetEquipmentCollection(CollectionType type, int32 dataId) const;
  void UpdateEquipmentCollection(CollectionType type, int32 dataId, int16 level);
  bool AddCostume(Ref<CostumeProperty> costume);
  Ref<CostumeProperty> GetCostume(CostumeType type, int32 dataId) const;
  int32 GetEquippedCostumeId(CostumeType type) const;
  void UpdateCostume(CostumeType type, int32 dataId, uint8 equipState);

  // Skills
  bool AddSkill(Ref<SkillProperty> skill);
  Ref<SkillProperty> GetSkill(SkillType type, CreatureType creatureType, int32 dataId) const;
  void UpdateSkillCount(SkillType type, CreatureType creatureType, int32 dataId, int32 count);
  void UpdateSkillLevel(SkillType type, CreatureType creatureType, int32 dataId, int16 level,
                        uint8 transcendenceLevel);
  void ClearSkill();  // unmarked
  bool AddSkillCollection(Ref<SkillCollectionProperty> collection);
  Ref<SkillCollectionProperty> GetSkillCollection(SkillCollectionType type, int32 dataId) const;
  void UpdateSkillCollection(SkillCollectionType type, int32 dataId, int16 level);
  bool AddActionSkillDeck(Ref<ActionSkillDeckProperty> deck);
  Ref<ActionSkillDeckProperty> GetActionSkillDeck(SkillType type, int32 deckIndex) const;
  void UpdateActionSkillDeckSlot(SkillType type, int32 deckIndex, int32 slotIndex, int16 skillId);
  void UpdateActionSkillDeckSlotEnabled(SkillType type, int32 deckIndex, int32 slotIndex, bool enabled);

  // Growth systems with levels
  bool AddTraining(Ref<TrainingProperty> training);
  Ref<TrainingProperty> GetTraining(int32 dataId) const;
  void UpdateTraining(int32 dataId, int16 level, DateTime finished, uint8 progress);
  bool AddMedal(Ref<MedalProperty> medal);
  Ref<MedalProperty> GetMedal(MedalType type, AbilityType abilityType) const;
  void UpdateMedal(MedalType type, AbilityType abilityType, int16 level);
  void ResetNormalMedal();
  bool AddArtifact(Ref<ArtifactProperty> artifact);
  Ref<ArtifactProperty> GetArtifact(AbilityType type) const;
  void UpdateArtifact(AbilityType type, int16 level, int32 count);
  bool AddLiandan(Ref<LiandanProperty> liandan);
  Ref<LiandanProperty> GetLiandan(AbilityType type) const;
  void UpdateLiandan(AbilityType type, int16 level, int32 count);
  bool AddElixir(Ref<ElixirProperty> elixir);
  Ref<ElixirProperty> GetElixir(ElixirType type, CreatureType creatureType, AbilityType abilityType) const;
  void UpdateElixir(ElixirType type, CreatureType creatureType, AbilityType abilityType, int16 level);
  bool AddDimensionSword(Ref<DimensionSwordProperty> sword);
  Ref<DimensionSwordProperty> GetDimensionSword(DimensionSwordType type, int32 dataId) const;
  void UpdateDimensionSword(DimensionSwordType type, int32 dataId, int16 level);
  bool AddEmblem(Ref<EmblemProperty> emblem);
  Ref<EmblemProperty> GetEmblem(EmblemClassType classType, EmblemType type, int32 dataId) const;
  void UpdateEmblem(EmblemClassType classType, EmblemType type, int32 dataId, int16 level, int32 count,
                    bool replace);
  bool AddMastery(Ref<MasteryProperty> mastery);
  Ref<MasteryProperty> GetMastery(int32 deckIndex, int32 groupId, int32 dataId) const;
  void UpdateMasteryLevel(int32 deckIndex, int32 groupId, int32 dataId, int32 level);
  void ResetMastery(int32 deckIndex);

  // Growth systems with random options
  bool AddTattoo(TattooType type, int32 pageIndex, Ref<TattooProperty> tattoo);
  Ref<TattooProperty> GetTattoo(TattooType type, int32 pageIndex, int32 dataId) const;
  void UpdateTattoo(TattooType type, int32 pageIndex, int32 dataId, int16 grade, int32 abilityValue);
  void UpdateTattooLock(TattooType type, int32 pageIndex, int32 dataId, uint8 locked);
  bool AddBagua(BaguaType type, int32 pageIndex, Ref<BaguaProperty> bagua);
  Ref<BaguaProperty> GetBagua(BaguaType type, int32 pageIndex, int32 dataId) const;
  void UpdateBagua(BaguaType type, int32 pageIndex, int32 dataId, int16 grade, int32 abilityValue);
  void UpdateBaguaLock(BaguaType type, int32 pageIndex, int32 dataId, uint8 locked);
  bool AddAssist(Ref<AssistProperty> assist);
  Ref<AssistProperty> GetAssist(CreatureType type, int32 dataId) const;
  Ref<AssistProperty> GetAssistEquipped(CreatureType type) const;
  void ChangeAssistEquipped(CreatureType type, int32 dataId);
  bool AddAssistOption(AssistOptType type, int32 pageIndex, Ref<AssistOptionProperty> option);
  Ref<AssistOptionProperty> GetAssistOptionByIndex(AssistOptType type, int32 pageIndex,
                                                   int32 slotIndex) const;
  void UpdateAssistOption(AssistOptType type, int32 pageIndex, int32 slotIndex, int32 dataId, int16 grade,
                          double abilityValue);
  void UpdateAssistOptionLock(AssistOptType type, int32 pageIndex, int32 slotIndex, uint8 locked);

  // Jewels
  bool AddJewel(Ref<JewelProperty> jewel);
  Ref<JewelProperty> GetJewel(int32 instanceId) const;
  List<Ref<JewelProperty>> GetAllJewel() const;
  bool RemoveJewel(int32 instanceId);
  bool AddJewelDeck(Ref<JewelDeckProperty> deck);
  static constexpr int32 GetJewelDeckKey(JewelType type, int32 presetIndex) {
    return static_cast<int32>(type) * 3 + presetIndex;
  }
  Ref<JewelDeckProperty> GetJewelDeck(JewelType type, int32 presetIndex) const;
  Ref<JewelDeckProperty> GetActiveJewelDeck(JewelType type) const;
  uint8 GetActivePreset(JewelType type) const;
  void UpdateJewelPreset(JewelType type, uint8 presetIndex);
  void UpdateJewelDeckSlot(JewelType type, int32 presetIndex, int32 slotIndex, int32 jewelInstanceId);
  bool IsJewelEquippedInAnyDeck(int32 instanceId) const;

  // Pets, and orbs, which the code calls rings
  bool AddPet(Ref<PetProperty> pet);
  Ref<PetProperty> GetPet(int32 id) const;
  int32 GetEquippedPetId() const;
  void UpdatePet(int32 id, int16 level);
  void UpdateEquippedPet(int32 id, uint8 equipState);
  bool AddRing(Ref<RingProperty> ring);
  Ref<RingProperty> GetRing(int32 dataId) const;
  void UpdateRing(int32 dataId, int32 count, bool replace);
  bool AddRingCollection(Ref<RingCollectionProperty> collection);
  Ref<RingCollectionProperty> GetRingCollection(int32 dataId) const;
  void UpdateRingCollection(int32 dataId, int16 level);
  bool AddSpecialRing(Ref<SpecialRingProperty> ring);
  Ref<SpecialRingProperty> GetSpecialRing(int32 id) const;

  // Challenges
  bool AddDungeon(Ref<DungeonProperty> dungeon);
  Ref<DungeonProperty> GetDungeon(int32 dataId) const;
  void UpdateDungeon(int32 dataId, int16 stage);
  bool AddDevilChallenge(Ref<DevilChallengeProperty> challenge);
  Ref<DevilChallengeProperty> GetDevilChallenge(int32 dataId) const;
  void UpdateDevilChallenge(int32 dataId, double currentDamage, double maxDamage);
  bool AddDimensionTower(Ref<DimensionTowerProperty> tower);
  Ref<DimensionTowerProperty> GetDimensionTower(int32 id) const;
  void UpdateDimensionTower(int32 id, int16 maxKill);
  bool AddDimensionPlunder(Ref<DimensionPlunderProperty> plunder);
  Ref<DimensionPlunderProperty> GetDimensionPlunder(int32 dataId) const;
  void UpdateDimensionPlunder(int32 dataId, int16 level);
  bool AddRelicWar(Ref<RelicWarProperty> relic);
  Ref<RelicWarProperty> GetRelicWar(int32 dataId) const;
  void UpdateRelicWar(int32 dataId, double currentDamage, double maxDamage, double totalDamage);

  // Territory and followers
  bool AddTerritory(Ref<TerritoryProperty> building);
  Ref<TerritoryProperty> GetTerritory(int32 buildingId) const;
  void UpdateTerritory(int32 buildingId, int32 buildingLevel);
  bool AddFollower(Ref<FollowerProperty> follower);
  Ref<FollowerProperty> GetFollower(int32 grade) const;
  void UpdateFollower(int32 grade, int32 addCount, int32 addMaxCount);
  bool AddFollowerQuest(Ref<FollowerQuestProperty> quest);
  Ref<FollowerQuestProperty> GetFollowerQuest(int32 index) const;
  int32 GetFollowerQuestCount() const { return static_cast<int32>(FollowerQuestList.size()); }
  void UpdateFollowerQuest(int32 index, int32 dataId, DateTime finished, uint8 progress);

 private:
  UserProperty& account();  // marks the account row as changed
  void upgradeStat(int32 band, CreatureType type, const std::array<int16, 4>& points);
  template <class Record, class... Keys>
  bool addAt(Ref<Record> record, Keys... keys);
  template <class Record, class... Keys>
  Ref<Record> get(Keys... keys) const;
  // Returns the record and marks its part as changed, or returns null if there is none.
  template <class Record, class... Keys>
  Ref<Record> change(Keys... keys);
};
