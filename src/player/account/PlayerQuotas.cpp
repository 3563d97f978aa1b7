#include "player/account/PlayerQuotas.h"

#include <cmath>

#include "net/DataPlay.h"
#include "player/PlayerAccess.h"
#include "player/account/PrivateBuffName.h"
#include "player/shop/Products.h"
#include "tables/CommonData.h"

using enum ContentQuotaType;

namespace {

void countAttendance() {
  player().DoQuest(static_cast<int32>(AchievementDataId::PERMANENT_ATTENDANCE), 1);
  player().countEventDay();
}

// Mails the gift of the afternoon (from 12:00 to 21:00) or of the night, if the player plays during that
// time. The afternoon's gift can be claimed until 3:00, the night's gift until noon.
void mailDailyGift(int32 subType, DateTime now) {
  double amount = tables().ruleInt("DAILY_GIFT_DIAMOND_VALUE");
  amount = std::trunc(amount * (1 + player().GetVipBenefits(AbilityType::ATTENDANCE_REWARD_UP)));
  bool noon = now.hour() >= 12 && now.hour() <= 20;
  if (noon != (subType == 1)) return;
  DateTime until = noon              ? now.date().addHours(24 + 3)
                   : now.hour() < 12 ? now.date().addHours(12)
                                     : now.date().addHours(24 + 12);
  player().InsertMail(GetText("TEXT_DAILY_GIFT_TITLE"), ItemType::DIAMOND, 0, amount, until);
}

void mailPrivateBuff(int32 id, DateTime now) {
  if (tables().GetPrivateBuffData(id))
    player().InsertMail(privateBuffName(id), ItemType::PRIVATE_BUFF, id, 1, now.addDays(3));
}

void made(const ContentQuotaData& row, DateTime now) {
  if (row.Type == DAILY_ATTENDANCE) countAttendance();
  if (row.Type == PICK_RANDOM_CARD) player().ResetRandomCard();
  if (row.Type == PRIVATE_BUFF) mailPrivateBuff(1, now);
}

// The events that are raised when a quota has been refilled.
const std::pair<ContentQuotaType, Event<>*> refillEvents[] = {
    {ADS_BUFF, &Player::OnAdsBuffChanged},
    {ADS_ITEM, &Player::OnAdsRewardChanged},
    {ADS_EVENT_ITEM, &Player::OnAdsRewardChanged},
    {DUEL_FREE_ENTRANCE, &Player::OnDuelQuotaChanged},
    {DAILY_DUEL_REWARD, &Player::OnDuelQuotaChanged},
    {DAILY_ROULETTE, &Player::OnRouletteQuotaChanged},
    {RAID_FREE_ENTRANCE, &Player::OnRaidQuotaChanged},
    {GUILD_ATTENDANCE, &Player::OnGuildAttendanceRewardChanged},
    {TOWER_FREE_ENTRANCE, &Player::OnTowerQuotaChanged},
    {DUNGEON_FREE_ENTRANCE, &Player::OnDungeonQuotaChanged},
    {DUNGEON_MAX_SWEEP, &Player::OnDungeonQuotaChanged},
    {DEVILS_WORLD_FREE_ENTRANCE, &Player::OnDevilsWorldQuotaChanged},
    {FOLLOWER_RECRUITMENT, &Player::OnFollowerQuestChanged},
    {FOLLOWER_QUEST, &Player::OnFollowerQuestChanged},
    {MONSTER_RACE, &Player::OnMonsterRaceChanged},
    {GUILD_ASSAULT, &Player::OnGuildAssaultQuotaChanged},
    {GUILD_ASSAULT_REVENGE, &Player::OnGuildAssaultQuotaChanged},
    {PRIZE_ENTRY, &Player::OnEventPrizeChanged},
    {PICK_RANDOM_CARD, &Player::OnPickRandomCardQuotaChanged},
    {GUILD_SHOP, &Player::OnGuildShopQuotaChanged},
    {RELIC_GUARDIAN, &Player::OnRelicGuardianQuotaChanged},
    {RELIC_WAR, &Player::OnRelicWarQuotaChanged},
    {EVENT_JACKPOT, &Player::OnEventJackpotChanged},
    {TERRITORY_TAX, &Player::OnTerritoryTaxQuotaChanged},
    {SHOP_DIAMOND_BONUS, &Player::OnShopDiamondsBonusQuotaChanged},
    {WORLD_BOSS_CHALLENGE, &Player::OnWorldBossQuotaChanged},
    {WORLD_BOSS_ADS, &Player::OnWorldBossQuotaChanged},
};

void refilled(const ContentQuotaData& row, DateTime now) {
  Change change;
  switch (row.Type) {
    case DAILY_ATTENDANCE:
      if (DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver])
        change.raise(Player::OnAttendanceAvailable);
      mailPassRewards();
      DataPlay::RefreshTables();
      return countAttendance();
    case DAILY_DUEL_REWARD:
      if (const auto& duels = store().RankingProp) {
        duels->DailyWin = duels->DailyLose = duels->DailyMonsterWin = duels->DailyMonsterLose = 0;
        store().setDataChanged(PropertySyncType::RANKING);
      }
      break;
    case DAILY_GIFT:
      return mailDailyGift(row.SubType, now);
    case PRIVATE_BUFF:
      return mailPrivateBuff(row.SubType, now);
    case PICK_RANDOM_CARD:
      player().ResetRandomCard();
      break;
    default:
      break;
  }
  for (const auto& [type, event] : refillEvents)
    if (type == row.Type) change.raise(*event);
}

