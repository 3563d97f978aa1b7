#include <gtest/gtest.h>

#include <set>

#include "records/Difference.h"
#include "records/StateTable.h"
#include "support/FullState.h"

namespace {

// Returns the message with this part of the state that a server sends at login.
template <class Part>
auto loginMessage(const PropertyStorage& store, const Part& part) {
  typename Part::Message message;
  if constexpr (state::RecordOf<typename Part::Member>::single)
    message.*part.login = store.*part.member;
  else
    eachRecord(store.*part.member, [&](const auto& record) { (message.*part.login).push_back(record); });
  return message;
}

int32 countRecords(const PropertyStorage& store) {
  int32 count = 0;
  eachPart([&](const auto& part) { eachRecord(store.*part.member, [&](const auto&) { ++count; }); });
  return count;
}

// Markers only show where an enumeration ends.
bool isMarker(std::string_view name) {
  return name.ends_with("_End") || name.ends_with("_END") || name == "MAX";
}

}  // namespace

TEST(StateTable, everySavedKindHasOneRow) {
  std::multiset<int32> kinds;
  eachPart([&](const auto& part) { kinds.insert(static_cast<int32>(part.kind)); });
  for (const auto& [kind, name] : members<PropertySyncType>()) {
    bool none = kind == PropertySyncType::TREASURE_PLATE || kind == PropertySyncType::PROPERTY_SYNC_END;
    if (kind == PropertySyncType::SEND_ALL) continue;
    EXPECT_EQ(kinds.count(static_cast<int32>(kind)), none ? 0 : 1) << name;
  }
}

// These are the last members. If one was added before them, the things that players own would turn into
// others. If you add one at the end, put it here instead of the old one.
TEST(StateTable, savedNumbersKeepTheirMeaning) {
  auto isSavedAs = [](int32 number, auto last) {
    EXPECT_EQ(static_cast<int32>(last), number) << nameOf(last);
    for (const auto& [member, name] : members<decltype(last)>())
      EXPECT_TRUE(member <= last || isMarker(name)) << name << " is missing here";
  };
  isSavedAs(119, AbilityType::CRITICAL_DAMAGE_21);
  // The numbers of the abilities have two gaps. These are the last members before them.
  EXPECT_EQ(static_cast<int32>(AbilityType::PET_ABILITY_UP), 71);
  EXPECT_EQ(static_cast<int32>(AbilityType::LIANDAN_ENHANCEMENT_PROB), 93);
  isSavedAs(42, ContentQuotaType::WORLD_BOSS_ADS);
  isSavedAs(8, CreatureType::SOLDIER);
  isSavedAs(4, DimensionSwordType::DIMENSION_SWORD_HOLY);
  isSavedAs(4, EmblemType::EMBLEM_HOLY);
  isSavedAs(7, EquipmentType::EARRING);
  isSavedAs(6, GuildMemberGrade::MEMBER);
  isSavedAs(23, ItemGrade::GRADE_24);
  isSavedAs(29, ItemType::HUNTING_LOG);
  isSavedAs(3, JewelType::TOPAZ);
  isSavedAs(44, PropertySyncType::WORLD_BOSS);
  isSavedAs(2, REWARD_STATE::FINISHED);
}

TEST(StateTable, loginBringsTheWholeState) {
  auto sent = makeFullState();
  EXPECT_GT(countRecords(*sent), 4000);
  eachPart([&](const auto& part) {
    int32 count = 0;
    eachRecord((*sent).*part.member, [&](const auto&) { ++count; });
    EXPECT_GT(count, 0) << part.name;
  });

  PropertyStorage received(true);
  eachPart([&](const auto& part) { takeLogin(received, loginMessage(*sent, part)); });
  sent->dataChanged = received.dataChanged;
  EXPECT_EQ(difference(*sent, received), "");

  // If the state is sent a second time, only lists without keys grow.
  eachPart([&](const auto& part) { takeLogin(received, loginMessage(*sent, part)); });
  EXPECT_EQ(countRecords(received) - countRecords(*sent),
            std::ssize(sent->FollowerQuestList) + 30 /* assist options */);
}

TEST(Difference, namesThePlace) {
  auto a = makeFullState(), b = makeFullState();
  EXPECT_EQ(difference(*a, *b), "");
  b->GetAchievement(7)->SubId = a->GetAchievement(7)->SubId + 1;
  EXPECT_EQ(difference(*a, *b).substr(0, 27), ".AchievementList[7].SubId: ");
  b = makeFullState();
  b->PetList.erase(3);
  EXPECT_EQ(difference(*a, *b), ".PetList: keys 3 and 4");
  b = makeFullState();
  b->UserProp->UserName = nullptr;
  EXPECT_TRUE(difference(*a, *b).ends_with(" and absent")) << difference(*a, *b);
}
