// The functions of PropertyStorage for the growth systems: those with levels, those with random options, and
// jewels.
#include "records/StateRules.h"

using namespace state;

// As with the other functions here that hand a record to Add(), the result is false for null, for
// a key outside the range that the state table allows, and for a key that is already taken, in
// which case the older record stays. A success marks the part as changed, unless its kind is
// SEND_ALL.
bool PropertyStorage::AddTraining(Ref<TrainingProperty> training) { return Add(training); }
// The result is the stored record itself, not a copy, and null if there is none. Writing through
// it changes the state without marking the part, so changes belong in the Update functions.
Ref<TrainingProperty> PropertyStorage::GetTraining(int32 dataId) const {
  return get<TrainingProperty>(dataId);
}
// change() finds the record and marks the part as changed in one step. For an unknown id it
// returns null and marks nothing, so the update has no effect and doesn't create a record. The
// other updates that use change() work the same way.
void PropertyStorage::UpdateTraining(int32 dataId, int16 level, DateTime finished, uint8 progress) {
  if (auto training = change<TrainingProperty>(dataId)) {
    training->Level = level;
    training->Finished = finished;
    training->Progress = progress;
  }
}

bool PropertyStorage::AddMedal(Ref<MedalProperty> medal) { return Add(medal); }
Ref<MedalProperty> PropertyStorage::GetMedal(MedalType type, AbilityType abilityType) const {
  return get<MedalProperty>(type, abilityType);
}
void PropertyStorage::UpdateMedal(MedalType type, AbilityType abilityType, int16 level) {
  if (auto medal = change<MedalProperty>(type, abilityType)) medal->Level = level;
}
// Sets only the medals under MedalType::NORMAL back to level 0; the records stay in the list. It
// works on a group rather than on one key, so it marks the part itself, and only if there are such
// medals.
void PropertyStorage::ResetNormalMedal() {
  const auto* medals = MedalList.find(MedalType::NORMAL);
  if (!medals || medals->empty()) return;
  eachRecord(*medals, [](const auto& medal) { medal->Level = 0; });
  setDataChanged(PropertySyncType::MEDAL);
}

bool PropertyStorage::AddArtifact(Ref<ArtifactProperty> artifact) { return Add(artifact); }
Ref<ArtifactProperty> PropertyStorage::GetArtifact(AbilityType type) const {
  return get<ArtifactProperty>(type);
}
void PropertyStorage::UpdateArtifact(AbilityType type, int16 level, int32 count) {
  if (auto artifact = change<ArtifactProperty>(type)) {
    artifact->Level = level;
    artifact->Count = count;
  }
}

bool PropertyStorage::AddLiandan(Ref<LiandanProperty> liandan) { return Add(liandan); }
Ref<LiandanProperty> PropertyStorage::GetLiandan(AbilityType type) const {
  return get<LiandanProperty>(type);
}
void PropertyStorage::UpdateLiandan(AbilityType type, int16 level, int32 count) {
  if (auto liandan = change<LiandanProperty>(type)) {
    liandan->Level = level;
    liandan->Count = count;
  }
}

bool PropertyStorage::AddElixir(Ref<ElixirProperty> elixir) { return Add(elixir); }
Ref<ElixirProperty> PropertyStorage::GetElixir(ElixirType type, CreatureType creatureType,
                                               AbilityType abilityType) const {
  return get<ElixirProperty>(type, creatureType, abilityType);
}
void PropertyStorage::UpdateElixir(ElixirType type, CreatureType creatureType, AbilityType abilityType,
                                   int16 level) {
  if (auto elixir = change<ElixirProperty>(type, creatureType, abilityType)) elixir->Level = level;
}

bool PropertyStorage::AddDimensionSword(Ref<DimensionSwordProperty> sword) { return Add(sword); }
Ref<DimensionSwordProperty> PropertyStorage::GetDimensionSword(DimensionSwordType type, int32 dataId) const {
  return get<DimensionSwordProperty>(type, dataId);
}
void PropertyStorage::UpdateDimensionSword(DimensionSwordType type, int32 dataId, int16 level) {
  if (auto sword = change<DimensionSwordProperty>(type, dataId)) sword->Level = level;
}

bool PropertyStorage::AddEmblem(Ref<EmblemProperty> emblem) { return Add(emblem); }
Ref<EmblemProperty> PropertyStorage::GetEmblem(EmblemClassType classType, EmblemType type,
                                               int32 dataId) const {
  return get<EmblemProperty>(classType, type, dataId);
}
// The level is replaced, but count is added unless replace is set. With a Count of 5 and a count
// of 3, the result is 8, or 3 with replace. raise() stops at the limits of the field's type
// instead of wrapping round.
void PropertyStorage::UpdateEmblem(EmblemClassType classType, EmblemType type, int32 dataId, int16 level,
                                   int32 count, bool replace) {
  if (auto emblem = change<EmblemProperty>(classType, type, dataId)) {
    emblem->Level = level;
    if (replace) emblem->Count = 0;
    raise(emblem->Count, count);
  }
}

