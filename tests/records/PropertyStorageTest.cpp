#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <functional>

#include "records/PropertyStorage.h"
#include "records/StateRules.h"

namespace {

using enum PropertySyncType;
using Store = PropertyStorage;
constexpr auto knight = CreatureType::KNIGHT;

template <class T>
Ref<T> make(T record) {
  return std::make_shared<T>(std::move(record));
}

std::string marked(const Store& store) {
  std::vector<std::string> names;
  for (auto [kind, changed] : store.dataChanged)
    if (changed) names.push_back(nameOf(kind));
  return fmt::format("{}", fmt::join(names, " "));
}

void unmark(Store& store) {
  for (auto& entry : store.dataChanged) entry.value = false;
}

// Returns a state with a few records. None is marked as changed.
Store someState() {
  Store store(true);
  store.AddHero(knight, make<HeroProperty>({.DataId = 1, .Level = 9'999, .EquipState = 2}));
  store.AddHero(knight, make<HeroProperty>({.DataId = 2, .EquipState = 1}));
  store.AddHeroStatus(make<HeroStatusProperty>({.DataId = 1, .StatPoint = 3}));
  store.AddItem(make<ItemProperty>({.ItemType = ItemType::GROCERY, .ItemId = 5, .Count = 3}));
  store.AddEquipment(make<EquipmentProperty>(
      {.Type = EquipmentType::SHIELD, .CreatureType = knight, .DataId = 14, .Count = 1, .EquipState = 1}));
  store.AddAchievement(make<AchievementProperty>({.Id = 101, .Finished = 1}));
  store.AddMedal(make<MedalProperty>({.Type = 1, .AbilityType = 2, .Level = 9}));
  store.AddMedal(make<MedalProperty>({.Type = 2, .AbilityType = 2, .Level = 9}));
  store.AddTattoo(TattooType::NORMAL, 4, make<TattooProperty>({.DataId = 1}));
  store.AddAssist(make<AssistProperty>({.CreatureType = 1, .DataId = 7, .EquipState = 1}));
  store.AddAssistOption(AssistOptType::NORMAL, 2, make<AssistOptionProperty>({.DataId = 1}));
  store.AddJewel(make<JewelProperty>({.InstanceId = 1}));
  store.AddJewelDeck(make<JewelDeckProperty>({.JewelType = JewelType::TOPAZ, .PresetIndex = 2}));
  store.AddActionSkillDeck(make<ActionSkillDeckProperty>({.SkillType = 1, .DeckIndex = 4}));
  store.AddMastery(make<MasteryProperty>({.DeckIndex = 1, .GroupId = 1, .DataId = 1, .Level = 5}));
  store.AddFollowerQuest(make<FollowerQuestProperty>({.DataId = 1}));
  store.AddRelicWar(make<RelicWarProperty>({.DataId = 1}));
  unmark(store);
  return store;
}

}  // namespace

TEST(PropertyStorage, startsWhole) {
  constexpr auto kinds = static_cast<std::size_t>(PropertySyncType::PROPERTY_SYNC_END) - 1;
  Store store(true);
  eachPart([&](const auto& part) {
    if constexpr (state::RecordOf<typename std::decay_t<decltype(part)>::Member>::single)
      EXPECT_TRUE(store.*part.member) << part.name;
    else
      EXPECT_FALSE((store.*part.member).absent()) << part.name;
  });
  EXPECT_EQ(store.dataChanged.size(), kinds);
  EXPECT_EQ(marked(store), "");
  EXPECT_EQ(store.UserNo(), 0);

  // Uploads start from an empty state like this.
  Store partial(false);
  EXPECT_TRUE(partial.LotteryTicketProp && !partial.RaidRankingList.absent() && !partial.MailList.absent());
  EXPECT_TRUE(!partial.UserProp && !partial.RankingProp && partial.HeroList.absent() &&
              partial.PetList.absent());
  EXPECT_EQ(partial.dataChanged.size(), kinds);
}

TEST(PropertyStorage, marksWhatChanges) {
  struct Case {
    const char* what;
    std::function<void(Store&)> change;
    const char* marks;
  };
  const Case cases[] = {
      {"money", [](Store& s) { s.UpdateMoney(1, -2); }, "USER"},
      {"another account", [](Store& s) { s.SetProperty(make<UserProperty>({})); }, "USER"},
      {"no such deck", [](Store& s) { s.UpdateMasteryPoint(3, 1); }, "USER"},
      {"no such jewel type", [](Store& s) { s.UpdateJewelPreset(JewelType(9), 1); }, "USER"},
      {"taken key", [](Store& s) { s.AddMedal(make<MedalProperty>({.Type = 1, .AbilityType = 2})); }, ""},
      {"missing record", [](Store& s) { s.UpdatePet(1, 5); }, ""},
      {"missing item", [](Store& s) { s.UpdateItem(ItemType::GROCERY, 6, 1, false); }, ""},
      {"hero level", [](Store& s) { s.AddHeroLevel(knight, 1, 1); }, "HERO"},
      {"use of a missing hero", [](Store& s) { s.SetHeroEquipState(knight, 9, 1); }, "HERO"},
      {"missing equipment", [](Store& s) { s.ChangeEquipped(EquipmentType::RING, knight, 1); }, "EQUIPMENT"},
      {"missing assist", [](Store& s) { s.ChangeAssistEquipped(knight, 1); }, "ASSIST"},
      {"missing jewel", [](Store& s) { EXPECT_TRUE(s.RemoveJewel(99)); }, "JEWEL"},
      {"mastery of no deck", [](Store& s) { s.ResetMastery(7); }, "MASTERY"},
      {"emptied collections", [](Store& s) { s.ClearEquipment(), s.ClearSkill(); }, ""},
      {"duel rank", [](Store& s) { s.UpdateDuelRank(1), s.UpdateDuelRewardRank(2, 1); }, ""},
      {"raid", [](Store& s) { s.SetRaidRankingProperty(1, make<RaidRankingProperty>({})); }, ""},
      {"lottery", [](Store& s) { s.UpdateLotteryNumbers(7); }, ""},
      {"ranking", [](Store& s) { s.SetRankingProperty(make<RankingProperty>({})); }, ""},
      {"lottery ticket", [](Store& s) { s.SetLotteryTicketProp(make<LotteryTicketProperty>({})); }, ""},
      {"mail", [](Store& s) { s.AddMail(make<MailProperty>({.InstanceId = 1})); }, ""},
      {"world boss", [](Store& s) { s.SetWorldBossDamage(make<WorldBossDamageProperty>({})); }, "WORLD_BOSS"},
      {"progress", [](Store& s) { s.UpdateAchievementRepeatCount(101, 5); }, ""},
      {"same reward", [](Store& s) { s.UpdateAchievementReward(101, 1, DateTime(2026, 1, 1)); }, ""},
      {"new reward", [](Store& s) { s.UpdateAchievementReward(101, 2, DateTime()); }, "ACHIEVEMENT"},
      {"taken achievement", [](Store& s) { s.AddAchievement(make<AchievementProperty>({.Id = 101})); }, ""},
      {"saved preset", [](Store& s) { s.AddPresetConfig(make<PresetConfigProperty>({})); }, "PRESET_CONFIG"},
      {"new preset", [](Store& s) { s.GetOrCreatePresetConfig(3); }, ""},
      {"other preset", [](Store& s) { s.LoadPreset(3); }, "USER PRESET_CONFIG"},
      {"option of a missing slot", [](Store& s) { s.UpdateAssistOptionLock(AssistOptType::NORMAL, 2, 1, 1); },
       ""},
      {"quest", [](Store& s) { s.UpdateFollowerQuest(0, 1, DateTime(), 1); }, "FOLLOWER_QUEST"},
  };
  for (const Case& c : cases) {
    Store store = someState();
    c.change(store);
    EXPECT_EQ(marked(store), c.marks) << c.what;
  }
  Store store(true);
  store.SetAllDataChanged();
  for (auto [kind, changed] : store.dataChanged) EXPECT_TRUE(store.DataChanged(kind)) << nameOf(kind);
}

TEST(PropertyStorage, refusesPagesAndDecksThatDontExist) {
  Store store(true);
  auto tattoo = make<TattooProperty>({.Type = 9, .PageIndex = 9, .DataId = 1});
  EXPECT_FALSE(store.AddTattoo(TattooType::NORMAL, 5, tattoo));
  EXPECT_FALSE(store.AddTattoo(TattooType::NORMAL, -1, tattoo));
  EXPECT_TRUE(store.AddTattoo(TattooType::NORMAL, 4, tattoo));
  EXPECT_FALSE(store.AddTattoo(TattooType::NORMAL, 4, tattoo));
  EXPECT_EQ(store.GetTattoo(TattooType::NORMAL, 4, 1), tattoo);
  EXPECT_EQ(tattoo->Type, 9);

  auto bagua = make<BaguaProperty>({.Type = 9, .DataId = 1});
  EXPECT_FALSE(store.AddBagua(BaguaType::ADVANCED, 4, bagua));
  EXPECT_TRUE(store.AddBagua(BaguaType::ADVANCED, 3, bagua));
  EXPECT_EQ(bagua->Type, 2);

  auto option = make<AssistOptionProperty>({});
  EXPECT_FALSE(store.AddAssistOption(AssistOptType::NORMAL, 3, option));
  EXPECT_FALSE(store.AddAssistOption(AssistOptType::NORMAL, -1, option));
  EXPECT_TRUE(store.AddAssistOption(AssistOptType::NORMAL, 0, option));
  EXPECT_TRUE(store.AddAssistOption(AssistOptType::NORMAL, 0, make<AssistOptionProperty>({.DataId = 2})));
  EXPECT_EQ(store.GetAssistOptionByIndex(AssistOptType::NORMAL, 0, 1)->DataId, 2);
  EXPECT_FALSE(store.GetAssistOptionByIndex(AssistOptType::NORMAL, 0, 2));

  EXPECT_FALSE(store.AddActionSkillDeck(make<ActionSkillDeckProperty>({.DeckIndex = 5})));
  EXPECT_FALSE(store.AddMastery(make<MasteryProperty>({.DeckIndex = 3})));
  EXPECT_FALSE(store.AddHeroAbility(make<HeroAbilityProperty>({.DataId = 2})));
  EXPECT_TRUE(store.AddAssist(make<AssistProperty>({.CreatureType = 1, .DataId = 7})));
  EXPECT_FALSE(store.AddAssist(make<AssistProperty>({.CreatureType = 1, .DataId = 7})));

  auto ring = make<SpecialRingProperty>({.DataId = 7});
  EXPECT_TRUE(store.AddSpecialRing(ring));
  EXPECT_FALSE(store.AddSpecialRing(make<SpecialRingProperty>({.DataId = 7})));
  EXPECT_EQ(store.GetSpecialRing(7), ring);
}

TEST(PropertyStorage, itemsLeaveWhenUsedUp) {
  Store store = someState();
  auto count = [&] {
    auto item = store.GetItem(ItemType::GROCERY, 5);
    return item ? item->Count : -1;
  };
  EXPECT_TRUE(store.UpdateItem(ItemType::GROCERY, 5, -2, false));
  EXPECT_EQ(count(), 1);
  EXPECT_TRUE(store.UpdateItem(ItemType::GROCERY, 5, 7, true));
  EXPECT_TRUE(store.UpdateItem(ItemType::GROCERY, 5, std::numeric_limits<int64>::max(), false));
  EXPECT_EQ(count(), std::numeric_limits<int64>::max());
  EXPECT_TRUE(store.UpdateItem(ItemType::GROCERY, 5, 0, true));
  EXPECT_EQ(count(), -1);
  EXPECT_FALSE(store.UpdateItem(ItemType::GROCERY, 5, 10, false));
  EXPECT_EQ(count(), -1);
  EXPECT_EQ(marked(store), "ITEM");

  EXPECT_TRUE(store.UpdateEquipmentCount(EquipmentType::SHIELD, knight, 14, -1));
  EXPECT_EQ(store.GetEquipment(EquipmentType::SHIELD, knight, 14)->Count, 0);
}

TEST(PropertyStorage, findsWhatIsInUse) {
  Store store = someState();
  EXPECT_EQ(store.GetEquippedHero(knight)->DataId, 1);  // the first whose EquipState isn't 0
  EXPECT_EQ(store.GetHeroEquippedCount(knight), 1);     // counts only EquipState 1
  EXPECT_EQ(store.GetEquippedPetId(), 0);

  store.AddEquipment(
      make<EquipmentProperty>({.Type = EquipmentType::SHIELD, .CreatureType = knight, .DataId = 3}));
  store.ChangeEquipped(EquipmentType::SHIELD, knight, 3);
  EXPECT_EQ(store.GetEquipped(EquipmentType::SHIELD, knight)->DataId, 3);
  store.ChangeEquipped(EquipmentType::SHIELD, knight, 99);
  EXPECT_FALSE(store.GetEquipped(EquipmentType::SHIELD, knight));

  store.UpdateJewelDeckSlot(JewelType::TOPAZ, 2, 1, 1);
  store.UpdateJewelDeckSlot(JewelType::TOPAZ, 2, 3, 5);
  EXPECT_TRUE(store.IsJewelEquippedInAnyDeck(1));
  EXPECT_FALSE(store.IsJewelEquippedInAnyDeck(5));
  EXPECT_FALSE(store.GetActiveJewelDeck(JewelType::TOPAZ));
  store.UpdateJewelPreset(JewelType::TOPAZ, 2);
  EXPECT_TRUE(store.GetActiveJewelDeck(JewelType::TOPAZ));

  store.AddMail(make<MailProperty>({.InstanceId = 1, .AttachItemType = ItemType::GOLD}));
  store.AddMail(make<MailProperty>({.InstanceId = 2, .AttachItemType = ItemType::VIP}));
  store.AddMail(make<MailProperty>({.InstanceId = 2, .AttachItemType = ItemType::GOLD}));
  EXPECT_EQ(store.GetMailCount(), 2);
  EXPECT_EQ(store.GetAllMailExcept(ItemType::VIP).at(0)->InstanceId, 1);
}

TEST(PropertyStorage, statPointsHaveBandsByLevel) {
  Store store = someState();
  auto status = store.GetHeroStatus(knight);
  store.UpgradeStat(knight, 1, 2, 3, 4);
  EXPECT_EQ(status->StatusStr, 1);
  EXPECT_EQ(status->StatusHp, 2);
  EXPECT_EQ(status->StatusCri, 3);
  EXPECT_EQ(status->StatusLuck, 4);
  store.UpgradeStat2(knight, 5, 0, 0, 0);
  store.UpgradeStat3(knight, 6, 0, 0, 0);
  store.UpgradeStat4(knight, 7, 0, 0, 0);

  const std::pair<int32, int16 HeroStatusProperty::*> bands[] = {{9'999, &HeroStatusProperty::StatusStr},
                                                                 {10'000, &HeroStatusProperty::StatusStr2},
                                                                 {29'999, &HeroStatusProperty::StatusStr3},
                                                                 {30'000, &HeroStatusProperty::StatusStr4}};
  for (auto [level, cleared] : bands) {
    store.GetHero(knight, 1)->Level = level;
    EXPECT_NE(status.get()->*cleared, 0) << level;
    store.ResetHeroStat(knight);
    EXPECT_EQ(status.get()->*cleared, 0) << level;
  }
  EXPECT_EQ(status->StatPoint, 3);
}

TEST(PropertyStorage, resetsOnlyWhatItNames) {
  Store store = someState();
  store.ResetNormalMedal();
  EXPECT_EQ(store.GetMedal(MedalType::NORMAL, AbilityType::HP)->Level, 0);
  EXPECT_EQ(store.GetMedal(MedalType::ADVANCED, AbilityType::HP)->Level, 9);
  store.ResetMastery(0);
  EXPECT_EQ(store.GetMastery(1, 1, 1)->Level, 5);
  store.ResetMastery(1);
  EXPECT_EQ(store.GetMastery(1, 1, 1)->Level, 0);
}

TEST(PropertyStorage, presetsKeepNineChoices) {
  Store store(true);
  store.UpdateActionSkillDeckIndex(SkillType::PASSIVE, 3);
  store.UpdateJewelPreset(JewelType::TOPAZ, 2);
  store.UpdateTattooPage(4);
  store.LoadPreset(1);  // never saved, so every choice is 0
  EXPECT_EQ(store.UserProp->PassiveActionSkillDeckIndex, 0);
  EXPECT_EQ(store.GetActivePreset(JewelType::TOPAZ), 0);
  EXPECT_EQ(store.UserProp->TattooPage, 4);
  store.UpdateMasteryDeckIndex(2);
  store.LoadPreset(0);
  EXPECT_EQ(store.UserProp->PassiveActionSkillDeckIndex, 3);
  EXPECT_EQ(store.GetActivePreset(JewelType::TOPAZ), 2);
  EXPECT_EQ(store.UserProp->MasteryDeckIndex, 0);
  EXPECT_EQ(store.GetOrCreatePresetConfig(1)->MasteryDeck, 2);
}

TEST(PropertyStorage, bearsStoresOfOtherPeople) {
  Store store;
  store.PetList[1] = nullptr;
  store.ItemList[ItemType::GROCERY][1] = nullptr;
  store.FollowerQuestList.push_back(nullptr);
  store.JewelDeckList[0] = make<JewelDeckProperty>({});
  store.JewelDeckList[0]->JewelInstanceIdList = {};
  EXPECT_EQ(store.UserNo(), 0);
  EXPECT_EQ(store.GetActivePreset(JewelType::RUBY), 0);
  EXPECT_EQ(store.GetEquippedPetId(), 0);

  store.FillGaps();
  EXPECT_TRUE(store.UserProp && store.RankingProp && store.WorldBossDamageProp);
  EXPECT_TRUE(store.PetList.empty() && store.FollowerQuestList.empty());
  EXPECT_TRUE(store.ItemList.find(ItemType::GROCERY)->empty());
  EXPECT_EQ(store.JewelDeckList[0]->JewelInstanceIdList.size(), 3u);
}

TEST(PropertyStorage, asksForAnUpload) {
  Store store(true);
  store.SendAll();
  int asked = 0;
  auto subscription = store.PropertyChangedEvent.subscribe([&] { ++asked; });
  store.SendAll();
  EXPECT_EQ(asked, 1);
}
