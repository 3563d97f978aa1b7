// The game's connection to its server: finds the server, keeps the connection open, sends requests and
// distributes answers. It covers the screen while the player has to wait for an answer, and informs the
// player if there is no connection.
#pragma once

#include <deque>
#include <memory>
#include <string>

#include "app/PopupManager.h"
#include "base/Clock.h"
#include "codec/Protocol.h"
#include "net/Messages.h"
#include "net/NetworkBridge.h"

// The addresses of the services. A server program on this machine offers all of them.
struct NetworkSettings {
  std::string host = "127.0.0.1";
  int lookupPort = 32000;  // returns the address of the game server
  int gamePort = 26000;    // of a game server to use if the lookup fails; 0: none
  int translationPort = 30000;
  int bots = 0;  // number of bots that play instead of the real player
};

class DummyClientManager;

class NetworkManager : public SingletonObject<NetworkManager> {
 public:
  explicit NetworkManager(NetworkSettings settings = {});
  ~NetworkManager() override;

  // Finds the server and starts the login. Only the first call has an effect.
  void ConnectToServer();
  bool IsConnected() const { return bridge_ && bridge_->IsConnected(); }
  void Disconnect();
  bool ServerMaintenance() const { return serverMaintenance_; }
  // Whether a connection or an answer is awaited.
  bool IsWaiting() const;
  bool AwaitsAnswerTo(PROTOCOL request) const;
  // Whether the request was sent and its answer is still awaited.
  bool HasSent(PROTOCOL request) const;
  // Extends the wait for answers, because the server is known to be working on them.
  void KeepWaiting();
  bool IsAboutToSend() const { return IsConnected() && !sendingQueue_.empty(); }
  bool HasLoggedIn() const { return !resumeToken_.empty(); }

  // Call these when the game closes and there are no more frames. Both wait for 15 seconds at most.
  void AwaitAnswers();
  void AwaitDelivery();  // waits until everything that was sent has arrived

  struct Request {
    PROTOCOL id;
    std::string payload;
    GiveBack giveBack;
    double sent = 0;
  };
  // Used by send(...) in Messages.h. The request waits in a queue, and each frame sends the whole queue.
  void Send(Request request);

  // Loading() covers the screen. SetVisibleDownloadText() shows the line that says that tables are being
  // downloaded.
  void Loading(bool on);
  void SetVisibleDownloadText(bool visible);
  // Stops the game and shows why; the player can only leave. If the reason isn't the server's maintenance,
  // the game continues by itself as soon as the server answers.
  void ConnectedStatePopup(bool serverMaintenance);

  // Called if the server has sent data that can't be used. All later messages are ignored, and the player can
  // only leave.
  void GiveUp(std::string_view why);

  const NetworkSettings& settings() const { return settings_; }
  const DummyClientManager* bots() const { return bots_.get(); }  // null if a real player plays
  Network& network() { return network_; }

  // Raised when the connection has broken. The last messages may not have arrived.
  inline static Event<> ConnectionLostEvent;
  // SendingEvent: a request is about to be sent. AnsweredEvent: a request has succeeded; raised before the
  // listeners of the answer itself are called.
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
  int reconnectingCount_ = 0;  // attempts to resume the login since the last success
  bool noResponse_ = true;
  bool lookingUp_ = false;
  bool inquiryConnected_ = false;
  bool serverMaintenance_ = false;
  bool failed_ = false;  // GiveUp() was called
  double retryAt_ = -1;  // real time; below 0: never

  Node* loadingScreen_ = nullptr;
  Node* spinner_ = nullptr;
  Node* downloadText_ = nullptr;
  enum class State { Fine, NotConnected, Maintenance } state_ = State::Fine;
  Weak<StackPopup> statePopup_;
  double timeScale_ = 1;  // from before the game was stopped
};
