#include "server/World.h"

#include <fmt/format.h>
#include <sys/random.h>

#include <algorithm>
#include <stdexcept>

#include "base/PlainText.h"
#include "codec/Stream.h"
#include "records/GameLogic.h"
#include "records/StateRules.h"
#include "tables/CommonData.h"
#include "tables/TablePacking.h"

std::string makeSecret() {
  unsigned char bytes[16];
  if (getrandom(bytes, sizeof bytes, 0) != sizeof bytes)
    throw std::runtime_error("the system can't create random numbers");
  std::string secret;
  for (unsigned char byte : bytes) secret += fmt::format("{:02x}", byte);
  return secret;
}

World::World(Database& database, TableStore tables, const Clock& clock, uint64 seed)
    : database(database), tableStore(std::move(tables)), random(seed), clock_(clock) {
  for (Sql table : std::initializer_list<Sql>{
           "CREATE TABLE IF NOT EXISTS account (no INTEGER PRIMARY KEY, key TEXT, token TEXT, last_token "
           "TEXT)",
           "CREATE TABLE IF NOT EXISTS spare_key (key TEXT PRIMARY KEY, account INTEGER)",
           "CREATE TABLE IF NOT EXISTS part (account INTEGER, name TEXT, content BLOB,"
           " PRIMARY KEY (account, name)) WITHOUT ROWID",
           "CREATE TABLE IF NOT EXISTS uses_today"
           " (account INTEGER, quota INTEGER, times INTEGER, PRIMARY KEY (account, quota)) WITHOUT ROWID",
           "CREATE TABLE IF NOT EXISTS rule (name TEXT PRIMARY KEY, value REAL)",
           "CREATE TABLE IF NOT EXISTS guild (no INTEGER PRIMARY KEY, content BLOB)",
           "CREATE TABLE IF NOT EXISTS guild_member (account INTEGER PRIMARY KEY, content BLOB)",
           // Each login writes to `account`. An earlier version of the server doesn't know the checksums, so
           // they would no longer fit what it has stored, and the next start would go back to the copy.
           "CREATE TRIGGER IF NOT EXISTS played AFTER INSERT ON account BEGIN DELETE FROM checksum; END",
       })
    database.run(table);
  const bool isZone = database.number("zone") / DateTime::ticksPerDay == 0;  // and not a damaged number
  if (!database.number("has zone") || !isZone) {
    database.setNumber("zone", clock.zone());
    database.setNumber("has zone", 1);
  }
  zone_ = database.number("zone");
  ahead_ = database.number("ahead");
  loadAccounts();
  findLastTime();
  readClock();
  replaceLostUsers();
  checkKeys();
  server.ServerLevel = serverLevel;
  server.ServerNo = serverNo;
  if (!database.number("founded")) database.setNumber("founded", now().ticks());
  server.Created = DateTime(database.number("founded"));
  server.PremiumBuffExpiredTime = DateTime(database.number("premium buff"));
  loadGuilds();
}

// Weeks begin on Saturday, and day 0 was a Monday.
static int64 weekOf(int64 day) { return (day + 2) / 7; }

// Finds the time that the server had reached when it ended: the last login or upload of its last day. Players
// may have later times from an earlier version, which followed a wrong clock back. These don't count.
void World::findLastTime() {
  const int64 day = database.number("day");
  if (weekOf(day) != database.number("week")) return;  // one of the two is damaged
  now_ = day * DateTime::ticksPerDay;
  for (auto& [no, account] : accounts)
    if (const auto& user = account->state.UserProp)
      for (const DateTime seen : {user->LastLogin, user->LastLogout})
        if (seen.ticks() / DateTime::ticksPerDay == day) now_ = std::max(now_, seen.ticks());
}

// Follows the device's clock, but never back: otherwise a week that has been paid would be paid again. If the
// device shows an earlier time than the server has reached, because its clock is wrong now or was wrong
// before, the server goes on from its own time. An absence then counts as a day at most. If the device's
// clock moves by more than a month, somebody has set it, and that isn't an absence.
void World::readClock() {
  constexpr int64 day = DateTime::ticksPerDay, month = 30 * day;
  const int64 device = clock_.utcTime().ticks() + zone_, behind = now_ - device;
  const int64 before = ahead_ > behind + month ? behind : ahead_;
  const int64 ahead = behind > 0 ? std::clamp(before, behind, behind + day) : 0;
  if (ahead != ahead_) database.setNumber("ahead", ahead);
  ahead_ = ahead;
  now_ = device + ahead;
}

