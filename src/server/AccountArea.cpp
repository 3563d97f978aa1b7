#include <algorithm>
#include <cmath>
#include <ranges>

#include "codec/Frame.h"
#include "records/StateExchange.h"
#include "records/StateTable.h"
#include "records/messages/Account.h"
#include "records/messages/Connection.h"
#include "server/Areas.h"
#include "server/Rankings.h"
#include "server/RateLimit.h"
#include "server/World.h"
#include "tables/CommonData.h"

using enum PACKET_RESULT;

namespace {

constexpr double longestSilence = 60;  // seconds; a running client uploads every 15 seconds
constexpr int64 keptLogLines = 100'000;

template <class T>
bool isPresent(const Ref<T>& record) {
  return record != nullptr;
}
template <class Collection>
bool isPresent(const Collection& collection) {
  return !collection.absent();
}

std::string cut(const Text& text, std::size_t most) { return text.str().substr(0, most); }

// Returns the country code that a client has sent, or an empty text if it is too long or contains anything
// but letters and digits. This is checked because other players receive the code.
std::string countryCode(const Text& sent) {
  constexpr std::size_t longest = 8;
  const std::string& code = sent;
  bool plain = std::ranges::all_of(code, [](unsigned char sign) { return std::isalnum(sign); });
  return plain && code.size() <= longest ? code : "";
}

}  // namespace

class AccountArea : public Area {
 public:
  explicit AccountArea(World& world) : world_(world) {
    world.database.run(
        "CREATE TABLE IF NOT EXISTS client_log"
        " (no INTEGER PRIMARY KEY, time INTEGER, account INTEGER, type INTEGER, text TEXT)");
    world.database.run(
        "CREATE TABLE IF NOT EXISTS merger (no INTEGER PRIMARY KEY, new_level INTEGER, new_server INTEGER,"
        " other_server INTEGER, announced INTEGER)");
    Requests& requests = world.requests;
    requests.add(this, &AccountArea::version);
    requests.add(this, &AccountArea::download);
    requests.addUrgent(this, &AccountArea::create);
    requests.addUrgent(this, &AccountArea::connect);
    requests.addUrgent(this, &AccountArea::reconnect);
    requests.add(this, &AccountArea::remove);
    requests.add(this, &AccountArea::rename);
    requests.add(this, &AccountArea::upload);
    requests.add(this, &AccountArea::log);
    requests.add(this, &AccountArea::logAchievements);
    // Sends the player's name again after the connection broke, because the answer to a change of name may
    // have been lost.
    returning_ = world.returning.subscribe([](Account& player) {
      player.session->send(ChangeNickNameSuccessResPacket{player.user().UserName});
    });
  }

 private:
  void checkOpen(const Text& version) const {
    if (world_.maintenance) throw Refusal{SERVER_MAINTENANCE};
    if (version != gameVersion) throw Refusal{VERSION_CHANGED};
  }

  void checkAllowed(const Account& account) const {
    auto reason = static_cast<BlockReasonType>(account.user().BlockReason);
    if (reason == BlockReasonType::BLACKLIST) throw Refusal{CONNECT_BANNED};
    if (reason == BlockReasonType::TEMPBAN && world_.now() < account.user().BlockTime)
      throw Refusal{CONNECT_BANNED_TEMP};
  }

  VersionSuccessResPacket version(Session&, const VersionReqPacket& request) {
    checkOpen(request.PacketVer);
    VersionSuccessResPacket reply;
    for (int32 i = 1; i <= static_cast<int32>(CommonDataType::COUNT); ++i) {
      auto table = static_cast<CommonDataType>(i);
      reply.CommonDataVersions.push_back({world_.tableStore.version(table), table});
    }
    return reply;
  }

  DownloadDataSuccessResPacket download(Session&, const DownloadDataReqPacket& request) {
    const std::string& table = world_.packedTable(request.Type);
    if (table.empty()) throw Refusal{INVALID_PARAMETER};
    DownloadDataSuccessResPacket reply{request.Type, {}};
    reply.Data.assign(table.begin(), table.end());
    return reply;
  }

  // Creates an account. Each connection can create only one. `newAccounts_` limits the number for all
  // connections together, so that the disk doesn't fill up.
  CreateUserSuccessResPacket create(Session& session, const CreateUserReqPacket& request) {
    if (session.account || session.created) throw Refusal{INVALID_PARAMETER};
    const std::string name = request.Name.empty() ? World::nameless : world_.freeName(request.Name);
    if (!newAccounts_.admits(world_.now())) throw Refusal{ERROR};
    Account& account = world_.create(name);
    UserProperty& user = account.user();
    user.MarketType = static_cast<uint8>(request.MarketType);
    user.LanguageCode = static_cast<uint8>(std::max(request.Language, Language::KOREAN));
    user.CountryCode = countryCode(request.CountryCode);
    user.InstallationSource = request.InstallationSource;
    world_.save(account);
    session.created = true;
    return {SUCCESS, Secret(account.key), World::serverLevel, World::serverNo};
  }

