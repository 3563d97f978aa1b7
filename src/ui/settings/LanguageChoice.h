// Lets the player choose one of the nine languages. Each is written in its own language.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "records/GameEnums.h"

class LanguageChoice : public View {
 public:
  void choose(Language language);
  Language chosen();  // NONE if none is selected

 private:
  ROW(Choice, (Toggle, toggle, ""))
  ROWS((Choice, choices, ""))
};
