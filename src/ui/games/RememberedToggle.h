// Sets a switch to the state that is saved on this device, and saves the state when the player changes it.
#pragma once

#include "app/DataGame.h"
#include "engine/widgets/Button.h"

inline void remember(Toggle& toggle, Reserved::Bool place) {
  toggle.setOnSilently(DataGame::Instance->clientStoredData.ReservedBoolValues[place]);
  toggle.changed = [place](bool on) {
    DataGame::Instance->clientStoredData.ReservedBoolValues[place] = on;
    DataGame::Instance->SaveClientStoredData();
  };
}
