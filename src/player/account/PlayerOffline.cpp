#include "player/account/PlayerOffline.h"

#include <algorithm>
#include <cmath>

#include "net/ClientLogging.h"
#include "net/DataServer.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Drops.h"
#include "tables/BattleFormula.h"
#include "tables/CommonData.h"

namespace {

constexpr double shortestAbsence = 30, tenYears = 10 * 365 * 86'400.;  // in seconds

// Adds the drops of `kills` monsters, from the random box with the id `box`.
void rollDrops(std::vector<RewardData>& results, int32 box, int64 kills) {
  const double diamonds = tables().GetRuleServer("OFFLINE_REAWRD_DIAMOND_REWARD_RATIO");
  const double share = tables().GetRuleServer("SMURFING_RANDOM_MAX_REWARD_COUNT") * 0.5;
  for (; kills > 0; --kills)
    for (const RandomRewardData& drop : CalcRandombox(tables(), box, chance())) {
      if (drop.RewardType == ItemType::NONE) continue;
      double part = drop.RewardType == ItemType::DIAMOND ? share * diamonds : share;
      double count = std::trunc(chance().range(drop.ValueMin, drop.ValueMax + 1));
      int64 amount = withDropBonus(drop.RewardType, part * count);
      addReward(results, {drop.RewardType, drop.Id, static_cast<double>(amount)});
    }
}

// Returns how many extra drops these kills give. The value of `rule` is the chance for each kill, in
// thousandths.
int64 extraDrops(std::string_view rule, int64 kills) {
  int32 chances = tables().ruleInt(rule);
  return chances < 1 ? 0 : kills / std::max(1000 / chances, 1);
}

// Returns how many times the usual experience monsters give; 0: no event is on.
int32 experienceEvent() { return std::max(tables().ruleInt("EVENT_MONSTER_EXP_UP"), 0); }

// Returns how fast the hero kills monsters in the player's league: as fast as he did last time, but never
// slower than the rule says.
int32 killsPerMinute() {
  const double secondsPerKill = tables().GetRuleServer("OFFLINE_REAWRD_PLAY_TIME_UNIT");
  const int64 usual = secondsPerKill > 0 ? whole(60 / secondsPerKill) : 0;
  const auto measured = store().GetItem(ItemType::HUNTING_LOG, account().CurrentLeagueNo);
  return static_cast<int32>(std::min<int64>(std::max(usual, measured ? measured->Count : 0), INT32_MAX));
}

// Returns the things that this many monsters of the stage drop.
std::vector<RewardData> dropsOf(const BattleContentsData& stage, int64 kills) {
  std::vector<RewardData> drops;
  rollDrops(drops, stage.RandomBoxId, kills);
  const auto eventShop = tables().GetShopDatas(ShopType::SHOP_EVENT_ITEM);
  if (const int64 count = extraDrops("EVENT_ITEM_DROP_PROB", kills); count > 0 && !eventShop.empty())
    drops.push_back({ItemType::GROCERY, eventShop[0].PriceDataId, static_cast<double>(count) * 0.5});
  const GroceryData* essence = tables().GetGroceryData("ITEM_WILD_ESSENCE");
  if (const int64 count = extraDrops("PET_ITEM_DROP_PROB", kills); count > 0 && essence)
    drops.push_back({ItemType::GROCERY, essence->Id, static_cast<double>(count)});
  return drops;
}

// Gives the player one of the dropped things, and writes its audit line.
void giveDrop(const RewardData& drop, double time, int64 kills) {
  const int64 before = account().Diamond;
  player().GiveReward(drop);
  if (drop.ItemType == ItemType::DIAMOND)
    audit("AD, OR, val:{0}, cur:{1}, time:{2}, before:{3}, count:{4}, stageNo:{5}", drop.Value,
          account().Diamond, time, before, kills, account().MaxStageNo);
  else if (drop.ItemType == ItemType::GROCERY)
    audit("AG, FOFF, dataId:{0}, val:{1}, cul:{2}, rating:{3}, evc:{4}", drop.DataId, drop.Value,
          player().GetItemCount(drop.DataId), store().RankingProp ? store().RankingProp->Rating : 0,
          experienceEvent());
}

}  // namespace

void PlayerOffline::GiveOfflineReward() {
  ResetOfflineReward();
  double away = DataServer::Instance->GetSteadyTime().secondsSince(player().lastUpdatedTime);
  if (away < shortestAbsence) return;
  // Nobody is away for ten years: the account was made while the device's clock was wrong. Taxes have no
  // upper limit, so they count from now on.
  if (away > tenYears) store().UpdateTerritoryTaxUpdateTime(serverTime());
  double time = std::min(tables().GetRuleServer("MAX_OFFLINE_REWARD_TIME") * 3600, away);
  offlineReward.KillCountPerMin = killsPerMinute();
  int64 kills = whole(time / 60 * offlineReward.KillCountPerMin);
  const BattleContentsData& stage = tables().GetBattleContentsData(player().GetHuntingStageNo());
  if (stage.Id == 0) return;

  Change change;
  const AbilityOption& bonus = player().AbilityOpt();
  double ratio = tables().GetRuleServer("OFFLINE_REAWRD_BASE_REWARD_RATIO");
  double exp = ratio * std::max(bonus.ExpRewardUp, 1.0) * stage.Exp * static_cast<double>(kills) *
               std::max(experienceEvent(), 1);
  double gold = ratio * (stage.Gold * std::max(bonus.GoldRewardUp, 1.0) * static_cast<double>(kills));

  offlineReward.results = dropsOf(stage, kills);
  player().UpdateMoney(gold, 0);
  if (exp > 0) player().UpdateHeroExp(CreatureType::KNIGHT, 1, exp);
  change.quest(AchievementDataId::REPEAT_LEAGUE_MATCH_WIN, kills);
  for (const RewardData& drop : offlineReward.results) giveDrop(drop, time, kills);
  offlineReward.OfflineTime = time;
  offlineReward.Gold = gold;
  offlineReward.Exp = exp;
  change.upload();
  ClientLogging::Send(formatText("OR, time:{0}, gold:{1}, exp:{2}", time, gold, exp),
                      ClientLoggingType::OR_Offline_Reward, whole(time));
}