  ConnectSuccessResPacket connect(Session& session, const ConnectReqPacket& request) {
    if (world_.maintenance) throw Refusal{SERVER_MAINTENANCE};
    Account* account = world_.findKey(request.Guid.str());
    if (!account) throw Refusal{CONNECT_INVALID_GUID};
    checkAllowed(*account);
    if (session.account && session.account != account) throw Refusal{CONNECT_DUPLICATED};
    if (const Session* before = account->session; before && before != &session) {
      if (session.heardAt - before->heardAt < longestSilence) throw Refusal{CONNECT_DUPLICATED};
      sendAway(*account);
    }
    account->key = request.Guid.str();  // the stored one may be damaged
    // Makes older tokens invalid: another device would use them to continue with an outdated state.
    account->lastToken.clear();

    enter(session, *account);
    UserProperty& user = account->user();
    user.LastLogin = world_.now();
    if (user.ForceSync) user.ForceSync = ForceSent;
    world_.save(*account, &PropertyStorage::UserProp);
    sendState(session, account->state);
    world_.entering(*account);

    ConnectSuccessResPacket reply;
    reply.ServerTime = world_.now();
    reply.ServerProp = std::make_shared<ServerProperty>(world_.server);
    // Seeded accounts are made to look older than the server. So players see the date of the first account
    // instead of the server's.
    reply.ServerProp->Created = world_.accounts.begin()->second->user().Created;
    reply.ServerProp->ActiveUserCount = static_cast<int32>(
        std::ranges::count_if(world_.accounts, [](auto& entry) { return entry.second->session != nullptr; }));
    world_.database.each("SELECT new_level, new_server, other_server, announced FROM merger",
                         [&reply](int32 level, int32 server, int32 other, int64 announced) {
                           reply.ServerMergerProp = std::make_shared<ServerMergerReservationProperty>(
                               ServerMergerReservationProperty{static_cast<int16>(level), server,
                                                               World::serverNo, other, DateTime(announced)});
                         });
    constexpr std::size_t shownWhileLoading = 3;
    reply.RankerList = rankedUsers(world_, ranking(world_, byStage), &StageRankingUser::MaxStageNo, byStage,
                                   shownWhileLoading);
    reply.ResumeToken = Secret(account->token);
    reply.TotalDataSize = world_.tableStore.totalDataSize();
    return reply;
  }

  ReconnectSuccessResPacket reconnect(Session& session, const ReconnectReqPacket& request) {
    checkOpen(request.PacketVer);
    Account* account = world_.findKey(request.Guid.str());
    if (!account) throw Refusal{RECONNECT_NO_PLAYER};
    const std::string& token = request.ResumeToken.str();
    if (token.empty() || (token != account->token && token != account->lastToken))
      throw Refusal{RECONNECT_EXPIRED};
    checkAllowed(*account);
    // If the player still has an old connection, it broke and the server hasn't noticed: close it.
    if (account->session && account->session != &session) sendAway(*account);
    account->lastToken = token;
    enter(session, *account);
    world_.returning(*account);  // sends the news that the player has missed
    return {world_.now(), Secret(account->token)};
  }

  void sendAway(Account& account) {
    account.session->close();
    world_.logOut(account);
  }

  void enter(Session& session, Account& account) {
    session.loggedIn = true;
    if (session.account) session.account->session = nullptr;
    session.account = &account;
    account.session = &session;
    account.token = makeSecret();
    world_.saveKeys(account);
  }

  // Sends each part of the state in its own message, or in several messages if its records don't fit into
  // one.
  static void sendState(Session& session, const PropertyStorage& state) {
    eachPart([&](const auto& part) {
      using Part = std::decay_t<decltype(part)>;
      typename Part::Message message;
      if constexpr (state::RecordOf<typename Part::Member>::single) {
        message.*part.login = state.*part.member;
        session.send(message);
      } else {
        auto& list = message.*part.login;
        list.makePresent();
        eachRecord(state.*part.member, [&](const auto& record) { list.push_back(record); });
        sendList(session, message, part.login);
      }
    });
  }
  template <class Message, class List>
  static void sendList(Session& session, Message& message, List Message::*field) {
    std::string payload = writePayload(message);
    List& list = message.*field;
    if (payload.size() <= frame::largestPayload || list.size() < 2)
      return session.send(protocolOf<Message>(), payload);
    Message rest;
    auto half = list.begin() + static_cast<std::ptrdiff_t>(list.size() / 2);
    (rest.*field).assign(half, list.end());
    list.erase(half, list.end());
    sendList(session, message, field);
    sendList(session, rest, field);
  }

