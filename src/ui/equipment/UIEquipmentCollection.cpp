#include "app/Items.h"
#include "engine/Templates.h"
#include "player/equipment/Collections.h"
#include "ui/equipment/CollectionList.h"
#include "ui/main/UIMainMenu.h"

namespace {

// Lists the collections of equipment or jewellery. A piece counts once the player has enhanced it to the step
// that its collection requires.
template <CollectionType type>
class PieceCollections : public CollectionList {
  static constexpr bool accessories = type == CollectionType::ACCESSORY;

  void created() override {
    describe({.paysWith = player().GetEquipmentCollectionPrice(type, 1)});
    if (!accessories) whenPoor = LevelButton::WhenPoor::Grey;
  }

  void shown() override {
    CollectionList::shown();
    if (auto* menu = node().template above<UIMainMenu>()) menu->collectionPage = type;
  }

  std::vector<Collection> collections() const override {
    std::vector<Collection> all;
    for (const EquipmentCollectionData& row : tables().GetEquipmentCollections(type))
      all.push_back(described(row));
    return all;
  }

  static Collection described(const EquipmentCollectionData& row) {
    const CostumeData* costume = tables().GetCostumeData(row.CostumeId);
    const std::string name = costume       ? costume->NameAlias
                             : accessories ? "TEXT_ACCESSORY_COLLECTION"
                                           : "TEXT_EQUIPMENT_COLLECTION";
    const std::string title = GetText("TEXT_COLLECTION_NAME", GetItemGradeChar(row.Grade), GetText(name));
    Collection collection{.title = title,
                          .grade = row.Grade,
                          .achievementId = row.AchievementId,
                          .level = levelOf(store().GetEquipmentCollection(type, row.Id)),
                          .price = player().GetEquipmentCollectionPrice(type, row.Id),
                          .levelUp = [id = row.Id] { player().UpdateEquipmentCollectionLevel(type, id); },
                          .costume = costume};
    for (int32 id : row.EquipmentIdList)
      if (const EquipmentData* piece = tables().GetEquipmentData(id))
        collection.members.push_back({rankerSlotOf(*piece, row.EnhancementStep), counts(row, *piece)});
    collection.ability = effectOf(row, collection);
    return collection;
  }

  // Returns the collection's bonus as text. Each piece that counts adds a part of the bonus.
  static std::string effectOf(const EquipmentCollectionData& row, const Collection& collection) {
    const auto listed = static_cast<int32>(collection.members.size());
    const auto held = static_cast<int32>(std::ranges::count(collection.members, true, &Member::counts));
    const double value = tables().GetEquipmentCollectionValue(row, held, collection.level);
    if (held == listed) return holdingEffect(row.AbilityType, value);
    const double complete = tables().GetEquipmentCollectionValue(row, listed, collection.level);
    return holdingEffect(row.AbilityType, value, {complete, "TEXT_COLLECTION_MAX", "N1"});
  }
};

using UIEquipmentCollectionEquipment = PieceCollections<CollectionType::EQUIPMENT>;
using UIEquipmentCollectionAccessory = PieceCollections<CollectionType::ACCESSORY>;

}  // namespace

COMPONENT(UIEquipmentCollectionEquipment)
COMPONENT(UIEquipmentCollectionAccessory)
