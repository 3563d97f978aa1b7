#include <algorithm>
#include <cmath>

#include "records/messages/Guild.h"
#include "records/messages/GuildActions.h"
#include "server/Areas.h"
#include "server/Rankings.h"

using enum PACKET_RESULT;

namespace {

double relicDamage(const Account& account) {
  double damage = 0;
  for (auto& [relic, record] : account.state.RelicWarList) damage += record->TotalDamage;
  return std::isfinite(damage) ? damage : 0;  // games report what they like
}

}  // namespace

// Who is in which guild, and what guilds have reached. What members do for their guild comes with its
// screens.
class GuildArea : public Area {
 public:
  explicit GuildArea(World& world) : world_(world) {
    world.requests.add(this, &GuildArea::recommend);
    world.requests.add(this, &GuildArea::search);
    world.requests.add(this, &GuildArea::members);
    world.requests.add(this, &GuildArea::guilds);
    world.requests.add(this, &GuildArea::raids);
    world.requests.add(this, &GuildArea::memberRanking);
    entering_ = world.entering.subscribe([this](Account& player) { sendGuild(player); });
  }

 private:
  template <class Info>
  List<Ref<Info>> memberList(const Guild& guild) const {
    List<Ref<Info>> list;
    list.makePresent();
    for (auto& [no, member] : guild.members)
      if (Account* account = world_.find(no))
        list.push_back(
            std::make_shared<Info>(Info{member, account->user().UserName, account->user().MaxStageNo}));
    return list;
  }

  void sendGuild(Account& player) {
    constexpr uint8 wholeList = 1;
    Guild* guild = world_.guildOf(player);
    if (!guild) return;
    player.session->send(GuildInfoNotifyPacket{guild->record});
    player.session->send(GuildMemberListNotifyPacket{
        wholeList, memberList<GuildMemberListNotifyPacket::GuildMemberInfo>(*guild)});
  }

  Ref<GuildRecommendationInfo> infoOf(const Guild& guild) const {
    Account* leader = world_.find(guild.record->LeaderUserNo);
    return std::make_shared<GuildRecommendationInfo>(GuildRecommendationInfo{
        guild.record, static_cast<int32>(guild.members.size()), leader ? leader->user().UserName : Text("")});
  }

  // Page by page through the public guilds, and from the beginning again. The index is a guild's number.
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
    for (auto& [no, guild] : world_.guilds)
      if (guild.record->GuildName == request.GuildName) return {infoOf(guild)};
    throw Refusal{SEARCH_GUILD_FAIL_NO_GUILD};
  }

  GetGuildMemberResPacket members(Account&, const GetGuildMemberReqPacket& request) {
    auto guild = world_.guilds.find(request.GuildNo);
    if (guild == world_.guilds.end()) throw Refusal{GET_GUILD_MEMBER_FAIL_NO_GUILD};
    return {guild->second.record->GuildLevel,
            memberList<GetGuildMemberResPacket::GuildMemberInfo>(guild->second)};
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
    Guild* guild = world_.guildOf(player);
    if (!guild || request.RankingType > RelicWar) throw Refusal{INVALID_PARAMETER};
    Measure measure = [](const Account&) { return 0; };  // nobody has assaulted anybody yet
    if (request.RankingType == Raid) measure = [](const Account& account) { return raidDamage(account); };
    if (request.RankingType == Tower) measure = towerKills(world_);
    if (request.RankingType == RelicWar) measure = relicDamage;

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
  Subscription entering_;
};

NewArea makeGuildArea(World& world) { return std::make_unique<GuildArea>(world); }
