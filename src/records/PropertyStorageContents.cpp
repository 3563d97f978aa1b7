// The functions of PropertyStorage for pets, rings, challenges, the territory and followers.
#include "records/StateRules.h"

using namespace state;

// Keeps the records of pets, rings, challenges, the territory and followers as thin wrappers over
// shared templates. Add functions pass the record to Add(), which reads the keys from its fields,
// and most lookups go through get() with the same keys. Most updates call change(), which finds
// the record and marks its part of the state before the new values are written. Follower quests
// differ: they are found by their position in a list, and their update sets the mark itself.
bool PropertyStorage::AddPet(Ref<PetProperty> pet) { return Add(pet); }
Ref<PetProperty> PropertyStorage::GetPet(int32 id) const { return get<PetProperty>(id); }
// Returns 0 when no pet is equipped, so callers must treat 0 as "none" and not look it up as a
// pet.
int32 PropertyStorage::GetEquippedPetId() const {
  auto pet = equipped(&PetList);
  return pet ? pet->DataId : 0;
}
void PropertyStorage::UpdatePet(int32 id, int16 level) {
  if (auto pet = change<PetProperty>(id)) pet->Level = level;
}
// Touches this one pet only. A pet equipped earlier keeps its state, so switching pets takes a
// call for each of them.
void PropertyStorage::UpdateEquippedPet(int32 id, uint8 equipState) {
  if (auto pet = change<PetProperty>(id)) pet->EquipState = equipState;
}

bool PropertyStorage::AddRing(Ref<RingProperty> ring) { return Add(ring); }
Ref<RingProperty> PropertyStorage::GetRing(int32 dataId) const { return get<RingProperty>(dataId); }
void PropertyStorage::UpdateRing(int32 dataId, int32 count, bool replace) {
  if (auto ring = change<RingProperty>(dataId)) {
    // Clearing the old count first lets the same raise() call serve both cases: it starts from 0
    // when replacing and from the present count otherwise.
    if (replace) ring->Count = 0;
    raise(ring->Count, count);
  }
}
bool PropertyStorage::AddRingCollection(Ref<RingCollectionProperty> collection) { return Add(collection); }
Ref<RingCollectionProperty> PropertyStorage::GetRingCollection(int32 dataId) const {
  return get<RingCollectionProperty>(dataId);
}
void PropertyStorage::UpdateRingCollection(int32 dataId, int16 level) {
  if (auto collection = change<RingCollectionProperty>(dataId)) collection->Level = level;
}
bool PropertyStorage::AddSpecialRing(Ref<SpecialRingProperty> ring) { return Add(ring); }
Ref<SpecialRingProperty> PropertyStorage::GetSpecialRing(int32 id) const {
  return get<SpecialRingProperty>(id);
}

