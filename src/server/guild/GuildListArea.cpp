#include <algorithm>

#include "base/PlainText.h"
#include "records/messages/GuildActions.h"
#include "server/Areas.h"
#include "server/guild/Guilds.h"

using enum PACKET_RESULT;

// Lists of guilds and of their members: to find a guild, and to compare what its members have reached.
class GuildListArea : public Area {
 public:
  explicit GuildListArea(World& world) : world_(world) {
    world.requests.add(this, &GuildListArea::recommend);
    world.requests.add(this, &GuildListArea::search);
    world.requests.add(this, &GuildListArea::members);
    world.requests.add(this, &GuildListArea::guilds);
    world.requests.add(this, &GuildListArea::raids);
    world.requests.add(this, &GuildListArea::memberRanking);
  }

 private:
  Ref<GuildRecommendationInfo> infoOf(const ServerGuild& guild) const {
    Account* leader = world_.find(guild.record->LeaderUserNo);
    return std::make_shared<GuildRecommendationInfo>(GuildRecommendationInfo{
        guild.record, static_cast<int32>(guild.members.size()), leader ? leader->user().UserName : Text("")});
  }

  // Returns up to five public guilds whose numbers are higher than LastIndex. NextIndex is the LastIndex for
  // the next five, or 0 after the last guild.
  GetGuildRecommendationResPacket recommend(Account&, const GetGuildRecommendationReqPacket& request) {
    constexpr std::size_t page = 5;
    GetGuildRecommendationResPacket reply;
    reply.InfoList.makePresent();
    for (auto guild = world_.guilds.upper_bound(request.LastIndex); guild != world_.guilds.end(); ++guild) {
      if (guild->second.record->OpenType != static_cast<uint8>(GuildOpenType::OPEN_PUBLIC)) continue;
      if (reply.InfoList.size() == page) {
        reply.NextIndex = static_cast<int32>(reply.InfoList.back()->Prop->GuildNo);
        break;
      }
      reply.InfoList.push_back(infoOf(guild->second));
    }
    return reply;
  }

  SearchGuildResPacket search(Account&, const SearchGuildReqPacket& request) {
    const std::string name = plainText(request.GuildName, GuildRules::longestName);
    if (const ServerGuild* guild = findGuild(world_, name)) return {infoOf(*guild)};
    throw Refusal{SEARCH_GUILD_FAIL_NO_GUILD};
  }

  GetGuildMemberResPacket members(Account&, const GetGuildMemberReqPacket& request) {
    const ServerGuild* guild = findGuild(world_, request.GuildNo);
    if (!guild) throw Refusal{GET_GUILD_MEMBER_FAIL_NO_GUILD};
    return {guild->record->GuildLevel,
            memberList<GetGuildMemberResPacket::GuildMemberInfo>(*guild, membersOf(world_, *guild))};
  }

  GuildRankingSuccessResPacket guilds(Account& player, const GuildRankingReqPacket&) {
    std::vector<const GuildProperty*> best;
    for (auto& [no, guild] : world_.guilds) best.push_back(guild.record.get());
    std::ranges::stable_sort(best, std::greater(), &GuildProperty::GuildContribution);

    GuildRankingSuccessResPacket reply;
    reply.Ranking.makePresent();
    for (const GuildProperty* guild : best) {
      if (reply.Ranking.size() == longestRanking) break;
      reply.Ranking.push_back(std::make_shared<GuildRankingInfo>(GuildRankingInfo{
          guild->GuildNo, guild->GuildName, guild->EmblemId, guild->GuildLevel, guild->GuildContribution}));
      if (guild->GuildNo == player.user().GuildNo)
        reply.MyGuildRank = static_cast<int32>(reply.Ranking.size());
    }
    return reply;
  }

  GuildRaidRankingSuccessResPacket raids(Account&, const GuildRaidRankingReqPacket& request) {
    GuildRaidRankingSuccessResPacket reply{request.RaidId, {}};
    reply.Ranking.makePresent();
    if (request.RaidId < 1) throw Refusal{INVALID_PARAMETER};
    auto damage = [&](const Account& account) { return raidDamage(account, request.RaidId); };
    for (const GuildScore& entry : guildRanking(world_, damage)) {
      const GuildProperty& guild = *entry.guild->record;
      reply.Ranking.push_back(std::make_shared<GuildRaidRankingInfo>(
          GuildRaidRankingInfo{guild.GuildNo, guild.GuildName, entry.score, guild.EmblemId}));
    }
    return reply;
  }

  GuildMemberRankingResPacket memberRanking(Account& player, const GuildMemberRankingReqPacket& request) {
    using Info = GuildMemberRankingResPacket::GuildMemberRankingInfo;
    enum { Raid, Assault, Tower, RelicWar };
    ServerGuild* guild = world_.guildOf(player);
    if (!guild) throw Refusal{PURCHASE_GUILD_BUFF_FAIL_NOT_GUILD_MEMBER};
    if (request.RankingType > RelicWar) throw Refusal{INVALID_PARAMETER};
    Measure measure = [](const Account& account) { return raidDamage(account); };
    if (request.RankingType == Assault) measure = assaultPoints(world_);
    if (request.RankingType == Tower) measure = towerKills(world_);
    if (request.RankingType == RelicWar) measure = relicDamage(world_);

    GuildMemberRankingResPacket reply{request.RankingType, {}};
    reply.RankingList.makePresent();
    for (auto& [no, member] : guild->members) {
      Account* account = world_.find(no);
      if (!account) continue;
      auto info = rankedUser<Info>(world_, *account);
      info->Grade = member->Grade;
      info->Score = measure(*account);
      reply.RankingList.push_back(info);
    }
    std::ranges::stable_sort(reply.RankingList, std::greater(), [](auto& info) { return info->Score; });
    return reply;
  }

  World& world_;
};

NewArea makeGuildListArea(World& world) { return std::make_unique<GuildListArea>(world); }
