// The world boss, whom all players fight together. Clients fight a copy and report their damage. The server
// counts it, and knows when the boss dies and comes back.
//
// The strongest heroes deal billions of times the damage of the weakest, and most servers have one player. So
// the boss's hit points are set to fit the players who are online. Extras who are about as strong as the best
// of these players join every fight as company, and damage the boss slowly between the fights.
#include <algorithm>
#include <cmath>

#include "codec/Stream.h"
#include "records/messages/Chat.h"
#include "records/messages/LoginData.h"
#include "records/messages/WorldBoss.h"
#include "server/Areas.h"
#include "server/Mail.h"
#include "server/Rankings.h"
#include "server/Seeds.h"
#include "tables/CommonData.h"

using enum PACKET_RESULT;

namespace {

// These times are in seconds.
constexpr double fightLength = 120, longestStay = fightLength + 30;
constexpr double stageFight = 8;     // how long a hero needs for the opponent of his best stage
constexpr double lifetime = 2000;    // how long players alone need for the boss; with extras, three fights
constexpr double idlePause = 10;     // between the company's attacks while no player fights
constexpr double longestIdle = 600;  // idle time that is made up for when a player logs in

constexpr double idleFighters = 0.5;
constexpr std::size_t companySize = 20, extrasInFight = 6;
constexpr std::size_t shownParticipants = 10, shownFighters = 5;
constexpr double mostHitPoints = 1e100;

WorldBossDamageProperty& recordOf(const Account& account) { return *account.state.WorldBossDamageProp; }
double byWeek(const Account& account) { return recordOf(account).WeeklyDamage; }
double byDay(const Account& account) { return recordOf(account).DailyDamage; }

class WorldBossArea : public Area {
 public:
  explicit WorldBossArea(World& world) : world_(world) {
    for (Sql table : std::initializer_list<Sql>{
             "CREATE TABLE IF NOT EXISTS world_boss (no INTEGER PRIMARY KEY, content BLOB)",
             // Damage since the boss appeared.
             "CREATE TABLE IF NOT EXISTS world_boss_damage (account INTEGER PRIMARY KEY, damage REAL)",
             // The fighters are stored, because a fight may outlast the server, and a phone may sleep during
             // it.
             "CREATE TABLE IF NOT EXISTS world_boss_fighter"
             " (account INTEGER PRIMARY KEY, spawned INTEGER, damage REAL, entry INTEGER)",
         })
      world.database.run(table);
    world.database.each("SELECT content FROM world_boss", [this](std::string_view content) {
      if (readStream(content, wireTypeOf<WorldBossProperty>(), boss_.get())) return;
      logWarning("the state of the world boss is lost");
      *boss_ = {};
      saveBoss();
    });

    world.requests.addUrgent(this, &WorldBossArea::enter);
    world.requests.addUrgent(this, &WorldBossArea::report);
    world.requests.add(this, &WorldBossArea::list, PROTOCOL::WORLD_BOSS_RANKING_REQ);
    world.requests.add(this, &WorldBossArea::liveList, PROTOCOL::WORLD_BOSS_LIVE_TOP5_REQ);
    auto greet = [this](Account& player) { player.session->send(ConnectWorldBossNotifyPacket{{boss_}}); };
    // A player who logs in again has left the fight: the game has crashed or was closed.
    subscriptions_.push_back(world.entering.subscribe([this](Account& player) { leave(player); }));
    subscriptions_.push_back(world.entering.subscribe(greet));
    subscriptions_.push_back(world.returning.subscribe(greet));
    subscriptions_.push_back(world.returning.subscribe(tellDamage));  // midnight may have reset the damage
    subscriptions_.push_back(world.weekBegan.subscribe([this] { payWeek(); }));
    subscriptions_.push_back(world.dayBegan.subscribe([this] { beginDay(); }));
    subscriptions_.push_back(world.timePassed.subscribe([this] { passTime(); }));
  }

 private:
  struct Fighter {
    DateTime entered;
    double damage = 0;
    double pace = 0;  // damage per second of an extra, fixed for the whole fight
    ContentQuotaType entry = ContentQuotaType::NONE;  // taken by the first attack
  };

  bool lives() const { return boss_->CurrentHp > 0; }

  // Requests