bool PropertyStorage::AddDungeon(Ref<DungeonProperty> dungeon) { return Add(dungeon); }
Ref<DungeonProperty> PropertyStorage::GetDungeon(int32 dataId) const { return get<DungeonProperty>(dataId); }
// Overwrites the stage without comparing, so a lower value would replace a higher one. The caller
// decides whether the new stage counts.
void PropertyStorage::UpdateDungeon(int32 dataId, int16 stage) {
  if (auto dungeon = change<DungeonProperty>(dataId)) dungeon->ClearStage = stage;
}
bool PropertyStorage::AddDevilChallenge(Ref<DevilChallengeProperty> challenge) { return Add(challenge); }
Ref<DevilChallengeProperty> PropertyStorage::GetDevilChallenge(int32 dataId) const {
  return get<DevilChallengeProperty>(dataId);
}
// Both values are stored as given. The maximum isn't derived from the current damage, so the
// caller has to work it out.
void PropertyStorage::UpdateDevilChallenge(int32 dataId, double currentDamage, double maxDamage) {
  if (auto challenge = change<DevilChallengeProperty>(dataId)) {
    challenge->CurrentDamage = currentDamage;
    challenge->MaxDamage = maxDamage;
  }
}
bool PropertyStorage::AddDimensionTower(Ref<DimensionTowerProperty> tower) { return Add(tower); }
Ref<DimensionTowerProperty> PropertyStorage::GetDimensionTower(int32 id) const {
  return get<DimensionTowerProperty>(id);
}
void PropertyStorage::UpdateDimensionTower(int32 id, int16 maxKill) {
  if (auto tower = change<DimensionTowerProperty>(id)) tower->MaxKill = maxKill;
}
bool PropertyStorage::AddDimensionPlunder(Ref<DimensionPlunderProperty> plunder) { return Add(plunder); }
Ref<DimensionPlunderProperty> PropertyStorage::GetDimensionPlunder(int32 dataId) const {
  return get<DimensionPlunderProperty>(dataId);
}
void PropertyStorage::UpdateDimensionPlunder(int32 dataId, int16 level) {
  if (auto plunder = change<DimensionPlunderProperty>(dataId)) plunder->Level = level;
}
bool PropertyStorage::AddRelicWar(Ref<RelicWarProperty> relic) { return Add(relic); }
Ref<RelicWarProperty> PropertyStorage::GetRelicWar(int32 dataId) const {
  return get<RelicWarProperty>(dataId);
}
// The total is replaced, not added to: the caller passes the new sum, not the damage of the last
// fight.
void PropertyStorage::UpdateRelicWar(int32 dataId, double currentDamage, double maxDamage,
                                     double totalDamage) {
  if (auto relic = change<RelicWarProperty>(dataId)) {
    relic->CurrentDamage = currentDamage;
    relic->MaxDamage = maxDamage;
    relic->TotalDamage = totalDamage;
  }
}

bool PropertyStorage::AddTerritory(Ref<TerritoryProperty> building) { return Add(building); }
Ref<TerritoryProperty> PropertyStorage::GetTerritory(int32 buildingId) const {
  return get<TerritoryProperty>(buildingId);
}
// The level is narrowed to 16 bits without a check, so it must not exceed 32767.
void PropertyStorage::UpdateTerritory(int32 buildingId, int32 buildingLevel) {
  if (auto building = change<TerritoryProperty>(buildingId))
    building->BuildingLevel = static_cast<int16>(buildingLevel);
}
bool PropertyStorage::AddFollower(Ref<FollowerProperty> follower) { return Add(follower); }
Ref<FollowerProperty> PropertyStorage::GetFollower(int32 grade) const { return get<FollowerProperty>(grade); }
// Both numbers are amounts to add to the present values, not new values, and the two counters
// change independently.
void PropertyStorage::UpdateFollower(int32 grade, int32 addCount, int32 addMaxCount) {
  if (auto follower = change<FollowerProperty>(grade)) {
    raise(follower->Count, addCount);
    raise(follower->MaxCount, addMaxCount);
  }
}
bool PropertyStorage::AddFollowerQuest(Ref<FollowerQuestProperty> quest) { return Add(quest); }
Ref<FollowerQuestProperty> PropertyStorage::GetFollowerQuest(int32 index) const {
  // The index is a position in the list, not a key. With 3 quests, 0 to 2 are valid, while -1 and
  // 3 give null.
  return index >= 0 && index < GetFollowerQuestCount() ? FollowerQuestList[index] : nullptr;
}
void PropertyStorage::UpdateFollowerQuest(int32 index, int32 dataId, DateTime finished, uint8 progress) {
  auto quest = GetFollowerQuest(index);
  if (!quest) return;
  quest->DataId = dataId;
  quest->Finished = finished;
  quest->Progress = progress;
  // The lookup above doesn't mark anything, unlike change(), so without this line the new values
  // wouldn't be saved or uploaded. An index out of range returns earlier and leaves the part
  // unmarked.
  setDataChanged(PropertySyncType::FOLLOWER_QUEST);
}
