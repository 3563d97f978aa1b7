#include "net/DummyClientManager.h"

#include <fmt/ranges.h>

#include <sstream>

#include "app/DataGame.h"
#include "base/Files.h"
#include "codec/Payload.h"
#include "net/NetworkManager.h"
#include "records/messages/Connection.h"
#include "records/messages/LoginData.h"

DummyClient::DummyClient(Network& network, int index, std::string userId)
    : bridge_(network), userName_(fmt::format("bot{}", index + 1)), userId_(std::move(userId)) {
  status_ = bridge_.NetworkStatusChangedEvent.subscribe([this](NetworkEvent event) {
    if (event == NetworkEvent::Connected) logIn();
  });
}

void DummyClient::Connect(const NetworkSettings& settings) {
  bridge_.Connect(settings.host, settings.gamePort);
}

void DummyClient::Update(double now) {
  bridge_.Update(now);
  bridge_.Receive([this](const Packet& packet) { hear(packet); });
}

void DummyClient::logIn() {
  auto say = [this]<class Request>(const Request& request) {
    bridge_.Send({static_cast<int32>(protocolOf<Request>()), 0, writePayload(request)});
  };
  if (userId_.empty())
    say(CreateUserReqPacket{userName_});
  else
    say(ConnectReqPacket{userId_, DataGame::Instance->clientStoredData.Language});
}

void DummyClient::hear(const Packet& packet) {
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
  if (CreateUserSuccessResPacket made; id == PROTOCOL::CREATE_USER_RES && readPayload(payload, made)) {
    userId_ = made.Guid;
    AccountMade(userId_);
  }
  if (ConnectUserNotifyPacket account; id == PROTOCOL::CONNECT_USER_NOTIFY && readPayload(payload, account))
    user_ = account.UserProperty;
}

DummyClientManager::DummyClientManager(Network& network, const NetworkSettings& settings,
                                       std::filesystem::path keys)
    : keys_(std::move(keys)) {
  std::istringstream stored(readFile(keys_).value_or(""));
  for (std::string key; std::getline(stored, key);) storedUserIdList_.push_back(key);
  std::size_t known = storedUserIdList_.size();
  for (int i = 0; i < settings.bots; ++i) {
    auto place = static_cast<std::size_t>(i);
    DummyClient& client = clients_.emplace_back(network, i, place < known ? storedUserIdList_[place] : "");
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
