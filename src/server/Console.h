// What an operator does by typing: "help" lists it.
#pragma once

#include <string>

class GameServer;
class World;

// On the server's thread.
std::string runCommand(World& world, const std::string& line);

// Lets people type commands for the server until they end the input or type "quit".
void runConsole(GameServer& server);
