// A simple client that talks to a server over a real connection.
#pragma once

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <deque>
#include <optional>

#include "base/Clock.h"
#include "codec/Frame.h"
#include "codec/Payload.h"
#include "codec/Protocol.h"
#include "codec/Stream.h"
#include "records/messages/PacketResult.h"

using enum PACKET_RESULT;

class Client {
 public:
  explicit Client(int port) : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16>(port))};
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address)) hangUp();
  }
  Client(Client&& other) = delete;
  ~Client() { hangUp(); }
  void hangUp() {
    if (socket_ >= 0) close(std::exchange(socket_, -1));
  }

  // Returns false if the connection is closed.
  bool say(std::string_view bytes) {
    while (!bytes.empty()) {
      auto sent = ::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
      if (sent <= 0) return false;
      bytes.remove_prefix(static_cast<std::size_t>(sent));
    }
    return true;
  }
  static std::string frames(PROTOCOL id, std::string_view payload) {
    std::string bytes;
    EXPECT_TRUE(appendFrames(bytes, {static_cast<int32>(id), 0, payload}));
    return bytes;
  }
  bool send(PROTOCOL id, std::string_view payload) { return say(frames(id, payload)); }
  template <class Record>
  bool send(const Record& record, PROTOCOL id = protocolOf<Record>()) {
    return send(id, writePayload(record));
  }

  struct Message {
    PROTOCOL id;
    std::string payload;
  };
  // Returns the next message, or nothing if none arrives or the server closes the connection.
  std::optional<Message> next() {
    while (heard_.empty()) {
      char bytes[8192];
      pollfd wanted{socket_, POLLIN, 0};
      if (socket_ < 0 || poll(&wanted, 1, patience) <= 0) return std::nullopt;
      auto size = recv(socket_, bytes, sizeof bytes, 0);
      if (size <= 0) return std::nullopt;
      reader_.read({bytes, static_cast<std::size_t>(size)}, [this](const Packet& packet) {
        heard_.push_back({static_cast<PROTOCOL>(packet.protocol), std::string(packet.payload)});
      });
    }
    Message message = std::move(heard_.front());
    heard_.pop_front();
    return message;
  }

  // Waits for a message of this kind, and drops all messages before it.
  template <class Record>
  Record hear(PROTOCOL id = protocolOf<Record>()) {
    Record record;
    while (auto message = next()) {
      if (message->id != id) continue;
      std::string_view payload = message->payload;
      EXPECT_TRUE(readPayload(payload, record)) << nameOf(id);
      return record;
    }
    ADD_FAILURE() << "no " << nameOf(id) << " has come";
    return record;
  }

  // Returns why a request was refused, or SUCCESS.
  PACKET_RESULT answer(PROTOCOL request) {
    const ::Message *answer = replyTo(request), *refusal = replyTo(request, ::Message::Refuses);
    while (auto message = next()) {
      last = message->payload;
      if (answer && message->id == answer->id) return SUCCESS;
      if (!refusal || message->id != refusal->id) continue;
      PACKET_RESULT result = ERROR;
      std::string_view payload = message->payload;
      const WireType* type = findWireType(refusal->record);
      EXPECT_TRUE(!type || readStream(unpackStream(payload).value(), *type, &result)) << nameOf(request);
      return result;
    }
    ADD_FAILURE() << "no answer to " << nameOf(request);
    return ERROR;
  }
  template <class Request>
  PACKET_RESULT ask(const Request& request, PROTOCOL id = protocolOf<Request>()) {
    send(request, id);
    return answer(id);
  }
  template <class Reply, class Request>
  Reply ask(const Request& request) {
    EXPECT_EQ(ask(request), SUCCESS) << Request::recordName;
    Reply reply;
    std::string_view payload = last;
    EXPECT_TRUE(readPayload(payload, reply));
    return reply;
  }

  std::string last;  // payload of the last answer

 private:
  static constexpr int patience = 180'000;  // milliseconds

  SystemClock clock_;
  int socket_;
  FrameReader reader_{clock_};
  std::deque<Message> heard_;
};
