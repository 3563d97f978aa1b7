#include <algorithm>
#include <map>

#include "server/Areas.h"
#include "server/Seeds.h"
#include "server/guild/Guilds.h"

using namespace GuildRules;

// Lets the extras act in their guilds, so that a player who is alone on the server has company. After a time
// in which the server was off, they make up for some of their missed actions.
class ExtrasArea : public Area {
 public:
  explicit ExtrasArea(World& world) : world_(world) {
    newDay_ = world.dayBegan.subscribe([this] { beginDay(); });
    time_ = world.timePassed.subscribe([this] { lookAround(); });
  }

 private:
  static constexpr double secondsBetweenLooks = 5, secondsToAnswer = 15;
  static constexpr double secondsADeputyWaits = 24 * 3600;  // then an extra who is co-leader answers, too
  static constexpr double minutesToFirstGuest = 2, hoursBetweenGuests = 3, hoursBetweenAssaults = 6;
  static constexpr double hoursBetweenInvitations = 24;
  static constexpr int64 mostMissed = 3;  // guests and assaults to make up for, after the server was off
  static constexpr int64 mostMissedDays = 7;
  static constexpr int64 pointsForEachGrade = 600;

  void lookAround() {
    if (world_.now().secondsSince(lastLook_) < secondsBetweenLooks) return;
    lastLook_ = world_.now();
    drawCheckIns();
    for (const Proposal& application : proposals(world_, Proposal::Application, anybody, anybody))
      answerApplication(application);
    for (const Proposal& invitation : proposals(world_, Proposal::Invitation, anybody, anybody))
      answerInvitation(invitation);
    for (auto& [no, guild] : world_.guilds) {
      if (playersOf(guild).empty()) continue;
      drawGuests(guild);
      drawAssaults(guild);
    }
    for (auto& [no, account] : world_.accounts)
      if (account->session && !world_.guildOf(*account)) drawInvitation(*account);
  }

  std::vector<Account*> playersOf(const ServerGuild& guild) const {
    std::vector<Account*> players = membersOf(world_, guild);
    std::erase_if(players, [&](const Account* account) { return isExtra(world_, *account); });
    return players;
  }

  Account* extraOfGrade(const ServerGuild& guild, GuildMemberGrade grade) const {
    for (Account* account : membersOf(world_, guild))
      if (isExtra(world_, *account) && gradeOf(*guild.members.at(account->no())) == grade) return account;
    return nullptr;
  }

  template <class Test>
  std::vector<Account*> extras(Test test) const {
    std::vector<Account*> found;
    for (auto& [no, account] : world_.accounts)
      if (isExtra(world_, *account) && test(*account)) found.push_back(account.get());
    return found;
  }

  // Returns how often something was due since the last call, but at most `mostMissed`. It is first due at
  // `first`, and then every `hours`.
  int64 timesDue(const std::string& name, DateTime first, double hours) {
    const int64 stored = world_.database.number(name);
    const DateTime next = stored ? DateTime(stored) : first;
    if (world_.now() < next) return 0;
    world_.database.setNumber(name, world_.now().addHours(hours).ticks());
    const auto missed = static_cast<int64>(world_.now().secondsSince(next) / 3600 / hours);
    return std::clamp<int64>(1 + missed, 1, mostMissed);
  }

  bool hasWaited(const Proposal& proposal, double seconds) const {
    return world_.now().secondsSince(proposal.made) >= seconds;
  }

  void answerApplication(const Proposal& application) {
    ServerGuild* guild = findGuild(world_, application.guildNo);
    Account* applicant = world_.find(application.userNo);
    // The applicant may have joined a guild a moment ago, because an earlier application was accepted.
    if (!guild || !applicant || world_.guildOf(*applicant)) return;
    const bool answered =
        (extraOfGrade(*guild, GuildMemberGrade::LEADER) && hasWaited(application, secondsToAnswer)) ||
        (extraOfGrade(*guild, GuildMemberGrade::CO_LEADER) && hasWaited(application, secondsADeputyWaits));
    if (!answered) return;
    if (isFull(world_, *guild))
      closeApplication(world_, *guild, applicant->no(), false);
    else
      admit(world_, *guild, *applicant);
  }

