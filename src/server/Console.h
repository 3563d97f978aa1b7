// The commands that an operator types; "help" lists them.
#pragma once

#include <string>

class GameServer;
class World;

// Runs a command and returns the text to show. Call this on the server's thread.
std::string runCommand(World& world, const std::string& line);

// Reads and runs commands until "quit" is typed, or until `seconds` are over; 0: no limit. If the input ends
// earlier, the server keeps running.
void runConsole(GameServer& server, double seconds = 0);
