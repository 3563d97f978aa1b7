// The game's server on this machine. It speaks with games over real connections, and with the program that it
// runs in through what stands here.
#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

#include "base/Types.h"

class Clock;

struct ServerPorts {
  int lookup = 32000;       // tells games where the server is
  int game = 26000;         // the server itself
  int translation = 30000;  // translates chat
};

class GameServer {
 public:
  struct Settings {
    std::filesystem::path data;    // its folder; one server at a time has it
    std::filesystem::path tables;  // the design tables
    ServerPorts ports;             // 0 picks a free one
    bool otherPorts = false;       // takes free ones when these are taken
    uint64 seed = 1;               // of what is left to chance
  };

  // Another server has the folder, and answers there.
  struct Running : std::runtime_error {
    Running(const std::string& what, ServerPorts ports) : runtime_error(what), ports(ports) {}
    ServerPorts ports;
  };

  // Throws when the folder or the ports can't be had.
  GameServer(Settings settings, const Clock& clock);
  ~GameServer();

  const ServerPorts& ports() const;

  // Messages that have come and aren't answered yet: a game that runs faster than time waits for them.
  int due() const;

  // The key of a player's account; nothing when there is no such player.
  std::optional<std::string> keyOf(const std::string& player);
  // The players "new", "mid" and "max" are there to be looked at: their keys are the same on every server.
  static std::string seededKey(const std::string& player) { return "seeded-" + player; }

  // What an operator can do, such as "help"; gives what there is to say about it. Any thread may ask.
  std::string command(const std::string& line);
  // An account's state as a stream; empty when there is none. Any thread may ask.
  std::string stateOf(int64 userNo);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};
