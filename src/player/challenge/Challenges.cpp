#include "player/challenge/Challenges.h"

#include <algorithm>
#include <cmath>

#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "records/messages/RaidAndTower.h"
#include "tables/CommonData.h"

namespace {

using Mode = BattleContentsType;
using enum ContentQuotaType;

struct Entrance {
  Mode mode;
  ContentQuotaType quota;  // NONE: entries are unlimited
  std::string_view audit = {};
  TutorialQuestType quest = TutorialQuestType::NONE;
};
constexpr Entrance entrances[] = {
    {Mode::DUNGEON, DUNGEON_FREE_ENTRANCE, "UQ, DGE, cur:{0}, id:{1}", TutorialQuestType::DUNGEON},
    {Mode::DEVILS_WORLD, DEVILS_WORLD_FREE_ENTRANCE, "UQ, DVE, cur:{0}, id:{1}"},
    {Mode::RAID, RAID_FREE_ENTRANCE, "UQ, RDE, cur:{0}", TutorialQuestType::RAID},
    {Mode::TOWER, TOWER_FREE_ENTRANCE, "UQ, TWE, cur:{0}", TutorialQuestType::TOWER},
    {Mode::DEFENSIVE_BATTLE, DEFENSIVE_BATTLE_FREE_ENTRANCE, "UQ, DFBE, cur:{0}"},
    {Mode::DIMENSION_PLUNDER, DIMENSION_PLUNDER_CHALLENGE},
    {Mode::PROMOTION, NONE, {}, TutorialQuestType::PROMOTION},
};

const Entrance& entranceOf(Mode mode) {
  const Entrance* found = std::ranges::find(entrances, mode, &Entrance::mode);
  if (found == std::end(entrances))
    throw std::invalid_argument(nameOf(mode) + " needs the server's permission");
  return *found;
}

// Returns the factor by which the player's bonuses raise a dungeon's reward.
double dungeonFactor(ItemType reward) {
  const AbilityOption& bonus = player().AbilityOpt();
  const double own = bonus.DungeonRewardUp > 0 ? bonus.DungeonRewardUp + 1 : 0;
  const double general = reward == ItemType::EXP    ? bonus.ExpRewardUp
                         : reward == ItemType::GOLD ? bonus.GoldRewardUp
                                                    : 0;
  return std::max(own > 0 && general > 0 ? own * general : std::max(own, general), 1.0);
}

// The bonuses that raise the rewards of raids, the tower, sieges and devils: the player's own bonuses and VIP
// levels.
struct RewardBonus {
  Mode mode;
  double AbilityOption::*own;
  AbilityType vip;
};
constexpr RewardBonus rewardBonuses[] = {
    {Mode::RAID, &AbilityOption::RaidChallengeRewardUp, AbilityType::RAID_CHALLENGE_REWARD_UP},
    {Mode::TOWER, &AbilityOption::TowerRewardUp, AbilityType::TOWER_REWARD_UP},
    {Mode::DEFENSIVE_BATTLE, &AbilityOption::DefensiveBattleRewardUp,
     AbilityType::DEFENSIVE_BATTLE_REWARD_UP},
    {Mode::DEVILS_WORLD, &AbilityOption::DevilsRewardUp, AbilityType::NONE},
};
const RewardBonus& bonusOf(Mode mode) { return *std::ranges::find(rewardBonuses, mode, &RewardBonus::mode); }
double ownFactor(Mode mode) { return std::max(player().AbilityOpt().*bonusOf(mode).own, 1.0); }
double vipFactor(Mode mode) { return 1 + std::max(player().GetVipBenefits(bonusOf(mode).vip), 0.0); }

// Takes an entry, and sends the server an earlier `result` that the sweep repeats. The answer contains the
// reward.
template <class Result>
void sweepOnServer(Mode mode, int32 id, const Result& result) {
  if (!isConnected()) return toast("TEXT_SWEEP_NO_CONNECTION");
  if (isAsked<Result>()) return;
  Change change;
  if (takeEntry(mode, id)) send(result, change.receipt());
}

}  // namespace

Quota entriesOf(Mode mode, int32 id) { return {entranceOf(mode).quota, id}; }

bool takeEntry(Mode mode, int32 id) {
  const Entrance& entrance = entranceOf(mode);
  const DungeonData* dungeon = mode == Mode::DUNGEON ? tables().GetDungeonData(id) : nullptr;
  if (dungeon && !hasTicketsOrToast(*dungeon, 1)) return false;
  Change change;
  if (entrance.quota != NONE && !entriesOf(mode, id).spend(change, entrance.audit)) return false;
  if (dungeon && !ticketsFor(*dungeon).isFree()) player().ConsumeDungeonTicket(id, 1);
  if (entrance.quest != TutorialQuestType::NONE) change.tutorial(entrance.quest);
  return true;
}

