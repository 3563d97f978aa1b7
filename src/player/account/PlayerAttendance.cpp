#include "player/account/PlayerAttendance.h"

#include <cmath>

#include "net/ClientLogging.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/shop/Summons.h"
#include "records/messages/GuildActions.h"
#include "tables/CommonData.h"

namespace {

// The next gift is available from midnight on, however late the last one was claimed.
bool isAvailable(uint8 lastDay, DateTime claimed) { return lastDay == 0 || serverTime().date() > claimed; }

uint8 nextDay(uint8 lastDay, int32 days) { return lastDay < days ? static_cast<uint8>(lastDay + 1) : 1; }

}  // namespace

bool PlayerAttendance::IsAttendanceAvailable() const {
  return isAvailable(account().AttendanceDay, account().AttendanceUpdated);
}
bool PlayerAttendance::IsWeeklyAttendanceAvailable() const {
  return isAvailable(account().WeeklyAttendanceDay, account().WeeklyAttendanceUpdated);
}

RewardData PlayerAttendance::GetAttendanceReward(int32 day) const {
  const AttendanceData* page = tables().GetAttendanceData(day);
  if (!page) return {};
  RewardData reward = page->Reward;
  reward.Value =
      std::trunc(reward.Value * (1 + player().GetVipBenefits(AbilityType::ATTENDANCE_BOOK_REWARD_UP)));
  return reward;
}

RewardData PlayerAttendance::GetWeeklyAttendanceReward(int32 day) const {
  const WeeklyAttendanceData* page = tables().GetWeeklyAttendanceData(day);
  if (!page) return {};
  if (page->Reward.ItemType == ItemType::DIAMOND ||
      !player().IsAllEquipmentMaxEnhancement(EquipmentType::MAIN_WEAPON))
    return page->Reward;
  return {.ItemType = ItemType::DIAMOND, .Value = tables().GetRuleServer("WEEKEND_DIA_COUNT")};
}

void PlayerAttendance::GiveAttendanceReward() {
  if (!IsAttendanceAvailable()) return toast("TEXT_ALREADY_GET_ATTENDANCE_REWARD");
  uint8 day = nextDay(account().AttendanceDay, tables().GetAttendanceDataSize());
  const RewardData reward = GetAttendanceReward(day);
  if (reward.ItemType == ItemType::NONE) return;

  Change change;
  store().UpdateAttendanceDay(day, serverTime());
  player().GiveReward(reward);
  ClientLogging::Send(formatText("AD, AR, val:{0}, cur:{1}", reward.Value, account().Diamond),
                      ClientLoggingType::AD_GIVE_ATTENDANCE_REWARD, day, whole(reward.Value),
                      player().GetVipPoint());
  player().ShowItemAcquisitionNotification(reward);
}

void PlayerAttendance::GiveWeeklyAttendanceReward() {
  if (!IsWeeklyAttendanceAvailable()) return toast("TEXT_ALREADY_GET_ATTENDANCE_REWARD");
  uint8 day = nextDay(account().WeeklyAttendanceDay, tables().GetWeeklyAttendanceDataSize());
  const WeeklyAttendanceData* page = tables().GetWeeklyAttendanceData(day);
  if (!page) return;
  const RewardData reward = GetWeeklyAttendanceReward(day);

  Change change;
  store().UpdateWeeklyAttendanceDay(day, serverTime());
  if (page->Reward.ItemType == ItemType::DIAMOND) {
    player().GiveReward(page->Reward);
    player().ShowItemAcquisitionNotification(page->Reward);
    ClientLogging::Send(formatText("AD, WAR, val:{0}, cur:{1}", page->Reward.Value, account().Diamond),
                        ClientLoggingType::AD_Give_Weekly_Attendance_Reward, day, whole(page->Reward.Value));
    return;
  }

  // The other pages contain a weapon. It is drawn now, unless all weapons are at their maximum.
  if (reward.ItemType != ItemType::DIAMOND) {
    constexpr int32 freeWeapon = 11;
    auto drawn = player().DrawEquipment(ShopType::SHOP_RUBY, freeWeapon);
    if (!drawn || drawn->empty()) return;
    const auto& [piece, count] = bestOf(*drawn);
    change.raise(Player::OnItemPurchased, ItemType::EQUIPMENT, piece->Id, count, false);
    audit("WAE, GiveWeeklyAttendanceReward, equipmentId:{0}", piece->Id);
  } else {
    toast("TEXT_ALL_WEAPON_MAX_ENHANCEMENT");
    player().GiveReward(ItemType::DIAMOND, 0, reward.Value, true);
    audit("AD, WAR, val:{0}, cur:{1}", reward.Value, account().Diamond);
  }
}

void PlayerAttendance::GiveGuildAttendanceReward() {
  int32 league = player().GetCurrentLeagueId();
  RewardData reward = player().PickBonusGameReward();
  Change change;
  if (reward.ItemType == ItemType::NONE || !change.use(ContentQuotaType::GUILD_ATTENDANCE, 1)) return;

  auto least = static_cast<int32>(reward.Value);
  reward.Value = chance().range(least, static_cast<int32>(1.5 * reward.Value));
  player().GiveReward(reward);
  player().ShowItemAcquisitionNotification(reward);
  toast("TEXT_GUILD_ATTENDANCE_REWARD_DESC");
  send(UpdateGuildAttendanceReqPacket{});

  if (reward.ItemType == ItemType::DIAMOND)
    ClientLogging::Send(
        formatText("AD, GAR, val:{0}, cur:{1}, leagueId:{2}", reward.Value, account().Diamond, league),
        ClientLoggingType::AD_Guild_Attendance_Reward, league, whole(reward.Value));
  else if (reward.ItemType == ItemType::GROCERY)
    audit("AG, GAR, dataId:{0}, val:{1}, cul:{2}, rankId:{3}", reward.DataId, reward.Value,
          player().GetItemCount(reward.DataId), league);
  else
    audit("GAR, type:{0}, dataId:{1}, value:{2}", reward.ItemType, reward.DataId, reward.Value);
  change.quest(AchievementDataId::TUTORIAL_D_GUILD_ATTEND).raise(Player::OnGuildAttendanceRewardChanged);
}
