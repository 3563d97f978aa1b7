// Shows a skill's transcendence as ten stars. They appear one by one. From 11 on, they are replaced by better
// ones.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Image.h"

class StarRow : public View {
 public:
  void show(int32 transcendence);

 private:
  ROW(Star, (Image, image, ""))
  ROWS((Star, stars, ""))
};
