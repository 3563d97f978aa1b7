#include "player/equipment/PlayerEquipment.h"

#include <algorithm>

#include "app/Popup.h"
#include "player/equipment/Collections.h"

using enum EquipmentType;
using enum AchievementDataId;

namespace {

constexpr auto knight = CreatureType::KNIGHT;

// The quests and titles for each of the seven types of equipment.
struct Place {
  EquipmentType type;
  AchievementDataId enhancements;
  TutorialQuestType tutorial;
  TitleGroup title;
  AchievementDataId worn;

  bool isAccessory() const { return type >= RING; }
  void countStep(Change& change) const {
    change.quest(isAccessory() ? PERMANENT_ENHANCE_ACCESSORY : PERMANENT_ENHANCE_EQUIPMENT)
        .quest(enhancements)
        .tutorial(tutorial);
  }
};
constexpr Place places[] = {
    {MAIN_WEAPON, REPEAT_ENHANCE_WEAPON, TutorialQuestType::WEAPON, TitleGroup::WEAPON,
     TUTORIAL_EQUIP_WEAPON},
    {SHIELD, REPEAT_ENHANCE_SHIELD, TutorialQuestType::SHIELD, TitleGroup::SHIELD, TUTORIAL_EQUIP_SHIELD},
    {HELMET, REPEAT_ENHANCE_HELMET, TutorialQuestType::HELMET, TitleGroup::HELMET, TUTORIAL_EQUIP_HELMET},
    {ARMOR, REPEAT_ENHANCE_ARMOR, TutorialQuestType::ARMOR, TitleGroup::ARMOR, TUTORIAL_EQUIP_ARMOR},
    {RING, REPEAT_ENHANCE_RING, TutorialQuestType::ENHANCE_ACCESSORY_RING, TitleGroup::RING, NONE},
    {NECKLACE, REPEAT_ENHANCE_NECKLACE, TutorialQuestType::ENHANCE_ACCESSORY_NECKLACE, TitleGroup::NECKLACE,
     NONE},
    {EARRING, REPEAT_ENHANCE_EARRING, TutorialQuestType::ENHANCE_ACCESSORY_EARRING, TitleGroup::EARRING,
     NONE},
};
const Place& placeOf(EquipmentType type) { return places[static_cast<std::size_t>(type) - 1]; }

// Decides at random whether the next step succeeds. The chance in the table is in 1/1000.
bool succeeds(int32 step) {
  return chance().range(0, 1000) < tables().GetEquipmentEnhancementProbData(step + 1).Prob;
}

// Tries to enhance the piece until it has the highest step or no copies are left. Returns how many copies
// were used.
int32 enhance(Change& change, const Place& place, const EquipmentProperty& piece) {
  int32 tries = 0;
  while (tries < piece.Count && piece.EnhancementStep < highestStep) {
    ++tries;
    if (!succeeds(piece.EnhancementStep)) continue;
    store().UpdateEquipmentStep(place.type, piece.CreatureType, piece.DataId, 1);
    place.countStep(change);
  }
  return tries;
}

void checkCollections(const Place& place) {
  constexpr std::array equipment = {COSTUME_FRAME_LEGENDARY_EQUIP_COLLECTION,
                                    COSTUME_FRAME_MYTH3_EQUIP_COLLECTION,
                                    COSTUME_FRAME_MYTH1_EQUIP_COLLECTION};
  constexpr std::array accessories = {COSTUME_FRAME_LEGENDARY_ACC_COLLECTION,
                                      COSTUME_FRAME_MYTH3_ACC_COLLECTION, COSTUME_FRAME_MYTH1_ACC_COLLECTION};
  player().checkEquipmentCollectionAchievement(place.isAccessory() ? CollectionType::ACCESSORY
                                                                   : CollectionType::EQUIPMENT);
  for (AchievementDataId frame : place.isAccessory() ? accessories : equipment)
    player().checkCostumeFrameAchievement(frame);
  // If all pieces of this type are at the highest step, none can be drawn any more, so quests that ask for
  // such draws are completed.
  if (player().IsAllEquipmentMaxEnhancement(place.type)) player().checkAchievementRepeatCount(NONE);
}

void wear(EquipmentType type, CreatureType creature, int32 id) {
  Change change;
  store().ChangeEquipped(type, creature, id);
  if (const Place& place = placeOf(type); place.worn != NONE) change.quest(place.worn);
  change.raise(Player::OnEquipmentChanged, type);
}

// The achievement of a costume frame has a target, for example a level of the hero. wantedBy() returns it.
int64 wantedBy(AchievementDataId frame) { return player().GetAchievementTargetCount(frame); }
bool hasLevel(AchievementDataId frame) {
  auto hero = player().GetMainHero();
  return hero && hero->Level >= wantedBy(frame);
}
bool hasStage(AchievementDataId frame) { return account().MaxStageNo >= wantedBy(frame); }
bool hasPower(AchievementDataId frame) {
  return account().BattlePower >= static_cast<double>(wantedBy(frame)) * 1e8;
}
template <EquipmentType type>
bool hasPiece(AchievementDataId frame) {
  return store().GetEquipment(type, knight, static_cast<int32>(wantedBy(frame))) != nullptr;
}
template <CollectionType type>
bool hasCollection(AchievementDataId frame) {
  return store().GetEquipmentCollection(type, static_cast<int32>(wantedBy(frame))) != nullptr;
}
const struct {
  AchievementDataId id;
  bool (*isEarned)(AchievementDataId frame);
} frames[] = {
    {COSTUME_FRAME_LEGENDARY_EQUIPMENT, hasPiece<MAIN_WEAPON>},
    {COSTUME_FRAME_LEGENDARY_ACCESSORY, hasPiece<RING>},
    {COSTUME_FRAME_LV10000, hasLevel},
    {COSTUME_FRAME_LV20000, hasLevel},
    {COSTUME_FRAME_LEAGUE_11, hasStage},
    {COSTUME_FRAME_LEAGUE_13, hasStage},
    {COSTUME_FRAME_MAGIC_TRANSCEND_20, [](AchievementDataId) { return player().IsAllSkillMaxLevel(); }},
    {COSTUME_FRAME_BATTLE_POWER_30B, hasPower},
    {COSTUME_FRAME_BATTLE_POWER_70B, hasPower},
    {COSTUME_FRAME_BATTLE_POWER_150B, hasPower},
    {COSTUME_FRAME_LEGENDARY_EQUIP_COLLECTION, hasCollection<CollectionType::EQUIPMENT>},
    {COSTUME_FRAME_LEGENDARY_ACC_COLLECTION, hasCollection<CollectionType::ACCESSORY>},
    {COSTUME_FRAME_MYTH3_EQUIP_COLLECTION, hasCollection<CollectionType::EQUIPMENT>},
    {COSTUME_FRAME_MYTH3_ACC_COLLECTION, hasCollection<CollectionType::ACCESSORY>},
    {COSTUME_FRAME_MYTH1_EQUIP_COLLECTION, hasCollection<CollectionType::EQUIPMENT>},
    {COSTUME_FRAME_MYTH1_ACC_COLLECTION, hasCollection<CollectionType::ACCESSORY>},
};

}  // namespace

