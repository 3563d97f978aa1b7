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

// Whether the client has to load the server's copy of the state at its next login. ForceSent: the copy was
// sent, but no upload has confirmed it yet.
enum ForceSync : uint8 { NotForced, ForceAsked, ForceSent };

struct Account {
  // `key` identifies the account at a login. `token` lets the client continue after its connection broke, and
  // is replaced each time. `lastToken` is still valid then, because the answer with the new token may have
  // been lost.
  std::string key, token, lastToken;
  PropertyStorage state;
  // An estimate of the state's size: each upload adds its own size, even if it replaces older data. The state
  // is measured when the estimate exceeds the limit.
  std::size_t bytes = 0;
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
  // Returns the design tables. They are read when they are first needed, because a returning player can log
  // in without them.
  const CommonData& tables();
  // Replaces a design table by this XML text; on a full disk, only until the server ends. Clients download it
  // at midnight or at their next login. Returns false if the text can't be used.
  bool changeTable(CommonDataType table, const std::string& document);
  // Changes the XML text of a table until the table is replaced or the server ends. The change isn't saved.
  void amendTable(CommonDataType table, const std::function<std::string(const std::string&)>& change);
  // Returns the table as clients download it, or an empty text if there is no such table.
  const std::string& packedTable(CommonDataType table);
  // Returns the server's time, by which the whole game counts. It never runs back, and keeps the time zone of
  // the server's first start, without summer time. passTime() moves it on.
  DateTime now() const { return DateTime(now_, DateTimeKind::Local); }
  // Returns the ticks by which now() is ahead of the device's clock: 0, unless that clock was set back.
  int64 ahead() const { return ahead_; }
  // Returns the game's texts in this player's language. Don't keep the reference: the next call changes its
  // language.
  const DataText& textsFor(const Account& reader);

  std::map<int64, std::unique_ptr<Account>> accounts;
  Account* find(int64 no) const;
  Account* findKey(std::string_view key) const;
  // Upper and lower case don't matter. An exact match comes first, because older names may differ only in
  // case.
  Account* findName(std::string_view name) const;
  // Creates an account with everything that a player begins with. The caller saves it, and checks the name:
  // see freeName().
  Account& create(std::string_view name);
  // Creates an account for a player whose hero is only on their device, because the database was lost. The
  // state comes with the first upload.
  void takeBack(const std::string& key, int64 no);
  void remove(Account& account);
  // Logs the player out. Their connection may stay open, like that of a client that hasn't logged in yet.
  void logOut(Account& account);
  // Returns the name as it is stored. Refuses a name that isn't allowed or is somebody else's.
  std::string freeName(std::string_view wish, const Account* account = nullptr) const;

  // Stores one part of an account's state, or all of it. Returns the part's size in bytes before compression.
  template <class Part>
  std::size_t save(const Account& account, Part PropertyStorage::*part) {
    return savePart(account, &(account.state.*part));
  }
  void save(const Account& account);
  void saveKeys(const Account& account);

  // Returns how often the player may still do something today. Clients count this themselves, but could
  // cheat. So the server also counts the things that cost other players something.
  int32 usesLeft(const Account& account, ContentQuotaType quota, int32 subType = 1);
  void countUse(const Account& account, ContentQuotaType quota);

  std::map<int64, ServerGuild> guilds;
  ServerGuild* guildOf(const Account& account);
  Text guildName(const Account& account);
  void save(const ServerGuild& guild);  // its own record, not its members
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

  // Raised at a login, when the player has received their state and is about to enter the game.
  Event<Account&> entering;
  Event<Account&> returning;  // the client continues on a new connection, with its own state
  Event<Account&> leaving;    // the player is about to be logged out; `session` is still set
  Event<Account&, const PropertyStorage&> uploaded;  // the server has taken an upload
  Event<Account&> looksNew;                          // the player has a new name or stage
  Event<Account&> vanishing;                         // the account is about to be deleted
  // Raised at midnight, or at the server's next start if it was off then.
  Event<> dayBegan;
  // Raised before dayBegan on Saturdays, or at the server's next start if it was off then. Not raised in the
  // server's first week.
  Event<> weekBegan;
  Event<> timePassed;  // before each turn of the server, several times a second
  void passTime();

  ServerProperty server;
  void startPremiumBuff(DateTime until);
  bool maintenance = false;

 private:
  std::size_t savePart(const Account& account, const void* part);
  PropertyStorage newState(int64 no, std::string_view name) const;
  void saveSpareKey(const Account& account);
  void findLastTime();
  void readClock();

  // WorldLoading.cpp
  void loadAccounts();
  void restore(int64 no, PropertyStorage& state);
  void replaceLostUsers();
  void checkKeys();
  void loadGuilds();

  const Clock& clock_;
  int64 zone_ = 0, now_ = 0;
  int64 ahead_ = 0;  // see ahead()
  bool loaded_ = false;
  std::map<CommonDataType, std::string> packedTables_;
  std::map<std::string, int64, std::less<>> spareKeys_;  // accounts that have been played, by their keys
  std::optional<DataText> texts_;
};

// Returns a text that nobody can guess.
std::string makeSecret();
