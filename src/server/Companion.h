// Writes the answers of Ella, the keeper of the castle, in the chat. If a message mentions a topic that she
// knows, she explains it. If it is another question, she compares the hero with the next opponent.
#pragma once

#include <string>

#include "server/World.h"

struct ChatReqPacket;

// Returns Ella's answer in the player's language, or an empty text if she has nothing to explain.
std::string companionsAnswer(World& world, const Account& player, const ChatReqPacket& said);
