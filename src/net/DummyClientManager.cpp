#include "net/DummyClientManager.h"

#include <fmt/ranges.h>

#include <cmath>
#include <sstream>

#include "app/DataGame.h"
#include "base/Files.h"
#include "codec/Payload.h"
#include "net/NetworkManager.h"
#include "records/StateExchange.h"
#include "records/StateRules.h"
#include "records/messages/Chat.h"
#include "records/messages/Connection.h"
#include "records/messages/Ranking.h"
#include "records/messages/WorldBoss.h"

namespace {
constexpr double uploadPause = 15, requestPause = 3;  // seconds
}

DummyClient::DummyClient(Network& network, int index, std::string userId, DummyTally& tally)
    : bridge_(network),
      tally_(tally),
      index_(index),
      userName_(fmt::format("bot{}", index + 1)),
      userId_(std::move(userId)) {
  status_ = bridge_.NetworkStatusChangedEvent.subscribe([this](NetworkEvent event) {
    leave();
    if (event == NetworkEvent::Connected) logIn();
  });
}

void DummyClient::Connect(const NetworkSettings& settings) {
  leave();
  bridge_.Connect(settings.host, settings.gamePort);
}

void DummyClient::Disconnect() {
  leave();
  bridge_.Disconnect();
}

void DummyClient::Update(double now) {
  now_ = now;
  bridge_.Update(now);
  if (IsConnected()) bridge_.Receive([this](const Packet& packet) { hear(packet); });
  if (playing_ && now >= nextUpload_) upload();
  if (playing_ && now >= nextRequest_) ask();
  if (boss_ && now >= nextBlow_) strike();
}

void DummyClient::EnterWorldBoss() {
  awaitAnswer();
  send(WorldBossEnterReqPacket());
}

// Leaves the fight by reporting a damage of 0, and sends another request. Its answer shows that the server
// has received all damage.
void DummyClient::LeaveWorldBoss() {
  send(WorldBossDamageReqPacket{std::exchange(boss_, 0), 0});
  ask();
}

void DummyClient::strike() {
  nextBlow_ = now_ + 1;
  const double damage = 1000 + index_;
  tally_.bossDamage += damage;
  send(WorldBossDamageReqPacket{boss_, damage});
}

template <class Request>
void DummyClient::send(const Request& request, PROTOCOL id) {
  std::string payload = writePayload(request);
  tally_.bytes += std::ssize(payload);
  bridge_.Send({static_cast<int32>(id), 0, payload});
}

void DummyClient::logIn() {
  state_.Reset(true);
  if (userId_.empty()) return send(CreateUserReqPacket{userName_});
  DataGame* device = DataGame::Instance;
  send(ConnectReqPacket{userId_, device ? device->clientStoredData.Language : Language::ENGLISH});
}

void DummyClient::leave() {
  boss_ = 0;
  tally_.playing -= std::exchange(playing_, false);
  tally_.unanswered -= static_cast<int>(std::exchange(diamondsAtRequests_, {}).size());
}

void DummyClient::hear(const Packet& packet) {
  tally_.bytes += std::ssize(packet.payload);
  auto id = static_cast<PROTOCOL>(packet.protocol);
  if (packet.seqNo == 0) return read(id, packet.payload);
  early_[packet.seqNo] = {id, std::string(packet.payload)};
  for (auto next = early_.find(lastRecvSeqNo_ + 1); next != early_.end();
       next = early_.find(lastRecvSeqNo_ + 1)) {
    read(next->second.id, next->second.payload);
    ++lastRecvSeqNo_;
    early_.erase(next);
  }
}

