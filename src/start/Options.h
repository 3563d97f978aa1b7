// What the command line says. A switch is a row of the table in Options.cpp.
#pragma once

#include <optional>
#include <string>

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
  ServerPorts ports;           // of the server
  bool ownServer = true;       // false: it plays on another one
  std::optional<uint64> seed;  // of all chance; without one, every run is another
  std::string account;         // a seeded player to log in as
  enum { Game, Server, CheckContent } program = Game;
  std::string show;   // a template to look at, in place of the game
  std::string steps;  // of a script, to play first
  bool autoplay = false;
  bool obeys = false;  // the scripted player does only what the guide asks for
  int days = 0;        // that the scripted player lives; 0: one sitting
  std::shared_ptr<Diary> diary = std::make_shared<Diary>();  // of his sittings so far
  double hoursClosed = 0;                                    // that have passed since the last fast run ended
  Tour::Plan tour;
  int fuzzActions = 0;  // of a player who acts at random
  int page = 0;         // the tab to open there
  bool report = false;  // at the end
  bool verbose = false;

  uint64 seedOrAny() const;
  // Where what was found wrong leaves the player's folder: beside the program.
  std::filesystem::path finds() const;

  // Ends the program after --help, and with a message when something is wrong.
  static Options read(int count, char** words);
};