  // Lets the player join the fight. This uses up an entry only with the first attack: if the connection
  // breaks before the answer, the client keeps the entry.
  WorldBossEnterResPacket enter(Account& player, const WorldBossEnterReqPacket& request) {
    using enum ContentQuotaType;
    const ContentQuotaType quota = request.IsAdsEntry ? WORLD_BOSS_ADS : WORLD_BOSS_CHALLENGE;
    if (!lives() || entriesLeft(player, quota) < 1) throw Refusal{ERROR};
    // Otherwise a player who is much stronger than the others would end the fight with the first attack.
    if (fighters_.empty() || fittingHitPoints() > boss_->MaxHp) fit();
    if (fighters_.empty()) callExtras();
    fighters_[player.no()] = {.entered = world_.now(), .entry = quota};
    save(player, 0, quota);

    const WorldBossDamageProperty& record = recordOf(player);
    const Account* killer = world_.findName(boss_->LastKillerUserName.str());
    return {
        .BossId = boss_->BossId,
        .CurrentHp = boss_->CurrentHp,
        .MaxHp = boss_->MaxHp,
        .SpawnTime = boss_->SpawnTime,
        .Participants = participantsBeside(player),
        .MyDailyDamage = record.DailyDamage,
        .MyWeeklyDamage = record.WeeklyDamage,
        .MyBestDamage = record.BestDamage,
        .LastKillerUserNo = killer ? killer->no() : 0,
        .LastKillerUserName = boss_->LastKillerUserName,
        .LastKillerGuildName = boss_->LastKillerGuildName,
        .RemainingDailyQuota = entriesLeft(player, WORLD_BOSS_CHALLENGE) - (quota == WORLD_BOSS_CHALLENGE),
        .RemainingAdsQuota = entriesLeft(player, WORLD_BOSS_ADS) - (quota == WORLD_BOSS_ADS)};
  }

  int32 entriesLeft(const Account& player, ContentQuotaType quota) {
    return world_.usesLeft(player, quota, 0);
  }

  // Returns the other fighters that the client shows: players first, then extras.
  List<Ref<WorldBossParticipantInfo>> participantsBeside(const Account& player) {
    List<Ref<WorldBossParticipantInfo>> others;
    others.makePresent();
    for (const auto* side : {&fighters_, &extras_})
      for (const auto& [no, fighter] : *side)
        if (const Account* other = world_.find(no);
            other && other != &player && others.size() < shownParticipants)
          others.push_back(rankedUser<WorldBossParticipantInfo>(world_, *other));
    return others;
  }

  // Counts the damage that a client reports. A report of 0 means that the player leaves the fight. Reports
  // that arrive after the boss has died are ignored, because the fight is over.
  void report(Account& player, const WorldBossDamageReqPacket& request) {
    if (!std::isfinite(request.Damage) || request.Damage < 0) throw Refusal{INVALID_PARAMETER};
    if (request.Damage == 0) return leave(player);
    Fighter* fighter = request.BossId == boss_->BossId ? fighterFor(player) : nullptr;
    if (!fighter) return;
    if (fighter->damage == 0 && fighter->entry != ContentQuotaType::NONE)
      world_.countUse(player, fighter->entry);
    const double blow = std::min(request.Damage, boss_->CurrentHp);
    save(player, fighter->damage + blow, fighter->entry);
    strike(player, blow, *fighter);
  }

  // Returns the player's fighter, or null if the player isn't in this fight. A player who was disconnected
  // gets the fighter back from the database.
  Fighter* fighterFor(const Account& player) {
    if (!lives()) return nullptr;
    if (!fighters_.contains(player.no()))
      world_.database.each(
          "SELECT damage, entry FROM world_boss_fighter WHERE account = ? AND spawned = ?",
          [&](double damage, int32 entry) {
            if (fighters_.empty()) callExtras();
            fighters_[player.no()] = {
                .entered = world_.now(), .damage = damage, .entry = static_cast<ContentQuotaType>(entry)};
          },
          player.no(), boss_->SpawnTime.ticks());
    const auto fighter = fighters_.find(player.no());
    return fighter == fighters_.end() ? nullptr : &fighter->second;
  }
  void save(const Account& player, double damage, ContentQuotaType entry) {
    world_.database.run("REPLACE INTO world_boss_fighter VALUES (?, ?, ?, ?)", player.no(),
                        boss_->SpawnTime.ticks(), damage, static_cast<int32>(entry));
  }
  void leave(const Account& player) {
    fighters_.erase(player.no());
    world_.database.run("DELETE FROM world_boss_fighter WHERE account = ?", player.no());
  }

