#include <algorithm>

#include "records/StateTable.h"
#include "records/messages/RaidAndTower.h"
#include "server/Areas.h"
#include "server/Mail.h"
#include "server/Rankings.h"
#include "server/Seeds.h"
#include "tables/CommonData.h"

using enum PACKET_RESULT;

// Handles raids and the tower. Clients fight and report the results. The server decides on the rewards and
// keeps the best results.
class ChallengeArea : public Area {
 public:
  explicit ChallengeArea(World& world) : world_(world) {
    world.database.run(
        "CREATE TABLE IF NOT EXISTS tower"
        " (account INTEGER, floor INTEGER, best INTEGER, total INTEGER, PRIMARY KEY (account, floor))");
    world.requests.addUrgent(this, &ChallengeArea::raidResult);
    world.requests.add(this, &ChallengeArea::raidRanking);
    world.requests.add(this, &ChallengeArea::raidReward);
    world.requests.addUrgent(this, &ChallengeArea::towerResult);
    world.requests.add(this, &ChallengeArea::towerRanking);
    newDay_ = world.dayBegan.subscribe([this] { settle(); });
    returning_ = world.returning.subscribe(tellRanks);  // the player may have been disconnected at midnight
    newWeek_ = world.weekBegan.subscribe([this] {
      payRaidGuilds();
      payTowerGuilds();
    });
  }

 private:
  static constexpr int32 raids = 2;

  Ref<RaidRankingProperty> recordOf(Account& player, int32 raid) {
    auto record = player.state.GetRaidRanking(raid);
    if (!record || !world_.tables().GetRaidData(raid)) throw Refusal{INVALID_PARAMETER};
    return record;
  }

  RaidResultSuccessResPacket raidResult(Account& player, const RaidResultReqPacket& request) {
    auto record = recordOf(player, request.RaidId);
    constexpr double mostDamage = 1e200;  // keeps sums of damage finite
    const double damage = request.Damage;
    if (!(damage >= 0 && damage <= mostDamage) || (request.IsSweep && damage > record->PrevDamage))
      throw Refusal{INVALID_PARAMETER};
    if (!request.IsSweep) {
      record->CurrentDamage = record->PrevDamage = damage;
      record->MaxDamage = std::max(record->MaxDamage, damage);
    }
    record->TotalDamage += damage;
    world_.save(player, &PropertyStorage::RaidRankingList);

    const RaidChallengeRewardData* tier = world_.tables().GetRaidChallengeReward(request.RaidId, damage);
    auto amount = [&](std::size_t place) {
      return tier && place < tier->RewardList.size() ? tier->RewardList[place].Value : 0;
    };
    return {request.RaidId, damage, static_cast<int64>(amount(0)), static_cast<int32>(amount(1)),
            request.IsSweep};
  }

  RaidRankingSuccessResPacket raidRanking(Account& player, const RaidRankingReqPacket& request) {
    recordOf(player, request.RaidId);
    Measure damage = [&](const Account& account) { return raidDamage(account, request.RaidId); };
    auto best = ranking(world_, damage);
    return {request.RaidId, rankedUsers(world_, best, &RaidRankingUser::MaxDamage, damage),
            rankIn(best, player)};
  }

  // Saves all raid ranks at midnight. Players can claim the reward for their saved rank until the next
  // midnight.
  void settle() {
    for (int32 raid = 1; raid <= raids; ++raid) {
      Measure damage = [=](const Account& account) { return raidDamage(account, raid); };
      auto best = ranking(world_, damage);
      auto guilds = guildRanking(world_, damage);
      for (auto& [no, account] : world_.accounts) {
        auto record = account->state.GetRaidRanking(raid);
        if (!record) continue;
        record->RewardRank = rankIn(best, *account);
        record->GuildRewardRank = rankIn(guilds, account->user().GuildNo);
        record->GetReward = 0;
        record->GetGuildReward = 1;  // nothing to claim: the reward comes by mail
      }
    }
    for (auto& [no, account] : world_.accounts) {
      world_.save(*account, &PropertyStorage::RaidRankingList);
      if (account->session) tellRanks(*account);
    }
  }
  static void tellRanks(Account& player) {
    ConnectRaidRankingNotifyPacket news;
    eachRecord(player.state.RaidRankingList, [&](auto& record) { news.PropList.push_back(record); });
    player.session->send(news);
  }

  TableRows<RaidRankingRewardData> bandsOf(int32 raid, RaidType type) {
    try {
      return world_.tables().GetRaidRankingRewards(raid, type);
    } catch (const std::out_of_range&) {
      return {nullptr, 0};
    }
  }

  void payRaidGuilds() {
    for (int32 raid = 1; raid <= raids; ++raid) {
      const auto guilds =
          guildRanking(world_, [=](const Account& account) { return raidDamage(account, raid); });
      for (auto& [no, member] : world_.accounts) {
        const int32 rank = isExtra(world_, *member) ? 0 : rankIn(guilds, member->user().GuildNo);
        if (auto* band = bandOf(bandsOf(raid, RaidType::GUILD), rank))
          mailReward(world_, *member,
                     world_.textsFor(*member).GetTextValue("TEXT_RAID_GUILD_MAIL", rank, raid), band->Reward);
      }
    }
  }

