// What all players share: their accounts with everything they own, the guilds, and the rules. The areas of
// the game work on it (Areas.h), on the server's thread alone.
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

// Whether the client has to take the server's copy of the state at its next login: asked for, or sent to it
// and not yet confirmed by an upload.
enum ForceSync : uint8 { NotForced, ForceAsked, ForceSent };

struct Account {
  // Both open the account. The token goes with a login; the one before stays good, for its successor may have
  // got lost on the way.
  std::string key, token, lastToken;
  PropertyStorage state;
  std::size_t bytes = 0;       // of the state, written out, at most: see AccountArea::upload
  Session* session = nullptr;  // while the player is there

  int64 no() const { return state.UserNo(); }
  UserProperty& user() const { return *state.UserProp; }
  const std::string& name() const { return user().UserName; }
};

// The game has a Guild of its own, and both end up in one program: this one's functions need other symbols.
inline namespace onServer {
struct Guild {
  Ref<GuildProperty> record;
  std::map<int64, Ref<GuildMemberProperty>> members;  // by account
};
}  // namespace onServer

class World {
 public:
  static constexpr int32 serverNo = 1;
  static constexpr int16 serverLevel = 1;
  static constexpr const char* nameless = "knight";  // who hasn't chosen a name yet

  World(Database& database, TableStore tables, const Clock& clock, uint64 seed);

  Database& database;
  Requests requests;
  TableStore tableStore;
  Random random;
  // Read when they are first needed: a player who comes back can log in without them.
  const CommonData& tables();
  // Takes a table's XML text in place of the game's own; games fetch it at their next login. False when it
  // can't be read: then the game's own one counts.
  bool changeTable(CommonDataType table, const std::string& document);
  // Changes the text of the table that counts, for as long as the server runs.
  void amendTable(CommonDataType table, const std::function<std::string(const std::string&)>& change);
  // As games fetch it; empty when there is no such table.
  const std::string& packedTable(CommonDataType table);
  // It keeps the time zone in which the server first ran: summer time and journeys don't move it.
  DateTime now() const { return DateTime(clock_.utcTime().ticks() + zone_, DateTimeKind::Local); }
  // The game's texts in the language of that player, until somebody else's are asked for.
  const DataText& textsFor(const Account& reader);

  std::map<int64, std::unique_ptr<Account>> accounts;
  Account* find(int64 no) const;
  Account* findKey(std::string_view key) const;
  Account* findName(std::string_view name) const;
  // With what every player begins with, still to be saved. Names are taken as they come: see freeName.
  Account& create(std::string_view name);
  void remove(Account& account);
  // His connection may stay, as that of somebody who hasn't logged in.
  void logOut(Account& account);
  // The name as it is stored. Refuses one that is no name, or somebody else's.
  std::string freeName(std::string_view wish, const Account* account = nullptr) const;

  // Stores parts of an account's state, by their names in the state table, or all of it. Returns how many
  // bytes the parts have, written out.
  std::size_t save(const Account& account, std::initializer_list<std::string_view> parts);
  void save(const Account& account);
  void saveKeys(const Account& account);

  // Uses of today. A game counts its own; the server counts those by which others lose.
  int32 usesLeft(const Account& account, ContentQuotaType quota, int32 subType = 1);
  void countUse(const Account& account, ContentQuotaType quota, int32 times = 1);  // -1: it was none

  std::map<int64, Guild> guilds;
  Guild* guildOf(const Account& account);
  Text guildName(const Account& account);
  void save(const Guild& guild);  // its own record
  void save(const GuildMemberProperty& member);

  // To everybody who is logged in and for whom it is.
  template <class Record, class For>
  void tellAll(const Record& record, For isFor) {
    std::string payload;
    for (auto& [no, account] : accounts) {
      if (!account->session || !isFor(*account)) continue;
      if (payload.empty()) payload = writePayload(record);
      account->session->send(protocolOf<Record>(), payload);
    }
  }

  // A player has got his state and is about to be let in.
  Event<Account&> entering;
  Event<Account&> returning;                         // on a new connection, with the state that he had
  Event<Account&, const PropertyStorage&> uploaded;  // and the server has taken it
  Event<Account&> looksNew;                          // others see another name or stage of his
  Event<Account&> vanishing;                         // his account is about to be deleted
  // Also raised when the server was off at midnight.
  Event<> dayBegan;
  Event<> weekBegan;   // on Saturday, before the day does; not for the server's very first week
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

// A text that nobody can guess.
std::string makeSecret();