  WorldBossRankingResPacket list(Account& player, const WorldBossRankingReqPacket& request) {
    switch (request.RankingType) {
      case WorldBossRankingType::WEEKLY:
        return playerList(player, request.RankingType, byWeek, longestRanking);
      case WorldBossRankingType::DAILY:
        return playerList(player, request.RankingType, byDay, longestRanking);
      case WorldBossRankingType::GUILD:
        return guildList(player);
      default:
        throw Refusal{INVALID_PARAMETER};
    }
  }

  WorldBossRankingResPacket liveList(Account& player, const WorldBossRankingReqPacket&) {
    auto inThisFight = [this](const Account& account) {
      for (const auto* side : {&fighters_, &extras_})
        if (auto fighter = side->find(account.no()); fighter != side->end()) return fighter->second.damage;
      return 0.;
    };
    return playerList(player, WorldBossRankingType::LIVE_TOP5, inThisFight, shownFighters);
  }

  WorldBossRankingResPacket playerList(const Account& player, WorldBossRankingType type,
                                       const Measure& measure, std::size_t most) {
    const std::vector<Account*> best = ranking(world_, measure);
    WorldBossRankingResPacket reply{type, {}, rankIn(best, player), measure(player)};
    reply.Ranking.makePresent();
    for (std::size_t i = 0; i < std::min(most, best.size()); ++i)
      reply.Ranking.push_back(std::make_shared<WorldBossRankingUser>(
          WorldBossRankingUser{best[i]->user().UserName, world_.guildName(*best[i]), measure(*best[i])}));
    return reply;
  }

  WorldBossRankingResPacket guildList(const Account& player) {
    const std::vector<GuildScore> best = guildRanking(world_, byWeek);
    const int32 rank = rankIn(best, player.user().GuildNo);
    WorldBossRankingResPacket reply{WorldBossRankingType::GUILD, {}, rank, byWeek(player)};
    reply.Ranking.makePresent();
    for (std::size_t i = 0; i < std::min(longestRanking, best.size()); ++i)
      reply.Ranking.push_back(std::make_shared<WorldBossRankingUser>(
          WorldBossRankingUser{"", best[i].guild->record->GuildName, best[i].score}));
    return reply;
  }

  // The boss's hit points

  // Don't use `fighter` after this call: it is deleted if the attack kills the boss.
  void strike(Account& account, double blow, Fighter& fighter) {
    const double damage = std::min(blow, boss_->CurrentHp);
    boss_->CurrentHp -= damage;
    fighter.damage += damage;
    hurt_ = true;

    WorldBossDamageProperty& record = recordOf(account);
    record.DailyDamage += damage;
    record.WeeklyDamage += damage;
    record.BestDamage = std::max(record.BestDamage, fighter.damage);
    record.LastUpdated = world_.now();
    world_.database.run(
        "INSERT INTO world_boss_damage VALUES (?, ?) ON CONFLICT DO UPDATE SET damage = damage + "
        "excluded.damage",
        account.no(), damage);
    if (!lives()) fall(account);
    saveRecord(account);
    saveBoss();
  }

  void fall(Account& killer) {
    const WorldBossData* row = world_.tables().GetWorldBossData(boss_->BossId);
    boss_->RespawnTime = world_.now().addSeconds(row ? row->RespawnDelay : 0);
    boss_->LastKillerUserName = killer.user().UserName;
    boss_->LastKillerGuildName = world_.guildName(killer);
    ++recordOf(killer).LastKillCount;
    recordOf(killer).LastKillTime = world_.now();
    announce(SystemMsgType::WORLD_BOSS_KILL, &killer);

    world_.database.each("SELECT account, damage FROM world_boss_damage ORDER BY damage DESC LIMIT 1",
                         [this](int64 no, double damage) {
                           const Account* best = world_.find(no);
                           boss_->TopDamageUserName = best ? best->user().UserName : Text("");
                           if (best) announce(SystemMsgType::WORLD_BOSS_TOP_DAMAGE, best, damage);
                         });
    world_.database.run("DELETE FROM world_boss_damage");
    fighters_.clear();
    extras_.clear();
    hurt_ = false;
    tellAll(WorldBossKillNotifyPacket{boss_});
  }

  void spawn() {
    const WorldBossData* row = world_.tables().GetFirstWorldBossData();
    if (!row) return;
    boss_->BossId = row->BossId;
    boss_->CurrentHp = boss_->MaxHp = fittingHitPoints();
    boss_->SpawnTime = world_.now();
    boss_->RespawnTime = {};
    saveBoss();
    tellAll(WorldBossSpawnNotifyPacket{boss_->BossId, boss_->MaxHp, boss_->SpawnTime});
    announce(SystemMsgType::WORLD_BOSS_SPAWN);
  }