template <class Visitor>
void eachQuota(Visitor&& visit) {
  for (auto [type, name] : members<ContentQuotaType>())
    for (const ContentQuotaData& row : tables().GetContentQuotaDatas(type)) visit(row);
}

// Returns a random amount of diamonds from the rewards of the small games.
int64 diamondsOfACard() {
  std::vector<RewardData> rewards = tables().GetBonusGameRewardDatas(player().GetCurrentLeagueId());
  std::erase_if(rewards, [](const RewardData& reward) { return reward.ItemType != ItemType::DIAMOND; });
  return rewards.empty() ? 0 : whole(chance().oneOf(rewards).Value);
}

}  // namespace

DateTime GetChargingTime(ChargingIntervalType interval, double hour, DateTime now) {
  DateTime today = now.date();
  switch (interval) {
    case ChargingIntervalType::CHARGING_INTERVAL_MONTHLY:
      return today.addDays(1 - now.day()).addMonths(1);
    case ChargingIntervalType::CHARGING_INTERVAL_WEEKLY:
      return today.addDays(7 - (static_cast<int>(now.weekday()) + 1) % 7);
    case ChargingIntervalType::CHARGING_INTERVAL_DAILY:
      return hour <= 0 ? today : today.addHours(hour <= now.hour() ? hour : hour - 24);
    default:
      return today.addHours(now.hour());
  }
}

int32 PlayerQuotas::GetQuotaLeft(ContentQuotaType type, int32 subType) const {
  auto quota = store().GetContentQuota(type, subType);
  return quota ? quota->Value : 0;
}

bool PlayerQuotas::IsContentQuotaOpen(ContentQuotaType type, int32 subType) const {
  return tables().GetContentQuotaData(type, subType).ChargingValue > 0;
}

void PlayerQuotas::initContentQuota() {
  Change change;
  DateTime now = serverTime();
  eachQuota([&](const ContentQuotaData& row) {
    if (store().GetContentQuota(row.Type, row.SubType)) return;
    store().AddContentQuota(std::make_shared<ContentQuotaProperty>(
        ContentQuotaProperty{player().UserNo(), static_cast<uint8>(row.Type), static_cast<uint8>(row.SubType),
                             now, static_cast<int32>(row.ChargingValue)}));
    made(row, now);
  });
  checkContentQuotaExpiredTime();
}

void PlayerQuotas::checkContentQuotaExpiredTime() {
  Change change;
  DateTime now = serverTime();
  eachQuota([&](const ContentQuotaData& row) {
    auto quota = store().GetContentQuota(row.Type, row.SubType);
    if (!quota) return;
    DateTime due = GetChargingTime(row.ChargingIntervalType, row.ChargingHour, now);
    // A refill time in the future was saved while the clock was set wrong. Correct the time, but don't
    // refill.
    if (quota->ChargingTime > std::max(due, now).addHours(1)) {
      store().UpdateContentQuota(row.Type, row.SubType, due, quota->Value);
      return;
    }
    if (due.secondsSince(quota->ChargingTime) <= 1) return;
    store().UpdateContentQuota(row.Type, row.SubType, due, static_cast<int32>(row.ChargingValue));
    refilled(row, now);
  });
}

void PlayerQuotas::ResetRandomCard() {
  auto cards = tables().GetRandomCardDatas();
  for (const RandomCardData& card : cards) store().RemoveItem(ItemType::RANDOMCARD, card.Id);
  std::vector<int32> ids;  // cards are numbered from 1
  for (std::size_t id = 1; id <= cards.size(); ++id) ids.push_back(static_cast<int32>(id));
  for (int dealt = 0; dealt < 3 && !ids.empty(); ++dealt) {
    auto place = ids.begin() + chance().range(0, static_cast<int32>(ids.size()));
    int32 id = *place;
    ids.erase(place);
    int64 value = 1;
    if (tables().GetRandomCardData(id).AbilityType == AbilityType::NONE) value = diamondsOfACard();
    player().UpdateItem(ItemType::RANDOMCARD, id, value);
  }
}
