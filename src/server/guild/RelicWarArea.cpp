#include <algorithm>
#include <cmath>

#include "records/StateTable.h"
#include "records/messages/GuildActions.h"
#include "records/messages/LoginData.h"
#include "server/Areas.h"
#include "server/Seeds.h"
#include "server/guild/Guilds.h"
#include "tables/GuildLookups.h"

using enum PACKET_RESULT;

namespace {

constexpr int64 daysOfSeason = 7;
constexpr int64 firstSaturday = 5;    // day 0 was a Monday; seasons begin on Saturdays
constexpr double mostDamage = 1e200;  // keeps sums of damage finite

int64 dayOf(DateTime time) { return time.ticks() / DateTime::ticksPerDay - firstSaturday; }
int64 seasonOf(DateTime time) { return dayOf(time) / daysOfSeason; }

// Returns the guilds that have dealt damage in this region, the best first. Guilds that no longer exist are
// left out, but their damage stays in the database. Otherwise, makeUp() would think that it was lost, and
// count it again for the members' next guilds.
std::vector<GuildScore> rankingOf(World& world, int32 region) {
  std::vector<GuildScore> best;
  world.database.each(
      "SELECT guild, sum(damage) AS score FROM relic_score WHERE region = ? GROUP BY guild HAVING score > 0"
      " ORDER BY score DESC, guild",
      [&](int64 guildNo, double score) {
        if (const ServerGuild* guild = findGuild(world, guildNo)) best.push_back({guild, score});
      },
      region);
  return best;
}

RelicBuffInfoNotifyPacket ranksOf(World& world, int64 guildNo) {
  RelicBuffInfoNotifyPacket ranks;
  ranks.BuffList.makePresent();
  world.database.each(
      "SELECT DISTINCT region FROM relic_score WHERE guild = ? AND damage > 0 ORDER BY region",
      [&](int32 region) {
        const auto rank = static_cast<int16>(rankIn(rankingOf(world, region), guildNo));
        ranks.BuffList.push_back(std::make_shared<RelicRankInfo>(RelicRankInfo{region, rank}));
      },
      guildNo);
  return ranks;
}

}  // namespace

void tellRelicRanks(World& world, const Seat& seat) {
  seat.account.session->send(ranksOf(world, seat.member.GuildNo));
}

void tellEverybodysRanks(World& world) {
  for (auto& [no, account] : world.accounts)
    if (account->session && world.guildOf(*account)) tellRelicRanks(world, seatOf(world, *account));
}

Measure relicDamage(World& world) {
  return scoresOf(world, "SELECT account, sum(damage) FROM relic_score GROUP BY account");
}

// The guild that has dealt the most damage to a relic's guardian this week holds the relic.
class RelicWarArea : public Area {
 public:
  explicit RelicWarArea(World& world) : world_(world) {
    world.database.run(
        "CREATE TABLE IF NOT EXISTS relic_score"
        " (region INTEGER, guild INTEGER, account INTEGER, damage REAL,"
        " PRIMARY KEY (region, guild, account))");
    world.requests.add(this, &RelicWarArea::map);
    world.requests.add(this, &RelicWarArea::detail);
    world.requests.addUrgent(this, &RelicWarArea::result);
    newDay_ = world.dayBegan.subscribe([this] { beginDay(); });
    returning_ = world.returning.subscribe([this](Account& player) { catchUp(player); });
    uploaded_ = world.uploaded.subscribe([this](Account& player, const PropertyStorage& upload) {
      if (!upload.RelicWarList.absent() && world_.guildOf(player)) makeUp(player);
    });
  }

 private:
  WorldMapInfoResPacket map(Account&, const WorldMapInfoReqPacket&) {
    using Marker = WorldMapInfoResPacket::MapMarkerInfo;
    WorldMapInfoResPacket reply;
    reply.MarkerInfoList.makePresent();
    for (const RelicWarData& relic : allRelics(world_.tables())) {
      Marker marker{.RegionId = relic.RegionId, .GuildName = ""};
      if (const auto best = rankingOf(world_, relic.RegionId); !best.empty()) {
        const GuildProperty& holder = *best.front().guild->record;
        marker = {relic.RegionId, holder.GuildNo, holder.GuildName, holder.EmblemId};
      }
      reply.MarkerInfoList.push_back(std::make_shared<Marker>(marker));
    }
    return reply;
  }

