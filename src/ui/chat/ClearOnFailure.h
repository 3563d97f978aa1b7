#pragma once

#include "engine/widgets/TextInput.h"
#include "net/Messages.h"

// Empties the text field when the server refuses a request, except a search for a league opponent.
inline void clearOnFailure(Component& screen, TextInput& input) {
  screen.listen(failed(), [&input](PACKET_RESULT result) {
    if (result != PACKET_RESULT::REQUEST_LEAGUE_BATTLE_FAIL_NO_USER) input.setText("");
  });
}
