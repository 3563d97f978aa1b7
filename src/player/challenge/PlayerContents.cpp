#include "player/challenge/PlayerContents.h"

#include <algorithm>
#include <cmath>

#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/PostOffice.h"
#include "player/challenge/Challenges.h"
#include "player/challenge/Drops.h"
#include "records/messages/Duel.h"
#include "tables/BattleFormula.h"
#include "tables/CommonData.h"

namespace {

void grant(const RewardData& reward) {
  player().GiveReward(reward);
  player().ShowItemAcquisitionNotification(reward);
}
void grantDiamonds(int64 value) { grant({ItemType::DIAMOND, 0, static_cast<double>(value)}); }

// Adds diamonds from hunting to the audit log. Five gains share one line.
void auditHunting(int64 gained) {
  constexpr int64 lineLength = 5;
  ClientLoggingInfo& batch =
      player().clientLogging[ClientLoggingType::AD_Get_Hunting_Reward][ClientLoggingSubType::AD_HR];
  if (batch.Count == 0) batch.Before = account().Diamond - gained;
  batch.ShopId = account().CurrentLeagueNo;
  batch.Cost += gained;
  batch.Current = account().Diamond;
  batch.Updated = serverTime();
  if (++batch.Count < lineLength) return;
  audit("AD, SMF, val:{0}, cur:{1}, stage:{2}, count:{3}", batch.Cost, batch.Current, batch.ShopId,
        batch.Count);
  player().resetClientLoggingData(batch);
}

}  // namespace

int64 withDropBonus(ItemType type, double amount) {
  const AbilityOption& bonus = player().AbilityOpt();
  const double factor = type == ItemType::DIAMOND || type == ItemType::GROCERY ? bonus.ItemRewardUp
                        : type == ItemType::EQUIPMENT                          ? bonus.EquipmentRewardUp
                                                                               : 1;
  return whole(std::max(factor, 1.0) * std::max(amount, 1.0) + chance().unit());
}

void PlayerContents::KillMonster() {
  Change change;
  auto achievement = static_cast<int32>(AchievementDataId::AD_BUFF_DAMAGE);
  for (const AdBuffData& buff : tables().GetAdBuffDatas()) {
    if (player().AdBuffActivated(buff.Id)) change.quest(achievement);
    ++achievement;
  }
  change.tutorial(TutorialQuestType::KILL_MONSTER);
}

std::vector<RewardData> PlayerContents::GiveDrops(int32 randomBox, int64 unit,
                                                  const std::function<void(int64 diamonds)>& gained) {
  Change change;
  std::vector<RewardData> rewards;
  const int32 bound = tables().ruleInt("SMURFING_RANDOM_MAX_REWARD_COUNT");
  for (int32 times = bound < 1 ? 0 : chance().range(1, bound); times > 0; --times)
    for (const RandomRewardData& drop : CalcRandombox(tables(), randomBox, chance())) {
      if (drop.RewardType == ItemType::NONE) continue;
      double rolled = std::trunc(chance().range(drop.ValueMin, drop.ValueMax + 1));
      int64 value = withDropBonus(drop.RewardType, rolled);
      RewardData reward{drop.RewardType, drop.Id, static_cast<double>(value)};
      player().GiveReward(reward);
      if (reward.ItemType == ItemType::DIAMOND) {
        gained(value);
        player().PlayInfo.TotalDiamond += reward.Value;
        player().PlayInfoForLowMode.TotalDiamond += reward.Value;
      }
      change.raise(Player::OnRewardDropped, reward, unit);
      rewards.push_back(reward);
    }
  return rewards;
}

void PlayerContents::GiveHuntingRandomReward(const BattleContentsData& contents, int64 unit) {
  GiveDrops(contents.RandomBoxId, unit, auditHunting);
  ++player().PlayInfo.WinningCount;
  ++player().PlayInfoForLowMode.WinningCount;
}

