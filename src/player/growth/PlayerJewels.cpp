#include "player/growth/PlayerJewels.h"

#include <algorithm>

#include "player/PlayerAccess.h"
#include "player/growth/JewelCase.h"
#include "player/shop/GradeRoll.h"
#include "tables/CommonData.h"

namespace {

int32 slotOf(const JewelDeckProperty& deck, int32 instanceId) {
  for (int32 slot = 0;
       slot < std::min<int32>(jewelSlots, static_cast<int32>(deck.JewelInstanceIdList.size())); ++slot)
    if (deck.JewelInstanceIdList[static_cast<std::size_t>(slot)] == instanceId) return slot;
  return -1;
}

// Returns a value with one decimal place.
double jewelValue(const JewelAbilityData& row, const GradeRoll& roll) {
  auto low = static_cast<int32>(roll.in(row.GradeMinValueList) * 10);
  auto high = static_cast<int32>(roll.in(row.GradeMaxValueList) * 10 + 1);
  return chance().range(low, high) * 0.1;
}

}  // namespace

std::array<Price, 2> PlayerJewels::GetJewelPrices(JewelType type) const {
  const JewelCraftData* row = tables().GetJewelCraftData(type);
  if (!row) return {};
  return {diamonds(row->PriceValue1), groceries(row->PriceDataId2, row->PriceValue2)};
}

bool PlayerJewels::CraftJewel(JewelType type) {
  const JewelCraftData* craft = tables().GetJewelCraftData(type);
  if (std::ssize(store().JewelList) >= mostJewels) {
    toast("TEXT_MAX_JEWEL_COUNT");
    return false;
  }
  if (!craft || !tables().GetJewelAbilityData(type, 1)) return false;
  const auto [money, material] = GetJewelPrices(type);
  const double materialBefore = material.owned();
  Change change;
  if (!money.canPay() || !material.canPay()) return change.pay(money.canPay() ? material : money);
  change.pay(money);
  change.pay(material);

  int32 id = 1;
  for (const auto& [instance, jewel] : store().JewelList) id = std::max(id, instance + 1);
  const auto rows = tables().GetJewelAbilityDatas(type);
  GradeRoll roll(tables().GetRandomBoxData(craft->RandomBoxId), chance());
  const JewelAbilityData& row = chance().oneOf(rows);
  const double value = jewelValue(row, roll);
  store().AddJewel(
      std::make_shared<JewelProperty>(JewelProperty{player().UserNo(), id, type, roll.grade, row.Id, value}));
  newJewels_.insert(id);

  const auto kind = static_cast<int32>(type);
  toast("TEXT_GETTING_JEWEL", GetText(formatText("TEXT_ITEM_CLASS_{0}", static_cast<int32>(roll.itemClass))),
        GetText("TEXT_JEWEL_" + nameOf(type)));
  audit("CD, CJW, val:{0}, cur:{1}, yype:{2}", -money.amount, account().Diamond, kind);
  audit("CG, CJW, id:{0}, val:{1}, cur:{2}, bef:{3}, type:{4}, grade:{5}, id:{6}, value:{7}, ISTId:{8}",
        material.itemId, -material.amount, material.owned(), materialBefore, kind, roll.grade, row.Id, value,
        id);
  if (roll.grade >= static_cast<int16>(ItemGrade::GRADE_21)) change.upload();
  change.title(TitleGroup::JEWEL).raise(Player::OnJewelListChanged);
  return true;
}

bool PlayerJewels::dismantleJewel(int32 instanceId, std::vector<RewardData>& yield) {
  auto jewel = store().GetJewel(instanceId);
  if (!jewel || !store().RemoveJewel(instanceId)) return false;
  const auto [money, material] = jewelPayBack(jewel->Type);
  const int64 diamonds = whole(money.amount), materials = whole(material.amount);
  Change change;
  player().UpdateMoney(0, diamonds);
  player().UpdateItem(ItemType::GROCERY, material.itemId, materials);
  addReward(yield, {ItemType::DIAMOND, 0, static_cast<double>(diamonds)});
  addReward(yield, {ItemType::GROCERY, material.itemId, static_cast<double>(materials)});
  audit("AD, DJW, val:{0}, cur:{1}", diamonds, account().Diamond);
  audit("AG, DJW, dataId:{0}, val:{1}, cul:{2}, grade:{3}, id:{4}, value:{5}, ISTId:{6}", material.itemId,
        materials, material.owned(), jewel->Grade, jewel->Id, jewel->OptionValue, instanceId);
  change.upload().raise(Player::OnJewelListChanged);
  return true;
}

void PlayerJewels::DismantleJewel(int32 instanceId) {
  if (store().IsJewelEquippedInAnyDeck(instanceId)) return toast("TEXT_JEWEL_CANNOT_DISMANTLE_2");
  std::vector<RewardData> yield;
  dismantleJewel(instanceId, yield);
  for (const RewardData& reward : yield) player().ShowItemAcquisitionNotification(reward);
}

std::vector<int32> PlayerJewels::DismantleJewelBatch(const std::vector<JewelType>& types,
                                                     ItemClass highestClass) {
  std::vector<int32> dismantled;
  std::vector<RewardData> yield;
  Change all;
  for (const auto& jewel : store().GetAllJewel())
    if (std::ranges::find(types, jewel->Type) != types.end() &&
        GetItemClass(static_cast<ItemGrade>(jewel->Grade)) <= highestClass &&
        !store().IsJewelEquippedInAnyDeck(jewel->InstanceId) && dismantleJewel(jewel->InstanceId, yield))
      dismantled.push_back(jewel->InstanceId);
  for (const RewardData& reward : yield) player().ShowItemAcquisitionNotification(reward);
  return dismantled;
}

void PlayerJewels::ChangeJewelPreset(JewelType type, int32 presetIndex) {
  store().UpdateJewelPreset(type, static_cast<uint8>(presetIndex));
  store().SaveCurrentPresetConfig();
  Change().raise(Player::OnJewelDeckChanged);
}

void PlayerJewels::ChangeJewelSlot(JewelType type, int32 instanceId, int32 slotIndex) {
  if (!store().GetActiveJewelDeck(type)) return;
  Change change;
  UnequipJewel(type, instanceId);
  store().UpdateJewelDeckSlot(type, store().GetActivePreset(type), slotIndex, instanceId);
}

void PlayerJewels::UnequipJewel(JewelType type, int32 instanceId) {
  auto deck = store().GetActiveJewelDeck(type);
  if (!deck) return;
  if (int32 slot = slotOf(*deck, instanceId); slot >= 0)
    store().UpdateJewelDeckSlot(type, store().GetActivePreset(type), slot, 0);
  Change().raise(Player::OnJewelSlotChanged, instanceId);
}

bool PlayerJewels::IsEquippedJewel(JewelType type, int32 instanceId) const {
  auto deck = store().GetActiveJewelDeck(type);
  return deck && slotOf(*deck, instanceId) >= 0;
}

void PlayerJewels::LoadPreset(int32 presetIndex) {
  store().LoadPreset(presetIndex);
  Change()
      .recount()
      .raise(Player::OnSkillDeckChanged)
      .raise(Player::OnMasteryAbilityChanged)
      .raise(Player::OnAssistOptionChanged)
      .raise(Player::OnJewelDeckChanged);
}