bool enterFight(Mode mode, int32 id) {
  Change change;
  if (!takeEntry(mode, id)) return false;
  Deposits::Instance->beginFight(change.receipt());
  return true;
}

// Dungeons

Price ticketsFor(const DungeonData& dungeon, int32 runs) {
  if (dungeon.TicketItemType == ItemType::NONE || dungeon.TicketItemId < 1) return {};
  return groceries(dungeon.TicketItemId, int64{dungeon.TicketValue} * runs);
}

bool hasTicketsOrToast(const DungeonData& dungeon, int32 runs) {
  const bool enough = ticketsFor(dungeon, runs).canPay();
  if (!enough) toast("TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY");
  return enough;
}

int32 bestDungeonStage(int32 dungeonId) {
  auto cleared = store().GetDungeon(dungeonId);
  return cleared ? cleared->ClearStage : 0;
}

std::array<RewardData, 2> dungeonRewards(int32 dungeonId, int32 runs) {
  std::array<RewardData, 2> rewards;
  for (int32 index = 0; RewardData & reward : rewards) {
    if (auto* first = tables().GetDungeonReward(dungeonId, 1, index)) reward = *first;
    if (auto* earned = tables().GetDungeonReward(dungeonId, bestDungeonStage(dungeonId), index))
      reward.Value = earned->Value;
    ++index;
  }
  const double factor = runs * dungeonFactor(rewards[0].ItemType);
  for (RewardData& reward : rewards) reward.Value = std::trunc(reward.Value * factor);
  return rewards;
}

// Raids, devils, the tower and sieges

std::array<RewardData, 2> damageRewards(Mode mode, const std::vector<RewardData>& plain) {
  std::array<RewardData, 2> rewards;
  std::copy_n(plain.begin(), std::min(plain.size(), rewards.size()), rewards.begin());
  for (RewardData& reward : rewards) reward.Value = std::trunc(reward.Value * ownFactor(mode));
  rewards[0].Value = std::trunc(rewards[0].Value * vipFactor(mode));
  return rewards;
}

RewardData killReward(Mode mode, RewardData plain) {
  plain.Value = std::trunc(plain.Value * ownFactor(mode) * vipFactor(mode));
  return plain;
}

// Sweeps

bool canSweep(Mode mode, int32 id) {
  if (mode == Mode::TOWER) return bestKills(id) >= std::max(tables().ruleInt("TOWER_REWARD_UNIT"), 1);
  if (mode == Mode::RAID) {
    auto record = store().GetRaidRanking(id);
    return record && tables().GetRaidChallengeReward(id, record->PrevDamage);
  }
  auto record = store().GetDevilChallenge(id);
  return record && tables().GetDevilChallengeReward(id, record->MaxDamage);
}

void sweepDevil(int32 devil) {
  if (!entriesOf(Mode::DEVILS_WORLD, devil).admitsOrToast()) return;
  if (!canSweep(Mode::DEVILS_WORLD, devil)) return toast("TEXT_NOTIFICATION_RAID_SWEEP_CONDITION");
  Change change;
  if (takeEntry(Mode::DEVILS_WORLD, devil))
    player().GetDevilChallengeReward(devil, store().GetDevilChallenge(devil)->MaxDamage, 0);
}

void sweepRaid(int32 raidId) {
  if (!canSweep(Mode::RAID, raidId)) return toast("TEXT_NOTIFICATION_RAID_SWEEP_CONDITION");
  sweepOnServer(Mode::RAID, raidId,
                RaidResultReqPacket{raidId, store().GetRaidRanking(raidId)->PrevDamage, true});
}

void sweepTower(int32 floor) {
  if (!canSweep(Mode::TOWER, floor)) return toast("TEXT_NOTIFICATION_RAID_SWEEP_CONDITION");
  sweepOnServer(Mode::TOWER, 1, TowerResultReqPacket{floor, bestKills(floor), true});
}

// The tower

int32 bestKills(int32 floor) {
  auto record = store().GetDimensionTower(floor);
  return record ? record->MaxKill : 0;
}

bool isFloorOpen(const DimensionTowerData& floor) {
  return floor.UnlockConditionId < 1 || bestKills(floor.UnlockConditionId) >= floor.UnlockConditionValue;
}

// Other dimensions

std::pair<int32, int32> plunderRange(const DimensionPlunderData& dimension, int32 level) {
  const int32 least = dimension.BaseReward + dimension.LevelUpReward * level;
  return {least, least + static_cast<int32>(dimension.RandomRewardRatio * least)};
}

LevelStep developStep(const DimensionPlunderData& dimension, int32 level) {
  return {.level = level, .highest = dimension.MaxLevel, .price = diamonds(levelUpCost(dimension, level))};
}