void PlayerContents::GetDuelWinningReward(int64 diamond, int32 rank) {
  Change change;
  grantDiamonds(diamond);
  store().UpdateDuelRank(rank);
  send(SearchDuelTargetReqPacket());
  audit("AD, DUW, val:{0}, cur:{1}, leagueId:{2}, vip:{3}", diamond, account().Diamond,
        player().GetCurrentLeagueId(), player().GetVipBenefits(AbilityType::DUEL_CHALLENGE_REWARD_UP));
}

void PlayerContents::GetDuelDefeatReward(int64 diamond) {
  grantDiamonds(diamond);
  audit("AD, DUL, val:{0}, cur:{1}, leagueId:{2}", diamond, account().Diamond, player().GetCurrentLeagueId());
}

void PlayerContents::GetDuelRankingReward(const RewardData& reward) {
  Change change;
  change.use(ContentQuotaType::DAILY_DUEL_REWARD, 1);
  int32 rank = store().RankingProp ? store().RankingProp->RewardRank : 0;
  store().UpdateDuelRewardRank(rank, 1);
  if (PostOffice::Instance->claimFor(PROTOCOL::GET_DUEL_RANKING_REWARD_REQ)) return;
  grant(reward);
  auditReward(reward, "AD, DUR, val:{0}, cul:{1}, rewardRank:{2}",
              "AG, DUR, dataId:{0}, val:{1}, cul:{2}, rewardRank:{3}", rank);
}

void PlayerContents::GetGuildAssaultReward(int64 diamond, ContentsType type) {
  grantDiamonds(diamond);
  audit("AD, GARD, val:{0}, cur:{1}, type:{2}", diamond, account().Diamond, type);
}

void PlayerContents::GetDungeonReward(int32 dungeonId, int32 units, bool isSweep) {
  auto stages = tables().GetDungeonRewardData(dungeonId);
  const DungeonData* dungeon = tables().GetDungeonData(dungeonId);
  if (!dungeon || stages.empty()) return;
  Change change;
  const std::array<RewardData, 2> rewards = dungeonRewards(dungeonId, units);
  if (!isSweep) change.raise(Player::OnDungeonResult, bestDungeonStage(dungeonId), rewards[0], rewards[1]);
  grant(rewards[0]);
  if (rewards[1].Value > 0) grant(rewards[1]);
  change.title(TitleGroup::DUNGEON);

  auto auditGrocery = [&](std::string_view line, const RewardData& reward) {
    audit(formatText("AG, {0}, datatype:", line) +
              "{0}, dataid:{1}, val:{2}, cul:{3}, buff:{4:N2}, vip:{5}, dungeonid:{6}, count:{7}",
          reward.ItemType, reward.DataId, reward.Value, player().GetItemCount(reward.DataId),
          player().AbilityOpt().DungeonRewardUp, 0, dungeonId, units);
  };
  if (rewards[0].ItemType == ItemType::GROCERY) auditGrocery("DGG", rewards[0]);
  if (rewards[0].ItemType == ItemType::DIAMOND)
    audit("AD, DG, val:{0}, cul:{1}, buff:{2:N2}, vip:{3}, dungeonid:{4}, count:{5}", rewards[0].Value,
          account().Diamond, player().AbilityOpt().DungeonRewardUp, 0, dungeonId, units);
  if (rewards[1].Value > 0) auditGrocery("DGG2", rewards[1]);
}

void PlayerContents::SweepDungeon(int32 dungeonId, int32 count) {
  const DungeonData* dungeon = tables().GetDungeonData(dungeonId);
  if (count < 1 || !dungeon || !hasTicketsOrToast(*dungeon, count)) return;
  Change change;
  const Quota entries = entriesOf(BattleContentsType::DUNGEON, dungeonId);
  if (!entries.spend(change, "UQ, DGE, cur:{0}, dungeonId:{1}", count)) return;
  if (!ticketsFor(*dungeon).isFree()) ConsumeDungeonTicket(dungeonId, count);
  change.tutorial(TutorialQuestType::DUNGEON).raise(Player::OnDungeonQuotaChanged);
  GetDungeonReward(dungeonId, count, true);
}

