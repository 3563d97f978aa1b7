// Asks the player to rate the game in the store, if they have made enough progress. Windows call this
// function when they are closed. The player is only asked a few times.
#pragma once

#include <string_view>

void askForRating(std::string_view closedWindow);
