#include "player/account/PlayerLogin.h"

#include "app/Application.h"
#include "app/Popup.h"
#include "net/BinaryLog.h"
#include "net/ClientLogging.h"
#include "net/NetworkManager.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "player/social/GuildRequests.h"
#include "records/StateExchange.h"
#include "records/StateRules.h"
#include "records/messages/Connection.h"
#include "tables/CommonData.h"

namespace {

constexpr int32 storageVersion = PropertyStorage::STORAGE_VERSION;

PropertySnapshots& snapshots() { return BinaryLog::Instance->snapshots(); }

// Adds the records of a login message to the player's state. Each part of the state has its own message. If a
// list already has a record with the same id, most lists keep that record and ignore the new one.
template <class Message>
void take(const Message& message) {
  takeLogin(store(), message);
}
// The account row comes first. An earlier login may have been interrupted, so its records are removed.
void take(const ConnectUserNotifyPacket& message) {
  if (!player().ConnectSuccessReceived()) store().Reset(true);
  takeLogin(store(), message);
}
void take(const ConnectHeroNotifyPacket& message) {
  for (const auto& hero : message.PropList)
    if (const CreatureData* creature = hero ? tables().GetCreature(hero->DataId) : nullptr)
      store().AddHero(creature->Type, hero);
}
void take(const ConnectHeroStatusNotifyPacket& message) {
  for (const auto& status : message.PropList)
    if (status && tables().GetCreature(status->DataId)) store().AddHeroStatus(status);
}
void take(const ConnectRelicWarNotifyPacket& message) {
  store().RelicWarList.clear();
  takeLogin(store(), message);
  store().setDataChanged(PropertySyncType::RELIC_WAR);
}
void take(const ConnectRankingNotifyPacket& message) {
  // This message is also sent while the game is running, for example at midnight. The game's own counters may
  // be newer than the server's copy, so they are kept.
  if (const auto& ranking = message.RankingProp; ranking && player().ConnectSuccessReceived()) {
    store().UpdateDuelRank(ranking->Rank);
    store().UpdateDuelRewardRank(ranking->RewardRank, ranking->GetReward);
    Change().title(TitleGroup::DUEL);
  } else {
    takeLogin(store(), message);
  }
}
void take(const ConnectRaidRankingNotifyPacket& message) {
  for (const auto& ranking : message.PropList)
    if (ranking) store().SetRaidRankingProperty(ranking->RaidId, ranking);
}
void take(const ConnectWorldBossDamageNotifyPacket& message) {
  if (!message.Prop) return;
  store().SetWorldBossDamage(message.Prop);
  Player::OnWorldBossDamagePropChanged();
}

// Returns the state that this device has saved. It has no account if the files can't be used. Parts whose
// file is damaged or missing are copied from the server: an empty part would be uploaded, and then the server
// would lose it, too.
Ref<PropertyStorage> readLocalCopy(const PropertyStorage& server) {
  auto local = std::make_shared<PropertyStorage>(true);
  if (DataGame::Instance->clientStoredData.PropertyStorageVer < storageVersion) return local;
  std::vector<PropertySyncType> damaged = snapshots().Load(*local);
  if (local->UserNo() != server.UserNo()) return local;
  takeLostParts(*local, server, [&](PropertySyncType kind) {
    return !snapshots().FileExists(kind) || std::ranges::count(damaged, kind);
  });
  return local;
}

// Removes the damage in the relic war if a new week has started since the player last played.
void forgetLastSeason(PropertyStorage& state) {
  auto endOfSeason = [](DateTime day) {
    return GetChargingTime(ChargingIntervalType::CHARGING_INTERVAL_WEEKLY, 0, day);
  };
  if (endOfSeason(state.UserProp->LastUpdated) != endOfSeason(serverTime())) state.RelicWarList.clear();
}

// Takes the payment for requests that the server has carried out although their answer was lost.
void payForLostAnswers(const UserProperty& before) {
  using enum PROTOCOL;
  const Text name = store().UserName();
  if (Deposits::Instance->isUnpaid(CHANGE_NICKNAME_REQ) && name != before.UserName) {
    store().UpdateUserName(before.UserName);
    player().UpdateUserName(name);
  }
  if (before.GuildNo < 1) payForLostFounding();
}

void noteStorageVersion() {
  DataGame::Instance->clientStoredData.PropertyStorageVer = storageVersion;
  DataGame::Instance->SaveClientStoredData();
}

}  // namespace

void PlayerLogin::hearLogin(Component& owner) {
  eachPart([&](const auto& part) {
    using Message = typename std::decay_t<decltype(part)>::Message;
    owner.listen(received<Message>(), [](const Message& message) { take(message); });
  });
  owner.listen(received<ConnectSuccessResPacket>(),
               [this](const ConnectSuccessResPacket& answer) { connected(answer); });
}

// Chooses between the device's copy and the server's copy of the state.
void PlayerLogin::connected(const ConnectSuccessResPacket& answer) {
  if (player().ConnectSuccessReceived()) return;  // the game is already running with its state
  if (store().UserNo() < 1) return NetworkManager::Instance->GiveUp("no account has come");
  StageRankerList = answer.RankerList;
  if (answer.ServerProp) ServerProp = answer.ServerProp;
  ServerMergerProp = answer.ServerMergerProp;
  PropertyStorage& server = store();
  server.UserProp->ServerLevel = ServerProp->ServerLevel;
  server.UserProp->ServerNo = ServerProp->ServerNo;
  lastUpdatedTime = server.UserProp->LastUpdated;

  auto local = readLocalCopy(server);
  const UserProperty before = *local->UserProp;
  bool localIsNewer = false;
  if (local->UserNo() < 1 || local->UserNo() != server.UserNo()) {
    // There is no local copy, or it belongs to another player.
    snapshots().PutAside();
  } else if (DataGame::Instance->clientStoredData.PropertyStorageVer != storageVersion) {
    AppUpdated = true;
  } else if (lastUpdatedTime >= local->UserProp->LastUpdated) {
    noteStorageVersion();
    return ShowUserDataLoadPopup();
  } else {
    localIsNewer = true;
    lastUpdatedTime = local->UserProp->LastUpdated;
    if (!server.UserProp->ForceSync) {  // set by an operator who has repaired the server's copy
      takeServerParts(*local, server);
      forgetLastSeason(*local);
      player().useStorage(local);
    }
  }
  snapshots().ForceSaving(store());
  if (localIsNewer) store().SendAll();

  int64 tablesSize = DataGame::Instance->store().totalDataSize();
  if (answer.TotalDataSize != tablesSize)
    ClientLogging::Send(formatText("common data check, {0}", tablesSize),
                        ClientLoggingType::Common_Data_Check, tablesSize);
  noteStorageVersion();
  player().initGame();
  if (localIsNewer) payForLostAnswers(before);
}

void PlayerLogin::ShowUserDataLoadPopup() {
  Popup::ShowOKCancel({.title = GetText("TEXT_USERDATA_LOAD_TITLE"),
                       .content = GetText("TEXT_USERDATA_RESOLVE_LOAD_CONTENT", account().LastUpdated.text()),
                       .onOK =
                           [] {
                             snapshots().ForceSaving(store());
                             player().initGame();
                           },
                       .onCancel = [] { Application::Quit(); },
                       .size = Popup::ExpandedSize});
}
