// Players without a game, to see what a server bears. They log in, each with an account of its own, upload a
// changed state every 15 seconds, and chat or ask for a ranking in between. They can fight the world boss,
// too.
#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "codec/Protocol.h"
#include "net/NetworkBridge.h"
#include "records/PropertyStorage.h"

struct NetworkSettings;

struct DummyTally {
  int playing = 0;     // bots that are logged in
  int unanswered = 0;  // requests
  int uploads = 0;
  int lostUploads = 0;    // that the server had heard, and that a later login didn't bring back
  int errors = 0;         // refusals, and what can't be read
  double bossDamage = 0;  // that was reported
  int64 bytes = 0;        // of messages, both ways
};

class DummyClient {
 public:
  DummyClient(Network& network, int index, std::string userId, DummyTally& tally);

  void Connect(const NetworkSettings& settings);
  void Disconnect();  // it comes back by itself
  void Update(double now);

  // In the fight it reports a blow each second, and asks for the best five in place of other rankings.
  void EnterWorldBoss();
  void LeaveWorldBoss();

  bool IsPlaying() const { return playing_; }
  // What the last login has brought. The first upload behind a login holds all of it.
  PropertyStorage& state() { return state_; }

  // The key of its new account.
  Event<const std::string&> AccountMade;

 private:
  template <class Request>
  void send(const Request& request, PROTOCOL id = protocolOf<Request>());
  void logIn();
  void leave();
  void hear(const Packet& packet);
  void read(PROTOCOL id, std::string_view payload);
  void beginToPlay();
  void upload();
  void ask();
  void awaitAnswer();
  void strike();

  NetworkBridge bridge_;
  Subscription status_;
  DummyTally& tally_;
  int index_;
  std::string userName_, userId_;
  PropertyStorage state_{true};

  bool playing_ = false, uploaded_ = false;
  double now_ = 0, nextUpload_ = 0, nextRequest_ = 0;
  int32 boss_ = 0;  // that it fights
  double nextBlow_ = 0;
  int turn_ = 0;
  // Each upload has a diamond more. An answer shows that the server has heard the uploads before its request.
  std::deque<int64> diamondsAtRequests_;
  int64 diamondsHeard_ = 0;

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
  std::deque<DummyClient>& clients() { return clients_; }
  const DummyTally& tally() const { return tally_; }

 private:
  std::filesystem::path keys_;
  std::vector<std::string> storedUserIdList_;
  DummyTally tally_;
  std::deque<DummyClient> clients_;
  std::vector<Subscription> accounts_;
};
