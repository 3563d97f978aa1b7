// Bots: players without a game, to test how many players a server can handle. Each logs in with its own
// account, uploads a changed state every 15 seconds, and chats or requests a ranking in between. Bots can
// also fight the world boss.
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
  int unanswered = 0;  // requests without an answer so far
  int uploads = 0;
  int lostUploads = 0;    // uploads that the server had received but that a later login didn't return
  int errors = 0;         // refusals except in the chat, and unreadable login data
  double bossDamage = 0;  // reported damage
  int64 bytes = 0;        // of all messages, sent and received
};

class DummyClient {
 public:
  DummyClient(Network& network, int index, std::string userId, DummyTally& tally);

  void Connect(const NetworkSettings& settings);
  void Disconnect();  // the bot connects again by itself
  void Update(double now);

  // During the fight, the bot reports damage each second. It doesn't chat, and the only ranking it requests
  // is the boss's top five.
  void EnterWorldBoss();
  void LeaveWorldBoss();

  bool IsConnected() const { return bridge_.IsConnected(); }
  bool IsPlaying() const { return playing_; }
  // Returns the state that the server has sent at the last login. The first upload after a login contains all
  // of it.
  PropertyStorage& state() { return state_; }

  // Raised with the account's key when the server has created an account for this bot.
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
  int32 boss_ = 0;  // the boss that the bot fights; 0: none
  double nextBlow_ = 0;
  int turn_ = 0;
  // The bot's diamonds at each unanswered request. The bot gets a diamond with each upload, so the answer to
  // a request shows which uploads the server has received.
  std::deque<int64> diamondsAtRequests_;
  int64 diamondsHeard_ = 0;

  // A message that has arrived before one with a lower number. It waits until all earlier messages are
  // handled.
  struct Early {
    PROTOCOL id;
    std::string payload;
  };
  std::map<int32, Early> early_;
  int32 lastRecvSeqNo_ = 0;
};

class DummyClientManager {
 public:
  // `keys` is a file in which the account keys are saved for the next run.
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
