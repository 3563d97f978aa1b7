#include "net/NetworkBridge.h"

#include <ifaddrs.h>
#include <net/if.h>

#include <deque>
#include <mutex>
#include <optional>

bool isReachable(const std::string& host) {
  if (host.starts_with("127.") || host == "localhost") return true;
  ifaddrs* all = nullptr;
  if (getifaddrs(&all)) return true;
  bool found = false;
  for (ifaddrs* each = all; each; each = each->ifa_next)
    found |= each->ifa_addr && (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK);
  freeifaddrs(all);
  return found;
}

struct NetworkBridge::Mailbox {
  std::mutex mutex;
  std::deque<NetworkEvent> events;
  PacketQueue packets;

  void tell(NetworkEvent event) {
    std::lock_guard lock(mutex);
    events.push_back(event);
  }
};

NetworkBridge::~NetworkBridge() { Disconnect(); }

void NetworkBridge::Connect(const std::string& host, int port) {
  if (link_) link_->close();
  host_ = host;
  port_ = port;
  connected_ = false;
  attemptFails_ = now_ + patience;
  mailbox_ = std::make_shared<Mailbox>();
  auto opened = std::make_shared<bool>(false);
  link_ = network_.connect(
      host, port,
      {.opened =
           [mailbox = mailbox_, opened] {
             *opened = true;
             mailbox->tell(NetworkEvent::Connected);
           },
       .received =
           [mailbox = mailbox_](const Packet& packet) {
             std::lock_guard lock(mailbox->mutex);
             mailbox->packets.add(packet);
           },
       .closed =
           [mailbox = mailbox_, opened] {
             mailbox->tell(*opened ? NetworkEvent::Disconnected : NetworkEvent::NotConnected);
           }});
}

void NetworkBridge::Disconnect() {
  if (link_) link_->close();
}

void NetworkBridge::Update(double now) {
  now_ = now;
  std::optional<NetworkEvent> event;
  if (mailbox_) {
    std::lock_guard lock(mailbox_->mutex);
    auto& events = mailbox_->events;
    // Packets that arrived before the connection ended are handled first.
    if (!events.empty() && (events.front() != NetworkEvent::Disconnected || mailbox_->packets.empty())) {
      event = events.front();
      events.pop_front();
    }
  }
  if (!event && attemptFails_ >= 0 && now >= attemptFails_) event = NetworkEvent::NotConnected;
  if (event) apply(*event);

  if (nextAttempt_ < 0 || now < nextAttempt_) return;
  ConnectAgain();
  ++reconnectCount_;
  nextAttempt_ = now + delay_;
  delay_ += 2;
}

void NetworkBridge::apply(NetworkEvent event) {
  connected_ = event == NetworkEvent::Connected;
  attemptFails_ = -1;
  if (event == NetworkEvent::Disconnected) {
    nextAttempt_ = now_;
    delay_ = 2;
  } else if (event == NetworkEvent::Connected) {
    nextAttempt_ = -1;
    reconnectCount_ = 0;
  } else if (reachable(host_)) {
    nextAttempt_ = -1;
  }
  const bool triesAgain = nextAttempt_ >= 0 && reconnectCount_ < MAX_RECONNECT_COUNT;
  if (event != NetworkEvent::NotConnected || !triesAgain) NetworkStatusChangedEvent(event);
}

void NetworkBridge::Receive(const std::function<void(const Packet&)>& take) {
  if (!mailbox_) return;
  {
    std::lock_guard lock(mailbox_->mutex);
    std::swap(taken_, mailbox_->packets);
  }
  taken_.each(take);
  taken_.clear();
}