void PlayerEquipment::UpdateEquipmentCount(EquipmentType type, CreatureType creature, int32 id, int32 count,
                                           bool eventTrigger) {
  Change change;
  if (store().GetEquipment(type, creature, id)) {
    store().UpdateEquipmentCount(type, creature, id, count);
    if (eventTrigger) change.raise(Player::OnEquipmentCountChanged, type);
  } else {
    if (count < 0) return;
    store().AddEquipment(std::make_shared<EquipmentProperty>(
        EquipmentProperty{player().UserNo(), type, creature, id, 0, count, 0}));
    for (AchievementDataId frame : {COSTUME_FRAME_LEGENDARY_EQUIPMENT, COSTUME_FRAME_LEGENDARY_ACCESSORY})
      checkCostumeFrameAchievement(frame);
    change.recount();
    if (eventTrigger) change.raise(Player::OnEquipmentChanged, type);
  }
  constexpr int32 bestGrade = 24;
  if (id % 100 >= bestGrade) audit("AE, type:{0}, dataId:{1}, count:{2}", type, id, count);
}

bool PlayerEquipment::UpdateEquipmentntStep(EquipmentType type, CreatureType creature, int32 id,
                                            bool lastTry) {
  auto piece = store().GetEquipment(type, creature, id);
  if (!piece || piece->EnhancementStep >= highestStep) return false;
  if (piece->Count < 1) {
    toast("TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY");
    return false;
  }
  Change change;
  const Place& place = placeOf(type);
  UpdateEquipmentCount(type, creature, id, -1);
  const bool succeeded = succeeds(piece->EnhancementStep);
  if (succeeded) {
    store().UpdateEquipmentStep(type, creature, id, 1);
    place.countStep(change);
    checkCollections(place);
    change.title(place.title).recount().raise(Player::OnEquipmentEnhancementChanged);
  } else {
    Popup::Notification(GetText("TEXT_ENHANCEMENT_FAILURE"), 0.3);
  }
  const bool finished = piece->EnhancementStep == highestStep;
  const EquipmentData* row = tables().GetEquipmentData(type, creature, id);
  if (finished && row) player().Announce(SystemMsgType::ENHANCE_EQUIPMENT, row->Grade, id, highestStep);
  if (lastTry || finished) change.raise(Player::OnEquipmentChanged, type);
  return succeeded;
}

