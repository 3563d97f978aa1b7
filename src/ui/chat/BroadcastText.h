// Writes the news about other players. The server sends them as numbers, so that each client can write them
// in its player's language.
#pragma once

#include <string>

#include "records/messages/Chat.h"

// Returns the text of the news. If the tables don't contain its item or achievement, returns the text that
// was sent with the news.
std::string broadcastText(const Chat& news);
