#include "app/Items.h"
#include "engine/Templates.h"
#include "player/equipment/Collections.h"
#include "ui/equipment/CollectionList.h"

namespace {

// Lists the skill collections of one type. A collection only gives its bonus if all its skills have reached a
// certain transcendence.
template <SkillCollectionType type>
class SkillCollections : public CollectionList {
  std::vector<Collection> collections() const override {
    std::vector<Collection> all;
    for (const SkillCollectionData& row : tables().GetSkillCollections(type)) all.push_back(described(row));
    return all;
  }

  static Collection described(const SkillCollectionData& row) {
    const std::string title =
        GetText("TEXT_COLLECTION_NAME", GetItemClassText(row.Grade), GetText(row.NameAlias));
    Collection collection{.title = title,
                          .grade = row.Grade,
                          .achievementId = row.AchievementId,
                          .level = levelOf(store().GetSkillCollection(type, row.Id)),
                          .price = player().GetSkillCollectionPrice(type, row.Id),
                          .levelUp = [id = row.Id] { player().UpdateSkillCollectionLevel(type, id); }};
    for (int32 id : row.SkillIdList)
      if (const SkillData* skill =
              id ? tables().GetSkillData(skillTypeOf(type), CreatureType::KNIGHT, id) : nullptr)
        collection.members.push_back({slotOf(*skill), counts(row, id), row.TranscendenceLevel});
    collection.ability = effectOf(row, collection);
    return collection;
  }

  static std::string effectOf(const SkillCollectionData& row, const Collection& collection) {
    const double value = tables().GetSkillCollectionValue(row, collection.level);
    if (std::ranges::all_of(collection.members, &Member::counts))
      return holdingEffect(row.AbilityType, value);
    return holdingEffect(row.AbilityType, 0, {value, "TEXT_COLLECTION_COMPLETE", "N0"});
  }
};

using UISkillCollectionActive = SkillCollections<SkillCollectionType::ACTIVE>;
using UISkillCollectionPassive = SkillCollections<SkillCollectionType::PASSIVE>;

}  // namespace

COMPONENT(UISkillCollectionActive)
COMPONENT(UISkillCollectionPassive)
