// A window with scrolls that give a hero experience. Scrolls can't be used yet, so the button for this window
// is hidden.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/GameEnums.h"

class ExpScrollPopup : public StackPopup {
 public:
  void SetHeroInfo(CreatureType type, int32 creatureId);

 protected:
  void redraw() override;

 private:
  ROW(Use, (Button, button, ""), (Label, count, "Text"))
  ROWS((Use, buttons))
  PARTS((Label, title, "Window/Title"), (Image, icon), (Label, itemCount), (Label, expGained))

  CreatureType creatureType_ = CreatureType::KNIGHT;
  int32 creatureId_ = 1;
};