bool PropertyStorage::AddMastery(Ref<MasteryProperty> mastery) { return Add(mastery); }
Ref<MasteryProperty> PropertyStorage::GetMastery(int32 deckIndex, int32 groupId, int32 dataId) const {
  return get<MasteryProperty>(deckIndex, groupId, dataId);
}
void PropertyStorage::UpdateMasteryLevel(int32 deckIndex, int32 groupId, int32 dataId, int32 level) {
  if (auto mastery = change<MasteryProperty>(deckIndex, groupId, dataId))
    mastery->Level = static_cast<int16>(level);
}
// Goes through all records and compares their DeckIndex, so other decks keep their levels. The
// part is marked even if no record matched.
void PropertyStorage::ResetMastery(int32 deckIndex) {
  eachRecord(MasteryList, [&](const auto& mastery) {
    if (mastery->DeckIndex == deckIndex) mastery->Level = 0;
  });
  setDataChanged(PropertySyncType::MASTERY);
}

// The type and page come from the caller and not from the record, so this calls addAt() with the
// keys instead of Add(). The null check has to come first because DataId is read from the record.
bool PropertyStorage::AddTattoo(TattooType type, int32 pageIndex, Ref<TattooProperty> tattoo) {
  return tattoo && addAt(tattoo, type, pageIndex, tattoo->DataId);
}
Ref<TattooProperty> PropertyStorage::GetTattoo(TattooType type, int32 pageIndex, int32 dataId) const {
  return get<TattooProperty>(type, pageIndex, dataId);
}
void PropertyStorage::UpdateTattoo(TattooType type, int32 pageIndex, int32 dataId, int16 grade,
                                   int32 abilityValue) {
  if (auto tattoo = change<TattooProperty>(type, pageIndex, dataId)) {
    tattoo->Grade = grade;
    tattoo->AbilityValue = abilityValue;
  }
}
// Grade and AbilityValue stay as they are, just as UpdateTattoo() leaves the lock alone.
void PropertyStorage::UpdateTattooLock(TattooType type, int32 pageIndex, int32 dataId, uint8 locked) {
  if (auto tattoo = change<TattooProperty>(type, pageIndex, dataId)) tattoo->Locked = locked;
}

bool PropertyStorage::AddBagua(BaguaType type, int32 pageIndex, Ref<BaguaProperty> bagua) {
  if (!bagua || pageIndex < 0 || pageIndex > 3) return false;
  // The record repeats the type it is stored under. Since this is written before addAt(), a record
  // that is refused as a duplicate has its Type changed, too.
  bagua->Type = static_cast<uint8>(type);
  return addAt(bagua, type, pageIndex, bagua->DataId);
}
Ref<BaguaProperty> PropertyStorage::GetBagua(BaguaType type, int32 pageIndex, int32 dataId) const {
  return get<BaguaProperty>(type, pageIndex, dataId);
}
void PropertyStorage::UpdateBagua(BaguaType type, int32 pageIndex, int32 dataId, int16 grade,
                                  int32 abilityValue) {
  if (auto bagua = change<BaguaProperty>(type, pageIndex, dataId)) {
    bagua->Grade = grade;
    bagua->AbilityValue = abilityValue;
  }
}
void PropertyStorage::UpdateBaguaLock(BaguaType type, int32 pageIndex, int32 dataId, uint8 locked) {
  if (auto bagua = change<BaguaProperty>(type, pageIndex, dataId)) bagua->Locked = locked;
}

bool PropertyStorage::AddAssist(Ref<AssistProperty> assist) { return Add(assist); }
// The lookup by key goes only as far as the creature type, so the id is compared record by record.
// The check of found keeps the first match if an id occurs twice.
Ref<AssistProperty> PropertyStorage::GetAssist(CreatureType type, int32 dataId) const {
  Ref<AssistProperty> found;
  if (auto* assists = AssistList.find(type))
    eachRecord(*assists, [&](const auto& assist) {
      if (!found && assist->DataId == dataId) found = assist;
    });
  return found;
}
Ref<AssistProperty> PropertyStorage::GetAssistEquipped(CreatureType type) const {
  return equipped(AssistList.find(type));
}
// The old assist must be cleared first. In the other order, the search for the equipped one could
// find the new one and clear it. Choosing the assist that is already equipped sets it to 0 and
// back to 1. If dataId is unknown, the old one is still cleared.
void PropertyStorage::ChangeAssistEquipped(CreatureType type, int32 dataId) {
  if (auto before = GetAssistEquipped(type)) before->EquipState = 0;
  if (auto now = GetAssist(type, dataId)) now->EquipState = 1;
  setDataChanged(PropertySyncType::ASSIST);
}

