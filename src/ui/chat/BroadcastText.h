// News of what other players have found or reached travels as numbers: each game writes it in its own
// language.
#pragma once

#include <string>

#include "records/messages/Chat.h"

// Ready to be shown. Where the tables don't know what it speaks of, it is the text that came with it.
std::string broadcastText(const Chat& news);
