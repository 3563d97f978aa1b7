// A player's state is kept three times: in the running game, in its files and on the server.
#pragma once

#include <string>

class Engine;
class GameServer;
class Script;

// Saves and uploads what has changed, as the game does every few seconds, and tells where the copies still
// differ; empty when they don't.
std::string differenceOfCopies(Engine& engine, Script& script, GameServer& server);
