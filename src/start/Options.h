// Reads the command line. Each switch is a row of a table in Options.cpp.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/Application.h"
#include "engine/window/Shell.h"
#include "net/NetworkManager.h"
#include "server/GameServer.h"
#include "workshop/Autoplayer.h"
#include "workshop/Tour.h"

struct Options {
  ShellOptions shell;
  Settings settings;
  NetworkSettings network;
  ServerPorts ports;           // of the game's own server
  bool ownServer = true;       // false: use another server
  std::optional<uint64> seed;  // for all random numbers; without it, every run is different
  std::string account;         // the seeded player to log in as
  enum { Game, Server, CheckContent } program = Game;
  std::string show;   // a template to show instead of the game
  std::string steps;  // steps of a script to run first
  bool autoplay = false;
  bool obeys = false;  // the scripted player does only what the guide asks for
  int days = 0;        // for the scripted player; 0: one session
  std::shared_ptr<Diary> diary = std::make_shared<Diary>();  // what the scripted player remembers
  double hoursClosed = 0;  // simulated hours since the last session, with --days
  Tour::Plan tour;
  int fuzzActions = 0;  // number of actions of a player who acts at random
  int page = 0;         // the tab to open in `show`
  bool report = false;  // print measurements at the end
  bool verbose = false;

  uint64 seedOrAny() const;
  // Returns the folder that gets a copy of the player's data if a fault is found. It is beside the program.
  std::filesystem::path finds() const;

  // `words` is the command line without the program's name. Ends the program after --help. If a switch is
  // wrong, prints a message and ends it.
  static Options read(const std::vector<std::string>& words);
};
