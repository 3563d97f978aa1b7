// News about other players are sent as numbers, and each game writes them in its own language.
#pragma once

#include <string>

#include "records/messages/Chat.h"

// Returns the finished text. If the tables don't know the subject, returns the text that was sent along.
std::string broadcastText(const Chat& news);
