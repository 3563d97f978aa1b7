// The nine languages, each in its own words, of which one is chosen.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "records/GameEnums.h"

class LanguageChoice : public View {
 public:
  void choose(Language language);
  Language chosen();  // NONE while none is

 private:
  ROW(Choice, (Toggle, toggle, ""))
  ROWS((Choice, choices, ""))
};