  // Sends each member one mail with the diamonds for all floors of the tower. A floor pays the members who
  // have killed monsters there if their guild is one of the best on this floor.
  void payTowerGuilds() {
    std::map<int64, double> diamonds;
    for (const DimensionTowerData& floor : world_.tables().GetDimensionTowerDatas()) {
      const Measure kills = towerKills(world_, floor.RegionId);
      const auto guilds = guildRanking(world_, kills);
      for (std::size_t place = 0; place < std::min(guilds.size(), floor.RankRewardValueList.size()); ++place)
        for (auto& [no, member] : guilds[place].guild->members)
          if (const Account* account = world_.find(no);
              account && !isExtra(world_, *account) && kills(*account) > 0)
            diamonds[no] += floor.RankRewardValueList[place];
    }
    for (auto [no, sum] : diamonds) {
      Account& member = *world_.find(no);
      mailReward(world_, member, world_.textsFor(member).GetText("TEXT_TOWER_GUILD_MAIL"),
                 {ItemType::DIAMOND, 0, sum});
    }
  }

  GetRaidRankingRewardSuccessResPacket raidReward(Account& player,
                                                  const GetRaidRankingRewardReqPacket& request) {
    auto record = recordOf(player, request.RaidId);
    const bool personal = request.RaidType == static_cast<uint8>(RaidType::PERSONAL);
    if (!personal && request.RaidType != static_cast<uint8>(RaidType::GUILD))
      throw Refusal{INVALID_PARAMETER};
    const int32 rank = personal ? record->RewardRank : record->GuildRewardRank;
    uint8& taken = personal ? record->GetReward : record->GetGuildReward;
    const RaidRankingRewardData* band =
        bandOf(bandsOf(request.RaidId, static_cast<RaidType>(request.RaidType)), rank);
    if (!band) throw Refusal{RANKING_REWARD_FAIL_NO_REWARD};
    if (taken) throw Refusal{RANKING_REWARD_FAIL_ALREADY_GET_REWARD};
    taken = 1;
    world_.save(player, &PropertyStorage::RaidRankingList);
    mailAnswer(world_, player, PROTOCOL::GET_RAID_RANKING_REWARD_REQ, "TEXT_RAID_RANKING_REWARD",
               band->Reward);
    return {request.RaidId, request.RaidType, std::make_shared<RewardData>(band->Reward)};
  }

  TowerResultResPacket towerResult(Account& player, const TowerResultReqPacket& request) {
    constexpr int64 mostKills = std::numeric_limits<int16>::max();
    const DimensionTowerData* floor = world_.tables().GetDimensionTowerData(request.RegionId);
    if (!floor || request.Score < 0 || request.Score > mostKills) throw Refusal{INVALID_PARAMETER};
    // A sweep can't report more than the player's best run. That run may not be in the uploaded state yet, so
    // the server also looks at the results that were reported to it.
    int64 best = 0;
    if (auto uploaded = player.state.GetDimensionTower(request.RegionId)) best = uploaded->MaxKill;
    world_.database.each(
        "SELECT best FROM tower WHERE account = ? AND floor = ?",
        [&](int64 seen) { best = std::max(best, seen); }, player.no(), request.RegionId);
    if (request.IsSweep && request.Score > best) throw Refusal{INVALID_PARAMETER};
    world_.database.run(
        "INSERT INTO tower VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE"
        " SET best = max(best, excluded.best), total = total + excluded.total",
        player.no(), request.RegionId, request.Score, request.Score);

    auto reward = std::make_shared<RewardData>(floor->ChallengeReward);
    int32 unit = std::max(1, world_.tables().ruleInt("TOWER_REWARD_UNIT"));
    reward->Value *= static_cast<double>(request.Score / unit);
    return {request.Score, reward, request.IsSweep};
  }

  TowerRankingResPacket towerRanking(Account& player, const TowerRankingReqPacket& request) {
    if (!world_.tables().GetDimensionTowerData(request.RegionId)) throw Refusal{INVALID_PARAMETER};
    TowerRankingResPacket reply{request.RegionId, {}, 0};
    reply.Ranking.makePresent();
    for (const GuildScore& entry : guildRanking(world_, towerKills(world_, request.RegionId))) {
      const GuildProperty& guild = *entry.guild->record;
      auto score = static_cast<int64>(entry.score);
      if (guild.GuildNo == player.user().GuildNo) reply.MyGuildScore = score;
      reply.Ranking.push_back(
          std::make_shared<TowerRankingGuildInfo>(TowerRankingGuildInfo{guild.GuildName, score}));
    }
    return reply;
  }

  World& world_;
  Subscription newDay_, newWeek_, returning_;
};

NewArea makeChallengeArea(World& world) { return std::make_unique<ChallengeArea>(world); }
