// Compares the three copies of a player's state: in the running game, in its files and on the server.
#pragma once

#include <filesystem>
#include <string>

#include "records/PropertyStorage.h"

class Engine;
class GameServer;
class Script;

// Saves and uploads all changes, as the game does every few seconds. Returns the first difference between the
// copies, or an empty text.
std::string differenceOfCopies(Engine& engine, Script& script, GameServer& server);

// Writes each state into a file of this folder before the game saves it.
void recordStates(Engine& engine, const std::filesystem::path& folder);

PropertyStorage stateIn(std::string_view stream);              // reads one of those files
PropertyStorage servedCopy(GameServer& server, int64 userNo);  // with the time of the game's copy
// Returns the first difference between two states of a player, ignoring what the server decides.
std::string differenceOfStates(PropertyStorage a, const PropertyStorage& b);
