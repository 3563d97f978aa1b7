// The functions of PropertyStorage for heroes, their gear and their skills.
#include "records/StateRules.h"

using namespace state;

namespace {

// The members that store how many stat points the player has spent in one tier of hero levels, in the order
// of the arguments of UpgradeStat().
using StatBand = std::array<int16 HeroStatusProperty::*, 4>;
// A row is one tier and a column one stat, so statBands[1][2] is StatusCri2. The rows must stay in
// ascending order of level, because ResetHeroStat() computes the row from the hero's level.
constexpr StatBand statBands[] = {
    {&HeroStatusProperty::StatusStr, &HeroStatusProperty::StatusHp, &HeroStatusProperty::StatusCri,
     &HeroStatusProperty::StatusLuck},
    {&HeroStatusProperty::StatusStr2, &HeroStatusProperty::StatusHp2, &HeroStatusProperty::StatusCri2,
     &HeroStatusProperty::StatusLuck2},
    {&HeroStatusProperty::StatusStr3, &HeroStatusProperty::StatusHp3, &HeroStatusProperty::StatusCri3,
     &HeroStatusProperty::StatusLuck3},
    {&HeroStatusProperty::StatusStr4, &HeroStatusProperty::StatusHp4, &HeroStatusProperty::StatusCri4,
     &HeroStatusProperty::StatusLuck4},
};

}  // namespace

bool PropertyStorage::AddHero(CreatureType type, Ref<HeroProperty> hero) {
  return hero && addAt(hero, type, hero->DataId);
}
Ref<HeroProperty> PropertyStorage::GetHero(CreatureType type, int32 dataId) const {
  return get<HeroProperty>(type, dataId);
}
Ref<HeroProperty> PropertyStorage::GetEquippedHero(CreatureType type) const {
  return equipped(HeroList.find(type));
}
// Counts only an EquipState of exactly 1, while GetEquippedHero() accepts any state but 0. Heroes
// with the states 0, 1 and 2 give a count of 1, and a type without heroes gives 0.
int32 PropertyStorage::GetHeroEquippedCount(CreatureType type) const {
  int32 count = 0;
  if (auto* heroes = HeroList.find(type))
    eachRecord(*heroes, [&](const auto& hero) { count += hero->EquipState == 1; });
  return count;
}
void PropertyStorage::SetHeroExp(CreatureType type, int32 dataId, double exp) {
  if (auto hero = change<HeroProperty>(type, dataId)) hero->Exp = exp;
}
void PropertyStorage::AddHeroExp(CreatureType type, int32 dataId, double exp) {
  if (auto hero = change<HeroProperty>(type, dataId)) hero->Exp += exp;
}
// A negative level lowers the hero's level. raise() stops at the limits of the field's type, so a
// large sum doesn't wrap round.
void PropertyStorage::AddHeroLevel(CreatureType type, int32 dataId, int32 level) {
  if (auto hero = change<HeroProperty>(type, dataId)) raise(hero->Level, level);
}
// Marks the part before the lookup, so even an unknown hero counts as a change. Other heroes of
// the type keep their state, so a switch from one to another takes two calls.
void PropertyStorage::SetHeroEquipState(CreatureType type, int32 dataId, uint8 equipState) {
  setDataChanged(PropertySyncType::HERO);
  if (auto hero = GetHero(type, dataId)) hero->EquipState = equipState;
}
// The field is a uint8, so only values from 0 to 255 arrive unchanged. The same holds for the
// head.
void PropertyStorage::UpdateHeroAppearanceHair(CreatureType type, int32 dataId, int32 hair) {
  if (auto hero = change<HeroProperty>(type, dataId)) hero->AppearanceHair = static_cast<uint8>(hair);
}
void PropertyStorage::UpdateHeroAppearanceHead(CreatureType type, int32 dataId, int32 head) {
  if (auto hero = change<HeroProperty>(type, dataId)) hero->AppearanceHead = static_cast<uint8>(head);
}
void PropertyStorage::UpdateHeroHelmetVisible(CreatureType type, int32 dataId, uint8 visible) {
  if (auto hero = change<HeroProperty>(type, dataId)) hero->HelmetVisible = visible;
}
void PropertyStorage::UpdateHeroMounted(CreatureType type, int32 dataId, uint8 mounted) {
  if (auto hero = change<HeroProperty>(type, dataId)) hero->Mounted = mounted;
}

