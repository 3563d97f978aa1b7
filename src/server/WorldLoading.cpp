// Loads the accounts and guilds when the server starts, and repairs what is damaged in the database. Nobody
// may be shut out or stop the server from starting, so everything has a second source:
//
//   a part of a player's state   the database's copy; without it, the player's device at the next login
//   an account's key             the table spare_key
//   a guild, a guild's member    the database's copy
//
// The log names everything that was lost or went back to the copy.
#include <set>

#include "codec/Payload.h"
#include "codec/Stream.h"
#include "records/StateExchange.h"
#include "records/StateTable.h"
#include "server/World.h"

// Reads one part of a player's state. Returns the size of its stream in bytes, or 0 if it can't be read.
static std::size_t readPart(std::string_view content, PropertyStorage& state, std::string_view name) {
  const auto stream = unpackStream(content);
  return stream && readMember(*stream, state, name) ? stream->size() : 0;
}

void World::loadAccounts() {
  std::set<int64> damaged;
  std::map<int64, int64> parts;  // how many rows of `part` each account has
  database.each("SELECT no, key, token, last_token FROM account",
                [&](int64 no, std::string_view key, std::string_view token, std::string_view lastToken) {
                  accounts[no] = std::make_unique<Account>(
                      Account{std::string(key), std::string(token), std::string(lastToken)});
                });
  database.each("SELECT account, name, content FROM part",
                [&](int64 no, std::string_view name, std::string_view content) {
                  auto& account = accounts[no];
                  if (!account) account = std::make_unique<Account>();  // its row of `account` is lost
                  const std::size_t bytes = readPart(content, account->state, name);
                  account->bytes += bytes;
                  ++parts[no];
                  if (bytes == 0) damaged.insert(no);
                });
  // Parts aren't deleted, so the copy shows what is missing.
  database.inCopy([&] {
    database.each("SELECT account, count(*) FROM part GROUP BY account", [&](int64 no, int64 count) {
      if (parts[no] < count) damaged.insert(no);
    });
  });
  for (auto& [no, account] : accounts) {
    const bool isDamaged = damaged.contains(no) || account->no() != no;
    if (isDamaged) restore(no, account->state);
    if (!account->state.UserProp) continue;  // replaceLostUsers() repairs these
    account->state.FillGaps();
    if (!isDamaged) continue;
    database.run("DELETE FROM part WHERE account = ?", no);
    save(*account);
  }
  database.each("SELECT key, account FROM spare_key",
                [&](std::string_view key, int64 no) { spareKeys_.emplace(key, no); });
}

// Repairs a damaged account with the database's copy. All parts that the player uploads come from the copy,
// so that they fit together. Mail, ranks and everything else that the server decides are kept if they can be
// read. Without a copy, only the damaged parts are lost.
void World::restore(int64 no, PropertyStorage& state) {
  database.keepDamaged();
  if (state.UserNo() != no) state.UserProp = nullptr;  // another account's
  PropertyStorage older;
  database.inCopy([&] {
    database.each(
        "SELECT name, content FROM part WHERE account = ?",
        [&](std::string_view name, std::string_view content) { readPart(content, older, name); }, no);
  });
  if (older.UserNo() != no) {
    std::string lost;
    eachPart([&](const auto& part) {
      if (writeMember(state, part.name).empty()) lost.append(" ").append(part.name);
    });
    return logWarning("account {} is damaged, and isn't in the copy. It has lost:{}", no, lost);
  }
  logWarning("account {} is damaged: it goes back to the copy", no);
  PropertyStorage newest = older;
  takeParts(newest, state);
  takeServerParts(older, newest);
  if (!state.UserProp) older.UserProp->GuildNo = 0;  // the player may have left that guild: see loadGuilds()
  state = older;
}

// Gives players whose UserProperty is lost a new one, and keeps what else can be read. Their device's copy of
// the state is newer, so it is uploaded at the next login. Removes accounts that nobody has played.
void World::replaceLostUsers() {
  std::erase_if(accounts, [this](auto& entry) {
    auto& [no, account] = entry;
    if (account->state.UserProp) return false;
    database.run("DELETE FROM part WHERE account = ?", no);
    const auto spare = spareKeys_.find(account->key);
    if (account->token.empty() || (spare != spareKeys_.end() && spare->second != no)) {
      logWarning("account {} is lost", no);
      database.run("DELETE FROM account WHERE no = ?", no);
      return true;
    }
    PropertyStorage state = newState(no, nameless);
    takeParts(state, account->state);
    state.FillGaps();
    state.UserProp->LastUpdated = DateTime();
    account->state = state;
    save(*account);
    return false;
  });
}