const CommonData& World::tables() {
  if (!std::exchange(loaded_, true)) tableStore.load();
  return *tableStore.tables();
}

const std::string& World::packedTable(CommonDataType table) {
  if (table > CommonDataType::COUNT || table < CommonDataType{}) table = {};
  auto [packed, isNew] = packedTables_.try_emplace(table);
  if (isNew) packed->second = tableStore.packed(table);
  return packed->second;
}

const DataText& World::textsFor(const Account& reader) {
  tables();
  if (!texts_) texts_.emplace(tableStore);
  texts_->language = static_cast<Language>(reader.user().LanguageCode);
  return *texts_;
}

bool World::changeTable(CommonDataType table, const std::string& document) {
  packedTables_.erase(table);
  if (!tableStore.update(table, packTable(document))) return false;
  loaded_ = true;
  tableStore.load();
  return tableStore.document(table) == document;
}

void World::amendTable(CommonDataType table, const std::function<std::string(const std::string&)>& change) {
  if (!tableStore.amend(table, change)) return;
  packedTables_.erase(table);
  loaded_ = false;
}

// Accounts

Account* World::find(int64 no) const {
  auto account = accounts.find(no);
  return account == accounts.end() ? nullptr : account->second.get();
}

Account* World::findKey(std::string_view key) const {
  for (auto& [no, account] : accounts)
    if (account->key == key) return account.get();
  const auto spare = spareKeys_.find(key);
  return spare == spareKeys_.end() ? nullptr : find(spare->second);
}

Account* World::findName(std::string_view name) const {
  if (name == nameless) return nullptr;
  const std::u32string wanted = capitals(name);
  Account* similar = nullptr;
  for (auto& [no, account] : accounts) {
    if (account->name() == name) return account.get();
    if (!similar && account->name() != nameless && capitals(account->name()) == wanted)
      similar = account.get();
  }
  return similar;
}

std::string World::freeName(std::string_view wish, const Account* account) const {
  std::string name = GameLogic::RemoveWhiteSpace(wish);
  if (!GameLogic::IsValidName(name) || name == nameless) throw Refusal{PACKET_RESULT::CREATE_USER_WRONG_NAME};
  Account* owner = findName(name);
  if (owner && owner != account) throw Refusal{PACKET_RESULT::CREATE_USER_CONFLICT_NAME};
  return name;
}

Account& World::create(std::string_view name) {
  const int64 no = database.next("account", accounts);
  auto account = std::make_unique<Account>();
  account->key = makeSecret();
  account->state = newState(no, name);
  Account& created = *(accounts[no] = std::move(account));
  saveKeys(created);
  database.copySoon();  // without the new key, the copy is useless to this player
  return created;
}

void World::takeBack(const std::string& key, int64 no) {
  if (key.empty() || no < 1 || findKey(key) || accounts.contains(no)) return;
  logWarning("account {} is lost: its state comes from the player's device", no);
  auto account = std::make_unique<Account>();
  account->key = key;
  account->state = newState(no, nameless);
  account->user().LastUpdated = DateTime();
  save(*account);
  saveKeys(*account);
  accounts[no] = std::move(account);
}

// Returns the state with which every player begins.
PropertyStorage World::newState(int64 no, std::string_view name) const {
  PropertyStorage state(true);
  UserProperty& user = *state.UserProp;
  user.UserNo = no;
  user.UserName = Text(name);
  user.ServerLevel = serverLevel;
  user.ServerNo = serverNo;
  user.CurrentLeagueNo = 1;
  user.Created = user.LastUpdated = user.TerritoryTaxUpdated = now();  // rewards count from these times on
  state.RankingProp->UserNo = state.LotteryTicketProp->UserNo = state.WorldBossDamageProp->UserNo = no;
  state.RankingProp->Rank = static_cast<int32>(accounts.size()) + 1;

  // Creates the records that the client changes but never creates.
  auto add = [&](auto record) {
    record.UserNo = no;
    state.Add(std::make_shared<decltype(record)>(std::move(record)));
  };
  constexpr auto knight = static_cast<uint8>(CreatureType::KNIGHT);
  add(HeroProperty{.Type = knight,
                   .DataId = 1,
                   .Level = 1,
                   .Count = 1,
                   .HelmetVisible = 1,
                   .Mounted = 1,
                   .EquipState = 1});
  add(HeroStatusProperty{.DataId = knight});
  for (int32 raid = 1; raid <= 2; ++raid) add(RaidRankingProperty{.RaidId = raid});
  for (uint8 deck = 0; deck < 5; ++deck)
    for (SkillType type : {SkillType::ACTIVE, SkillType::PASSIVE})
      add(ActionSkillDeckProperty{.SkillType = static_cast<uint8>(type), .DeckIndex = deck});
  for (const auto& [type, _] : members<JewelType>())
    for (uint8 preset = 0; preset < 3; ++preset)
      add(JewelDeckProperty{.JewelType = type, .PresetIndex = preset});
  return state;
}

