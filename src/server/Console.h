// What an operator does by typing: "help" lists it.
#pragma once

#include <string>

class GameServer;
class World;

// On the server's thread.
std::string runCommand(World& world, const std::string& line);

// Lets people type commands for the server until somebody types "quit", or so many seconds are over; 0 are
// never over. When the input ends the server runs on.
void runConsole(GameServer& server, double seconds = 0);