bool PlayerContents::ConsumeDungeonTicket(int32 dungeonId, int32 count) {
  const DungeonData* dungeon = tables().GetDungeonData(dungeonId);
  const Price tickets = dungeon ? ticketsFor(*dungeon, count) : Price();
  if (tickets.isFree() || !tickets.canPay()) return false;
  const int64 before = whole(tickets.owned()), cost = whole(tickets.amount);
  Change().pay(tickets);
  audit("CG, EDGE, id:{0}, val:{1}, cur:{2}, dgId:{3}, bef:{4}", tickets.itemId, -cost, before - cost,
        dungeonId, before);
  return true;
}

void PlayerContents::UpdateDungeonClear(int32 dungeonId, int32 stage) {
  if (stage <= bestDungeonStage(dungeonId)) return;
  Change change;
  if (store().GetDungeon(dungeonId))
    store().UpdateDungeon(dungeonId, static_cast<int16>(stage));
  else
    store().AddDungeon(std::make_shared<DungeonProperty>(
        DungeonProperty{player().UserNo(), dungeonId, static_cast<int16>(stage)}));
}

void PlayerContents::GetRaidReward(int32 raidId, int64 diamond, int32 grocery, double damage) {
  const RaidChallengeRewardData* tier = tables().GetRaidChallengeReward(raidId, damage);
  if (!tier || tier->RewardList.size() < 2) return;
  Change change;
  RewardData first = tier->RewardList[0], second = tier->RewardList[1];
  first.Value = static_cast<double>(diamond);
  second.Value = grocery;
  grant(first);
  if (grocery > 0) grant(second);
  auto line = [&](std::string_view kind, double value) {
    audit(std::string(kind) + ", val:{0}, cur:{1}, raidId:{2}, damage:{3}, buff:{4:N2}", value,
          account().Diamond, raidId, damage, player().AbilityOpt().RaidChallengeRewardUp);
  };
  if (first.ItemType == ItemType::DIAMOND) line("AD, RD", first.Value);
  if (first.ItemType == ItemType::GROCERY) line("AG, RDG", first.Value);
  if (grocery >= 1) line("AG, RDG2", second.Value);
}

void PlayerContents::GetRaidRankingReward(int32 raidId, RaidType type, const RewardData& reward) {
  auto ranking = store().GetRaidRanking(raidId);
  if (!ranking) return;
  Change change;
  const bool personal = type == RaidType::PERSONAL;
  if (personal) store().UpdateRaidRewardRank(raidId, ranking->RewardRank, 1);
  if (type == RaidType::GUILD) store().UpdateGuildRaidRewardRank(raidId, ranking->GuildRewardRank, 1);
  if (PostOffice::Instance->claimFor(PROTOCOL::GET_RAID_RANKING_REWARD_REQ)) return;
  grant(reward);
  if (personal)
    auditReward(reward, "AD, RDR, val:{0}, cul:{1}, raidId:{2}, rewardRank:{3}",
                "AG, RDR, dataId:{0}, val:{1}, cul:{2}, raidId:{3}, rewardRank:{4}", raidId,
                ranking->RewardRank);
  else
    auditReward(reward, "AD, GRDR, val:{0}, cul:{1}, rewardRank:{2}",
                "AG, GRDR, dataId:{0}, val:{1}, cul:{2}, rewardRank:{3}", ranking->GuildRewardRank);
}

void PlayerContents::GetTowerReward(const RewardData& reward) {
  grant(reward);
  auditReward(reward, "AD, TW, val:{0}, cur:{1}, buff:{2:N2}, vip:{3}",
              "AG, TW, dataId:{0}, val:{1}, cul:{2}, buff:{3:N2}, vip:{4}",
              player().AbilityOpt().TowerRewardUp, player().GetVipBenefits(AbilityType::TOWER_REWARD_UP));
}

