// Compares the three copies of a player's state: in the running game, in its files and on the server.
#pragma once

#include <filesystem>
#include <string>

#include "records/PropertyStorage.h"

class Engine;
class GameServer;
class Script;

// Saves and uploads all changes. Returns the first difference between the copies, or an empty text.
std::string differenceOfCopies(Engine& engine, Script& script, GameServer& server);

// From now on, writes each state into a file of this folder before the game saves it.
void recordStates(Engine& engine, const std::filesystem::path& folder);

PropertyStorage stateIn(std::string_view stream);  // reads the content of such a file
// Returns the server's copy. Uploads have a slightly earlier time than the game's state; this corrects the
// time, so that the copies can be compared.
PropertyStorage servedCopy(GameServer& server, int64 userNo);
// Returns the first difference between two states of a player, ignoring what the server decides.
std::string differenceOfStates(PropertyStorage a, const PropertyStorage& b);
