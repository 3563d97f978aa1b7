// Shows the result of a league fight and disappears by itself.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "records/GameEnums.h"
#include "ui/fight/OverlayMotion.h"

class BattleResultOverlay : public View {
 public:
  void SetData(BattleResult result);

 private:
  PARTS((Node, victoryTitle), (Node, defeatTitle), (Node, drawTitle), (Node, victoryEffect), (Node, streak),
        (Label, consecutiveVictoryMessage))
  OverlayMotion motion_;
};