void DummyClient::read(PROTOCOL id, std::string_view payload) {
  const Message* message = findMessage(static_cast<int32>(id));
  if (!message) return;
  const bool refusal = message->role() == Message::Refuses;
  // With a fast clock, bots chat more often than the server allows. These refusals don't count as errors.
  tally_.errors += refusal && id != PROTOCOL::CHAT_FAIL;
  if ((refusal || message->role() == Message::Answers) && !diamondsAtRequests_.empty()) {
    diamondsHeard_ = diamondsAtRequests_.front();
    diamondsAtRequests_.pop_front();
    --tally_.unanswered;
  }

  if (CreateUserSuccessResPacket made; id == PROTOCOL::CREATE_USER_RES && readPayload(payload, made)) {
    userId_ = made.Guid;
    AccountMade(userId_);
    logIn();
  }
  if (WorldBossEnterResPacket entry; id == PROTOCOL::WORLD_BOSS_ENTER_RES && readPayload(payload, entry))
    boss_ = entry.BossId;
  eachPart([&](const auto& part) {
    using Part = typename std::decay_t<decltype(part)>::Message;
    if (id != protocolOf<Part>()) return;
    Part records;
    tally_.errors += !readPayload(payload, records);
    takeLogin(state_, records);
  });
  if (id == PROTOCOL::CONNECT_RES && !playing_) beginToPlay();
}

void DummyClient::beginToPlay() {
  playing_ = true;
  uploaded_ = false;
  ++tally_.playing;
  tally_.lostUploads += static_cast<int>(std::max<int64>(0, diamondsHeard_ - state_.UserProp->Diamond));
  diamondsHeard_ = state_.UserProp->Diamond;
  // Spreads the bots over time, however many there are.
  const double share = std::fmod((index_ + 1) * 0.618, 1);
  nextUpload_ = now_ + uploadPause * share;
  nextRequest_ = now_ + requestPause * share;
}

void DummyClient::upload() {
  nextUpload_ = now_ + uploadPause;
  nextRequest_ = now_;
  ++state_.UserProp->Diamond;
  ++tally_.uploads;
  // The first upload has all parts. Later uploads only have the parts that change while a hero hunts.
  auto changed = [all = !std::exchange(uploaded_, true)](PropertySyncType kind) {
    using enum PropertySyncType;
    return all || kind == HERO || kind == ITEM || kind == ACHIEVEMENT || kind == EQUIPMENT;
  };
  send(PropertySyncReqPacket{makeUpload(state_, changed)});
}

void DummyClient::awaitAnswer() {
  diamondsAtRequests_.push_back(state_.UserProp->Diamond);
  ++tally_.unanswered;
}

void DummyClient::ask() {
  nextRequest_ = now_ + requestPause;
  awaitAnswer();
  if (boss_)
    return send(WorldBossRankingReqPacket{WorldBossRankingType::LIVE_TOP5},
                PROTOCOL::WORLD_BOSS_LIVE_TOP5_REQ);
  switch ((index_ + ++turn_) % 3) {
    case 0:
      return send(ChatReqPacket{.Message = fmt::format("This is line {}.", turn_)});
    case 1:
      return send(StageRankingReqPacket());
    default:
      return send(BattlePowerRankingReqPacket());
  }
}

DummyClientManager::DummyClientManager(Network& network, const NetworkSettings& settings,
                                       std::filesystem::path keys)
    : keys_(std::move(keys)) {
  std::istringstream stored(readFile(keys_).value_or(""));
  for (std::string key; std::getline(stored, key);) storedUserIdList_.push_back(key);
  std::size_t known = storedUserIdList_.size();
  for (int i = 0; i < settings.bots; ++i) {
    auto place = static_cast<std::size_t>(i);
    DummyClient& client =
        clients_.emplace_back(network, i, place < known ? storedUserIdList_[place] : "", tally_);
    accounts_.push_back(client.AccountMade.subscribe([this](const std::string& key) {
      storedUserIdList_.push_back(key);
      writeFile(keys_, fmt::format("{}\n", fmt::join(storedUserIdList_, "\n")));
    }));
    client.Connect(settings);
  }
}

void DummyClientManager::Update(double now) {
  for (DummyClient& client : clients_) client.Update(now);
}
