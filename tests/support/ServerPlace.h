// A folder and ports for servers that are started, killed and started again.
#pragma once

#include <fmt/format.h>

#include <memory>

#include "net/NetworkManager.h"
#include "server/GameServer.h"
#include "support/HeldPort.h"
#include "support/Program.h"
#include "support/Waiting.h"

class ServerPlace {
 public:
  ServerPlace() { std::filesystem::remove_all(folder); }
  ~ServerPlace() { std::filesystem::remove_all(folder); }

  // startServer() and startProgram() return when the server is ready for players.
  std::unique_ptr<GameServer> startServer(const Clock& clock) const {
    auto server = std::make_unique<GameServer>(
        GameServer::Settings{folder / "server", builtFolder("tables"), ports()}, clock);
    server->command("");
    return server;
  }
  std::unique_ptr<Program> startProgram() const {
    std::string numbers = fmt::format("{},{},{}", ports().lookup, ports().game, ports().translation);
    auto server =
        std::make_unique<Program>(std::vector<std::string>{"--server", "--data", folder, "--ports", numbers});
    std::optional<std::string> said;
    eventually([&] { return (said = server->line()).has_value(); });
    if (!said || !said->starts_with("The server answers"))
      throw std::runtime_error("the server doesn't start: " + said.value_or(""));
    return server;
  }

  ServerPorts ports() const { return {lookup_.number(), game_.number(), translation_.number()}; }
  std::string address() const { return fmt::format("127.0.0.1:{}", lookup_.number()); }  // for --connect
  NetworkSettings forBots(int count) const { return {.gamePort = game_.number(), .bots = count}; }

 private:
  HeldPort lookup_, game_, translation_;

 public:
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / fmt::format("vorn-server-{}-{}", getpid(), game_.number());
};
