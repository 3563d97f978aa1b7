// Writes the server's news, for example that a player has found rare equipment. The server sends numbers
// instead of texts, so that each client can write the news in its player's language.
#pragma once

#include <string>

#include "records/messages/Chat.h"

// Returns the text of the news. If the tables don't contain its item or achievement, returns only the
// player's name, which the server sends as `Content`.
std::string broadcastText(const Chat& news);
