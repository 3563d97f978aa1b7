// Players without a game, to see what a server bears: they log in, each with an account of its own, and stay.
#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "codec/Protocol.h"
#include "net/NetworkBridge.h"
#include "records/AccountProperties.h"

struct NetworkSettings;

class DummyClient {
 public:
  DummyClient(Network& network, int index, std::string userId);

  void Connect(const NetworkSettings& settings);
  void Update(double now);

  bool IsConnected() const { return bridge_.IsConnected(); }
  const Ref<UserProperty>& User() const { return user_; }  // once the server has let it in

  // The key of its new account.
  Event<const std::string&> AccountMade;

 private:
  void logIn();
  void hear(const Packet& packet);
  void read(PROTOCOL id, std::string_view payload);

  NetworkBridge bridge_;
  Subscription status_;
  std::string userName_, userId_;
  Ref<UserProperty> user_;

  // Numbered messages are read in the order of their numbers.
  struct Early {
    PROTOCOL id;
    std::string payload;
  };
  std::map<int32, Early> early_;
  int32 lastRecvSeqNo_ = 0;
};

class DummyClientManager {
 public:
  // Keeps the account keys in a file, for the next time.
  DummyClientManager(Network& network, const NetworkSettings& settings, std::filesystem::path keys);
  void Update(double now);
  const std::deque<DummyClient>& clients() const { return clients_; }

 private:
  std::filesystem::path keys_;
  std::vector<std::string> storedUserIdList_;
  std::deque<DummyClient> clients_;
  std::vector<Subscription> accounts_;
};