  RelicInfoResPacket detail(Account& player, const RelicInfoReqPacket& request) {
    constexpr double largestWholeScore = 9e18;
    if (!world_.tables().GetRelicWarData(request.RegionId)) throw Refusal{INVALID_PARAMETER};
    RelicInfoResPacket reply{.RegionId = request.RegionId};
    reply.RankingList.makePresent();
    for (const auto& [guild, score] : rankingOf(world_, request.RegionId)) {
      const GuildProperty& record = *guild->record;
      if (record.GuildNo == player.user().GuildNo)
        reply.MyGuildScore = static_cast<int64>(std::min(score, largestWholeScore));
      if (reply.RankingList.size() == longestRanking) continue;
      const Account* leader = world_.find(record.LeaderUserNo);
      reply.RankingList.push_back(std::make_shared<RelicRankingInfo>(RelicRankingInfo{
          record.EmblemId, record.GuildNo, record.GuildName, leader ? leader->name() : "", score}));
    }
    return reply;
  }

  void result(Account& player, const RelicBattleResultReqPacket& request) {
    const RelicWarData* relic = world_.tables().GetRelicWarData(request.RegionId);
    if (!relic || !(request.Score >= 0 && request.Score <= mostDamage)) throw Refusal{INVALID_PARAMETER};
    const Seat seat = seatOf(world_, player, PURCHASE_GUILD_BUFF_FAIL_NOT_GUILD_MEMBER);
    if (!mayFight(seat, *relic)) throw Refusal{BUY_GUILD_SHOP_ITEM_FAIL_NO_AUTHORITY};

    const auto before = rankingOf(world_, relic->RegionId);
    double& madeUp = countedFromUploads_[{player.no(), relic->RegionId}];
    const double known = std::min(madeUp, request.Score);
    madeUp -= known;
    addDamage(seat, *relic, request.Score - known);
    afterReply(player, [=, this, region = relic->RegionId] { tellChanges(region, before); });
  }

  void tellChanges(int32 region, const std::vector<GuildScore>& before) {
    const auto now = rankingOf(world_, region);
    for (const auto& [guild, score] : now)
      if (const int64 no = guild->record->GuildNo; rankIn(now, no) != rankIn(before, no))
        tellMembers(world_, *guild, ranksOf(world_, no));
  }

  // Counts the damage of fights whose result was lost or refused; the player's uploaded record has it. If
  // such a result still arrives later, it isn't counted twice.
  void makeUp(Account& player) {
    constexpr double rounding = 1e-9;
    if (seasonOf(player.user().LastUpdated) != seasonOf(world_.now())) return;
    const Seat seat = seatOf(world_, player);
    eachRecord(player.state.RelicWarList, [&](const Ref<RelicWarProperty>& own) {
      const RelicWarData* relic = world_.tables().GetRelicWarData(own->DataId);
      if (!relic || !(own->TotalDamage <= mostDamage) || !mayFight(seat, *relic)) return;
      double missing = own->TotalDamage;
      world_.database.each(
          "SELECT damage FROM relic_score WHERE account = ? AND region = ?",
          [&](double damage) { missing -= damage; }, player.no(), relic->RegionId);
      if (missing <= own->TotalDamage * rounding) return;
      const auto before = rankingOf(world_, relic->RegionId);
      addDamage(seat, *relic, missing);
      countedFromUploads_[{player.no(), relic->RegionId}] += missing;
      tellChanges(relic->RegionId, before);
    });
  }