  void answerInvitation(const Proposal& invitation) {
    ServerGuild* guild = findGuild(world_, invitation.guildNo);
    Account* guest = world_.find(invitation.userNo);
    if (!guild || !guest || !isExtra(world_, *guest) || !hasWaited(invitation, secondsToAnswer)) return;
    if (world_.guildOf(*guest) || isFull(world_, *guild))
      closeInvitation(world_, invitation.guildNo, guest->no());
    else
      admit(world_, *guild, *guest);
  }

  // Lets extras without a guild join a public guild that a player leads, or apply to it. They always leave a
  // seat free, for a friend of the player.
  void drawGuests(ServerGuild& guild) {
    const GuildProperty& record = *guild.record;
    const Account* leader = world_.find(record.LeaderUserNo);
    const bool ledByPlayer = leader && !leader->token.empty();
    if (!ledByPlayer || record.OpenType != static_cast<uint8>(GuildOpenType::OPEN_PUBLIC)) return;
    const int64 due = timesDue("guest of guild " + std::to_string(record.GuildNo),
                               record.Created.addMinutes(minutesToFirstGuest), hoursBetweenGuests);
    for (int64 i = 0; i < due; ++i) {
      const GuildLevelData* level = world_.tables().GetGuildLevelData(record.GuildLevel);
      const auto waiting = std::ssize(proposals(world_, Proposal::Application, record.GuildNo, anybody));
      const std::vector<Account*> free = extras([&](const Account& extra) {
        return !world_.guildOf(extra) &&
               proposals(world_, Proposal::Application, anybody, extra.no()).empty();
      });
      if (!level || free.empty() || std::ssize(guild.members) + waiting + 1 >= level->MaxMember) return;
      if (record.JoinType == static_cast<uint8>(GuildJoinType::JOIN_FREE))
        admit(world_, guild, *world_.random.oneOf(free));
      else
        apply(world_, guild, *world_.random.oneOf(free));
    }
  }

  // Invites a player without a guild to one that is led by an extra and doesn't admit everybody.
  void drawInvitation(const Account& player) {
    if (player.user().MaxStageNo < world_.tables().ruleInt("CONTENTS_LIMIT_FOR_GUILD_ADMISSION")) return;
    if (!timesDue("invitation of player " + std::to_string(player.no()), world_.now(),
                  hoursBetweenInvitations))
      return;
    std::vector<ServerGuild*> hosts;
    for (auto& [no, guild] : world_.guilds)
      if (guild.record->JoinType != static_cast<uint8>(GuildJoinType::JOIN_FREE) && !isFull(world_, guild) &&
          extraOfGrade(guild, GuildMemberGrade::LEADER))
        hosts.push_back(&guild);
    if (!hosts.empty() && proposals(world_, Proposal::Invitation, anybody, player.no()).empty())
      invite(world_, *world_.random.oneOf(hosts), player);
  }

