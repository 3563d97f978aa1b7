// Connections. One thread does the work of all of them and calls their handlers, one at a time. Everything
// that stands here may be called from any thread, and nothing waits for a socket.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <thread>

#include "codec/Packet.h"

class Clock;

// One end of a connection, the client's or the server's.
class Link {
 public:
  virtual ~Link() = default;
  // False when the message is too large or the link has ended. A peer that doesn't read what piles up for it
  // is left.
  virtual bool send(const Packet& packet) = 0;
  // Bytes that the peer hasn't taken yet; 0 once the link has ended.
  virtual std::size_t unsent() = 0;
  // Ends it at once, whatever still waits to be sent.
  virtual void close() = 0;
};

struct LinkHandlers {
  std::function<void()> opened;                 // of a link that was asked for
  std::function<void(const Packet&)> received;  // the packet is valid during the call
  std::function<void()> closed;                 // once, last, also when it never opened
};

class Network {
 public:
  explicit Network(const Clock& clock);
  ~Network();  // ends everything; no handler is called any more

  // The host is a name or an address. Closing the link before it has opened gives the attempt up.
  std::shared_ptr<Link> connect(const std::string& host, int port, LinkHandlers handlers);

  // Takes connections from this machine; port 0 picks a free one. Gives the port, or 0 when it can't be had.
  int listen(int port, std::function<LinkHandlers(std::shared_ptr<Link>)> accept);

  // Sends a text to a WebSocket service and gives its first answer, or nothing.
  void ask(const std::string& host, int port, std::string text,
           std::function<void(std::optional<std::string>)> answered);

  struct Inside;

 private:
  std::shared_ptr<Inside> inside_;
  std::thread thread_;
};