bool PlayerEquipment::ProcessAutoEquipmentEnhancement(EquipmentType type) {
  const Place& place = placeOf(type);
  Change change;
  bool any = false;
  for (const EquipmentData& row : tables().GetEquipmentData(type, knight)) {
    auto piece = store().GetEquipment(type, knight, row.Id);
    int32 tries = piece ? enhance(change, place, *piece) : 0;
    if (tries == 0) continue;
    any = true;
    UpdateEquipmentCount(type, knight, row.Id, -tries);
  }
  if (any) {
    checkCollections(place);
    change.title(place.title).recount();
  }
  change.raise(Player::OnEquipmentChanged, type);
  return any;
}

void PlayerEquipment::ProcessAutoEnhancement() {
  Change all;
  for (EquipmentType type : equipmentTypes) ProcessAutoEquipmentEnhancement(type);
}

int32 PlayerEquipment::GetEquipmentIdForHeroType(ItemGrade grade, EquipmentType type, bool oneHand) {
  int32 first = static_cast<int32>(type) * 1000 + 1;
  if (type == MAIN_WEAPON && !oneHand) first += 100;
  return first + static_cast<int32>(grade);
}

int32 PlayerEquipment::SyntheticEquipment(EquipmentType type, CreatureType creature, ItemGrade grade,
                                          bool oneHand) {
  const int32 id = GetEquipmentIdForHeroType(grade, type, oneHand);
  const int32 needed = copiesOfSynthesis();
  auto piece = store().GetEquipment(type, creature, id);
  const int32 made = piece && needed >= 1 && grade < ItemGrade::GRADE_24 ? piece->Count / needed : 0;
  if (made < 1) return 0;
  Change change;
  UpdateEquipmentCount(type, creature, id, -made * needed);
  UpdateEquipmentCount(type, creature, id + 1, made);
  return made;
}

bool PlayerEquipment::ProcessAutoEquipmentSynthesis(EquipmentType type) {
  Change change;
  bool any = false;
  for (const EquipmentData& row : tables().GetEquipmentData(type, knight))
    any |= SyntheticEquipment(type, knight, row.Grade, row.OneHand) > 0;
  return any;
}

