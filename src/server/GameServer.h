// The game's server. It runs inside the game, or in a program of its own. Clients connect to it over the
// network. The program that contains it can also call the functions below.
#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

#include "base/Types.h"

class Clock;

struct ServerPorts {
  int lookup = 32000;       // tells clients where the server is
  int game = 26000;         // the server itself
  int translation = 30000;  // translates chat
};

class GameServer {
 public:
  struct Settings {
    std::filesystem::path data;    // the server's folder; only one server at a time can use it
    std::filesystem::path tables;  // the design tables
    ServerPorts ports;             // 0 picks a free one
    bool otherPorts = false;       // uses free ports if these are taken
    uint64 seed = 1;               // for random results; keys and tokens don't use it
  };

  // Thrown if another server uses the folder; `ports` are the other server's.
  struct Running : std::runtime_error {
    Running(const std::string& what, ServerPorts ports) : runtime_error(what), ports(ports) {}
    ServerPorts ports;
  };

  // Throws if the folder or the ports can't be used.
  GameServer(Settings settings, const Clock& clock);
  ~GameServer();

  const ServerPorts& ports() const;

  // Returns how many received messages the server hasn't handled yet. A game that runs faster than real time
  // waits until there are none.
  int unansweredMessages() const;

  // Returns the key of a player's account, or nothing if there is no such player.
  std::optional<std::string> keyOf(const std::string& player);
  // The seeded players "new", "mid" and "max" are at the beginning, in the middle and at the end of the game.
  // Their keys are the same on every server.
  static std::string seededKey(const std::string& player) { return "seeded-" + player; }

  // Takes a player back whom the server has lost together with its database.
  void takeBack(const std::string& key, int64 userNo);

  // Runs an operator's command, such as "help", and returns the text to show. Any thread may call it.
  std::string command(const std::string& line);
  // Returns an account's state as a stream, or an empty text if there is no such account. Any thread may call
  // it.
  std::string stateOf(int64 userNo);

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};
