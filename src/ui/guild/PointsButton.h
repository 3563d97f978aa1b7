// A button with a price in points of the guild or of its member. The price is red if there are too few
// points.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

class PointsButton : public View {
 public:
  PARTS((Button, button, ""), (Label, name, "Text_Name"))

  void setPrice(int64 points, int64 owned);

 private:
  PARTS((Label, value, "Text_Value"))
};
