#include "net/NetworkManager.h"

#include <algorithm>
#include <thread>

#include "app/Application.h"
#include "app/DataGame.h"
#include "app/Popup.h"
#include "base/ReadNumber.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "net/BinaryLog.h"
#include "net/DataPlay.h"
#include "net/DummyClientManager.h"
#include "records/messages/Connection.h"

namespace {

constexpr double lookupPatience = 10, answerPatience = 15;  // seconds of game time
constexpr double longestWait = 15;                          // seconds that a fast run waits for an answer
constexpr double longestCover = 5;   // real seconds that the screen stays covered without an answer
constexpr double retryPause = 5;     // real seconds between tries to reach the server
constexpr double lastPatience = 15;  // real seconds that the game waits for answers when it closes
constexpr int mostResumes = 3;

// Gives back the cost of requests that won't be answered any more.
void giveBack(const std::deque<NetworkManager::Request>& requests) {
  for (const auto& request : requests)
    if (request.giveBack) request.giveBack();
}

// Returns the reason for a refusal, or ERROR if the message can't be read.
PACKET_RESULT readRefusal(const Message& message, std::string_view payload) {
  PACKET_RESULT result = PACKET_RESULT::ERROR;
  auto stream = unpackStream(payload);
  return stream && readStream(*stream, *findWireType(message.record), &result) ? result
                                                                               : PACKET_RESULT::ERROR;
}

}  // namespace

NetworkManager::NetworkManager(NetworkSettings settings) : settings_(std::move(settings)), network_(clock_) {}
NetworkManager::~NetworkManager() = default;

void NetworkManager::PreInit() {
  listen(engine().beforeSteps, &NetworkManager::frameStep);
  auto keepToken = [this](const auto& answer) {
    resumeToken_ = answer.ResumeToken;
    reconnectingCount_ = 0;
  };
  listen(received<ConnectSuccessResPacket>(), keepToken);
  listen(received<ReconnectSuccessResPacket>(), keepToken);
  listen(received<PROTOCOL::SERVER_MAINTENANCE_NOTIFY>(), [this] {
    serverMaintenance_ = true;
    ConnectedStatePopup(true);
  });

  if (Node* screen = engine().templates->make("NetworkLoading", node())) {
    loadingScreen_ = screen->find("Loading");
    spinner_ = screen->find("Image");
    downloadText_ = screen->find("Downloading");
  }
}

// Finding the server

void NetworkManager::ConnectToServer() {
  if (bridge_) return;
  bridge_ = std::make_unique<NetworkBridge>(network_);
  listen(bridge_->NetworkStatusChangedEvent, &NetworkManager::onStatusChanged);
  Loading(true);
  lookUp();
  start(waitForLookup());
}

void NetworkManager::lookUp() {
  lookingUp_ = true;
  network_.ask(settings_.host, settings_.lookupPort, gameVersion,
               [this, &engine = engine(), self = Weak<Living>(this)](std::optional<std::string> answer) {
                 engine.post(self, [this, answer] {
                   lookingUp_ = false;
                   if (answer) useServer(*answer);
                   if (!isServerKnown()) callLater();
                 });
               });
}

Routine NetworkManager::waitForLookup() {
  co_await seconds(lookupPatience);
  if (inquiryConnected_) co_return;
  if (isServerKnown())
    connect(settings_.host, settings_.gamePort);
  else
    ConnectedStatePopup(false);
}

// Reads the answer: an address and a port, separated by a colon. After another colon, more may follow.
void NetworkManager::useServer(const std::string& address) {
  const std::size_t colon = address.find(':');
  const std::string behind = colon == address.npos ? "" : address.substr(colon + 1);
  const int port = readNumber<uint16>(behind.substr(0, behind.find(':'))).value_or(0);
  if (colon == 0 || port == 0) return logWarning("\"{}\" isn't the address of a server", address);
  inquiryConnected_ = true;
  connect(address.substr(0, colon), port);
}

void NetworkManager::connect(const std::string& host, int port) {
  if (settings_.bots > 0) return startBots(host, port);
  if (!IsConnected()) bridge_->Connect(host, port);
  start(checkConnectSuccess());
}

void NetworkManager::startBots(const std::string& host, int port) {
  if (bots_) return;
  Loading(false);
  NetworkSettings found = settings_;
  found.host = host;
  found.gamePort = port;
  bots_ = std::make_unique<DummyClientManager>(network_, found,
                                               Application::settings().data / "StoredUserIdList");
}

Routine NetworkManager::checkConnectSuccess() {
  co_await seconds(answerPatience);
  if (noResponse_) ConnectedStatePopup(false);
}

// The connection, and waiting for answers

