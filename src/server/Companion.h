// The answers of the companion in the chat. She explains the thing that the player mentions, with the texts
// of the help pages. Any other question she answers by comparing the hero with the next opponent.
#pragma once

#include <string>

#include "server/World.h"

struct ChatReqPacket;

// Returns her answer in the player's language, or an empty text if she has nothing to explain.
std::string companionsAnswer(World& world, const Account& player, const ChatReqPacket& said);
