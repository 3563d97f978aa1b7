// The store as a whole, the account row, presets, rankings, items, mail, quotas and achievements. Heroes and
// gear are in PropertyStorageHero.cpp, the growth systems in PropertyStorageGrowth.cpp, challenges and
// territory in PropertyStorageContents.cpp.
#include "records/PropertyStorage.h"

#include <algorithm>

#include "records/StateRules.h"

using namespace state;

namespace {

// The loops over the kinds include firstKind and stop before endOfKinds.
constexpr auto firstKind = static_cast<int32>(PropertySyncType::USER);
constexpr auto endOfKinds = static_cast<int32>(PropertySyncType::PROPERTY_SYNC_END);

// Fills a single record with a default one if it is missing. The overloads for lists and maps work
// the other way: they drop entries without a record, because an invented one would not belong to
// anything.
template <class T>
void fillGaps(Ref<T>& record) {
  if (!record) record = std::make_shared<T>();
}
template <class T>
void fillGaps(List<Ref<T>>& list) {
  list.makePresent();
  std::erase(list, nullptr);
}
template <class K, class V>
void fillGaps(Map<K, V>& map) {
  map.makePresent();
  // A value with makePresent() is a collection itself, so nested maps are filled level by level.
  // Otherwise the value is a reference to a record.
  if constexpr (requires(V value) { value.makePresent(); }) {
    for (auto& [key, inner] : map) fillGaps(inner);
  } else {
    // The keys are gathered first, since erasing inside the loop could disturb the iteration.
    std::vector<K> empty;
    for (auto& [key, record] : map)
      if (!record) empty.push_back(key);
    for (const K& key : empty) map.erase(key);
  }
}

using UserByte = uint8 UserProperty::*;

// The fields of the account row with the chosen preset of each jewel type.
constexpr UserByte jewelPresets[] = {&UserProperty::JewelRubyPreset, &UserProperty::JewelEmeraldPreset,
                                     &UserProperty::JewelSapphirePreset, &UserProperty::JewelTopazPreset};

// The fields of a preset, and the fields of the account row that they save.
constexpr std::pair<uint8 PresetConfigProperty::*, UserByte> presetFields[] = {
    {&PresetConfigProperty::ActiveSkillDeck, &UserProperty::ActionSkillDeckIndex},
    {&PresetConfigProperty::PassiveSkillDeck, &UserProperty::PassiveActionSkillDeckIndex},
    {&PresetConfigProperty::MasteryDeck, &UserProperty::MasteryDeckIndex},
    {&PresetConfigProperty::AssistOptionPage, &UserProperty::AssistOptionPage},
    {&PresetConfigProperty::AdvancedAssistOptionPage, &UserProperty::AdvancedAssistOptionPage},
    {&PresetConfigProperty::JewelRubyPreset, &UserProperty::JewelRubyPreset},
    {&PresetConfigProperty::JewelEmeraldPreset, &UserProperty::JewelEmeraldPreset},
    {&PresetConfigProperty::JewelSapphirePreset, &UserProperty::JewelSapphirePreset},
    {&PresetConfigProperty::JewelTopazPreset, &UserProperty::JewelTopazPreset},
};

}  // namespace

PropertyStorage::PropertyStorage() = default;
PropertyStorage::PropertyStorage(bool init) { Reset(init); }

// Clears every part that eachPart() visits and sets each kind to unchanged. The raid rankings, the
// lottery ticket and the mail are made present even without `init`; with it, FillGaps() does the
// same for the other parts. Neither step marks a kind as changed.
void PropertyStorage::Reset(bool init) {
  eachPart([&](const auto& part) { this->*part.member = {}; });
  dataChanged = {};
  for (int32 kind = firstKind; kind < endOfKinds; ++kind)
    dataChanged[static_cast<PropertySyncType>(kind)] = false;
  RaidRankingList.makePresent();
  LotteryTicketProp = std::make_shared<LotteryTicketProperty>();
  MailList.makePresent();
  if (init) FillGaps();
}

// Brings the store into a state in which its parts can be used without checks for null. The decks
// come second because the visitors dereference each record, and the first step has removed the
// empty ones by then.
void PropertyStorage::FillGaps() {
  eachPart([&](const auto& part) { fillGaps(this->*part.member); });
  eachRecord(ActionSkillDeckList, [](const auto& deck) {
    deck->SkillIdList.resize(5);
    // Slots that are added here start enabled, like those of a new deck. A list with three entries
    // keeps them and gets two ones.
    deck->SkillEnabledList.resize(5, 1);
  });
  eachRecord(JewelDeckList, [](const auto& deck) { deck->JewelInstanceIdList.resize(3); });
}

