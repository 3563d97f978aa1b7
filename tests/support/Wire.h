// The connection between a game and its server. A test can break it at an exact message.
//
//   Wire wire(place.ports().game);
//   RunningGame game("--connect " + wire.address());
//   wire.breakAt(PROTOCOL::PRIZE_ENTRY_RES);   // this message is lost, and the game has to connect again
#pragma once

#include <fmt/format.h>

#include <atomic>
#include <mutex>
#include <set>

#include "base/Clock.h"
#include "codec/Network.h"
#include "codec/Protocol.h"
#include "server/TextService.h"

class Wire {
 public:
  explicit Wire(int server) : server_(server) {
    const int game = network_.listen(0, [this](std::shared_ptr<Link> link) { return join(std::move(link)); });
    lookup_ = lookups_.listen(0, [=](std::string_view) { return fmt::format("127.0.0.1:{}", game); });
  }

  std::string address() const { return fmt::format("127.0.0.1:{}", lookup_); }  // for --connect

  void breakAt(PROTOCOL message) { weakSpot_ = static_cast<int32>(message); }
  bool hasBroken() const { return weakSpot_ == whole; }

  // Closes all connections, and refuses new ones until mend() is called.
  void cut() {
    isCut_ = true;
    std::lock_guard lock(mutex_);
    for (const auto& link : links_) link->close();
  }
  void mend() { isCut_ = false; }

 private:
  static constexpr int32 whole = -1;

  LinkHandlers join(std::shared_ptr<Link> game) {
    // Passes each message on to the other side, except the one at which the connection breaks. If one side
    // closes its connection, the other one is closed too.
    auto towards = [this](const std::shared_ptr<Link>& other) {
      return LinkHandlers{.received =
                              [=, this](const Packet& packet) {
                                int32 spot = packet.protocol;
                                if (weakSpot_.compare_exchange_strong(spot, whole)) return closeAll();
                                other->send(packet);
                              },
                          .closed = [=] { other->close(); }};
    };
    auto server = network_.connect("127.0.0.1", server_, towards(game));
    std::lock_guard lock(mutex_);
    links_ = {game, server};
    if (isCut_) game->close();  // cut() has only closed the connections before this one
    return towards(server);
  }
  void closeAll() {
    std::lock_guard lock(mutex_);
    for (const auto& link : links_) link->close();
  }

  const int server_;
  int lookup_ = 0;
  std::atomic<int32> weakSpot_ = whole;
  std::atomic<bool> isCut_ = false;
  std::mutex mutex_;
  std::set<std::shared_ptr<Link>> links_;  // the game's and the server's side of the last connection
  SystemClock clock_;
  TextService lookups_{4};
  Network network_{clock_};  // last, so that it is destroyed first
};