  void remove(Account& player, const DeleteUserReqPacket&) { world_.remove(player); }

  ChangeNickNameSuccessResPacket rename(Account& player, const ChangeNickNameReqPacket& request) {
    player.user().UserName = world_.freeName(request.NewName, &player);
    world_.save(player, &PropertyStorage::UserProp);
    player.session->afterReply = [this, &player] { world_.looksNew(player); };
    return {player.user().UserName};
  }

  bool isPossible(const UserProperty& user) {
    auto isAmount = [](double amount) { return std::isfinite(amount) && amount >= 0; };
    const int32 beyondAll = world_.tables().MaxStageNo() + 1;
    return isAmount(user.BattlePower) && isAmount(user.Gold) && user.Diamond >= 0 && user.MaxStageNo >= 0 &&
           user.MaxStageNo <= beyondAll;
  }

  std::size_t saveParts(const Account& player, const PropertyStorage& upload) {
    std::size_t bytes = 0;
    eachPart([&](const auto& part) {
      if (part.owner != Owner::Server && isPresent(upload.*part.member))
        bytes += world_.save(player, part.member);
    });
    return bytes;
  }

  // Whether the state is too large: several times that of a player who has everything. Measuring a state
  // delays all players, so it is only done when `bytes`, an estimate that grows with each upload, is above
  // the limit.
  static bool isTooLarge(Account& player) {
    constexpr std::size_t largestState = 2 << 20;
    if (player.bytes > largestState)
      player.bytes = writeStream(wireTypeOf<PropertyStorage>(), &player.state).size();
    return player.bytes > largestState;
  }

  // Takes an upload, which has no answer. The whole upload is ignored if its account row has impossible
  // values or if the state would become too large.
  void upload(Account& player, const PropertySyncReqPacket& request) {
    if (!request.Storage) throw Refusal{INVALID_PARAMETER};
    // A large upload arrives in several messages, which are collected first. The last message is the one with
    // the account row. Then the whole upload is applied.
    Ref<PropertyStorage>& begun = player.session->begunUpload;
    if (begun)
      takeParts(*begun, *request.Storage);
    else
      begun = request.Storage;
    if (!begun->UserProp) return;
    const auto whole = std::exchange(begun, nullptr);
    const PropertyStorage& upload = *whole;
    if (!isPossible(*upload.UserProp)) throw Refusal{INVALID_PARAMETER};
    // The operator has changed the state on the server. Uploads are ignored until the client has loaded that
    // state at its next login.
    if (player.user().ForceSync == ForceAsked) return;

    const int32 stage = player.user().MaxStageNo;
    const PropertyStorage before = player.state;
    takeUpload(player.state, upload);
    if (Text& country = player.user().CountryCode; !country.absent()) country = countryCode(country);
    player.user().ForceSync = NotForced;
    player.user().LastLogout = world_.now();  // in case that the server ends before the player does
    player.bytes += saveParts(player, upload);
    if (isTooLarge(player)) {
      player.state = before;
      saveParts(player, upload);
      throw Refusal{INVALID_PARAMETER};
    }
    world_.uploaded(player, upload);
    if (player.user().MaxStageNo != stage) world_.looksNew(player);
  }

  void log(Account& player, const ClientLogReqPacket& request) {
    constexpr std::size_t longestLine = 300;
    std::string line = cut(request.ClientLog, longestLine);
    for (int64 value :
         {request.LogValue1, request.LogValue2, request.LogValue3, request.LogValue4, request.LogValue5})
      line += " " + std::to_string(value);
    write(player, request.LogType, line);
  }

  void logAchievements(Account& player, const AchievementAllReqPacket& request) {
    constexpr int32 mostLines = 1000;
    for (const auto& claimed : request.AchievementInfoList | std::views::take(mostLines))
      write(player, 0,
            fmt::format("achievement {} step {}: {} diamonds", claimed.Id, claimed.SubId, claimed.Value));
  }

  void write(const Account& player, int32 type, std::string_view line) {
    world_.database.run("INSERT INTO client_log (time, account, type, text) VALUES (?, ?, ?, ?)",
                        world_.now().ticks(), player.no(), type, line);
    world_.database.run("DELETE FROM client_log WHERE no <= (SELECT max(no) FROM client_log) - ?",
                        keptLogLines);
  }

  World& world_;
  RateLimit newAccounts_{2000, 3600};
  Subscription returning_;
};

NewArea makeAccountArea(World& world) { return std::make_unique<AccountArea>(world); }
