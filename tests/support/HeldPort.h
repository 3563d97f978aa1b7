// Reserves a free port of this machine for the servers of a test. While no server listens, the port refuses
// connections.
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>

class HeldPort {
 public:
  HeldPort() : socket_(bound(0)) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
  }
  HeldPort(const HeldPort&) = delete;
  ~HeldPort() { close(socket_); }

  int number() const { return port_; }
  // Returns a socket that listens on the port.
  int listen() const {
    int listener = bound(port_);
    if (::listen(listener, 8)) std::abort();
    return listener;
  }

 private:
  static int bound(int port) {
    int made = socket(AF_INET, SOCK_STREAM, 0), yes = 1;
    setsockopt(made, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<in_port_t>(port))};
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (bind(made, reinterpret_cast<sockaddr*>(&address), sizeof address)) std::abort();
    return made;
  }

  int socket_, port_ = 0;
};