void NetworkManager::onStatusChanged(NetworkEvent event) {
  logInfo("connection: {}", nameOf(event));
  retryAt_ = -1;
  if (failed_) return;
  if (event == NetworkEvent::Disconnected) {
    ConnectionLostEvent();
    giveBack(std::exchange(unanswered_, {}));
  }
  if (serverMaintenance_) return ConnectedStatePopup(true);
  switch (event) {
    case NetworkEvent::Connected:
      Loading(false);
      goOn();
      return logIn();
    case NetworkEvent::Disconnected:
      return Loading(true);
    case NetworkEvent::NotConnected:
      return callLater();
  }
}

void NetworkManager::callLater() {
  retryAt_ = engine().time.realNow + retryPause;
  ConnectedStatePopup(false);
}

void NetworkManager::logIn() {
  // Requests that have waited for the connection are sent after the login. If the game has never logged in,
  // they belong to an earlier try to log in, and are dropped.
  auto waiting = std::exchange(sendingQueue_, {});
  // Damage reports for the world boss are dropped: the login shows how much damage has arrived, and the rest
  // is reported again.
  std::erase_if(waiting,
                [](const Request& request) { return request.id == PROTOCOL::WORLD_BOSS_DAMAGE_REQ; });
  const Text guid = DataGame::Instance->clientStoredData.Guid;
  if (resumeToken_.empty()) {
    send(VersionReqPacket{gameVersion, static_cast<int32>(CommonDataType::COUNT),
                          guid.empty() ? Text() : guid});
  } else if (reconnectingCount_++ < mostResumes) {
    send(ReconnectReqPacket{guid, resumeToken_, gameVersion});
    std::ranges::move(waiting, std::back_inserter(sendingQueue_));
  } else {
    giveBack(waiting);
    ConnectedStatePopup(false);
  }
}

void NetworkManager::Disconnect() {
  if (bridge_) bridge_->Disconnect();
}

bool NetworkManager::IsWaiting() const {
  if (bots_) return bots_->tally().playing < settings_.bots || bots_->tally().unanswered > 0;
  if (!bridge_) return false;
  if (state_ != State::Fine) return bridge_->IsConnecting();
  bool answerIsDue = !unanswered_.empty() && clock_.seconds() - unanswered_.back().sent < longestWait;
  return lookingUp_ || bridge_->IsConnecting() || !sendingQueue_.empty() || answerIsDue;
}

bool NetworkManager::AwaitsAnswerTo(PROTOCOL request) const {
  return std::ranges::count(sendingQueue_, request, &Request::id) > 0 || HasSent(request);
}

bool NetworkManager::HasSent(PROTOCOL request) const {
  return std::ranges::count(unanswered_, request, &Request::id) > 0;
}

void NetworkManager::KeepWaiting() {
  if (!unanswered_.empty()) unanswered_.back().sent = clock_.seconds();
}

// What the player sees of the connection

void NetworkManager::Loading(bool on) {
  if (loadingScreen_) loadingScreen_->setActive(on);
}

void NetworkManager::SetVisibleDownloadText(bool visible) {
  if (downloadText_) downloadText_->setActive(visible);
}

void NetworkManager::networkLoading(const Message& message) {
  if (message.busy == Message::Keeps) return;
  Loading(message.busy == Message::Shows);
  if (message.busy == Message::Hides) noResponse_ = false;
}

void NetworkManager::ConnectedStatePopup(bool serverMaintenance) {
  State state = serverMaintenance ? State::Maintenance : State::NotConnected;
  if (state_ == state) return;
  if (state_ == State::Fine) timeScale_ = std::exchange(engine().time.scale, 0);
  state_ = state;
  if (statePopup_) statePopup_->Hide();
  Loading(false);
  SetVisibleDownloadText(false);
}

void NetworkManager::GiveUp(std::string_view why) {
  logError("the login has failed: {}", why);
  failed_ = true;
  ConnectedStatePopup(false);
}

void NetworkManager::showState() {
  bool maintenance = state_ == State::Maintenance;
  const bool hasHomePage = !Application::addresses().homePage.empty();
  statePopup_ = Popup::ShowOKCancel(
      {.title = GetText(maintenance ? "TEXT_SERVER_MAINTENANCE_TITLE" : "TEXT_NONE_CONNECTED_SERVER_TITLE"),
       .content =
           GetText(maintenance ? "TEXT_SERVER_MAINTENANCE_POPUP_NOTICE" : "TEXT_NONE_CONNECTED_SERVER_BODY"),
       .onOK =
           [] {
             Application::OpenURL(Application::addresses().homePage);
             Application::Quit();
           },
       .onCancel = hasHomePage ? &Application::Quit : nullptr,
       .okAlias = hasHomePage ? "TEXT_HOMEPAGE" : "TEXT_QUIT",
       .cancelAlias = "TEXT_QUIT"});
}

