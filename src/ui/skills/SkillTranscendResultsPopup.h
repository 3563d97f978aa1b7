// The results of transcending all skills at once.
#pragma once

#include <vector>

#include "app/PopupManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "player/equipment/PlayerSkills.h"

class SkillTranscendResultsPopup : public StackPopup {
 public:
  static void Show(const std::vector<SkillTranscendResult>& results);

 private:
  PARTS((Node, window, "Window"), (ScrollView, list))
  ROW(Line, (Image, icon, "Icon"), (Label, text, "Text"))
  ROWS((Line, lines))
};
