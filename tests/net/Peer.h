// The other end of a connection, played by the test, which sends exact bytes at exact times.
#pragma once

#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Clock.h"
#include "codec/Frame.h"
#include "codec/Payload.h"
#include "codec/Protocol.h"
#include "support/HeldPort.h"
#include "support/Waiting.h"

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

  int port() const { return port_.number(); }

  void listen() { listener_ = port_.listen(); }
  // Refuses all connections from now on.
  void refuse() {
    if (listener_ >= 0) close(std::exchange(listener_, -1));
  }

  // Accepts a waiting connection. Returns false if there is none.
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

  // Closes the connection, and waits until the client's network has noticed.
  bool hangUpAndWait() {
    shutdown(connection_, SHUT_WR);
    bool noticed = eventually([this] { return left(); });
    hangUp();
    return noticed;
  }

  void say(std::string_view bytes) {
    while (!bytes.empty()) {
      auto sent = ::send(connection_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
      if (sent <= 0) return;
      bytes.remove_prefix(static_cast<std::size_t>(sent));
    }
  }
  void say(const Said& message) { say(frames(message)); }
  template <class Record>
    requires requires { Record::recordName; }
  void say(const Record& record) {
    say(Said{static_cast<int32>(protocolOf<Record>()), writePayload(record)});
  }
  static std::string frames(const Said& message) {
    std::string bytes;
    appendFrames(bytes, {message.protocol, 0, message.payload});
    return bytes;
  }

  // Returns the messages that have arrived so far.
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
  // Removes the oldest message and returns it. It must be of this type.
  template <class Record>
  Record take() {
    Record record;
    std::string_view payload = heard_.front().payload;
    EXPECT_TRUE(readPayload(payload, record));
    heard_.erase(heard_.begin());
    return record;
  }
  // Returns whether the client has closed the connection.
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
  HeldPort port_;
  int listener_ = -1, connection_ = -1;
  std::unique_ptr<FrameReader> reader_;
  std::vector<Said> heard_;
};