  void passTime() {
    const DateTime now = world_.now();
    if (!lives() && boss_->RespawnTime <= now) spawn();
    const double passed = now.secondsSince(lastSecond_);
    if (!lives() || passed < 1) return;
    lastSecond_ = now;

    std::erase_if(fighters_,
                  [&](auto& entry) { return now.secondsSince(entry.second.entered) > longestStay; });
    if (fighters_.empty())
      idle();
    else
      fightAlong(std::min(passed, idlePause));
    if (std::exchange(hurt_, false)) tellAll(WorldBossHpNotifyPacket{boss_->BossId, boss_->CurrentHp});
  }

  // Strength

  int32 openingStage() {
    const WorldBossData* row = world_.tables().GetFirstWorldBossData();
    return row ? row->OpenStageNo : 0;
  }
  double paceAt(int32 stage) {
    const CommonData& tables = world_.tables();
    const int32 fought = std::min(std::max(stage, openingStage()), tables.MaxStageNo());
    return std::max(1., tables.GetBattleContentsData(fought).BattleParam.Hp / stageFight);
  }
  // Returns an estimate of the damage that this player deals per second.
  double paceOf(const Account& player) {
    return std::max(paceAt(player.user().MaxStageNo), recordOf(player).BestDamage / fightLength);
  }

  // Returns the online player with the highest stage, or null if no player is online.
  const Account* strongestPlayer() const {
    const std::vector<Account*> players = ranking(
        world_, [](const Account& account) { return account.session ? account.user().MaxStageNo + 1. : 0.; });
    return players.empty() ? nullptr : players.front();
  }

  double fittingHitPoints() {
    double pace = 0;
    for (const auto& [no, account] : world_.accounts)
      if (account->session) pace += paceOf(*account);
    const double exact = std::min(std::max(pace, paceAt(0)) * lifetime, mostHitPoints);
    const double step = std::pow(10, std::floor(std::log10(exact)) - 1);
    return std::round(exact / step) * step;
  }

  // Changes the boss's hit points to fit the players who are online now, unless the difference is less than a
  // factor of two. The share that is left stays the same. During a fight, only call this to make the boss
  // stronger.
  void fit() {
    constexpr double tolerated = 2;
    const double fitting = fittingHitPoints();
    if (fitting < boss_->MaxHp * tolerated && fitting > boss_->MaxHp / tolerated) return;
    boss_->CurrentHp = std::ceil(boss_->CurrentHp / boss_->MaxHp * fitting);
    boss_->MaxHp = fitting;
    saveBoss();
    tellAll(ConnectWorldBossNotifyPacket{{boss_}});
  }

  // The company

  std::vector<Account*> companyOf(const Account& player) {
    const int32 opening = openingStage();
    std::vector<Account*> company = ranking(world_, [&](const Account& other) {
      const int32 stage = other.user().MaxStageNo;
      return isExtra(world_, other) && stage >= opening
                 ? 1. / (1 + std::abs(stage - player.user().MaxStageNo))
                 : 0.;
    });
    company.resize(std::min(company.size(), companySize));
    return company;
  }

  void callExtras() {
    extras_.clear();
    const Account& player = *strongestPlayer();
    std::vector<Account*> company = companyOf(player);
    while (extras_.size() < extrasInFight && !company.empty()) {
      auto called = company.begin() + random_.range(0, static_cast<int32>(company.size()));
      extras_[(*called)->no()] = {.entered = world_.now(), .pace = paceBeside(player, **called)};
      company.erase(called);
    }
  }

  // Returns the damage per second of an extra who fights beside the player. Stronger extras deal more damage
  // than the player, weaker ones less.
  double paceBeside(const Account& player, const Account& extra) {
    constexpr double leastShare = 0.4, mostShare = 1.4;
    const double share = paceAt(extra.user().MaxStageNo) / paceAt(player.user().MaxStageNo);
    return paceOf(player) * std::clamp(share, leastShare, mostShare);
  }
  double roughly(double damage) { return std::ceil(damage * random_.range(0.7, 1.3)); }

  // Lets the extras attack. They wait until all players have attacked, so that nobody pays an entry and
  // finds the boss dead.
  void fightAlong(double seconds) {
    if (std::ranges::any_of(fighters_, [](auto& entry) { return entry.second.damage == 0; })) return;
    for (auto& [no, fighter] : extras_) {
      if (Account* extra = world_.find(no)) strike(*extra, roughly(fighter.pace * seconds), fighter);
      if (!lives()) return;
    }
  }

