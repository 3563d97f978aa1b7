#include "ui/growth/StepStrip.h"

#include "app/DataGame.h"
#include "engine/Templates.h"
#include "player/growth/LevelStep.h"

int StepStrip::step() const { return levelsAtOnce[chosenScaleFactor(place_)]; }

void StepStrip::rememberAt(int place) {
  place_ = place;
  choose(chosenScaleFactor(place));
  chosen = [place](int tab) {
    DataGame::Instance->clientStoredData.ReservedIntValues[static_cast<std::size_t>(place)] = tab;
    DataGame::Instance->SaveClientStoredData();
    View::allDirty();  // the red dots in the menus depend on the choice, too
  };
}

COMPONENT(StepStrip)
