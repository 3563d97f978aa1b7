// Shows the transcendence of a skill or a hero: a star for each level up to 10. From level 11 on, better
// stars replace them one by one.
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
