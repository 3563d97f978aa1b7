// The other end of a connection, in the hands of a test: it says byte by byte what is sent, and when.
#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "base/Clock.h"
#include "codec/Frame.h"

// Lets real time pass until the condition holds. False when it never does.
template <class Condition>
bool eventually(Condition condition) {
  for (int i = 0; i < 10'000; ++i) {
    if (condition()) return true;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return false;
}

struct Said {
  int32 protocol = 0;
  std::string payload;
  bool operator==(const Said&) const = default;
};

class Peer {
 public:
  Peer() { listen(); }
  ~Peer() {
    hangUp();
    refuse();
  }

  int port() const { return port_; }

  void listen() {
    listener_ = socket(AF_INET, SOCK_STREAM, 0);
    int yes = 1;
    setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16>(port_))};
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (bind(listener_, reinterpret_cast<sockaddr*>(&address), size) || ::listen(listener_, 8)) std::abort();
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
  }
  // From now on nobody gets through.
  void refuse() {
    if (listener_ >= 0) close(std::exchange(listener_, -1));
  }

  // Takes the connection of somebody who has called. False while nobody has.
  bool accept() {
    if (!ready(listener_)) return false;
    hangUp();
    reader_ = std::make_unique<FrameReader>(clock_);
    connection_ = ::accept(listener_, nullptr, nullptr);
    return true;
  }
  void hangUp() {
    if (connection_ >= 0) close(std::exchange(connection_, -1));
  }

  void say(std::string_view bytes) {
    while (!bytes.empty()) {
      auto sent = ::send(connection_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
      if (sent <= 0) return;
      bytes.remove_prefix(static_cast<std::size_t>(sent));
    }
  }
  void say(const Said& message) { say(frames(message)); }
  static std::string frames(const Said& message) {
    std::string bytes;
    appendFrames(bytes, {message.protocol, 0, message.payload});
    return bytes;
  }

  // What has been heard so far.
  std::vector<Said>& heard() {
    char bytes[5000];
    while (ready(connection_)) {
      auto size = recv(connection_, bytes, sizeof bytes, 0);
      if (size <= 0) break;
      reader_->read({bytes, static_cast<std::size_t>(size)}, [this](const Packet& packet) {
        heard_.push_back({packet.protocol, std::string(packet.payload)});
      });
    }
    return heard_;
  }
  // Whether the other side has ended the connection.
  bool left() {
    char byte;
    return ready(connection_) && recv(connection_, &byte, 1, MSG_PEEK) <= 0;
  }

 private:
  static bool ready(int socket) {
    pollfd wanted{socket, POLLIN, 0};
    return socket >= 0 && poll(&wanted, 1, 0) > 0;
  }

  SystemClock clock_;
  int listener_ = -1, connection_ = -1, port_ = 0;
  std::unique_ptr<FrameReader> reader_;
  std::vector<Said> heard_;
};
