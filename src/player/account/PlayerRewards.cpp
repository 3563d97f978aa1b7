#include "player/account/PlayerRewards.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "app/Popup.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Superfluous.h"
#include "player/growth/Bonuses.h"
#include "tables/CommonData.h"

namespace {

std::string amountOf(double count) {
  if (count >= 1e8) return ToDamageString(count);
  return numberText(whole(count), count >= 1e5 ? "N0" : "");
}

// Gives the content of a box. A box without its own rewards is a free draw of equipment. Several boxes in one
// reward have the same content; only mails open each box separately.
void openBox(const RewardData& reward) {
  const RandomBoxData& box = tables().GetRandomBoxData(reward.DataId);
  if (box.Id == 0) return;
  int64 times = std::max<int64>(whole(reward.Value), 1);
  if (box.RandomRewardGroup < 1) {
    bool equipment = box.DrawType >= DrawType::DRAW_WEAPON && box.DrawType <= DrawType::DRAW_ARMOR;
    for (; equipment && times > 0 && player().IsAvailableEquipemntDraw(box.DrawType); --times)
      player().BuyShopItem(ShopType::SHOP_RANDOMBOX, static_cast<int32>(box.DrawType));
    return;
  }
  auto found = CalcRandombox(tables(), reward.DataId, chance());
  for (; times > 0; --times)
    for (const RandomRewardData& entry : found)
      player().GiveReward({entry.RewardType, entry.Id, entry.ValueMin});
}

void addCostume(CostumeType type, int32 id) {
  store().AddCostume(std::make_shared<CostumeProperty>(
      CostumeProperty{player().UserNo(), static_cast<uint8>(type), static_cast<int16>(id), 0}));
}

void addSkill(SkillType type, int32 groupId, int32 count) {
  const SkillData* skill = tables().GetSkillData(type, CreatureType::KNIGHT, groupId);
  if (!skill || skill->GroupId == 0) return;
  Change change;
  player().UpdateSkillCount(type, CreatureType::KNIGHT, groupId, count);
  change.raise(Player::OnSkillCountChanged, 0);
  if (type == SkillType::PASSIVE)
    player().Announce(SystemMsgType::ACQUIRE_UPPER_PASSIVE_SKILL, skill->Grade, groupId);
}

// All private buffs share one item, so another one extends its time.
void addPrivateBuff(int32 id, int32 count) {
  const PrivateBuffData* buff = tables().GetPrivateBuffData(id);
  if (!buff) return;
  const int32 minutes = buff->Duration * std::max(count, 1);
  constexpr int32 item = 1;
  if (auto running = store().GetItem(ItemType::PRIVATE_BUFF, item))
    store().UpdateItemExpiredTime(ItemType::PRIVATE_BUFF, item, running->Expired.addMinutes(minutes));
  else
    player().UpdateItem(ItemType::PRIVATE_BUFF, item, 1, minutes);
  Change().recount();
}

}  // namespace

void addReward(std::vector<RewardData>& rewards, const RewardData& reward) {
  for (RewardData& known : rewards)
    if (known.ItemType == reward.ItemType && known.DataId == reward.DataId) {
      known.Value += reward.Value;
      return;
    }
  rewards.push_back(reward);
}

bool PlayerRewards::GiveReward(const RewardData& reward) {
  if (isSuperfluous(reward)) return true;
  Change change;
  const int32 id = reward.DataId;
  const int64 value = whole(reward.Value);
  const int32 count = static_cast<int32>(std::clamp<int64>(value, INT32_MIN, INT32_MAX));
  switch (reward.ItemType) {
    case ItemType::GOLD:
      player().UpdateMoney(reward.Value, 0);
      return true;
    case ItemType::DIAMOND:
      player().UpdateMoney(0, value);
      return true;
    case ItemType::EXP:
      if (value > 0) player().UpdateHeroExp(CreatureType::KNIGHT, 1, static_cast<double>(value));
      return true;
    case ItemType::RANDOM_BOX:
      openBox(reward);
      return true;
    case ItemType::GROCERY:
      if (const GroceryData* grocery = tables().GetGroceryData(id))
        player().UpdateItem(grocery->ItemType, grocery->Id, value);
      return true;
    case ItemType::EQUIPMENT:
      if (const EquipmentData* piece = tables().GetEquipmentData(id))
        player().UpdateEquipmentCount(piece->EquipmentType, piece->CreatureType, id, count);
      return true;
    case ItemType::COSTUME:
      if (const CostumeData* costume = tables().GetCostumeData(id)) addCostume(costume->Type, id);
      change.recount().raise(Player::OnCostumeChanged);
      return true;
    case ItemType::COSTUME_FRAME:
      addCostume(CostumeType::COSTUME_FRAME, id);
      change.recount().raise(Player::OnCostumeFrameChanged);
      return true;
    case ItemType::PET:
      if (tables().findPet(id))
        store().AddPet(std::make_shared<PetProperty>(PetProperty{player().UserNo(), id, 0, 0}));
      change.recount().title(TitleGroup::PET).raise(Player::OnPetChanged);
      return true;
    case ItemType::VIP:
      // Each VIP level has its own achievement, which counts the player's points.
      for (int32 level = 1; level <= PlayerAds::vipLevels; ++level)
        player().DoQuest(PlayerAds::vipAchievement(level), value);
      return true;
    case ItemType::SKILL:
      addSkill(SkillType::ACTIVE, id, count);
      return true;
    case ItemType::PASSIVE_SKILL:
      addSkill(SkillType::PASSIVE, id, count);
      return true;
    case ItemType::PRIVATE_BUFF:
      addPrivateBuff(id, count);
      return true;
    default:
      return false;
  }
}

void PlayerRewards::GiveReward(ItemType type, int32 dataId, double value, bool notification) {
  RewardData reward{type, dataId, value};
  GiveReward(reward);
  if (notification) ShowItemAcquisitionNotification(reward);
}

RewardData PlayerRewards::PickBonusGameReward() {
  const auto& rewards = tables().GetBonusGameRewardDatas(player().GetCurrentLeagueId());
  return rewards.empty() ? RewardData() : chance().oneOf(rewards);
}

void PlayerRewards::ShowItemAcquisitionNotification(ItemType type, int32 dataId, double count,
                                                    double duration) {
  Popup::Notification(GetText("TEXT_GETTING_ITEM_VALUE", GetItemName(type, dataId), amountOf(count)),
                      duration, true);
  Player::OnRewardTold({type, dataId, count});
}

void PlayerRewards::chatReq(ChatType type, SystemMsgType message, ItemGrade grade, int32 dataId,
                            int64 value) {
  constexpr double silence = 12 * 3600;
  if (serverTime().secondsSince(account().Created) < silence) return;
  // Players who haven't chosen a name aren't announced.
  if (message != SystemMsgType::NONE && player().UserName() == Player::defaultName) return;
  send(ChatReqPacket{type, message, grade, dataId, value, player().UserName(), ""});
}

bool PlayerRewards::Announce(SystemMsgType message, ItemGrade grade, int32 dataId, int64 value) {
  if (grade < tables().GetSystemMsgItemGrade(message, player().GetCurrentLeague())) return false;
  chatReq(ChatType::SYSTEM_BROADCAST, message, grade, dataId, value);
  return true;
}
