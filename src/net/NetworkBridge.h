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

// Whether the host is this device, or the device is connected to any network.
bool isReachable(const std::string& host);

class NetworkBridge {
 public:
  explicit NetworkBridge(Network& network) : network_(network) {}
  ~NetworkBridge();

  // Connects to a server. Any earlier connection or attempt is given up.
  void Connect(const std::string& host, int port);
  void ConnectAgain() { Connect(host_, port_); }
  // Ends the connection. The bridge then connects again by itself, as after a broken connection.
  void Disconnect();
  bool IsConnected() const { return connected_; }
  bool IsConnecting() const { return attemptFails_ >= 0; }
  bool Send(const Packet& packet) { return connected_ && link_->send(packet); }

  // Called once per frame, with real time, because game time may stand still.
  void Update(double now);
  // Calls `take` with each packet that has arrived since the last call.
  void Receive(const std::function<void(const Packet&)>& take);

  // Raised when the connection has changed, at most once per frame. NotConnected: an attempt has failed.
  // After a broken connection, the bridge connects again by itself. If that fails because the device has no
  // network, it keeps trying, and only reports NotConnected from the third failure on.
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
  double delay_ = 0;  // seconds between attempts; grows with each one
  int reconnectCount_ = 0;
};
