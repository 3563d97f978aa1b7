#include <algorithm>

#include "records/messages/Duel.h"
#include "records/messages/LoginData.h"
#include "server/Areas.h"
#include "server/Rankings.h"
#include "server/guild/Guilds.h"
#include "tables/CommonData.h"

using enum PACKET_RESULT;

// Every player has a place on the ladder, from 1 on without a gap. Who beats somebody above takes his place.
class DuelArea : public Area {
 public:
  explicit DuelArea(World& world) : world_(world) {
    // Who fights whom: a fight may outlast the server.
    world.database.run("CREATE TABLE IF NOT EXISTS duel (account INTEGER PRIMARY KEY, target INTEGER)");
    world.requests.add(this, &DuelArea::search);
    world.requests.add(this, &DuelArea::begin);
    world.requests.add(this, &DuelArea::finish);
    world.requests.add(this, &DuelArea::list);
    world.requests.add(this, &DuelArea::claim);
    newDay_ = world.dayBegan.subscribe([this] { settle(); });
    returning_ = world.returning.subscribe(tellRank);  // a day may have begun while he was cut off
  }

 private:
  static constexpr std::size_t offered = 5;

  // Whom a player may challenge, from the top of the ladder down.
  struct Rivals {
    // Who has come further in the leagues than those beside him needn't climb to these a few places at a
    // time.
    std::vector<Account*> equals;
    std::vector<Account*> nearest;  // above him; the first of all look down
  };
  Rivals rivalsOf(const Account& player) const {
    constexpr std::ptrdiff_t near = 10, equals = 2;
    const std::vector<Account*> ladder = ranking(world_, byDuelRank);
    const auto me = std::ranges::find(ladder, &player);
    const auto first = me - std::min(near, me - ladder.begin());
    const auto equal =
        std::find_if(ladder.begin(), first, [&](auto* other) { return byStage(*other) <= byStage(player); });
    Rivals rivals{{equal, equal + std::min(equals, first - equal)}, {first, me}};
    for (auto below = me; below != ladder.end() && rivals.nearest.size() < offered; ++below)
      if (*below != &player) rivals.nearest.push_back(*below);
    return rivals;
  }

  // The next one above is always among them. The others change, so that it is worth to look again.
  SearchDuelTargetSuccessResPacket search(Account& player, const SearchDuelTargetReqPacket&) {
    auto [targets, nearest] = rivalsOf(player);
    while (targets.size() + nearest.size() > offered)
      nearest.erase(nearest.begin() + world_.random.range(0, static_cast<int32>(nearest.size()) - 1));
    targets.insert(targets.end(), nearest.begin(), nearest.end());
    return {users(targets)};
  }

  DuelRankingSuccessResPacket list(Account& player, const DuelRankingReqPacket&) {
    std::vector<Account*> ladder = ranking(world_, byDuelRank);
    return {users(ladder), rankIn(ladder, player)};
  }

  List<Ref<DuelRankingUser>> users(const std::vector<Account*>& accounts) {
    List<Ref<DuelRankingUser>> users;
    users.makePresent();
    for (const Account* account : accounts) {
      if (users.size() == longestRanking) break;
      auto user = rankedUser<DuelRankingUser>(world_, *account);
      user->Rank = account->state.RankingProp->Rank;
      user->Rating = account->state.RankingProp->Rating;
      user->MaxStageNo = account->user().MaxStageNo;
      user->LastLogin = account->user().LastLogin;
      auto hero = heroOf(*account);
      user->HeroIdList = {hero ? hero->DataId : 1};
      user->HeroLevelList = {hero ? hero->Level : 1};
      users.push_back(user);
    }
    return users;
  }