  // Lets the company attack between fights. Also makes up for some of the time in which nobody was online.
  void idle() {
    constexpr double spared = 0.3;
    const Account* player = strongestPlayer();
    if (!player) return;
    fit();
    extras_.clear();
    const double passed = std::min(world_.now().secondsSince(lastIdle_), longestIdle);
    if (passed < idlePause) return;
    lastIdle_ = world_.now();

    const std::vector<Account*> company = companyOf(*player);
    for (double made = 0; made + idlePause <= passed && !company.empty(); made += idlePause) {
      if (made > 0 && boss_->CurrentHp < boss_->MaxHp * spared) return;
      Account& extra = *random_.oneOf(company);
      Fighter alone;
      strike(extra, roughly(paceBeside(*player, extra) * idlePause * idleFighters), alone);
    }
  }

  // Days and weeks

  void beginDay() {
    for (auto& [no, fighter] : fighters_) fighter.entry = ContentQuotaType::NONE;
    world_.database.run("UPDATE world_boss_fighter SET entry = ?",
                        static_cast<int32>(ContentQuotaType::NONE));
    for (auto& [no, account] : world_.accounts)
      if (std::exchange(recordOf(*account).DailyDamage, 0) > 0) saveRecord(*account);
  }

  void payWeek() {
    const std::vector<Account*> players = ranking(world_, byWeek);
    const std::vector<GuildScore> guilds = guildRanking(world_, byWeek);
    auto pay = [this](Account& account, RaidType type, int32 rank, const char* title) {
      if (auto* band = bandOf(world_.tables().GetWorldBossRankingRewards(type), rank))
        mailReward(world_, account, world_.textsFor(account).GetTextValue(title, rank), band->Reward);
    };
    for (auto& [no, account] : world_.accounts) {
      if (!isExtra(world_, *account)) {
        pay(*account, RaidType::PERSONAL, rankIn(players, *account), "TEXT_WORLD_BOSS_RANK_MAIL");
        pay(*account, RaidType::GUILD, rankIn(guilds, account->user().GuildNo), "TEXT_WORLD_BOSS_GUILD_MAIL");
      }
      if (std::exchange(recordOf(*account).WeeklyDamage, 0) > 0) saveRecord(*account);
    }
  }

  // Sending and storing

  template <class Record>
  void tellAll(const Record& news) {
    world_.tellAll(news, [](const Account&) { return true; });
  }

  void announce(SystemMsgType type, const Account* who = nullptr, double value = 0) {
    constexpr double largest = 9e18;
    Chat line;
    line.UserNo = who ? who->no() : 0;
    line.Name = line.Content = who ? who->user().UserName : Text("");
    line.ServerLevel = World::serverLevel;
    line.ServerNo = World::serverNo;
    line.ChatTime = world_.now();
    line.Type = ChatType::SYSTEM_BROADCAST;
    line.SystemMsgType = type;
    line.ItemGrade = ItemGrade::GRADE_24;  // so that players of every league see it
    line.DataId = boss_->BossId;
    line.Value = static_cast<int64>(std::min(value, largest));
    tellAll(ChatNotifyPacket{{line}});
  }

  void saveRecord(const Account& account) {
    world_.save(account, &PropertyStorage::WorldBossDamageProp);
    if (account.session) tellDamage(account);
  }
  static void tellDamage(const Account& player) {
    player.session->send(WorldBossDamageNotifyPacket{player.state.WorldBossDamageProp});
  }

  void saveBoss() {
    world_.database.run("REPLACE INTO world_boss VALUES (1, ?)",
                        Bytes{writeStream(wireTypeOf<WorldBossProperty>(), boss_.get())});
  }

  World& world_;
  Ref<WorldBossProperty> boss_ = std::make_shared<WorldBossProperty>();
  std::map<int64, Fighter> fighters_, extras_;  // by account
  bool hurt_ = false;  // the boss has lost hit points since the players were last notified
  DateTime lastSecond_, lastIdle_;
  // Used instead of world_.random, because the number of calls depends on the clock here. Other random
  // results mustn't depend on that.
  Random random_;
  std::vector<Subscription> subscriptions_;
};

}  // namespace

NewArea makeWorldBossArea(World& world) { return std::make_unique<WorldBossArea>(world); }
