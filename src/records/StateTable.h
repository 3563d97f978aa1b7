// The state table: a row for each part of a player's state, in the order in which the parts travel. Whatever
// goes through a whole state walks it: logins, snapshots, uploads, merging, the server.
//
//   eachPart([&](const auto& part) { if (changed(part.kind)) copy.*part.member = live.*part.member; });
#pragma once

#include <limits>
#include <tuple>

#include "records/PropertyStorage.h"
#include "records/messages/LoginData.h"

// Whose copy counts when server and client hold different ones.
enum class Owner {
  Client,  // the newer one, but for some fields of the account row and the duel ranking (StateExchange.cpp)
  Server,  // the server's; it ignores uploads of this part
  Season,  // the server's at login, for it ends the seasons; it takes uploads
};

template <class MemberType, class LoginMessage, class LoginField, class... Keys>
struct StatePart {
  using Member = MemberType;
  using Message = LoginMessage;

  std::string_view name;
  Member PropertyStorage::*member;
  PropertySyncType kind;       // SEND_ALL: neither saved nor uploaded on its own
  LoginField Message::*login;  // where its records come in at login
  Owner owner;
  std::string_view taken;    // what the log says of a taken key: {0} is the account, then come the keys
  std::tuple<Keys...> keys;  // from the outside in, as they are read from a record
};

// Every record of a part, however deep it lies.
template <class T, class Visitor>
void eachRecord(const Ref<T>& record, Visitor&& visit) {
  if (record) visit(record);
}
template <class T, class Visitor>
void eachRecord(const List<T>& list, Visitor&& visit) {
  for (const T& entry : list) eachRecord(entry, visit);
}
template <class K, class V, class Visitor>
void eachRecord(const Map<K, V>& map, Visitor&& visit) {
  for (const auto& [key, value] : map) eachRecord(value, visit);
}