void PropertyStorage::SetAllDataChanged() {
  for (int32 kind = firstKind; kind < endOfKinds; ++kind) setDataChanged(static_cast<PropertySyncType>(kind));
}
void PropertyStorage::setDataChanged(PropertySyncType kind) { dataChanged[kind] = true; }
void PropertyStorage::ResetDataChanged(PropertySyncType kind) { dataChanged[kind] = false; }
// A kind without an entry counts as unchanged.
bool PropertyStorage::DataChanged(PropertySyncType kind) const {
  const bool* changed = dataChanged.find(kind);
  return changed && *changed;
}

// Gives write access to the account row. Each call marks USER as changed, even if the caller then
// writes nothing, and creates the row if it is missing. Code that only reads should use UserProp
// and check it for null, as GetActivePreset() does.
UserProperty& PropertyStorage::account() {
  setDataChanged(PropertySyncType::USER);
  fillGaps(UserProp);
  return *UserProp;
}

// The row may be null; the next call of account() then creates a default one.
void PropertyStorage::SetProperty(Ref<UserProperty> property) {
  UserProp = std::move(property);
  setDataChanged(PropertySyncType::USER);
}
void PropertyStorage::UpdateMoney(double addGold, int64 addDiamond) {
  UserProperty& user = account();
  user.Gold += addGold;
  raise(user.Diamond, addDiamond);
}
void PropertyStorage::UpdateMasteryPoint(int32 deckIndex, int32 addPoint) {
  UserProperty& user = account();
  // Deck 0 uses MasteryPoint1, deck 2 uses MasteryPoint3. Another index changes no points, but the
  // account is marked all the same.
  int32* points[] = {&user.MasteryPoint1, &user.MasteryPoint2, &user.MasteryPoint3};
  if (deckIndex >= 0 && deckIndex < 3) raise(*points[deckIndex], addPoint);
}
void PropertyStorage::SetBlock(uint8 reason, DateTime until) {
  account().BlockReason = reason;
  account().BlockTime = until;
}
void PropertyStorage::UpdateAttendanceDay(uint8 day, DateTime now) {
  account().AttendanceDay = day;
  account().AttendanceUpdated = now;
}
void PropertyStorage::UpdateWeeklyAttendanceDay(uint8 day, DateTime now) {
  account().WeeklyAttendanceDay = day;
  account().WeeklyAttendanceUpdated = now;
}
// The active and passive decks are chosen independently. Another skill type leaves both as they
// are.
void PropertyStorage::UpdateActionSkillDeckIndex(SkillType type, uint8 index) {
  UserProperty& user = account();
  if (type == SkillType::ACTIVE) user.ActionSkillDeckIndex = index;
  if (type == SkillType::PASSIVE) user.PassiveActionSkillDeckIndex = index;
}

void PropertyStorage::UpdateJewelPreset(JewelType type, uint8 presetIndex) {
  UserProperty& user = account();
  // The enum's value is the position in jewelPresets, so both must keep the same order. A negative
  // value turns into a huge index here and fails the same check as one that is too large.
  auto index = static_cast<std::size_t>(type);
  if (index < std::size(jewelPresets)) user.*jewelPresets[index] = presetIndex;
}
// Returns 0 if there is no account row or the type has no preset field, which can't be told apart
// from a chosen preset 0.
uint8 PropertyStorage::GetActivePreset(JewelType type) const {
  auto index = static_cast<std::size_t>(type);
  return UserProp && index < std::size(jewelPresets) ? UserProp.get()->*jewelPresets[index] : 0;
}