// The keys of players who have logged in are stored twice. If the two differ, one of them is damaged, and
// both are accepted from then on.
void World::checkKeys() {
  for (const auto& [key, no] : spareKeys_) {
    Account* account = find(no);
    if (!account || account->key == key || spareKeys_.contains(account->key)) continue;
    logWarning("the key of account {} is damaged: the spare one is accepted, too", no);
    if (account->key.empty()) account->key = key;
    saveKeys(*account);
    saveSpareKey(*account);
  }
  for (auto& [no, account] : accounts) {
    if (!account->key.empty()) continue;
    logWarning("the key of account {} is lost", no);
    account->key = makeSecret();
    saveKeys(*account);
  }
}

// Puts the members into their guilds. Corrects the guild's number in accounts whose guild or member record is
// lost.
static void seatMembers(World& world, const std::map<int64, Ref<GuildMemberProperty>>& members) {
  for (auto& [no, account] : world.accounts) {
    const auto member = members.find(no);
    const auto guild =
        member == members.end() ? world.guilds.end() : world.guilds.find(member->second->GuildNo);
    if (guild != world.guilds.end()) guild->second.members.insert(*member);
    const int64 now = guild != world.guilds.end() ? guild->first : 0;
    const int64 before = std::exchange(account->user().GuildNo, now);
    if (now == before) continue;
    if (before > 0) logWarning("account {} was in guild {}, and is in guild {} now", no, before, now);
    world.save(*account, &PropertyStorage::UserProp);
  }
}

// Reads the guilds and their members. An account has its guild's number, too, so the two show if a member is
// missing.
void World::loadGuilds() {
  std::map<int64, std::string> guildRows, memberRows;
  database.each("SELECT no, content FROM guild",
                [&](int64 no, std::string_view content) { guildRows[no] = content; });
  database.each("SELECT account, content FROM guild_member",
                [&](int64 no, std::string_view content) { memberRows[no] = content; });
  for (const auto& [no, account] : accounts)
    if (account->user().GuildNo > 0) guildRows.try_emplace(account->user().GuildNo);  // its row may be lost

  bool isDamaged = false;
  // Returns the record with this number. If its row is damaged or missing, `query` finds it in the copy. A
  // member is also damaged if there is no such guild.
  auto read = [&]<class Record>(const char* what, int64 Record::*number, int64 no, std::string_view content,
                                Sql query) {
    Ref<Record> found;
    auto take = [&](std::string_view bytes) {
      auto record = std::make_shared<Record>();
      if (readStream(bytes, wireTypeOf<Record>(), record.get()) && (*record).*number == no &&
          guildRows.contains(record->GuildNo))
        found = record;
    };
    take(content);
    if (found) return found;
    isDamaged = true;
    database.inCopy([&] { database.each(query, take, no); });
    logWarning("{} {} is damaged: {}", what, no, found ? "it goes back to the copy" : "it is lost");
    return found;
  };

  std::map<int64, Ref<GuildMemberProperty>> members;
  for (const auto& [no, account] : accounts) {
    if (account->user().GuildNo < 1 && !memberRows.contains(no)) continue;
    if (const auto member = read("guild member", &GuildMemberProperty::UserNo, no, memberRows[no],
                                 "SELECT content FROM guild_member WHERE account = ?"))
      members[no] = member;
  }
  isDamaged |= members.size() < memberRows.size();  // some belong to accounts that are lost
  for (const auto& [no, content] : guildRows)
    if (auto record =
            read("guild", &GuildProperty::GuildNo, no, content, "SELECT content FROM guild WHERE no = ?"))
      guilds[no].record = record;
  seatMembers(*this, members);

  if (!isDamaged) return;
  database.keepDamaged();
  database.run("DELETE FROM guild");
  database.run("DELETE FROM guild_member");
  for (const auto& [no, guild] : guilds) {
    save(guild);
    for (const auto& [account, member] : guild.members) save(*member);
  }
}