void PlayerContents::UpdateDimensionTowerScore(int32 floor, int32 kills) {
  auto best = store().GetDimensionTower(floor);
  auto score = static_cast<int16>(std::min(kills, INT16_MAX));
  if (!best)
    store().AddDimensionTower(
        std::make_shared<DimensionTowerProperty>(DimensionTowerProperty{player().UserNo(), floor, score, 0}));
  else if (best->MaxKill < score)
    store().UpdateDimensionTower(floor, score);
  Change().title(TitleGroup::TOWER);
}

void PlayerContents::GiveDefensiveBattleReward(int32 regionId, int32 kills) {
  const DefensiveBattleData* region = tables().GetDefensiveBattle(regionId);
  if (!region) return;
  RewardData reward = region->ChallengeReward;
  reward.Value *= kills;
  Change().raise(Player::OnDefensiveBattleResult, kills,
                 killReward(BattleContentsType::DEFENSIVE_BATTLE, reward));
}

void PlayerContents::GetDefensiveBattleReward(const RewardData& reward) {
  grant(reward);
  auditReward(reward, "AD, DFB, val:{0}, cul:{1}, buff:{2:N2}, vip:{3}",
              "AG, DFB, dataId:{0}, val:{1}, cul:{2}, buff:{3:N2}, vip:{4}",
              player().AbilityOpt().DefensiveBattleRewardUp,
              player().GetVipBenefits(AbilityType::DEFENSIVE_BATTLE_REWARD_UP));
}

void PlayerContents::GetDevilChallengeReward(int32 devil, double damage, int32 stageNo) {
  Change change;
  const DevilChallengeRewardData* tier = tables().GetDevilChallengeReward(devil, damage);
  const auto rewards =
      damageRewards(BattleContentsType::DEVILS_WORLD, tier ? tier->RewardList : std::vector<RewardData>());
  if (stageNo >= 1) change.raise(Player::OnDevilsWorldResult, damage, rewards[0], rewards[1]);
  if (!tier) return;
  grant(rewards[0]);
  if (rewards[1].Value > 0) grant(rewards[1]);

  auto best = store().GetDevilChallenge(devil);
  if (!best)
    store().AddDevilChallenge(std::make_shared<DevilChallengeProperty>(
        DevilChallengeProperty{player().UserNo(), devil, damage, damage}));
  if (!best || damage > best->MaxDamage) change.recount().raise(Player::OnDevilAbilityChanged);
  if (best) store().UpdateDevilChallenge(devil, damage, std::max(damage, best->MaxDamage));
  change.title(TitleGroup::DEVILS_WORLD);

  if (rewards[0].ItemType == ItemType::GROCERY)
    audit("AG, DVC, dataId:{0}, value:{1}, damage:{2}, stageNo:{3}", rewards[0].DataId, rewards[0].Value,
          damage, stageNo);
  if (rewards[1].ItemType == ItemType::GROCERY && rewards[1].Value > 0)
    audit("AG, DVC2, dataId:{0}, value:{1}, damage:{2}, stageNo:{3}", rewards[1].DataId, rewards[1].Value,
          damage, stageNo);
}

void PlayerContents::UpdateRelicWarDamaga(int32 regionId, double damage) {
  const RelicWarData* relic = tables().GetRelicWarData(regionId);
  if (!relic) return;
  Change change;
  if (auto own = store().GetRelicWar(regionId))
    store().UpdateRelicWar(regionId, damage, std::max(damage, own->MaxDamage), own->TotalDamage + damage);
  else
    store().AddRelicWar(std::make_shared<RelicWarProperty>(
        RelicWarProperty{player().UserNo(), regionId, damage, damage, damage}));
  RewardData reward{ItemType::DIAMOND, 0, relic->ChallengeReward};
  player().GiveReward(reward);
  audit("AD, URWD, val:{0}, cul:{1}, dungeonid:{2}", reward.Value, account().Diamond, regionId);
  change.tutorial(TutorialQuestType::RELIC_WAR).raise(Player::OnRelicWarResult, damage, reward).upload();
}

void PlayerContents::GetRelicPlunderReward(int32 regionId, int64 diamond) {
  grantDiamonds(diamond);
  audit("AD, RPR, val:{0}, cur:{1}, regionId:{2}", diamond, account().Diamond, regionId);
}