void PlayerEquipment::ProcessAutoEquipmentSynthesis() {
  Change all;
  for (EquipmentType type : equipmentTypes) ProcessAutoEquipmentSynthesis(type);
}

RewardData PlayerEquipment::GetExtractionYield(EquipmentType type, CreatureType creature,
                                               ItemGrade grade) const {
  const int32 needed = copiesOfExtraction();
  const GroceryData* stones = tables().GetGroceryData("ITEM_BLOOD_SOTNE");
  auto piece = store().GetEquipment(type, creature, GetEquipmentIdForHeroType(grade, type, true));
  if (!piece || needed < 1 || grade != ItemGrade::GRADE_24 || !stones) return {};
  const int64 each = tables().ruleInt("EQUIPMENT_EXTRACTION_ITEM_COUNT_OBTAINED");
  return {ItemType::GROCERY, stones->Id, static_cast<double>(piece->Count / needed * each)};
}

void PlayerEquipment::ExtractEquipment(EquipmentType type, CreatureType creature, ItemGrade grade) {
  const RewardData yield = GetExtractionYield(type, creature, grade);
  if (yield.Value < 1) return;
  const int32 id = GetEquipmentIdForHeroType(grade, type, true);
  const int32 copies = store().GetEquipment(type, creature, id)->Count;
  const int32 left = copies % copiesOfExtraction();
  Change change;
  UpdateEquipmentCount(type, creature, id, left - copies);
  player().GiveReward(yield);
  player().ShowItemAcquisitionNotification(yield);
}

void PlayerEquipment::ChangeEquipment(EquipmentType type, CreatureType creature, ItemGrade grade,
                                      bool oneHand) {
  wear(type, creature, GetEquipmentIdForHeroType(grade, type, oneHand));
}

Ref<EquipmentProperty> bestPiece(EquipmentType type) {
  Ref<EquipmentProperty> best;
  double bestValue = 0;
  for (const EquipmentData& row : tables().GetEquipmentData(type, knight)) {
    auto piece = store().GetEquipment(type, knight, row.Id);
    if (!piece) continue;
    auto* steps = tables().GetEquipmentUpgradeAbility(row.UpgradeId);
    double value = piece->EnhancementStep >= 1 && steps
                       ? levelValue(steps->EquipValueList, piece->EnhancementStep)
                       : row.EquipValue;
    if (best && value < bestValue) continue;
    best = piece;
    bestValue = value;
  }
  return best;
}

void PlayerEquipment::ProcessAutoEquipmentEquipped(EquipmentType type) {
  const Ref<EquipmentProperty> best = bestPiece(type);
  if (!best) return;
  if (best->EquipState) return toast("TEXT_AUTO_EQUIPPING_RECOMMENDED");
  wear(type, knight, best->DataId);
}

bool PlayerEquipment::IsAllEquipmentMaxEnhancement(EquipmentType type) const {
  return std::ranges::all_of(tables().GetEquipmentData(type, knight), [&](const EquipmentData& row) {
    auto piece = store().GetEquipment(type, knight, row.Id);
    return piece && piece->EnhancementStep >= highestStep;
  });
}

void PlayerEquipment::checkEquipmentCollectionAchievement(CollectionType type) {
  const bool accessories = type == CollectionType::ACCESSORY;
  Change change;
  auto isComplete = [](const EquipmentCollectionData& row) {
    return std::ranges::all_of(row.EquipmentIdList, [&](int32 id) {
      const EquipmentData* data = tables().GetEquipmentData(id);
      return !data || counts(row, *data);
    });
  };
  auto add = [&](const EquipmentCollectionData& row) {
    store().AddEquipmentCollection(std::make_shared<EquipmentCollectionProperty>(
        EquipmentCollectionProperty{player().UserNo(), static_cast<uint8>(type), row.Id, 0}));
    audit("EC, dataId:{0}, Type:{1}", row.Id, type);
    change.quest(accessories ? PERMANENT_ACCESSORY_COLLECTION : PERMANENT_EQUIPMENT_COLLECTION);
  };
  if (!completeCollections(
          tables().GetEquipmentCollections(type),
          [&](auto& row) { return store().GetEquipmentCollection(type, row.Id); }, isComplete, add))
    return;
  change.raise(accessories ? Player::OnAccessoryCollected : Player::OnEquipmentCollected);
}

