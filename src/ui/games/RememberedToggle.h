// A switch whose state is saved on this device.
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
