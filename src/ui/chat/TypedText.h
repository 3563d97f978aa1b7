#pragma once

#include "engine/widgets/TextInput.h"
#include "net/Messages.h"

// A refusal empties what the player has typed, but for the one that the league's search gets in the
// background.
inline void clearOnFailure(Component& screen, TextInput& input) {
  screen.listen(failed(), [&input](PACKET_RESULT result) {
    if (result != PACKET_RESULT::REQUEST_LEAGUE_BATTLE_FAIL_NO_USER) input.setText("");
  });
}
