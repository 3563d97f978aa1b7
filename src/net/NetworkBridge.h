// Keeps the connection to a server, and passes its events and packets to the game once per frame.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "base/Enum.h"
#include "base/Event.h"
#include "codec/Network.h"
#include "codec/PacketQueue.h"

ENUM(NetworkEvent, uint8, NotConnected, Connected, Disconnected)

// Whether the device has a network route to the host.
bool isReachable(const std::string& host);

class NetworkBridge {
 public:
  explicit NetworkBridge(Network& network) : network_(network) {}
  ~NetworkBridge();

  // Replaces any earlier connection or attempt.
  void Connect(const std::string& host, int port);
  void ConnectAgain() { Connect(host_, port_); }
  // Ends the connection. It is then opened again, like a lost one.
  void Disconnect();
  bool IsConnected() const { return connected_; }
  bool IsConnecting() const { return attemptFails_ >= 0; }
  bool Send(const Packet& packet) { return connected_ && link_->send(packet); }

  // Called once per frame, with real time, because game time may stand still.
  void Update(double now);
  // Passes on the packets that have arrived since the last call.
  void Receive(const std::function<void(const Packet&)>& take);

  // At most one event per frame. NotConnected is raised when one attempt has failed although the server can
  // be reached, or when three have failed. Connected can still follow.
  Event<NetworkEvent> NetworkStatusChangedEvent;

  std::function<bool(const std::string& host)> reachable = isReachable;

 private:
  struct Mailbox;
  static constexpr double patience = 2;  // seconds until an attempt counts as failed; it isn't cancelled
  static constexpr int MAX_RECONNECT_COUNT = 3;

  void apply(NetworkEvent event);

  Network& network_;
  std::string host_;
  int port_ = 0;
  std::shared_ptr<Link> link_;
  std::shared_ptr<Mailbox> mailbox_;  // filled by the network's thread
  PacketQueue taken_;
  bool connected_ = false;

  // A time below 0 means that there is nothing to wait for.
  double now_ = 0;
  double attemptFails_ = -1;
  double nextAttempt_ = -1;
  double delay_ = 0;  // from the next attempt to the one after it
  int reconnectCount_ = 0;
};