  RequestDuelSuccessResPacket begin(Account& player, const RequestDuelReqPacket& request) {
    Account* target = world_.find(request.TargetUserNo);
    if (!target || target == &player || !heroOf(*target)) throw Refusal{REQUEST_DUEL_FAIL_NO_USER};
    if (request.Type == ContentsType::GUILD_ASSAULT || request.Type == ContentsType::GUILD_REVENGE) {
      beginAssault(world_, player, *target, request);
    } else {
      if (request.Type != ContentsType::DUEL) throw Refusal{INVALID_PARAMETER};
      const Rivals rivals = rivalsOf(player);
      if (!std::ranges::count(rivals.nearest, target) && !std::ranges::count(rivals.equals, target))
        throw Refusal{REQUEST_DUEL_FAIL_LOWER_RANK};
      world_.database.run("REPLACE INTO duel VALUES (?, ?)", player.no(), target->no());
    }

    // All that a fight can count, and nothing private.
    auto state = std::make_shared<PropertyStorage>(target->state);
    state->MailList.clear();
    state->ContentQuotaList.clear();
    state->UserProp = std::make_shared<UserProperty>(target->user());
    state->UserProp->UserId = "";
    return {request.Type, request.GuildAssaultInstanceId, state};
  }

  FinishDuelSuccessResPacket finish(Account& player, const FinishDuelReqPacket& request) {
    const int64 me = player.no();
    int64 other = 0;
    world_.database.each(
        "SELECT target FROM duel WHERE account = ?", [&](int64 target) { other = target; }, me);
    const bool won = request.WinnerUserNo == me;
    if (!other || request.WinnerUserNo != (won ? me : other) || request.LoserUserNo != (won ? other : me))
      throw Refusal{INVALID_PARAMETER};
    world_.database.run("DELETE FROM duel WHERE account = ?", me);

    RankingProperty& mine = *player.state.RankingProp;
    Account* target = world_.find(other);
    if (target && won && target->state.RankingProp->Rank < mine.Rank) {
      std::swap(target->state.RankingProp->Rank, mine.Rank);
      world_.save(*target, {"RankingProp"});
      if (target->session)
        target->session->send(
            FinishDuelNotifyPacket{player.user().UserName, target->state.RankingProp->Rank});
    }
    world_.save(player, {"RankingProp"});
    return {request.WinnerUserNo, mine.Rank, diamonds(player, won)};
  }

  int64 diamonds(const Account& player, bool won) {
    const CommonData& tables = world_.tables();
    const LeagueData* league = tables.GetLeague(player.user().MaxStageNo);
    const PVPRewardData* reward = league ? tables.GetPVPReward(league->DataId) : nullptr;
    if (!reward) return 0;
    double share = won ? 1 : tables.GetRuleServer("PVP_LOSE_REWARD_RATIO");
    return static_cast<int64>(static_cast<double>(reward->RewardDiamond) * share);
  }

  // The rank at midnight is the one that is paid for during the day.
  void settle() {
    for (auto& [no, account] : world_.accounts) {
      RankingProperty& record = *account->state.RankingProp;
      record.RewardRank = record.Rank;
      record.GetReward = 0;
      world_.save(*account, {"RankingProp"});
      if (account->session) tellRank(*account);
    }
  }
  static void tellRank(Account& player) {
    player.session->send(ConnectRankingNotifyPacket{player.state.RankingProp});
  }

  GetDuelRankingRewardSuccessResPacket claim(Account& player, const GetDuelRankingRewardReqPacket&) {
    RankingProperty& record = *player.state.RankingProp;
    const DuelRankingRewardData* band = bandOf(world_.tables().GetDuelRankingRewards(), record.RewardRank);
    if (!band) throw Refusal{RANKING_REWARD_FAIL_NO_REWARD};
    if (record.GetReward) throw Refusal{RANKING_REWARD_FAIL_ALREADY_GET_REWARD};
    record.GetReward = 1;
    world_.save(player, {"RankingProp"});
    return {std::make_shared<RewardData>(band->Reward)};
  }

  World& world_;
  Subscription newDay_, returning_;
};

NewArea makeDuelArea(World& world) { return std::make_unique<DuelArea>(world); }