void NetworkManager::goOn() {
  if (state_ != State::NotConnected) return;
  state_ = State::Fine;
  engine().time.scale = timeScale_;
  if (statePopup_) statePopup_->Hide();
}

// Sending and receiving

void NetworkManager::frameStep() {
  constexpr float turn = 360 * Time::fixedStep;
  if (spinner_) spinner_->rotation -= turn;
  // Shows why the game has stopped, and shows it again if the back key has closed the window.
  if (state_ != State::Fine && !statePopup_) showState();

  if (bots_) bots_->Update(engine().time.realNow);
  if (!bridge_) return;
  bridge_->Update(engine().time.realNow);
  if (retryAt_ >= 0 && engine().time.realNow >= retryAt_) {
    retryAt_ = -1;
    if (isServerKnown())
      bridge_->ConnectAgain();
    else
      lookUp();
  }
  exchange();
}

void NetworkManager::exchange() {
  if (!IsConnected()) return;
  if (HasLoggedIn() && !unanswered_.empty() && clock_.seconds() - unanswered_.back().sent > longestCover)
    Loading(false);
  bridge_->Receive([this](const Packet& packet) { Engine::guard("message", [&] { onReceived(packet); }); });
  if (!sendingQueue_.empty()) BinaryLog::Instance->SaveIfUrgent();  // first saves what the requests cost
  for (; !sendingQueue_.empty(); sendingQueue_.pop_front()) {
    Request& next = sendingQueue_.front();
    if (!bridge_->Send({static_cast<int32>(next.id), 0, next.payload})) break;
    if (replyTo(next.id)) unanswered_.push_back({next.id, {}, std::move(next.giveBack), clock_.seconds()});
  }
}

void NetworkManager::whileConnected(const std::function<bool()>& isDone) {
  const double end = clock_.seconds() + lastPatience;
  while (IsConnected() && !isDone() && clock_.seconds() < end) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    bridge_->Update(engine().time.realNow);
  }
}

void NetworkManager::AwaitAnswers() {
  whileConnected([this] {
    exchange();
    return !IsWaiting();
  });
}

// Waits until all uploads have arrived. Uploads have no answer, but the server answers in order. So this
// function sends a request after them and waits for its answer.
void NetworkManager::AwaitDelivery() {
  send(VersionReqPacket{gameVersion, static_cast<int32>(CommonDataType::COUNT)});
  if (!IsConnected()) return;
  for (const Request& request : std::exchange(sendingQueue_, {}))
    bridge_->Send({static_cast<int32>(request.id), 0, request.payload});
  bool answered = false;
  whileConnected([&] {
    bridge_->Receive([&](const Packet& packet) {
      const auto id = static_cast<PROTOCOL>(packet.protocol);
      answered |= id == PROTOCOL::VERSION_RES || id == PROTOCOL::VERSION_FAIL;
    });
    return answered;
  });
}

void NetworkManager::Send(Request request) {
  networkLoading(*findMessage(static_cast<int32>(request.id)));
  SendingEvent(request);
  sendingQueue_.push_back(std::move(request));
}

void NetworkManager::onReceived(const Packet& packet) {
  const Message* message = findMessage(packet.protocol);
  if (!message || failed_) return;
  goOn();  // a message has arrived, so the game can continue

  if (message->role() == Message::Answers) {
    answered(message->request());
    AnsweredEvent(message->request());
  } else if (message->role() == Message::Refuses) {
    if (GiveBack giveBack = answered(message->request())) giveBack();
  }

  if (message->refusal != Message::Silent) {
    PACKET_RESULT result = readRefusal(*message, packet.payload);
    DataPlay::Instance->OnPacketFail(result);
    if (message->refusal == Message::Heard) failed()(result);
  }

  Channel* channel = Channel::find(message->id);
  if (channel && !channel->receive(packet.payload)) {
    // An account with a missing part must not be played, because the gap would be uploaded.
    if (resumeToken_.empty()) return GiveUp(fmt::format("{} can't be read", message->name));
    logError("{} can't be read", message->name);
  }
  View::allDirty();
  networkLoading(*message);
}

// Removes the oldest unanswered request of this kind, because requests of one kind are answered in order.
// Returns the function that gives back its cost.
GiveBack NetworkManager::answered(PROTOCOL request) {
  auto found = std::ranges::find(unanswered_, request, &Request::id);
  if (found == unanswered_.end()) return {};
  GiveBack giveBack = std::move(found->giveBack);
  unanswered_.erase(found);
  return giveBack;
}
