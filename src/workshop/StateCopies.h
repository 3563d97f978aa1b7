// A player's state is kept three times: in the running game, in its files and on the server.
#pragma once

#include <filesystem>
#include <string>

#include "records/PropertyStorage.h"

class Engine;
class GameServer;
class Script;

// Saves and uploads what has changed, as the game does every few seconds, and tells where the copies still
// differ; empty when they don't.
std::string differenceOfCopies(Engine& engine, Script& script, GameServer& server);

// From here on each state that the game saves is written into the folder, before it is saved: a file each.
void recordStates(Engine& engine, const std::filesystem::path& folder);

PropertyStorage stateIn(std::string_view stream);              // one of those files
PropertyStorage servedCopy(GameServer& server, int64 userNo);  // with the time that the device's copy has
// Where two states of a player differ first; not in what the server decides.
std::string differenceOfStates(PropertyStorage a, const PropertyStorage& b);
