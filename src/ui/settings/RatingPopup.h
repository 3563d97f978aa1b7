// Asks for a rating in the store, a few times in all: each time when the player has closed a certain window,
// and has come far enough. Those windows call this when they are closed.
#pragma once

#include <string_view>

void askForRating(std::string_view closedWindow);