bool PropertyStorage::AddPresetConfig(Ref<PresetConfigProperty> preset) { return Add(preset); }
Ref<PresetConfigProperty> PropertyStorage::GetOrCreatePresetConfig(int32 presetIndex) {
  // A reference into the map: operator[] adds an empty entry for a new index, and the assignment
  // below fills that entry. Creating a preset doesn't mark PRESET_CONFIG;
  // SaveCurrentPresetConfig() does that.
  Ref<PresetConfigProperty>& preset = PresetConfigList[presetIndex];
  if (!preset) {
    preset = std::make_shared<PresetConfigProperty>();
    preset->PresetIndex = static_cast<uint8>(presetIndex);
  }
  return preset;
}
void PropertyStorage::SaveCurrentPresetConfig() {
  // Fills the row directly instead of through account(), because saving a preset only reads the
  // account and should not mark USER.
  fillGaps(UserProp);
  Ref<PresetConfigProperty> preset = GetOrCreatePresetConfig(UserProp->CurrentPreset);
  // presetFields drives both saving and loading, so a new field needs one entry there to be
  // handled in both directions.
  for (auto [kept, used] : presetFields) preset.get()->*kept = UserProp.get()->*used;
  setDataChanged(PropertySyncType::PRESET_CONFIG);
}
// Switches presets. The current choice must be saved first, while CurrentPreset still names the
// old preset; otherwise it would overwrite the one to be loaded. Going from 1 to 2 copies the
// account's fields into preset 1, sets CurrentPreset to 2 and then copies preset 2 into the
// account. Loading the preset that is already current changes no field, since it gets back what
// was just saved.
void PropertyStorage::LoadPreset(int32 presetIndex) {
  SaveCurrentPresetConfig();
  UserProperty& user = account();
  user.CurrentPreset = static_cast<uint8>(presetIndex);
  // A preset that didn't exist is created here, and its default values replace the player's
  // current choice.
  Ref<PresetConfigProperty> preset = GetOrCreatePresetConfig(presetIndex);
  for (auto [kept, used] : presetFields) user.*used = preset.get()->*kept;
}

// The updates of duel and raid rankings change the records in place without calling
// setDataChanged(). If there is no ranking yet, they do nothing.
void PropertyStorage::UpdateDuelRank(int32 rank) {
  if (RankingProp) RankingProp->Rank = rank;
}
void PropertyStorage::UpdateDuelRewardRank(int32 rank, uint8 getReward) {
  if (!RankingProp) return;
  RankingProp->RewardRank = rank;
  RankingProp->GetReward = getReward;
}

void PropertyStorage::SetRaidRankingProperty(int32 raidId, Ref<RaidRankingProperty> ranking) {
  RaidRankingList[raidId] = std::move(ranking);
}
Ref<RaidRankingProperty> PropertyStorage::GetRaidRanking(int32 raidId) const {
  return get<RaidRankingProperty>(raidId);
}
void PropertyStorage::UpdateRaidRewardRank(int32 raidId, int32 rank, uint8 getReward) {
  auto ranking = GetRaidRanking(raidId);
  if (!ranking) return;
  ranking->RewardRank = rank;
  ranking->GetReward = getReward;
}
void PropertyStorage::UpdateGuildRaidRewardRank(int32 raidId, int32 rank, uint8 getReward) {
  auto ranking = GetRaidRanking(raidId);
  if (!ranking) return;
  ranking->GuildRewardRank = rank;
  ranking->GetGuildReward = getReward;
}
// Replaces only the damage of the last fight and the best one. TotalDamage and the reward ranks
// stay as they are.
void PropertyStorage::UpdateRaidInfo(int32 raidId, double currentDamage, double prevDamage,
                                     double maxDamage) {
  auto ranking = GetRaidRanking(raidId);
  if (!ranking) return;
  ranking->CurrentDamage = currentDamage;
  ranking->PrevDamage = prevDamage;
  ranking->MaxDamage = maxDamage;
}

void PropertyStorage::UpdateLotteryNumbers(int32 numbers) {
  if (LotteryTicketProp) LotteryTicketProp->LotteryNumbers = numbers;
}
void PropertyStorage::SetWorldBossDamage(Ref<WorldBossDamageProperty> damage) {
  WorldBossDamageProp = std::move(damage);
  setDataChanged(PropertySyncType::WORLD_BOSS);
}

