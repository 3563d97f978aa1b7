#include <gtest/gtest.h>

#include "engine/art/ArtRaster.h"

// rasterizeInk() returns a picture that is just large enough for everything visible, also for half
// transparent parts.
TEST(ArtRaster, cutsOutWhatIsSeen) {
  for (float density : {0.1f, 0.5f, 1.f, 3.f}) {
    std::string error;
    Picture picture = rasterizeInk(
        "<rect width='4' height='4'/><g opacity='.4'><circle cx='-100' r='20'/></g>", density, error);
    EXPECT_EQ(error, "");
    float pixel = 1 / density;
    EXPECT_NEAR(picture.place.x, -120, 2 * pixel) << density;
    EXPECT_NEAR(picture.place.y, -20, 2 * pixel);
    EXPECT_NEAR(picture.place.w, 124, 4 * pixel);
    EXPECT_NEAR(picture.place.h, 40, 4 * pixel);
  }
  std::string error;
  EXPECT_EQ(rasterizeInk("<g/>", 1, error).pixels.width, 0);
  EXPECT_EQ(error, "");
}
