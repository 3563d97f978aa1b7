#include "player/account/Quota.h"

#include "player/Rules.h"

namespace {

using enum ContentQuotaType;
using Dot = NotificationType;

// What others hear of when the number of uses has changed.
struct News {
  ContentQuotaType type;
  Event<>* event;
  std::initializer_list<NotificationType> dots = {};
};
const News news[] = {
    {ADS_BUFF, &Player::OnAdsBuffChanged, {Dot::BUFF_ADS_READY}},
    {ADS_ITEM, &Player::OnAdsRewardChanged, {Dot::SHOP_ADS_READY}},
    {ADS_EVENT_ITEM, &Player::OnAdsRewardChanged, {Dot::EVENT_ADS_READY}},
    {SHOP_ITEM, &Player::OnAdsRewardChanged},
    {SHOP_EVENT_ITEM, &Player::OnAdsRewardChanged},
    {DUEL_FREE_ENTRANCE,
     &Player::OnDuelQuotaChanged,
     {Dot::DUEL_FREE_QUOTA_REMAINED, Dot::DUEL_RANKING_REWARD_EXIST}},
    {DAILY_DUEL_REWARD,
     &Player::OnDuelQuotaChanged,
     {Dot::DUEL_FREE_QUOTA_REMAINED, Dot::DUEL_RANKING_REWARD_EXIST}},
    {DAILY_ROULETTE, &Player::OnRouletteQuotaChanged, {Dot::ROULETTE_FREE_QUOTA_REMAINED}},
    {RAID_FREE_ENTRANCE,
     &Player::OnRaidQuotaChanged,
     {Dot::RAID_FREE_QUOTA_REMAINED, Dot::RAID_FREE_QUOTA_REMAINED_2}},
    {GUILD_ATTENDANCE, &Player::OnGuildAttendanceRewardChanged, {Dot::GUILD_ATTENDANCE_REWARD}},
    {TOWER_FREE_ENTRANCE, &Player::OnTowerQuotaChanged, {Dot::TOWER_FREE_QUOTA_REMAINED}},
    {DUNGEON_FREE_ENTRANCE,
     &Player::OnDungeonQuotaChanged,
     {Dot::DUNGEON_FREE_QUOTA_REMAINED, Dot::EVENT_DUNGEON_FREE_QUOTA_REMAINED}},
    {DUNGEON_MAX_SWEEP,
     &Player::OnDungeonQuotaChanged,
     {Dot::DUNGEON_FREE_QUOTA_REMAINED, Dot::EVENT_DUNGEON_FREE_QUOTA_REMAINED}},
    {DEVILS_WORLD_FREE_ENTRANCE, &Player::OnDevilsWorldQuotaChanged, {Dot::DEVILS_WORLD_FREE_QUOTA_REMAINED}},
    {FOLLOWER_RECRUITMENT, &Player::OnFollowerQuestChanged, {Dot::FOLLOWER_CONTENT_REMAINING}},
    {FOLLOWER_QUEST, &Player::OnFollowerQuestChanged, {Dot::FOLLOWER_CONTENT_REMAINING}},
    {MONSTER_RACE, &Player::OnMonsterRaceChanged, {Dot::MONSTER_RACE_FREE_QUOTA_REMAINED}},
    {LOTTERY, nullptr, {Dot::LOTTERY_FREE_QUOTA_REMAINED}},
    {GUILD_ASSAULT, &Player::OnGuildAssaultQuotaChanged, {Dot::GUILD_ASSAULT_QUOTA_REMAINED}},
    {GUILD_ASSAULT_REVENGE, &Player::OnGuildAssaultQuotaChanged, {Dot::GUILD_ASSAULT_REVENGE_QUOTA_REMAINED}},
    {PRIZE_ENTRY, &Player::OnEventPrizeChanged, {Dot::EVENT_PRIZE_ENTRY}},
    {PICK_RANDOM_CARD, &Player::OnPickRandomCardQuotaChanged, {Dot::PICK_RANDOM_CARD_QUOTA_REMAINED}},
    {GUILD_SHOP, &Player::OnGuildShopQuotaChanged, {Dot::GUILD_SHOP_AVAILABLE}},
    {RELIC_GUARDIAN, &Player::OnRelicGuardianQuotaChanged},
    {RELIC_WAR, &Player::OnRelicWarQuotaChanged, {Dot::RELIC_WAR_AVAILABLE}},
    {EVENT_JACKPOT, &Player::OnEventJackpotChanged, {Dot::EVENT_JACKPOT}},
    {TERRITORY_TAX, &Player::OnTerritoryTaxQuotaChanged, {Dot::TERRITORY_TAX_AVAILABLE}},
    {SHOP_DIAMOND_BONUS, &Player::OnShopDiamondsBonusQuotaChanged},
    {WORLD_BOSS_CHALLENGE, &Player::OnWorldBossQuotaChanged, {Dot::WORLD_BOSS_QUOTA_REMAINED}},
    {WORLD_BOSS_ADS, &Player::OnWorldBossQuotaChanged, {Dot::WORLD_BOSS_QUOTA_REMAINED}},
    {DEFENSIVE_BATTLE_FREE_ENTRANCE,
     &Player::OnTowerQuotaChanged,
     {Dot::DEFENSIVE_BATTLE_FREE_QUOTA_REMAINED}},
    {DIMENSION_PLUNDER_CHALLENGE,
     &Player::OnDimensionPlunderChanged,
     {Dot::DIMENSION_PLUNDER_QUOTA_REMAINED}},
    {DIMENSION_PLUNDER, &Player::OnDimensionPlunderChanged, {Dot::DIMENSION_PLUNDER_QUOTA_REMAINED}},
};

}  // namespace

int32 Quota::left() const { return player().GetQuotaLeft(type, subType); }
float Quota::full() const { return tables().GetContentQuotaData(type, subType).ChargingValue; }

std::string Quota::text(std::string_view alias) const { return GetText(alias, left(), full()); }

std::string Quota::refillText() const {
  return GetText("TEXT_DUEL_QUOTA_RESET_DESC", tables().GetContentQuotaData(type, subType).ChargingHour);
}

bool Quota::admits(int32 uses) const {
  if (left() < uses) toast("TEXT_NOTIFICATION_NOT_ENOUGH_CONTENTQUOTA");
  return left() >= uses;
}

bool Quota::spend(Change& change, std::string_view auditFormat, int32 uses) const {
  if (!admits(uses)) return false;
  for (int32 use = 0; use < uses; ++use) change.use(type, subType);
  if (!auditFormat.empty()) auditUse(type, subType, formatText(auditFormat, left(), subType));
  return true;
}

void Quota::announce(Change& change) const {
  for (const News& told : news) {
    if (told.type != type) continue;
    if (told.event) change.raise(*told.event);
    change.dots(told.dots);
  }
}