namespace state {

// A key with the bounds outside which a record is refused.
template <class Read>
struct Key {
  Read read;
  int32 first = std::numeric_limits<int32>::min();
  int32 last = std::numeric_limits<int32>::max();
};
template <class Read>
constexpr Key<Read> within(int32 first, int32 last, Read read) {
  return {read, first, last};
}
template <class Read>
constexpr Key<Read> key(Read read) {
  return {read};
}
template <class Read>
constexpr Key<Read> key(Key<Read> bounded) {
  return bounded;
}

template <class Member, class Message, class Field, class... Keys>
constexpr auto part(std::string_view name, Member PropertyStorage::*member, PropertySyncType kind,
                    Field Message::*login, Owner owner, std::string_view taken, Keys... keys) {
  return StatePart<Member, Message, Field, decltype(key(keys))...>{name,  member, kind,          login,
                                                                   owner, taken,  {key(keys)...}};
}

inline int32 deckKey(const JewelDeckProperty& deck) {
  return PropertyStorage::GetJewelDeckKey(deck.JewelType, deck.PresetIndex);
}

#define STATE_PART(Name, Kind, ...) part(#Name, &PropertyStorage::Name, PropertySyncType::Kind, __VA_ARGS__)
#define TAKEN "already exists, userNo:{0}, "

inline constexpr std::tuple table{
    STATE_PART(UserProp, USER, &ConnectUserNotifyPacket::UserProperty, Owner::Client, ""),
    STATE_PART(RaidRankingList, SEND_ALL, &ConnectRaidRankingNotifyPacket::PropList, Owner::Server, "",
               &RaidRankingProperty::RaidId),
    STATE_PART(LotteryTicketProp, SEND_ALL, &ConnectLotteryTicketNotifyPacket::Prop, Owner::Server, ""),
    STATE_PART(RankingProp, RANKING, &ConnectRankingNotifyPacket::RankingProp, Owner::Client, ""),
    STATE_PART(HeroList, HERO, &ConnectHeroNotifyPacket::PropList, Owner::Client,
               "duplicated hero, userNo:{0}, type:{1}, dataId:{2}", &HeroProperty::Type,
               &HeroProperty::DataId),
    STATE_PART(HeroStatusList, HERO_STATUS, &ConnectHeroStatusNotifyPacket::PropList, Owner::Client,
               "duplicated hero status, userNo:{0}, dataId:{1}", &HeroStatusProperty::DataId),
    STATE_PART(HeroAbilityList, HERO_ABILITY, &ConnectHeroAbilityNotifyPacket::PropList, Owner::Client,
               TAKEN "type:{2}", within(1, 1, &HeroAbilityProperty::DataId),
               &HeroAbilityProperty::AbilityType),
    STATE_PART(ItemList, ITEM, &ConnectItemNotifyPacket::ItemList, Owner::Client,
               TAKEN "itemType:{1}, itemId:{2}", &ItemProperty::ItemType, &ItemProperty::ItemId),
    STATE_PART(ContentQuotaList, CONTENT_QUOTA, &ConnectContentQuotaNotifyPacket::QuotaList, Owner::Client,
               "", &ContentQuotaProperty::Type, &ContentQuotaProperty::SubType),
    STATE_PART(MailList, SEND_ALL, &ConnectMailNotifyPacket::MailList, Owner::Server, "",
               &MailProperty::InstanceId),
    STATE_PART(AchievementList, ACHIEVEMENT, &ConnectAchievementNotifyPacket::AchievementList, Owner::Client,
               "", &AchievementProperty::Id),
    STATE_PART(EquipmentList, EQUIPMENT, &ConnectEquipmentNotifyPacket::EquipmentList, Owner::Client,
               TAKEN "type:{1}, creatureType:{2}, dataId:{3}", &EquipmentProperty::Type,
               &EquipmentProperty::CreatureType, &EquipmentProperty::DataId),
    STATE_PART(TrainingList, TRAINING, &ConnectTrainingNotifyPacket::PropList, Owner::Client,
               TAKEN "dataId:{1}", &TrainingProperty::DataId),
    STATE_PART(SkillList, SKILL, &ConnectSkillNotifyPacket::PropList, Owner::Client,
               TAKEN "skillType:{1}, creatureType:{2}, dataId:{3}", &SkillProperty::SkillType,
               &SkillProperty::CreatureType, &SkillProperty::DataId),
    STATE_PART(MedalList, MEDAL, &ConnectMedalNotifyPacket::PropList, Owner::Client, TAKEN "abilityType:{2}",
               &MedalProperty::Type, &MedalProperty::AbilityType),
    STATE_PART(ArtifactList, ARTIFACT, &ConnectArtifactNotifyPacket::PropList, Owner::Client,
               TAKEN "abilityType:{1}", &ArtifactProperty::AbilityType),
    STATE_PART(LiandanList, LIANDAN, &ConnectLiandanNotifyPacket::PropList, Owner::Client,
               TAKEN "abilityType:{1}", &LiandanProperty::AbilityType),
    STATE_PART(DimensionPlunderList, DIMENSION_PLUNDER, &ConnectDimensionPlunderNotifyPacket::PropList,
               Owner::Client, TAKEN "dataId:{1}", &DimensionPlunderProperty::DataId),
    STATE_PART(ElixirList, ELIXIR, &ConnectElixirNotifyPacket::PropList, Owner::Client,
               TAKEN "abilityType:{3}", &ElixirProperty::ElixirType, &ElixirProperty::CreatureType,
               &ElixirProperty::AbilityType),
    STATE_PART(TattooList, TATTOO, &ConnectTattooNotifyPacket::PropList, Owner::Client,
               TAKEN "type:{1}, dataId:{3}", &TattooProperty::Type, within(0, 4, &TattooProperty::PageIndex),
               &TattooProperty::DataId),
    STATE_PART(AssistList, ASSIST, &ConnectAssistNotifyPacket::PropList, Owner::Client, "",
               &AssistProperty::CreatureType, &AssistProperty::DataId),
    STATE_PART(AssistOptionList, ASSIST_OPTION, &ConnectAssistOptionNotifyPacket::PropList, Owner::Client, "",
               &AssistOptionProperty::Type, within(0, 2, &AssistOptionProperty::PageIndex)),
    STATE_PART(ActionSkillDeckList, ACTION_SKILL_DECK, &ConnectActionSkillDeckNotifyPacket::PropList,
               Owner::Client, TAKEN "deckIndex:{2}", &ActionSkillDeckProperty::SkillType,
               within(0, 4, &ActionSkillDeckProperty::DeckIndex)),
    STATE_PART(DungeonList, DUNGEON, &ConnectDungeonNotifyPacket::PropList, Owner::Client, TAKEN "dataId:{1}",
               &DungeonProperty::DataId),
    STATE_PART(CostumeList, COSTUME, &ConnectCostumeNotifyPacket::PropList, Owner::Client, TAKEN "dataId:{2}",
               &CostumeProperty::Type, &CostumeProperty::DataId),
    STATE_PART(PetList, PET, &ConnectPetNotifyPacket::PropList, Owner::Client, TAKEN "dataId:{1}",
               &PetProperty::DataId),
    STATE_PART(RingList, RING, &ConnectRingNotifyPacket::PropList, Owner::Client, TAKEN "dataId:{1}",
               &RingProperty::DataId),
    STATE_PART(RingCollectionList, RING_COLLECTION, &ConnectRingCollectionNotifyPacket::PropList,
               Owner::Client, TAKEN "dataId:{1}", &RingCollectionProperty::DataId),
    STATE_PART(BaguaList, BAGUA, &ConnectBaguaNotifyPacket::PropList, Owner::Client,
               TAKEN "type:{1}, dataId:{3}", &BaguaProperty::Type, within(0, 3, &BaguaProperty::PageIndex),
               &BaguaProperty::DataId),
    STATE_PART(DevilChallengeList, DEVIL_CHALLENGE, &ConnectDevilChallengegNotifyPacket::PropList,
               Owner::Client, TAKEN "dataId:{1}", &DevilChallengeProperty::DataId),
    STATE_PART(SpecialRingList, SPECIAL_RING, &ConnectSpecialRingNotifyPacket::PropList, Owner::Client,
               TAKEN "dataId:{1}", &SpecialRingProperty::DataId),
    STATE_PART(DimensionTowerList, DIMENSION_TOWER, &ConnectDimensionTowerNotifyPacket::PropList,
               Owner::Client, TAKEN "dataId:{1}", &DimensionTowerProperty::DataId),
    STATE_PART(DimensionSwordList, DIMENSION_SWORD, &ConnectDimensionSwordNotifyPacket::PropList,
               Owner::Client, TAKEN "dataId:{2}", &DimensionSwordProperty::Type,
               &DimensionSwordProperty::DataId),
    STATE_PART(EmblemList, EMBLEM, &ConnectEmblemNotifyPacket::PropList, Owner::Client, TAKEN "dataId:{3}",
               &EmblemProperty::ClassType, &EmblemProperty::Type, &EmblemProperty::DataId),
    STATE_PART(HeroPassiveList, HERO_PASSIVE, &ConnectHeroPassiveNotifyPacket::PropList, Owner::Client,
               TAKEN "heroId:{1}, passiveId:{2}", &HeroPassiveProperty::HeroId,
               &HeroPassiveProperty::PassiveId),
    STATE_PART(FollowerList, FOLLOWER, &ConnectFollowerNotifyPacket::PropList, Owner::Client,
               TAKEN "Grade:{1}", &FollowerProperty::Grade),
    STATE_PART(FollowerQuestList, FOLLOWER_QUEST, &ConnectFollowerQuestNotifyPacket::PropList, Owner::Client,
               ""),
    STATE_PART(EquipmentCollectionList, EQUIPMENT_COLLECTION,
               &ConnectEquipmentCollectionNotifyPacket::PropList, Owner::Client, TAKEN "Type:{1}, dataId:{2}",
               &EquipmentCollectionProperty::Type, &EquipmentCollectionProperty::DataId),
    STATE_PART(SkillCollectionList, SKILL_COLLECTION, &ConnectSkillCollectionNotifyPacket::PropList,
               Owner::Client, TAKEN "Type:{1}, dataId:{2}", &SkillCollectionProperty::Type,
               &SkillCollectionProperty::DataId),
    STATE_PART(JewelList, JEWEL, &ConnectJewelNotifyPacket::PropList, Owner::Client, "",
               &JewelProperty::InstanceId),
    STATE_PART(JewelDeckList, JEWEL_DECK, &ConnectJewelDeckNotifyPacket::PropList, Owner::Client, "",
               &deckKey),
    STATE_PART(TerritoryList, TERRITORY, &ConnectTerritoryNotifyPacket::PropList, Owner::Client,
               TAKEN "id:{1}", &TerritoryProperty::BuildingId),
    STATE_PART(MasteryList, MASTERY, &ConnectMasteryNotifyPacket::PropList, Owner::Client,
               TAKEN "deckIndex:{1}, groupId:{2}, dataId:{3}", within(0, 2, &MasteryProperty::DeckIndex),
               &MasteryProperty::GroupId, &MasteryProperty::DataId),
    STATE_PART(RelicWarList, RELIC_WAR, &ConnectRelicWarNotifyPacket::PropList, Owner::Season,
               TAKEN "dataId:{1}", &RelicWarProperty::DataId),
    STATE_PART(PresetConfigList, PRESET_CONFIG, &ConnectPresetConfigNotifyPacket::PropList, Owner::Client,
               TAKEN "presetIndex:{1}", &PresetConfigProperty::PresetIndex),
    STATE_PART(WorldBossDamageProp, WORLD_BOSS, &ConnectWorldBossDamageNotifyPacket::Prop, Owner::Server, ""),
};

#undef STATE_PART
#undef TAKEN

template <class T>
struct RecordOf;
template <class T>
struct RecordOf<Ref<T>> {
  using Type = T;
  static constexpr bool single = true;
};
template <class T>
struct RecordOf<List<T>> {
  using Type = typename RecordOf<T>::Type;
  static constexpr bool single = false;
};
template <class K, class V>
struct RecordOf<Map<K, V>> : RecordOf<List<V>> {};

}  // namespace state

template <class Visitor>
void eachPart(Visitor&& visit) {
  std::apply([&](const auto&... part) { (visit(part), ...); }, state::table);
}

template <class Self, class Visitor>
void PropertyStorage::eachField(Self& self, Visitor&& visit) {
  eachPart([&](const auto& part) { visit(part.name, self.*part.member); });
  visit(std::string_view("dataChanged"), self.dataChanged);
}
