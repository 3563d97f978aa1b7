// The game's server on this machine. It speaks with games over real connections, and with the program that it
// runs in through what stands here.
#pragma once

#include <filesystem>
#include <memory>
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

  // Throws when the folder or the ports can't be had.
  GameServer(Settings settings, const Clock& clock);
  ~GameServer();

  const ServerPorts& ports() const;

  // Messages that have come and aren't answered yet: a game that runs faster than time waits for them.
  int due() const;

  // What an operator can do, such as "help"; gives what there is to say about it. Any thread may ask.
  std::string command(const std::string& line);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};