  // Whether the member may fight for this relic. Doesn't check the player's stage: the client does, and the
  // server's copy may be some seconds old.
  bool mayFight(const Seat& seat, const RelicWarData& relic) {
    bool bound = false;
    world_.database.each(
        "SELECT region FROM relic_score WHERE account = ? AND region != ? AND damage > 0",
        [&](int32 region) {
          const RelicWarData* other = world_.tables().GetRelicWarData(region);
          bound |= other && other->GroupId == relic.GroupId;
        },
        seat.account.no(), relic.RegionId);
    return !bound && seat.guild.record->GuildLevel >= relic.GuildLevelLimit &&
           seat.member.RegistrationDate.addHours(relic.GuildMemberLimit) <= world_.now();
  }

  void addDamage(const Seat& seat, const RelicWarData& relic, double damage) {
    world_.database.run(
        "INSERT INTO relic_score VALUES (?, ?, ?, ?)"
        " ON CONFLICT DO UPDATE SET damage = damage + excluded.damage",
        relic.RegionId, seat.member.GuildNo, seat.account.no(), damage);
  }

  void beginDay() {
    const int64 today = dayOf(world_.now()), season = seasonOf(world_.now());
    if (season != world_.database.number("relic season")) beginSeason(season);

    // The extras also fight for the days on which the server was off.
    const int64 lastDay = std::max(world_.database.number("relic day"), season * daysOfSeason - 1);
    if (today <= lastDay) return;
    world_.database.setNumber("relic day", today);
    for (auto& [no, account] : world_.accounts)
      if (isExtra(world_, *account) && world_.guildOf(*account))
        fightAsExtra(seatOf(world_, *account), season, today - lastDay);
    tellEverybodysRanks(world_);
  }

  void beginSeason(int64 season) {
    world_.database.setNumber("relic season", season);
    world_.database.setNumber("relic day", 0);
    world_.database.run("DELETE FROM relic_score");
    countedFromUploads_.clear();
    for (auto& [no, account] : world_.accounts) forgetDamage(*account);
  }

  // Called when a client has reconnected.
  void catchUp(Account& player) {
    // Results that were lost with the old connection are never sent again.
    std::erase_if(countedFromUploads_, [&](auto& entry) { return entry.first.first == player.no(); });
    // Deletes the old season's damage. Otherwise the client would upload it again.
    if (seasonOf(player.user().LastUpdated) != seasonOf(world_.now())) forgetDamage(player);
  }

  void forgetDamage(Account& account) {
    if (account.session) account.session->send(ConnectRelicWarNotifyPacket{});
    if (account.state.RelicWarList.empty()) return;
    account.state.RelicWarList.clear();
    world_.save(account, &PropertyStorage::RelicWarList);
  }

  // Lets an extra fight for one relic of each group, once a day. The damage fits the relic: a player can win
  // the first ones soon after they open, and the last one at the end of the leagues.
  void fightAsExtra(const Seat& seat, int64 season, int64 days) {
    const CommonData& tables = world_.tables();
    const int32 ownStage = seat.account.user().MaxStageNo;
    for (const RelicWarData& relic : allRelics(tables)) {
      const auto group = tables.GetRelicWarDatas(relic.GroupId);
      const auto choice = static_cast<std::size_t>(seat.account.no() + season) % group.size();
      if (group[choice].RegionId != relic.RegionId) continue;
      if (ownStage < relic.GuardianStageLimit || !mayFight(seat, relic)) continue;

      const double worth = relic.MapIndex / static_cast<double>(allRelics(tables).size());
      const auto hardest =
          static_cast<int32>(std::lerp(relic.GuardianStageLimit, tables.MaxStageNo(), worth));
      const double fight = tables.GetBattleContentsData(std::min(ownStage, hardest)).BattleParam.Hp;
      addDamage(seat, relic, std::floor(fight * static_cast<double>(days) * world_.random.range(0.5, 2.0)));
    }
  }

  World& world_;
  // By player and region: damage that makeUp() has counted, and whose result may still arrive.
  std::map<std::pair<int64, int32>, double> countedFromUploads_;
  Subscription newDay_, returning_, uploaded_;
};

NewArea makeRelicWarArea(World& world) { return std::make_unique<RelicWarArea>(world); }