// Only type and page are keys here, so the option is appended to the page's list and its position
// becomes its slotIndex: the third option added is slot 2. Options must therefore be added in slot
// order, and none is refused as a duplicate.
bool PropertyStorage::AddAssistOption(AssistOptType type, int32 pageIndex, Ref<AssistOptionProperty> option) {
  return option && addAt(option, type, pageIndex);
}
Ref<AssistOptionProperty> PropertyStorage::GetAssistOptionByIndex(AssistOptType type, int32 pageIndex,
                                                                  int32 slotIndex) const {
  const auto* slots = find(AssistOptionList, type, pageIndex);
  return slots && slotIndex >= 0 && slotIndex < std::ssize(*slots) ? (*slots)[slotIndex] : nullptr;
}
// An option is found by its position and not by a key, so this can't use change() and marks the
// part itself, after the check that the slot exists. The lock isn't touched.
void PropertyStorage::UpdateAssistOption(AssistOptType type, int32 pageIndex, int32 slotIndex, int32 dataId,
                                         int16 grade, double abilityValue) {
  auto option = GetAssistOptionByIndex(type, pageIndex, slotIndex);
  if (!option) return;
  option->DataId = dataId;
  option->Grade = grade;
  option->AbilityValue = abilityValue;
  setDataChanged(PropertySyncType::ASSIST_OPTION);
}
void PropertyStorage::UpdateAssistOptionLock(AssistOptType type, int32 pageIndex, int32 slotIndex,
                                             uint8 locked) {
  auto option = GetAssistOptionByIndex(type, pageIndex, slotIndex);
  if (!option) return;
  option->Locked = locked;
  setDataChanged(PropertySyncType::ASSIST_OPTION);
}

bool PropertyStorage::AddJewel(Ref<JewelProperty> jewel) { return Add(jewel); }
Ref<JewelProperty> PropertyStorage::GetJewel(int32 instanceId) const {
  return get<JewelProperty>(instanceId);
}
// The list is new, but its records are the stored ones, so a caller can remove jewels from the
// state while it walks the list.
List<Ref<JewelProperty>> PropertyStorage::GetAllJewel() const {
  List<Ref<JewelProperty>> all;
  eachRecord(JewelList, [&](const auto& jewel) { all.push_back(jewel); });
  return all;
}
// Also returns true and marks the part if there is no such jewel. Decks keep the id;
// IsJewelEquippedInAnyDeck() tells whether one holds it.
bool PropertyStorage::RemoveJewel(int32 instanceId) {
  JewelList.erase(instanceId);
  setDataChanged(PropertySyncType::JEWEL);
  return true;
}

bool PropertyStorage::AddJewelDeck(Ref<JewelDeckProperty> deck) {
  if (!deck || Add(deck)) return deck != nullptr;
  Debug::LogError(fmt::format("already exists, userNo:{}, jewelType:{}, presetIndex:{}", deck->UserNo,
                              nameOf(deck->JewelType), deck->PresetIndex));
  return false;
}
Ref<JewelDeckProperty> PropertyStorage::GetJewelDeck(JewelType type, int32 presetIndex) const {
  return get<JewelDeckProperty>(GetJewelDeckKey(type, presetIndex));
}
Ref<JewelDeckProperty> PropertyStorage::GetActiveJewelDeck(JewelType type) const {
  return GetJewelDeck(type, GetActivePreset(type));
}
void PropertyStorage::UpdateJewelDeckSlot(JewelType type, int32 presetIndex, int32 slotIndex,
                                          int32 jewelInstanceId) {
  auto deck = change<JewelDeckProperty>(GetJewelDeckKey(type, presetIndex));
  // A slotIndex outside the list is ignored, though change() has marked the part by then. An id of
  // 0 empties the slot.
  if (deck) setSlot(deck->JewelInstanceIdList, slotIndex, jewelInstanceId);
}
// Looks at the decks of all types and presets, not just the active ones. Empty slots hold 0, so an
// instanceId of 0 would match them.
bool PropertyStorage::IsJewelEquippedInAnyDeck(int32 instanceId) const {
  bool equipped = false;
  eachRecord(JewelDeckList, [&](const auto& deck) {
    equipped = equipped || std::ranges::count(deck->JewelInstanceIdList, instanceId);
  });
  return equipped;
}
