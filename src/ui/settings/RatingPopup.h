// Asks a few times for a rating in the store: after the player has closed a certain window, and has made
// enough progress. These windows call this when they are closed.
#pragma once

#include <string_view>

void askForRating(std::string_view closedWindow);
