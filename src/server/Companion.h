// What the keeper of the castle knows. She explains what somebody speaks of, as the pages of help do, and to
// any other question she compares his hero with the next rival.
#pragma once

#include <string>

#include "server/World.h"

struct ChatReqPacket;

// In the player's language; empty when there is nothing to explain.
std::string companionsAnswer(World& world, const Account& player, const ChatReqPacket& said);
