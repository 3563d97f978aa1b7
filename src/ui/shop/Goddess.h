// The goddess of the summons, in the gown that the player has chosen for her.
//
//   <Goddess name="goddess" at="0,-200"/>    her feet are at the node; she is some 600 high
#pragma once

#include "engine/View.h"
#include "engine/motion/Figure.h"

class Goddess : public View {
 public:
  static constexpr int32 gowns = 6;
  static int32 chosenGown();  // from 1 on

  // False, and she stays as she is, when there is no such gown.
  bool wear(int32 gown);

 private:
  PARTS((Figure, figure, ""))
  void redraw() override { wear(chosenGown()); }
};
