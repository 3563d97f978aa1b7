// Everything that players share: their accounts, the guilds and the rules. The areas of the game (Areas.h)
// use it, only on the server's thread.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>

#include "base/Clock.h"
#include "base/Event.h"
#include "base/Random.h"
#include "records/GuildProperties.h"
#include "records/PropertyStorage.h"
#include "server/Database.h"
#include "server/Requests.h"
#include "tables/DataText.h"
#include "tables/TableStore.h"

// Whether the client has to take the server's copy of the state at its next login. ForceSent: it has got the
// copy, but no upload has confirmed it yet.
enum ForceSync : uint8 { NotForced, ForceAsked, ForceSent };

struct Account {
  // `key` or `token` identifies the account. The token goes with a login. The previous token stays valid,
  // because the answer with the new one may have been lost.
  std::string key, token, lastToken;
  PropertyStorage state;
  std::size_t bytes = 0;       // of the state, written out, at most: see AccountArea::upload
  Session* session = nullptr;  // null while the player is offline

  int64 no() const { return state.UserNo(); }
  UserProperty& user() const { return *state.UserProp; }
  const std::string& name() const { return user().UserName; }
};

struct ServerGuild {
  Ref<GuildProperty> record;
  std::map<int64, Ref<GuildMemberProperty>> members;  // by account
};

class World {
 public:
  static constexpr int32 serverNo = 1;
  static constexpr int16 serverLevel = 1;
  static constexpr const char* nameless = "knight";  // the name of players who haven't chosen one yet

  World(Database& database, TableStore tables, const Clock& clock, uint64 seed);

  Database& database;
  Requests requests;
  TableStore tableStore;
  Random random;
  // The tables are read when they are first needed, because a returning player can log in without them.
  const CommonData& tables();
  // Replaces a table of the game by this XML text; clients download it at their next login. Returns false if
  // it can't be read, and keeps the game's own.
  bool changeTable(CommonDataType table, const std::string& document);
  // Changes the text of the current table, as long as the server runs.
  void amendTable(CommonDataType table, const std::function<std::string(const std::string&)>& change);
  // Returns the table as clients download it, or an empty text if there is no such table.
  const std::string& packedTable(CommonDataType table);
  // The time in the zone in which the server first ran: summer time and journeys don't change it.
  DateTime now() const { return DateTime(clock_.utcTime().ticks() + zone_, DateTimeKind::Local); }
  // Returns the game's texts in this player's language. The reference is valid until the next call.
  const DataText& textsFor(const Account& reader);

  std::map<int64, std::unique_ptr<Account>> accounts;
  Account* find(int64 no) const;
  Account* findKey(std::string_view key) const;
  Account* findName(std::string_view name) const;
  // Creates an account with everything that a player begins with. The caller saves it, and checks the name:
  // see freeName().
  Account& create(std::string_view name);
  void remove(Account& account);
  // The connection may stay open, as that of a client that hasn't logged in.
  void logOut(Account& account);
  // Returns the name as it is stored. Refuses a name that isn't allowed or is somebody else's.
  std::string freeName(std::string_view wish, const Account* account = nullptr) const;

  // Stores parts of an account's state, by their names in the state table, or all of it. Returns how many
  // bytes the parts have, written out.
  std::size_t save(const Account& account, std::initializer_list<std::string_view> parts);
  void save(const Account& account);
  void saveKeys(const Account& account);

  // Returns how often the player may still do something today. Clients count, too; the server counts what
  // other players lose by.
  int32 usesLeft(const Account& account, ContentQuotaType quota, int32 subType = 1);
  void countUse(const Account& account, ContentQuotaType quota, int32 times = 1);  // -1 takes one back

  std::map<int64, ServerGuild> guilds;
  ServerGuild* guildOf(const Account& account);
  Text guildName(const Account& account);
  void save(const ServerGuild& guild);  // its own record
  void save(const GuildMemberProperty& member);

  // Sends a record to everybody who is online and for whom `isFor` returns true.
  template <class Record, class For>
  void tellAll(const Record& record, For isFor) {
    std::string payload;
    for (auto& [no, account] : accounts) {
      if (!account->session || !isFor(*account)) continue;
      if (payload.empty()) payload = writePayload(record);
      account->session->send(protocolOf<Record>(), payload);
    }
  }

  // The player has received their state and is about to enter.
  Event<Account&> entering;
  Event<Account&> returning;  // on a new connection, with the state that the client has
  Event<Account&, const PropertyStorage&> uploaded;  // the server has taken an upload
  Event<Account&> looksNew;                          // the player has a new name or stage
  Event<Account&> vanishing;                         // the account is about to be deleted
  // Also raised at the start if the server was off at midnight.
  Event<> dayBegan;
  Event<> weekBegan;   // on Saturday, before dayBegan; not in the server's first week
  Event<> timePassed;  // before each turn of the server, several times a second
  void passTime();

  ServerProperty server;
  void startPremiumBuff(DateTime until);
  bool maintenance = false;

 private:
  void load();
  void restore(int64 no, PropertyStorage& state);

  const Clock& clock_;
  int64 zone_ = 0;
  bool loaded_ = false;
  std::map<CommonDataType, std::string> packedTables_;
  std::optional<DataText> texts_;
};

// Returns a text that nobody can guess.
std::string makeSecret();
