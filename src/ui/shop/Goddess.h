// The goddess of the summon shop, in the dress that the player has chosen.
//
//   <Goddess name="goddess" at="0,-200"/>    her feet are at the node; she is about 600 units high
#pragma once

#include "engine/View.h"
#include "engine/motion/Figure.h"

class Goddess : public View {
 public:
  static constexpr int32 gowns = 6;
  static int32 chosenGown();  // counted from 1

  // Returns false and changes nothing if there is no such dress.
  bool wear(int32 gown);

 private:
  PARTS((Figure, figure, ""))
  void redraw() override { wear(chosenGown()); }
};
