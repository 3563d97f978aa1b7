#include <algorithm>

#include "records/messages/Duel.h"
#include "records/messages/GuildActions.h"
#include "server/Areas.h"
#include "server/guild/Guilds.h"
#include "tables/GuildLookups.h"

using enum PACKET_RESULT;
using namespace GuildRules;

namespace {

constexpr int64 noAssault = 0;

int64 pointsFor(World& world, const Seat& target) {
  return assaultPointsFor(world.tables(), target.guild.record->GuildLevel, target.account.user().MaxStageNo);
}

GuildAssaultProperty* findAssault(const GuildAssaultNotifyPacket& assaults, int64 instanceId) {
  auto found = std::ranges::find(assaults.PropList, instanceId, &GuildAssaultProperty::InstanceId);
  return found == assaults.PropList.end() ? nullptr : found->get();
}

void earn(World& world, const Seat& seat, int64 points) {
  world.database.run(
      "INSERT INTO assault_score VALUES (?, ?) ON CONFLICT DO UPDATE SET points = points + excluded.points",
      seat.account.no(), points);
  contribute(world, seat, points);
}

}  // namespace

void beginAssault(World& world, Account& player, Account& target, const RequestDuelReqPacket& request) {
  const Seat seat = seatOf(world, player, PURCHASE_GUILD_BUFF_FAIL_NOT_GUILD_MEMBER);
  int64 avenged = noAssault;
  if (request.Type == ContentsType::GUILD_REVENGE) {
    const auto assaults = guildList<GuildAssaultNotifyPacket>(world, seat.guild);
    const GuildAssaultProperty* assault = findAssault(assaults, request.GuildAssaultInstanceId);
    if (!assault || !callsForRevenge(*assault) || assault->AttackerUserNo != target.no())
      throw Refusal{REQUEST_DUEL_FAIL_NO_USER};
    avenged = assault->InstanceId;
  } else if (&seatOf(world, target, REQUEST_DUEL_FAIL_NO_USER).guild == &seat.guild) {
    throw Refusal{REQUEST_DUEL_FAIL_NO_USER};
  }
  world.database.run("REPLACE INTO assault_duel VALUES (?, ?, ?)", player.no(), target.no(), avenged);
}

int64 recordAssault(World& world, const Seat& attacker, const Seat& target, bool won, DateTime when) {
  const UserProperty &from = attacker.account.user(), &to = target.account.user();
  const int64 points = pointsFor(world, target);
  auto assaults = guildList<GuildAssaultNotifyPacket>(world, target.guild);
  addEntry(assaults.PropList, {.InstanceId = world.database.next("assault"),
                               .TargetGuildNo = to.GuildNo,
                               .TargetUserNo = to.UserNo,
                               .TargetStageNo = to.MaxStageNo,
                               .TargetGuildName = target.guild.record->GuildName,
                               .TargetUserName = to.UserName,
                               .AttackerGuildNo = from.GuildNo,
                               .AttackerUserNo = from.UserNo,
                               .AttackerStageNo = from.MaxStageNo,
                               .AttackerGuildName = attacker.guild.record->GuildName,
                               .AttackerUserName = from.UserName,
                               .WinnerUserNo = won ? from.UserNo : to.UserNo,
                               .Contribution = points,
                               .RegistrationDate = when});
  saveGuildList(world, target.guild, assaults);
  if (!won) return 0;
  earn(world, attacker, points);
  return points;
}

Measure assaultPoints(World& world) { return scoresOf(world, "SELECT account, points FROM assault_score"); }

// Handles the ends of duels between guilds. DuelArea handles their beginning. The player gets an answer even
// if the server was restarted or one of the guilds has ended during the fight.
class AssaultArea : public Area {
 public:
  explicit AssaultArea(World& world) : world_(world) {
    world.database.run(
        "CREATE TABLE IF NOT EXISTS assault_duel"
        " (account INTEGER PRIMARY KEY, target INTEGER, avenged INTEGER)");
    world.database.run(
        "CREATE TABLE IF NOT EXISTS assault_score (account INTEGER PRIMARY KEY, points INTEGER)");
    world.requests.addUrgent(this, &AssaultArea::finishAssault);
    world.requests.addUrgent(this, &AssaultArea::finishRevenge);
  }

 private:
  struct Duel {
    int64 target = 0, avenged = noAssault;
  };

  Duel runningDuel(const Account& player) {
    Duel duel;
    world_.database.each(
        "SELECT target, avenged FROM assault_duel WHERE account = ?",
        [&](int64 target, int64 avenged) {
          duel = {target, avenged};
        },
        player.no());
    if (!duel.target) throw Refusal{INVALID_PARAMETER};
    return duel;
  }

  void endDuel(const Account& player) {
    world_.database.run("DELETE FROM assault_duel WHERE account = ?", player.no());
  }

  // Returns the diamonds for a won assault or revenge: half of what a won duel pays.
  int64 diamonds(const Account& winner) { return duelReward(world_, winner) / 2; }

  FinishGuildAssaultResPacket finishAssault(Account& player, const FinishGuildAssaultReqPacket& request) {
    const Duel duel = runningDuel(player);
    const bool won = request.WinnerUserNo == player.no();
    if (duel.avenged || request.TargetUserNo != duel.target || (!won && request.WinnerUserNo != duel.target))
      throw Refusal{INVALID_PARAMETER};
    endDuel(player);

    FinishGuildAssaultResPacket reply{.TargetGuildName = "",
                                      .TargetMemberGrade = static_cast<uint8>(GuildMemberGrade::MEMBER),
                                      .WinnerUserNo = request.WinnerUserNo,
                                      .RewardDiamond = won ? diamonds(player) : 0};
    Account* opponent = world_.find(duel.target);
    const ServerGuild *ours = world_.guildOf(player),
                      *theirs = opponent ? world_.guildOf(*opponent) : nullptr;
    if (!ours || !theirs || ours == theirs) return reply;

    const Seat target = seatOf(world_, *opponent);
    reply.TargetGuildName = theirs->record->GuildName;
    reply.TargetMemberGrade = target.member.Grade;
    reply.GulidOccupation =
        static_cast<int32>(recordAssault(world_, seatOf(world_, player), target, won, world_.now()));
    return reply;
  }

  // Handles the end of a revenge. If two members take the same revenge, only the first one to finish can earn
  // points for it.
  FinishRevengeResPacket finishRevenge(Account& player, const FinishRevengeReqPacket& request) {
    const Duel duel = runningDuel(player);
    if (!duel.avenged || duel.avenged != request.InstanceId) throw Refusal{INVALID_PARAMETER};
    endDuel(player);

    FinishRevengeResPacket reply{request.InstanceId, request.Win, 0, request.Win ? diamonds(player) : 0};
    if (!world_.guildOf(player)) return reply;
    const Seat seat = seatOf(world_, player);
    auto assaults = guildList<GuildAssaultNotifyPacket>(world_, seat.guild);
    GuildAssaultProperty* assault = findAssault(assaults, duel.avenged);
    if (!assault || !callsForRevenge(*assault)) return reply;

    assault->Revenge = request.Win ? RevengeWon : RevengeLost;
    saveGuildList(world_, seat.guild, assaults);
    if (!request.Win) return reply;
    reply.GuildOccupation = revengePoints(*assault);
    earn(world_, seat, reply.GuildOccupation);
    return reply;
  }

  World& world_;
};

NewArea makeAssaultArea(World& world) { return std::make_unique<AssaultArea>(world); }