void World::remove(Account& account) {
  int64 no = account.no();
  vanishing(account);
  for (auto& [other, behind] : accounts)
    if (behind->state.RankingProp->Rank > account.state.RankingProp->Rank) {
      --behind->state.RankingProp->Rank;
      save(*behind, &PropertyStorage::RankingProp);
    }
  database.run("DELETE FROM part WHERE account = ?", no);
  database.run("DELETE FROM account WHERE no = ?", no);
  database.run("DELETE FROM spare_key WHERE account = ?", no);
  database.copySoon();
  if (account.session) account.session->account = nullptr;
  accounts.erase(no);
}

void World::logOut(Account& account) {
  if (!account.session) return;
  leaving(account);
  std::exchange(account.session, nullptr)->account = nullptr;
  account.user().LastLogout = now();
  save(account, &PropertyStorage::UserProp);
}

std::size_t World::savePart(const Account& account, const void* part) {
  std::string_view name;
  eachPart([&](const auto& row) {
    if (&(account.state.*row.member) == part) name = row.name;
  });
  const std::string stream = writeMember(account.state, name);
  database.run("REPLACE INTO part VALUES (?, ?, ?)", account.no(), name, Bytes{packStream(stream)});
  return stream.size();
}

void World::save(const Account& account) {
  eachPart([&](const auto& part) { save(account, part.member); });
}

void World::saveKeys(const Account& account) {
  database.run("REPLACE INTO account VALUES (?, ?, ?, ?)", account.no(), account.key, account.token,
               account.lastToken);
  if (!account.token.empty()) saveSpareKey(account);
}

void World::saveSpareKey(const Account& account) {
  if (std::exchange(spareKeys_[account.key], account.no()) != account.no())
    database.run("REPLACE INTO spare_key VALUES (?, ?)", account.key, account.no());
}

int32 World::usesLeft(const Account& account, ContentQuotaType quota, int32 subType) {
  auto left = static_cast<int32>(tables().GetContentQuotaData(quota, subType).ChargingValue);
  database.each(
      "SELECT times FROM uses_today WHERE account = ? AND quota = ?", [&](int32 times) { left -= times; },
      account.no(), static_cast<int32>(quota));
  return left;
}

void World::countUse(const Account& account, ContentQuotaType quota) {
  database.run("INSERT INTO uses_today VALUES (?, ?, 1) ON CONFLICT DO UPDATE SET times = times + 1",
               account.no(), static_cast<int32>(quota));
}

// Guilds

ServerGuild* World::guildOf(const Account& account) {
  auto guild = guilds.find(account.user().GuildNo);
  return guild == guilds.end() ? nullptr : &guild->second;
}

Text World::guildName(const Account& account) {
  ServerGuild* guild = guildOf(account);
  return guild ? guild->record->GuildName : Text("");
}

void World::save(const ServerGuild& guild) {
  database.run("REPLACE INTO guild VALUES (?, ?)", guild.record->GuildNo,
               Bytes{writeStream(wireTypeOf<GuildProperty>(), guild.record.get())});
}

void World::save(const GuildMemberProperty& member) {
  database.run("REPLACE INTO guild_member VALUES (?, ?)", member.UserNo,
               Bytes{writeStream(wireTypeOf<GuildMemberProperty>(), &member)});
}

void World::startPremiumBuff(DateTime until) {
  server.PremiumBuffExpiredTime = until;
  database.setNumber("premium buff", until.ticks());
}

void World::passTime() {
  readClock();
  int64 today = now().ticks() / DateTime::ticksPerDay;
  if (today != database.number("day")) {
    const int64 week = weekOf(today), lastWeek = database.number("week");
    if (lastWeek > 0 && week > lastWeek) weekBegan();
    database.setNumber("week", week);
    database.run("DELETE FROM uses_today");
    dayBegan();
    database.setNumber("day", today);
  }
  timePassed();
}
