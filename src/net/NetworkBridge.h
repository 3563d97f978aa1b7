// Keeps a connection to one server, and brings what becomes of it into the frames of the game.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "base/Enum.h"
#include "base/Event.h"
#include "codec/Network.h"
#include "codec/PacketQueue.h"

ENUM(NetworkEvent, uint8, NotConnected, Connected, Disconnected)

// Whether the device has a way to the host.
bool isReachable(const std::string& host);

class NetworkBridge {
 public:
  explicit NetworkBridge(Network& network) : network_(network) {}
  ~NetworkBridge();

  // Takes the place of any earlier connection or attempt.
  void Connect(const std::string& host, int port);
  void ConnectAgain() { Connect(host_, port_); }
  // Ends the connection. It is then renewed, as one that was lost.
  void Disconnect();
  bool IsConnected() const { return connected_; }
  bool IsConnecting() const { return attemptFails_ >= 0; }
  bool Send(const Packet& packet) { return connected_ && link_->send(packet); }

  // Once a frame, in real time: the game may stand still.
  void Update(double now);
  // Hands over what has come since the last call.
  void Receive(const std::function<void(const Packet&)>& take);

  // One event a frame at most. NotConnected is told once there is little hope: an attempt has failed though
  // the server can be reached, or three have. Connected may still follow.
  Event<NetworkEvent> NetworkStatusChangedEvent;

  std::function<bool(const std::string& host)> reachable = isReachable;

 private:
  struct Mailbox;
  static constexpr double patience = 2;  // seconds until an attempt counts as failed; it goes on all the same
  static constexpr int MAX_RECONNECT_COUNT = 3;

  void apply(NetworkEvent event);

  Network& network_;
  std::string host_;
  int port_ = 0;
  std::shared_ptr<Link> link_;
  std::shared_ptr<Mailbox> mailbox_;  // what the network's thread tells of the link
  PacketQueue taken_;
  bool connected_ = false;

  // Moments are below 0 while there is nothing to wait for.
  double now_ = 0;
  double attemptFails_ = -1;
  double nextAttempt_ = -1;
  double delay_ = 0;  // from the next attempt to the one behind it
  int reconnectCount_ = 0;
};
