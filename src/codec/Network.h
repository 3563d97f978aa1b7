// Connections. One thread does the work for all of them and calls their handlers, one at a time. Any thread
// may call the functions below, and none of them waits for a socket.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <thread>

#include "codec/Packet.h"

class Clock;

// One end of a connection, on the client or on the server.
class Link {
 public:
  virtual ~Link() = default;
  // Returns false if the message is too large or the link has ended. A peer that doesn't read what is sent to
  // it is disconnected.
  virtual bool send(const Packet& packet) = 0;
  // Returns the number of bytes that wait to be sent, without those that are being sent now. Returns 0 if the
  // link has ended.
  virtual std::size_t unsent() = 0;
  // Ends the link at once. What hasn't been sent yet is lost.
  virtual void close() = 0;
};

struct LinkHandlers {
  std::function<void()> opened;                 // only for links made by connect()
  std::function<void(const Packet&)> received;  // the packet is valid during the call
  std::function<void()> closed;  // the last handler, also if the link never opened; not called by ~Network()
};

class Network {
 public:
  explicit Network(const Clock& clock);
  ~Network();  // closes everything; no handler is called after that

  // `host` is a name or an address. Closing the link before it has opened cancels the attempt.
  std::shared_ptr<Link> connect(const std::string& host, int port, LinkHandlers handlers);

  // Accepts connections from this machine. Port 0 picks a free port. Returns the port, or 0 if it isn't
  // available.
  int listen(int port, std::function<LinkHandlers(std::shared_ptr<Link>)> accept);

  // Sends a text to a WebSocket service and passes on its first answer, or nothing if that fails.
  void ask(const std::string& host, int port, std::string text,
           std::function<void(std::optional<std::string>)> answered);

  struct Inside;

 private:
  std::shared_ptr<Inside> inside_;
  std::thread thread_;
};
