// A skill's transcendence as ten stars: they appear one by one, and from 11 on turn into finer ones.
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