bool PropertyStorage::AddItem(Ref<ItemProperty> item) { return Add(item); }
Ref<ItemProperty> PropertyStorage::GetItem(ItemType type, int32 itemId) const {
  return get<ItemProperty>(type, itemId);
}
// Sets the count to `value` if `replace` is true, otherwise changes it by `value`. The item must
// exist already, since a missing one is logged and not created. The result is also true if the
// item was used up and removed.
bool PropertyStorage::UpdateItem(ItemType type, int32 itemId, int64 value, bool replace) {
  auto item = change<ItemProperty>(type, itemId);
  if (!item) {
    Debug::LogError(fmt::format("no item, userNo:{}, itemType:{}, itemId:{}, value:{}", UserNo(),
                                nameOf(type), itemId, value));
    return false;
  }
  if (replace)
    item->Count = value;
  else
    raise(item->Count, value);
  // An item with a count below 1 isn't kept, so after replacing the count with 0, GetItem() no
  // longer finds it. The local reference keeps the record alive until the return.
  if (item->Count < 1) RemoveItem(type, itemId);
  return true;
}
// Stores the time without comparing it to the clock, so an item isn't removed here even if it has
// expired.
bool PropertyStorage::UpdateItemExpiredTime(ItemType type, int32 itemId, DateTime expired) {
  auto item = change<ItemProperty>(type, itemId);
  if (item)
    item->Expired = expired;
  else
    Debug::LogError(
        fmt::format("no item, userNo:{}, itemType:{}, itemId:{}", UserNo(), nameOf(type), itemId));
  return item != nullptr;
}
bool PropertyStorage::RemoveItem(ItemType type, int32 itemId) {
  // find() doesn't add an entry for an unknown type, as operator[] would. ITEM is marked only if
  // something was erased.
  auto* items = ItemList.find(type);
  if (!items || !items->erase(itemId)) return false;
  setDataChanged(PropertySyncType::ITEM);
  return true;
}

bool PropertyStorage::AddMail(Ref<MailProperty> mail) { return Add(mail); }
void PropertyStorage::RemoveMail(const MailProperty& mail) { MailList.erase(mail.InstanceId); }
// The list is new, but its entries are the stored records, so a change to a mail in it is a change
// in the store. Mails can be removed from the store while the caller goes through this list.
List<Ref<MailProperty>> PropertyStorage::GetAllMail() const {
  List<Ref<MailProperty>> all;
  eachRecord(MailList, [&](const auto& mail) { all.push_back(mail); });
  return all;
}
List<Ref<MailProperty>> PropertyStorage::GetAllMailExcept(ItemType excludedType) const {
  auto mails = GetAllMail();
  // Erases from the copy only; MailList keeps all mails.
  std::erase_if(mails, [&](const auto& mail) { return mail->AttachItemType == excludedType; });
  return mails;
}

bool PropertyStorage::AddContentQuota(Ref<ContentQuotaProperty> quota) { return Add(quota); }
Ref<ContentQuotaProperty> PropertyStorage::GetContentQuota(ContentQuotaType type, int32 subType) const {
  return get<ContentQuotaProperty>(type, subType);
}
// Writes the value and its charging time together, because the value counts from that refill. A
// quota that doesn't exist isn't created.
void PropertyStorage::UpdateContentQuota(ContentQuotaType type, int32 subType, DateTime chargingTime,
                                         int32 value) {
  if (auto quota = change<ContentQuotaProperty>(type, subType)) {
    quota->ChargingTime = chargingTime;
    quota->Value = value;
  }
}

bool PropertyStorage::AddAchievement(Ref<AchievementProperty> achievement) { return Add(achievement); }
Ref<AchievementProperty> PropertyStorage::GetAchievement(int32 id) const {
  return get<AchievementProperty>(id);
}
// Stores the count without calling SetAchievementDataChanged(), unlike a new reward state or a
// removal.
void PropertyStorage::UpdateAchievementRepeatCount(int32 id, int64 repeatCount) {
  if (auto achievement = GetAchievement(id)) achievement->RepeatCount = repeatCount;
}
void PropertyStorage::UpdateAchievementReward(int32 id, uint8 finished, DateTime resetTime) {
  auto achievement = GetAchievement(id);
  if (!achievement) return;
  // The time is stored before the states are compared, so it isn't lost if `finished` is the same
  // as before.
  achievement->ResetTime = resetTime;
  if (achievement->Finished == finished) return;  // the time alone isn't worth an upload
  achievement->Finished = finished;
  SetAchievementDataChanged();
}
void PropertyStorage::UpdateAchievementSubId(int32 id, int32 subId) {
  if (auto achievement = change<AchievementProperty>(id)) achievement->SubId = subId;
}
bool PropertyStorage::DeleteAchievement(int32 id) {
  // Deleting an unknown id returns false and marks nothing.
  if (!AchievementList.erase(id)) return false;
  SetAchievementDataChanged();
  return true;
}