bool PropertyStorage::AddHeroStatus(Ref<HeroStatusProperty> status) { return Add(status); }
Ref<HeroStatusProperty> PropertyStorage::GetHeroStatus(CreatureType type) const {
  return get<HeroStatusProperty>(type);
}
// addPoint may be negative to take points away. The result is stopped only at the limits of the
// field's type, so a caller that spends points has to check that there are enough.
void PropertyStorage::UpdateSP(CreatureType type, int32 addPoint) {
  if (auto status = change<HeroStatusProperty>(type)) raise(status->StatPoint, addPoint);
}
// Adds points[i] to column i of the row given by band, which must be from 0 to 3. Band 1 with {0,
// 3, 0, 1} adds 3 to StatusHp2 and 1 to StatusLuck2. StatPoint isn't reduced here; UpdateSP()
// changes it.
void PropertyStorage::upgradeStat(int32 band, CreatureType type, const std::array<int16, 4>& points) {
  auto status = change<HeroStatusProperty>(type);
  for (std::size_t i = 0; status && i < points.size(); ++i) {
    int16& counter = status.get()->*statBands[band][i];
    counter = static_cast<int16>(counter + points[i]);
  }
}
// The level of the hero with DataId 1 decides which tier is cleared, and points in the other tiers
// stay. The hero is looked up first so that the status isn't marked as changed when there is no
// hero. StatPoint isn't given back here.
void PropertyStorage::ResetHeroStat(CreatureType type) {
  auto hero = GetHero(type, 1);
  auto status = hero ? change<HeroStatusProperty>(type) : nullptr;
  if (!status) return;
  // A tier spans 10,000 levels: 9,999 gives row 0, 10,000 gives row 1 and 25,000 gives row 2. The
  // clamp keeps levels from 40,000 on in row 3, the last one.
  for (auto counter : statBands[std::clamp(hero->Level / 10'000, 0, 3)]) status.get()->*counter = 0;
}

bool PropertyStorage::AddHeroAbility(Ref<HeroAbilityProperty> ability) { return Add(ability); }
Ref<HeroAbilityProperty> PropertyStorage::GetHeroAbility(uint8 dataId, uint8 abilityType) const {
  return get<HeroAbilityProperty>(dataId, abilityType);
}
void PropertyStorage::UpdateHeroAbility(uint8 dataId, uint8 abilityType, int32 abilityValue) {
  if (auto ability = change<HeroAbilityProperty>(dataId, abilityType)) ability->AbilityValue = abilityValue;
}
bool PropertyStorage::AddHeroPassive(Ref<HeroPassiveProperty> passive) { return Add(passive); }
Ref<HeroPassiveProperty> PropertyStorage::GetHeroPassive(int32 heroId, int32 passiveId) const {
  return get<HeroPassiveProperty>(heroId, passiveId);
}
void PropertyStorage::UpdateHeroPassive(int32 heroId, int32 passiveId, int16 level) {
  if (auto passive = change<HeroPassiveProperty>(heroId, passiveId)) passive->Level = level;
}

bool PropertyStorage::AddEquipment(Ref<EquipmentProperty> equipment) { return Add(equipment); }
Ref<EquipmentProperty> PropertyStorage::GetEquipment(EquipmentType type, CreatureType creatureType,
                                                     int32 dataId) const {
  return get<EquipmentProperty>(type, creatureType, dataId);
}
// Points at the map inside EquipmentList, so the result must not be used after ClearEquipment().
// Null means that there is no entry for this pair, which GetEquipped() passes on to equipped() as
// it is.
const Map<int32, Ref<EquipmentProperty>>* PropertyStorage::GetEquipmentDict(EquipmentType type,
                                                                            CreatureType creatureType) const {
  return find(EquipmentList, type, creatureType);
}
Ref<EquipmentProperty> PropertyStorage::GetEquipped(EquipmentType type, CreatureType creatureType) const {
  return equipped(GetEquipmentDict(type, creatureType));
}
// Returns whether the item exists, not whether the step changed: at the type's largest value
// raise() leaves it there and the result is still true. A missing item is logged and marks
// nothing.
bool PropertyStorage::UpdateEquipmentStep(EquipmentType type, CreatureType creatureType, int32 dataId,
                                          int32 addStep) {
  auto equipment = change<EquipmentProperty>(type, creatureType, dataId);
  if (equipment)
    raise(equipment->EnhancementStep, addStep);
  else
    Debug::LogError(fmt::format("no item, userNo:{}, type:{}, creatureType:{}, dataId:{}, equipmentStep:{}",
                                UserNo(), nameOf(type), nameOf(creatureType), dataId, addStep));
  return equipment != nullptr;
}
// addCount is a difference, negative to take items away. raise() doesn't stop at 0, so the caller
// has to make sure that enough are there.
bool PropertyStorage::UpdateEquipmentCount(EquipmentType type, CreatureType creatureType, int32 dataId,
                                           int32 addCount) {
  auto equipment = change<EquipmentProperty>(type, creatureType, dataId);
  if (equipment)
    raise(equipment->Count, addCount);
  else
    Debug::LogError(fmt::format("no item, userNo:{}, type:{}, creatureType:{}, dataId:{}, equipmentCount:{}",
                                UserNo(), nameOf(type), nameOf(creatureType), dataId, addCount));
  return equipment != nullptr;
}
// With item 5 equipped and a dataId of 8, item 5 gets 0 and then item 8 gets 1. Clearing comes
// first because GetEquipped() returns the first equipped record, which could be the new one if
// that were set earlier. An unknown dataId leaves the old item unequipped.
void PropertyStorage::ChangeEquipped(EquipmentType type, CreatureType creatureType, int32 dataId) {
  if (auto before = GetEquipped(type, creatureType)) before->EquipState = 0;
  if (auto now = GetEquipment(type, creatureType, dataId)) now->EquipState = 1;
  setDataChanged(PropertySyncType::EQUIPMENT);
}
// Doesn't call setDataChanged(), so emptying the list doesn't count as a change by itself.
void PropertyStorage::ClearEquipment() { EquipmentList.clear(); }

bool PropertyStorage::AddEquipmentCollection(Ref<EquipmentCollectionProperty> collection) {
  return Add(collection);
}
Ref<EquipmentCollectionProperty> PropertyStorage::GetEquipmentCollection(CollectionType type,
                                                                         int32 dataId) const {
  return get<EquipmentCollectionProperty>(type, dataId);
}
void PropertyStorage::UpdateEquipmentCollection(CollectionType type, int32 dataId, int16 level) {
  if (auto collection = change<EquipmentCollectionProperty>(type, dataId)) collection->Level = level;
}

bool PropertyStorage::AddCostume(Ref<CostumeProperty> costume) { return Add(costume); }
Ref<CostumeProperty> PropertyStorage::GetCostume(CostumeType type, int32 dataId) const {
  return get<CostumeProperty>(type, dataId);
}
int32 PropertyStorage::GetEquippedCostumeId(CostumeType type) const {
  auto costume = equipped(CostumeList.find(type));
  return costume ? costume->DataId : 0;
}
// Changes this costume only. For a swap, the one worn before must be set to 0 as well, since
// GetEquippedCostumeId() takes the first equipped one it finds.
void PropertyStorage::UpdateCostume(CostumeType type, int32 dataId, uint8 equipState) {
  if (auto costume = change<CostumeProperty>(type, dataId)) costume->EquipState = equipState;
}

bool PropertyStorage::AddSkill(Ref<SkillProperty> skill) { return Add(skill); }
Ref<SkillProperty> PropertyStorage::GetSkill(SkillType type, CreatureType creatureType, int32 dataId) const {
  return get<SkillProperty>(type, creatureType, dataId);
}
// count is the new total and not a difference as in UpdateEquipmentCount(). With 10 held, passing
// 3 leaves 3.
void PropertyStorage::UpdateSkillCount(SkillType type, CreatureType creatureType, int32 dataId, int32 count) {
  if (auto skill = change<SkillProperty>(type, creatureType, dataId)) skill->Count = count;
}
void PropertyStorage::UpdateSkillLevel(SkillType type, CreatureType creatureType, int32 dataId, int16 level,
                                       uint8 transcendenceLevel) {
  if (auto skill = change<SkillProperty>(type, creatureType, dataId)) {
    skill->Level = level;
    skill->TranscendenceLevel = transcendenceLevel;
  }
}
// The action skill decks keep the ids of the removed skills.
void PropertyStorage::ClearSkill() { SkillList.clear(); }

bool PropertyStorage::AddSkillCollection(Ref<SkillCollectionProperty> collection) { return Add(collection); }
Ref<SkillCollectionProperty> PropertyStorage::GetSkillCollection(SkillCollectionType type,
                                                                 int32 dataId) const {
  return get<SkillCollectionProperty>(type, dataId);
}
void PropertyStorage::UpdateSkillCollection(SkillCollectionType type, int32 dataId, int16 level) {
  if (auto collection = change<SkillCollectionProperty>(type, dataId)) collection->Level = level;
}

bool PropertyStorage::AddActionSkillDeck(Ref<ActionSkillDeckProperty> deck) { return Add(deck); }
Ref<ActionSkillDeckProperty> PropertyStorage::GetActionSkillDeck(SkillType type, int32 deckIndex) const {
  return get<ActionSkillDeckProperty>(type, deckIndex);
}
// A slotIndex outside the list is ignored, but the part is marked even then. A skillId of 0
// empties the slot. SkillEnabledList isn't touched, so the slot stays switched on or off as
// before.
void PropertyStorage::UpdateActionSkillDeckSlot(SkillType type, int32 deckIndex, int32 slotIndex,
                                                int16 skillId) {
  if (auto deck = change<ActionSkillDeckProperty>(type, deckIndex))
    setSlot(deck->SkillIdList, slotIndex, skillId);
}
void PropertyStorage::UpdateActionSkillDeckSlotEnabled(SkillType type, int32 deckIndex, int32 slotIndex,
                                                       bool enabled) {
  if (auto deck = change<ActionSkillDeckProperty>(type, deckIndex))
    setSlot(deck->SkillEnabledList, slotIndex, enabled);
}
