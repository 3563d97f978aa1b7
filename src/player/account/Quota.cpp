#include "player/account/Quota.h"

#include "player/Rules.h"

namespace {

using enum ContentQuotaType;

// What others hear of when the number of uses has changed.
struct News {
  ContentQuotaType type;
  Event<>* event;
};
const News news[] = {
    {ADS_BUFF, &Player::OnAdsBuffChanged},
    {ADS_ITEM, &Player::OnAdsRewardChanged},
    {ADS_EVENT_ITEM, &Player::OnAdsRewardChanged},
    {SHOP_ITEM, &Player::OnAdsRewardChanged},
    {SHOP_EVENT_ITEM, &Player::OnAdsRewardChanged},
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
    {DEFENSIVE_BATTLE_FREE_ENTRANCE, &Player::OnTowerQuotaChanged},
    {DIMENSION_PLUNDER_CHALLENGE, &Player::OnDimensionPlunderChanged},
    {DIMENSION_PLUNDER, &Player::OnDimensionPlunderChanged},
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
    change.raise(*told.event);
  }
}
