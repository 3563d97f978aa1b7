#include "ui/growth/StepStrip.h"

#include "player/Rules.h"

int StepStrip::factor() const {
  int32 stored = DataGame::Instance->clientStoredData.ReservedIntValues[static_cast<std::size_t>(place_)];
  return stored >= 0 && stored <= 2 ? stored : 0;
}

void StepStrip::setUp(TabStrip& tabs, int place, std::function<void()> changed) {
  place_ = place;
  tabs.choose(factor());
  tabs.chosen = [this, changed](int tab) {
    DataGame::Instance->clientStoredData.ReservedIntValues[static_cast<std::size_t>(place_)] = tab;
    DataGame::Instance->SaveClientStoredData();
    changed();
  };
}
