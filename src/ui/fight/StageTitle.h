// The ribbon with the name of the current challenge, for example "Tower" or "Duel".
#pragma once

#include "engine/View.h"
#include "engine/widgets/Label.h"

class StageTitle : public View {
 public:
  void SetRegionName(const std::string& regionName);

 private:
  PARTS((Label, textRegionName, "Text"))
};