  // Lets extras from other guilds attack the guild's players, who can then take revenge. The extras have
  // reached stages a little below the attacked player's. Seeded players who have never logged in aren't
  // attacked: their opponents would be too strong for the others.
  void drawAssaults(ServerGuild& guild) {
    constexpr std::size_t nearest = 4;
    constexpr int32 stagesBelow = 20;
    constexpr double attackersChance = 0.6;
    std::vector<Account*> players = playersOf(guild);
    std::erase_if(players, [](const Account* player) { return player->token.empty(); });
    if (players.empty()) return;
    const int64 due = timesDue("assault on guild " + std::to_string(guild.record->GuildNo),
                               guild.record->Created.addMinutes(minutesToFirstGuest), hoursBetweenAssaults);
    std::ranges::rotate(players,
                        players.begin() + world_.random.range(0, static_cast<int32>(players.size())));
    for (int64 ago = due - 1; ago >= 0; --ago) {
      Account& target = *players[static_cast<std::size_t>(ago) % players.size()];
      std::vector<Account*> rivals = extras(
          [&](const Account& extra) { return world_.guildOf(extra) && world_.guildOf(extra) != &guild; });
      if (rivals.empty()) return;
      std::ranges::stable_sort(rivals, {}, [&](const Account* rival) {
        return std::abs(target.user().MaxStageNo - stagesBelow - rival->user().MaxStageNo);
      });
      rivals.resize(std::min(rivals.size(), nearest));
      const bool won = ago <= std::ssize(players) || world_.random.chance(attackersChance);
      recordAssault(world_, seatOf(world_, *world_.random.oneOf(rivals)), seatOf(world_, target), won,
                    world_.now().addHours(-hoursBetweenAssaults * static_cast<double>(ago)));
    }
  }

  // Lets each extra check in at their guild once a day, at a random time. Extras make up for check-ins that
  // they have missed while the server was off.
  void drawCheckIns() {
    const DateTime today = world_.now().date();
    if (std::exchange(checkInDay_, today) != today) {
      checkIns_.clear();
      for (const Account* extra : extras([&](const Account& account) { return world_.guildOf(account); })) {
        const DateTime when = today.addDays(world_.random.range(0.0, 1.0));
        checkIn(extra->no(), when.addDays(-1));
        checkIns_.emplace(when, extra->no());
      }
    }
    for (; !checkIns_.empty() && checkIns_.begin()->first <= world_.now(); checkIns_.erase(checkIns_.begin()))
      checkIn(checkIns_.begin()->second, checkIns_.begin()->first);
  }

  // Checks the extra in. Missed days count, too, but at most `mostMissedDays` in all.
  void checkIn(int64 no, DateTime when) {
    Account* extra = world_.find(no);
    if (!extra || !world_.guildOf(*extra)) return;
    const Seat seat = seatOf(world_, *extra);
    const DateTime last = std::max(seat.member.AttendanceDate, seat.member.RegistrationDate);
    const int64 days = (when.date().ticks() - last.date().ticks()) / DateTime::ticksPerDay;
    if (days > 0) attend(world_, seat, when, std::min(days, mostMissedDays));
  }

  void beginDay() {
    for (auto& [no, guild] : world_.guilds) {
      // The best guild is led by a hero whom somebody may play one day. Until then, the server leads it, too.
      Account* leader = world_.find(guild.record->LeaderUserNo);
      if (!leader || !leader->token.empty() || playersOf(guild).empty()) continue;
      buyBuff(seatOf(world_, *leader));
      for (Account* player : playersOf(guild)) promote(seatOf(world_, *player));
    }
  }

  void buyBuff(const Seat& leader) {
    const auto buffs = world_.tables().GetGuildBuffDatas();
    const GuildBuffData* buff = buffs.row(world_.random.range(0, static_cast<int32>(buffs.size())));
    if (buff && buff->GuildPointCost <= leader.guild.record->GuildFunds)
      startBuff(world_, leader, *buff, true);
  }

  // Promotes a member who works for the guild, up to the rank below the officers.
  void promote(const Seat& seat) {
    const auto next = static_cast<GuildMemberGrade>(seat.member.Grade - 1);
    const int64 steps = static_cast<int64>(GuildMemberGrade::MEMBER) - static_cast<int64>(next);
    if (next >= GuildMemberGrade::ELITE && seat.member.Contribution >= steps * steps * pointsForEachGrade &&
        hasFreeSeat(world_, seat.guild, next))
      appoint(world_, seat, next);
  }

  World& world_;
  DateTime lastLook_;
  DateTime checkInDay_;                      // the day of `checkIns_`
  std::multimap<DateTime, int64> checkIns_;  // the extras who will check in later today, by their time
  Subscription newDay_, time_;
};

NewArea makeExtrasArea(World& world) { return std::make_unique<ExtrasArea>(world); }