Price PlayerEquipment::GetEquipmentCollectionPrice(CollectionType type, int32 id) const {
  const EquipmentCollectionData* row = tables().GetEquipmentCollectionData(type, id);
  return row ? collectionPrice(*row, levelOf(store().GetEquipmentCollection(type, id))) : Price();
}

bool PlayerEquipment::UpdateEquipmentCollectionLevel(CollectionType type, int32 id) {
  auto collection = store().GetEquipmentCollection(type, id);
  Change change;
  if (!collection || collection->Level >= highestCollectionLevel ||
      !change.pay(GetEquipmentCollectionPrice(type, id)))
    return false;
  store().UpdateEquipmentCollection(type, id, static_cast<int16>(collection->Level + 1));
  change.raise(Player::OnEquipmentCollected);
  return true;
}

void PlayerEquipment::checkCostumeFrameAchievement(AchievementDataId id) {
  for (const auto& frame : frames)
    if ((id == NONE || id == frame.id) && frame.isEarned(frame.id))
      player().DoQuest(static_cast<int32>(frame.id), 1);
}

void PlayerEquipment::ChangeCostume(CostumeType type, int32 costumeId) {
  if (auto* costumes = store().CostumeList.find(type))
    for (const auto& [id, costume] : *costumes)
      if (costume->EquipState) store().UpdateCostume(type, id, 0);
  if (costumeId > 0 && !store().GetCostume(type, costumeId)) return;
  if (costumeId > 0) store().UpdateCostume(type, costumeId, 1);
  if (type == CostumeType::COSTUME)  // the hero rides, unless the player has turned this off
    store().UpdateHeroMounted(knight, 1, !DataGame::Instance->clientStoredData.IsCostumeMountInfo(costumeId));
  Change().raise(type == CostumeType::COSTUME_FRAME ? Player::OnCostumeFrameChanged
                                                    : Player::OnCostumeChanged);
}

void PlayerEquipment::UpdateMounted(int32 costumeId, bool mounted) {
  const CostumeData* costume = tables().GetCostumeData(costumeId);
  if (costume && costume->MountType != MountType::NONE) {
    ClientStoredData& saved = DataGame::Instance->clientStoredData;
    if (mounted)
      saved.RemoveCostumeMountInfo(costumeId);
    else
      saved.AddCostumeMountInfo(costumeId);
    DataGame::Instance->SaveClientStoredData();
    if (store().GetEquippedCostumeId(CostumeType::COSTUME) == costumeId)
      store().UpdateHeroMounted(knight, 1, mounted);
  }
  Change().raise(Player::OnCostumeChanged);
}

void PlayerEquipment::UpdateAppearanceHair(int16 hair) {
  store().UpdateHeroAppearanceHair(knight, 1, hair);
  Change().raise(Player::OnAppearanceChanged);
}
void PlayerEquipment::UpdateAppearanceHead(int16 head) {
  store().UpdateHeroAppearanceHead(knight, 1, head);
  Change().raise(Player::OnAppearanceChanged);
}
void PlayerEquipment::UpdateHelmetVisible(bool visible) {
  store().UpdateHeroHelmetVisible(knight, 1, visible);
  Change().raise(Player::OnCostumeChanged).raise(Player::OnAppearanceChanged);
}

void PlayerEquipment::ChangeAssist(CreatureType type, int32 dataId) {
  store().ChangeAssistEquipped(type, dataId);
  Change().raise(Player::OnAssistChanged, type);
}
