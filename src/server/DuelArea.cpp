#include <algorithm>
#include <functional>

#include "codec/Frame.h"
#include "records/StateTable.h"
#include "records/messages/Duel.h"
#include "records/messages/LoginData.h"
#include "server/Areas.h"
#include "server/Mail.h"
#include "server/Rankings.h"
#include "server/Seeds.h"
#include "server/guild/Guilds.h"
#include "tables/CommonData.h"

using enum PACKET_RESULT;

namespace {

// A kind of duel, and the query that counts the duels of this kind that a player has begun and not ended.
struct Kind {
  ContentsType type;
  ContentQuotaType entries;
  Sql running;
};
constexpr Kind kinds[] = {
    {ContentsType::DUEL, ContentQuotaType::DUEL_FREE_ENTRANCE, "SELECT count(*) FROM duel WHERE account = ?"},
    {ContentsType::GUILD_ASSAULT, ContentQuotaType::GUILD_ASSAULT,
     "SELECT count(*) FROM assault_duel WHERE avenged = 0 AND account = ?"},
    {ContentsType::GUILD_REVENGE, ContentQuotaType::GUILD_ASSAULT_REVENGE,
     "SELECT count(*) FROM assault_duel WHERE avenged != 0 AND account = ?"},
};

void dropLargestPart(PropertyStorage& state) {
  std::size_t most = 0;
  std::function<void()> drop;
  eachPart([&](const auto& part) {
    auto& records = state.*part.member;
    std::size_t count = 0;
    eachRecord(records, [&](const auto&) { ++count; });
    if (count <= most) return;
    most = count;
    drop = [&records] { records = {}; };
  });
  drop();
}

// Returns a copy of a player's state for the client that fights against them, without private data. If it is
// too large for a message, its largest parts are left out.
Ref<PropertyStorage> fighterOf(const Account& account) {
  auto state = std::make_shared<PropertyStorage>(account.state);
  state->MailList.clear();
  state->ContentQuotaList.clear();
  state->UserProp = std::make_shared<UserProperty>(account.user());
  state->UserProp->UserId = "";
  while (writePayload(RequestDuelSuccessResPacket{.TargetPropertyStorage = state}).size() >
         frame::largestPayload)
    dropLargestPart(*state);
  return state;
}

}  // namespace

int64 duelReward(World& world, const Account& winner) {
  const LeagueData* league = world.tables().GetLeague(winner.user().MaxStageNo);
  const PVPRewardData* reward = league ? world.tables().GetPVPReward(league->DataId) : nullptr;
  return reward ? reward->RewardDiamond : 0;
}

// Every player has a place on the ladder, from 1 on without gaps. A player who beats somebody above changes
// places with them.
class DuelArea : public Area {
 public:
  explicit DuelArea(World& world) : world_(world) {
    // Saves who fights whom, because the server may be restarted during a fight.
    world.database.run("CREATE TABLE IF NOT EXISTS duel (account INTEGER PRIMARY KEY, target INTEGER)");
    world.requests.add(this, &DuelArea::search);
    world.requests.addUrgent(this, &DuelArea::begin);
    world.requests.addUrgent(this, &DuelArea::finish);
    world.requests.add(this, &DuelArea::list);
    world.requests.add(this, &DuelArea::claim);
    closeGaps();
    newDay_ = world.dayBegan.subscribe([this] { settle(); });
    returning_ = world.returning.subscribe(tellRank);  // a day may have begun while the connection was broken
  }

 private:
  static constexpr std::size_t offered = 5;

  // Gives everybody a place of their own again. An account that was repaired may have none, or one that is
  // somebody else's now.
  void closeGaps() {
    std::vector<Account*> ladder;
    for (auto& [no, account] : world_.accounts) ladder.push_back(account.get());
    std::ranges::stable_sort(ladder, std::greater(), [](auto* account) { return byDuelRank(*account); });
    int32 place = 0;
    for (Account* account : ladder) {
      ++place;
      if (std::exchange(account->state.RankingProp->Rank, place) != place)
        world_.save(*account, &PropertyStorage::RankingProp);
    }
  }

  // The players whom somebody may challenge, from the top of the ladder down.
  struct Rivals {
    // The highest player on the ladder who is no stronger than the challenger, and the next one below. So a
    // strong player who starts late needn't climb a few places at a time.
    std::vector<Account*> equals;
    std::vector<Account*> nearest;  // up to ten above the player; if they are few, also some below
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

  // Returns the opponents to choose from. The player's `equals` and the next player above are always among
  // them. The others are chosen at random.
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
    const auto kind = std::ranges::find(kinds, request.Type, &Kind::type);
    if (kind == std::end(kinds)) throw Refusal{INVALID_PARAMETER};
    const bool isNew = takesEntry(player, *kind);
    if (request.Type != ContentsType::DUEL) {
      beginAssault(world_, player, *target, request);
    } else {
      const Rivals rivals = rivalsOf(player);
      if (!std::ranges::count(rivals.nearest, target) && !std::ranges::count(rivals.equals, target))
        throw Refusal{REQUEST_DUEL_FAIL_LOWER_RANK};
      world_.database.run("REPLACE INTO duel VALUES (?, ?)", player.no(), target->no());
    }
    if (isNew) world_.countUse(player, kind->entries);
    const Ref<PropertyStorage> fighter = fighterOf(*target);
    // An empty LastLogin tells the client that the opponent is an extra.
    if (isExtra(world_, *target)) fighter->UserProp->LastLogin = {};
    return {request.Type, request.GuildAssaultInstanceId, fighter};
  }

  // Whether this duel uses up an entry. If the end of a duel was never reported, it begins again with the
  // same entry. The server allows a few more entries than the client, because the client gives an entry back
  // if the answer to the duel's end is lost.
  bool takesEntry(const Account& player, const Kind& kind) {
    int32 running = 0;
    world_.database.each(
        kind.running, [&](int32 count) { running = count; }, player.no());
    if (running) return false;
    constexpr int32 forLostAnswers = 3;
    if (world_.usesLeft(player, kind.entries) + forLostAnswers < 1) throw Refusal{NOT_ENOUGH_CONTENTQUOTA};
    return true;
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
      world_.save(*target, &PropertyStorage::RankingProp);
      if (target->session)
        target->session->send(
            FinishDuelNotifyPacket{player.user().UserName, target->state.RankingProp->Rank});
    }
    world_.save(player, &PropertyStorage::RankingProp);
    return {request.WinnerUserNo, mine.Rank, diamonds(player, won)};
  }

  int64 diamonds(const Account& player, bool won) {
    const double share = won ? 1 : world_.tables().GetRuleServer("PVP_LOSE_REWARD_RATIO");
    return static_cast<int64>(static_cast<double>(duelReward(world_, player)) * share);
  }

  // Saves all ranks at midnight. During the next day, players get the rewards for these ranks.
  void settle() {
    for (auto& [no, account] : world_.accounts) {
      RankingProperty& record = *account->state.RankingProp;
      record.RewardRank = record.Rank;
      record.GetReward = 0;
      world_.save(*account, &PropertyStorage::RankingProp);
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
    world_.save(player, &PropertyStorage::RankingProp);
    mailAnswer(world_, player, PROTOCOL::GET_DUEL_RANKING_REWARD_REQ, "TEXT_DUEL_RANKING_REWARD",
               band->Reward);
    return {std::make_shared<RewardData>(band->Reward)};
  }

  World& world_;
  Subscription newDay_, returning_;
};

NewArea makeDuelArea(World& world) { return std::make_unique<DuelArea>(world); }
