#include "ui/challenge/ChallengeResults.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "battle/Battle.h"
#include "engine/text/Markup.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"

using enum BattleContentsType;

namespace {

ChallengeResult::Prize prize(const RewardData& reward) {
  if (reward.ItemType == ItemType::NONE) return {reward, "0"};
  return {reward, ToMoneyString(reward.Value), GetItemName(reward.ItemType, reward.DataId)};
}
ChallengeResult::Prize diamondPrize(int64 count) {
  return {{ItemType::DIAMOND, 0, static_cast<double>(count)},
          GetText("TEXT_DIAMOND_COUNT", ToMoneyString(count))};
}

template <class Tier>
std::string damageAskedBy(const TableRows<Tier>& tiers) {
  return tiers.empty() ? "" : GetText("TEXT_FIRST_REWARD_ASKS", ToDamageString(tiers.row(0)->Damage));
}

std::shared_ptr<Stake> onOk(std::function<void()> payOut) {
  auto claim = std::make_shared<Stake>();
  claim->place([payOut = std::move(payOut)] {
    payOut();
    Deposits::Instance->keepEntryPaid();
  });
  return claim;
}

}  // namespace

ChallengeResult dungeonResult(int32 clearStage, const RewardData& reward, const RewardData& reward2) {
  ChallengeResult::Prize first = prize(reward);
  if (reward.Value >= 1'000'000) first.amount = ToDamageString(reward.Value);
  return {"DungeonReward", std::to_string(clearStage), {first, prize(reward2)}, DUNGEON};
}

ChallengeResult raidResult(int32 raidId, double damage, int64 diamond, int32 grocery) {
  const RaidChallengeRewardData* tier = tables().GetRaidChallengeReward(raidId, damage);
  std::vector<RewardData> rewards = tier ? tier->RewardList : std::vector<RewardData>();
  rewards.resize(2);
  rewards[0].Value = static_cast<double>(diamond);
  rewards[1].Value = grocery;
  return {"RaidReward",
          ToDamageString(damage),
          {prize(rewards[0]), prize(rewards[1])},
          RAID,
          onOk([=] { player().GetRaidReward(raidId, diamond, grocery, damage); }),
          damageAskedBy(tables().GetRaidChallengeRewards(raidId))};
}

ChallengeResult duelResult(int32 prevRank, int32 curRank, int64 diamond) {
  const std::string before = GetText("TEXT_DUEL_RANK", prevRank);
  return {"DuelWinningReward",
          curRank == prevRank ? before : formatText("{0} -> {1}", before, GetText("TEXT_RANK", curRank)),
          {diamondPrize(diamond)},
          DUEL,
          onOk([=] { player().GetDuelWinningReward(diamond, curRank); })};
}

ChallengeResult devilsWorldResult(double damage, const RewardData& reward, const RewardData& reward2) {
  const DevilAbilityData* devil = tables().GetDevilAbilitydDataByBattleId(Battle::Instance->StageNo);
  return {"DevilsWorldReward",
          ToDamageString(damage),
          {prize(reward), prize(reward2)},
          DEVILS_WORLD,
          {},
          devil ? damageAskedBy(tables().GetDevilChallengeRewards(devil->DataId)) : ""};
}

ChallengeResult guildAssaultResult(const std::string& guildName, uint8 memberGrade, int64 contribution,
                                   int64 diamond) {
  const bool assault = memberGrade != 0 || !guildName.empty();
  const std::string grade = "TEXT_GUILD_MEMBER_GRADE_" + nameOf(static_cast<GuildMemberGrade>(memberGrade));
  const PropertyStorage* beaten = Battle::Instance->DuelUserStorage();
  const std::string name = beaten ? literal(beaten->UserName()) : "";
  const std::string told = assault
                               ? GetText("TEXT_GUILD_ASSAULT_WIN", literal(guildName), GetText(grade), name)
                           : contribution < 1 ? GetText("TEXT_REVENGE_FAILURE")
                                              : GetText("TEXT_REVENGE_SUCCESS_DESC", contribution);
  const ContentsType type = assault ? ContentsType::GUILD_ASSAULT : ContentsType::GUILD_REVENGE;
  const ChallengeResult::Prize points{{}, ToMoneyString(contribution), GetText("TEXT_GUILD_ASSAULT_POINTS")};
  std::vector<ChallengeResult::Prize> prizes{points};
  if (diamond > 0) prizes.push_back(diamondPrize(diamond));
  return {"GuildAssaultWinningReward", told, prizes, NONE,
          onOk([=] { player().GetGuildAssaultReward(diamond, type); })};
}

ChallengeResult towerResult(int64 killCount, const RewardData& reward) {
  auto claim = [reward] {
    if (reward.Value <= 0) return;
    const BattleContentsType mode = Battle::Instance->BattleContentsType();
    if (mode == TOWER) player().GetTowerReward(reward);
    if (mode == DEFENSIVE_BATTLE) player().GetDefensiveBattleReward(reward);
  };
  const bool inTower = Battle::Instance->BattleContentsType() == TOWER;
  return {"TowerReward",
          std::to_string(killCount),
          {prize(reward)},
          TOWER,
          onOk(claim),
          GetText("TEXT_FIRST_REWARD_ASKS_KILLS", inTower ? tables().ruleInt("TOWER_REWARD_UNIT") : 1)};
}

ChallengeResult relicWarResult(double damage, const RewardData& reward) {
  return {"RelicWarReward", ToDamageString(damage), {prize(reward)}, RELIC_WAR};
}

ChallengeResult relicPlunderResult(int32 regionId, int64 diamond) {
  std::string told;
  if (const RelicWarData* relic = tables().GetRelicWarData(regionId))
    told = GetText("TEXT_RELIC_PLUNDER_SUCCESS_DESC",
                   formatText("[{0}] {1}", GetItemClassText(relic->Grade), GetText(relic->NameAlias)));
  return {"RelicPlunderReward", told, {diamondPrize(diamond)}, RELIC_WAR, onOk([=] {
            player().GetRelicPlunderReward(regionId, diamond);
          })};
}
