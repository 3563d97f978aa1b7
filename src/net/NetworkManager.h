// The game's connection to its server: finds the server, stays connected, sends what is asked and hands on
// what comes. It covers the screen while an answer is due, and tells the player when there is no connection.
#pragma once

#include <deque>
#include <memory>
#include <string>

#include "app/PopupManager.h"
#include "base/Clock.h"
#include "codec/Protocol.h"
#include "net/Messages.h"
#include "net/NetworkBridge.h"

// Where the services are; a server program on this machine offers all of them.
struct NetworkSettings {
  std::string host = "127.0.0.1";
  int lookupPort = 32000;  // tells where the game server is
  int gamePort = 26000;    // of the game server, should nobody tell; 0: then there is none
  int translationPort = 30000;
  int bots = 0;  // so many players without a game, in place of the real one
};

class DummyClientManager;

class NetworkManager : public SingletonObject<NetworkManager> {
 public:
  explicit NetworkManager(NetworkSettings settings = {});
  ~NetworkManager() override;

  // Finds the server and begins the login. Only the first call counts.
  void ConnectToServer();
  bool IsConnected() const { return bridge_ && bridge_->IsConnected(); }
  void Disconnect();
  bool ServerMaintenance() const { return serverMaintenance_; }
  // Whether something is due from the server: a connection or an answer.
  bool IsWaiting() const;
  bool AwaitsAnswerTo(PROTOCOL request) const;
  // The server is known to be at work on them: answers stay due, however long that takes.
  void KeepWaiting();
  bool IsAboutToSend() const { return IsConnected() && !sendingQueue_.empty(); }
  bool HasLoggedIn() const { return !resumeToken_.empty(); }

  // For the end of the game, when no more frames come. Both give up on a server that is silent for long.
  void AwaitAnswers();
  void AwaitDelivery();  // of all that has been sent

  struct Request {
    PROTOCOL id;
    std::string payload;
    GiveBack giveBack;
    double sent = 0;
  };
  // For send(...) in Messages.h. Requests go out once a frame.
  void Send(Request request);

  // The cover over the screen, and the line that says that tables are being fetched.
  void Loading(bool on);
  void SetVisibleDownloadText(bool visible);
  // The game stands still, and all that the player can do is leave. Maintenance stays until the end; without
  // it the server is called now and then, and the game goes on when it is back.
  void ConnectedStatePopup(bool serverMaintenance);

  // What the server has sent can't be played with: nothing more is heard, and the player can only leave.
  void GiveUp(std::string_view why);

  const NetworkSettings& settings() const { return settings_; }
  const DummyClientManager* bots() const { return bots_.get(); }  // null while a player plays
  Network& network() { return network_; }

  // The connection has broken: what was sent last may not have arrived.
  inline static Event<> ConnectionLostEvent;
  // A request is about to go out; it has been done as it was asked, and whoever waits for it hears so next.
  inline static Event<Request&> SendingEvent;
  inline static Event<PROTOCOL> AnsweredEvent;

  void PreInit() override;

 private:
  void lookUp();
  Routine waitForLookup();
  void useServer(const std::string& address);
  bool isServerKnown() const { return inquiryConnected_ || settings_.gamePort != 0; }
  void connect(const std::string& host, int port);
  void startBots(const std::string& host, int port);
  Routine checkConnectSuccess();
  void onStatusChanged(NetworkEvent event);
  void callLater();
  void logIn();

  void showState();
  void goOn();
  void networkLoading(const Message& message);

  void frameStep();
  void exchange();
  void whileConnected(const std::function<bool()>& isDone);
  void onReceived(const Packet& packet);
  GiveBack answered(PROTOCOL request);

  NetworkSettings settings_;
  SystemClock clock_;
  Network network_;
  std::unique_ptr<NetworkBridge> bridge_;
  std::unique_ptr<DummyClientManager> bots_;
  std::deque<Request> sendingQueue_, unanswered_;

  Text resumeToken_;           // empty before the first login
  int reconnectingCount_ = 0;  // logins resumed without an answer
  bool noResponse_ = true;
  bool lookingUp_ = false;
  bool inquiryConnected_ = false;
  bool serverMaintenance_ = false;
  bool failed_ = false;  // has given up
  double retryAt_ = -1;  // real time; below 0: not at all

  Node* loadingScreen_ = nullptr;
  Node* spinner_ = nullptr;
  Node* downloadText_ = nullptr;
  enum class State { Fine, NotConnected, Maintenance } state_ = State::Fine;
  Weak<StackPopup> statePopup_;
  double timeScale_ = 1;  // before the game was stopped
};
