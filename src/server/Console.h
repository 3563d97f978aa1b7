// The commands that an operator types; "help" lists them.
#pragma once

#include <string>

class GameServer;
class World;

// Call this on the server's thread.
std::string runCommand(World& world, const std::string& line);

// Reads commands for the server until "quit" is typed, or until `seconds` are over; 0: no limit. The server
// continues when the input ends.
void runConsole(GameServer& server, double seconds = 0);
