/*
 * Draws small pictures with Painter and reads single pixels back. Each test runs twice, on SDL's
 * software renderer and on that of an offscreen window. The canvas has its origin in the middle
 * and y pointing up. begin() opens a black picture, the test draws, and at() ends the picture and
 * reads it, so drawing again needs another begin().
 */
#include <SDL.h>
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/art/ArtPages.h"
#include "engine/text/TextLayout.h"
#include "engine/window/Painter.h"
#include "engine/window/Window.h"

namespace {

constexpr int side = 100;

// A picture of 100 x 100 canvas units, drawn by software or by OpenGL.
class PainterTest : public testing::TestWithParam<bool> {
 protected:
  PainterTest() {
    if (GetParam()) {
      window = std::make_unique<Window>(Window::Screen::Offscreen, "test", Vec2{side, side});
      renderer = window->renderer();
    } else {
      surface = SDL_CreateRGBSurfaceWithFormat(0, side, side, 32, SDL_PIXELFORMAT_ARGB8888);
      renderer = SDL_CreateSoftwareRenderer(surface);
    }
    painter = std::make_unique<Painter>(renderer);
    pages = std::make_unique<ArtPages>(renderer);
    begin();
  }
  ~PainterTest() override {
    // Both were made with the renderer, so they go before it. The software renderer in turn goes
    // before the surface it draws on; in the other case the window is still there until the
    // members are destroyed.
    painter.reset();
    pages.reset();
    if (surface) {
      SDL_DestroyRenderer(renderer);
      SDL_FreeSurface(surface);
    }
  }

  void begin() {
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    painter->begin(side, side, 1);
  }
  // Returns the colour at a place on the canvas.
  std::string at(int x, int y) {
    // Ends the picture first, so that all that was drawn is in the pixels read.
    painter->end();
    std::vector<uint32> pixels(side * side);
    SDL_Rect area{0, 0, side, side};
    SDL_RenderReadPixels(renderer, &area, SDL_PIXELFORMAT_ARGB8888, pixels.data(), side * 4);
    // Rows count downwards from the top: (-39, 0) is row 50, column 11. So x may go from -50 to 49
    // and y from -49 to 50. The mask drops the alpha.
    return fmt::format("{:06x}",
                       pixels[static_cast<std::size_t>((side / 2 - y) * side + side / 2 + x)] & 0xffffff);
  }
  // The pixels are ARGB, row by row from the top, with the colour already multiplied by the alpha.
  Sprite sprite(int width, int height, std::vector<uint32> argb) {
    PagePlace place = pages->add({width, height, std::move(argb)});
    return {[place] { return place; }, {static_cast<float>(width), static_cast<float>(height)}, {}, {}};
  }

  std::unique_ptr<Window> window;
  // Stays null when a window is used, which tells the destructor that the renderer isn't its own
  // to destroy.
  SDL_Surface* surface = nullptr;
  SDL_Renderer* renderer = nullptr;
  std::unique_ptr<Painter> painter;
  std::unique_ptr<ArtPages> pages;
};

constexpr uint32 red = 0xffff0000, green = 0xff00ff00, blue = 0xff0000ff;

}  // namespace

INSTANTIATE_TEST_SUITE_P(Renderers, PainterTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "OpenGL" : "Software"; });

TEST_P(PainterTest, stretchedPicturesKeepTheirEdges) {
  std::vector<uint32> pixels(10 * 10, green);
  for (std::size_t i = 0; i < 10; ++i) {
    for (std::size_t edge : {0, 1}) pixels[edge * 10 + i] = red;      // the top edge
    for (std::size_t edge : {0, 1, 2}) pixels[i * 10 + edge] = blue;  // the left edge
  }
  Sprite frame = sprite(10, 10, pixels);
  // Keeps 3 pixels at the left and 2 at the top unstretched. Stretched eightfold, the blue edge
  // would be 24 wide and cover (-30, 0), and the red one 16 high and cover (0, 30); both must be
  // green.
  frame.slices = {3, 0, 0, 2};
  painter->sprite(frame, {}, {-40, -40, 80, 80});
  EXPECT_EQ(at(-39, 0), "0000ff");
  EXPECT_EQ(at(-30, 0), "00ff00");
  EXPECT_EQ(at(0, 39), "ff0000");
  EXPECT_EQ(at(0, 30), "00ff00");
  EXPECT_EQ(at(39, -39), "00ff00");
  EXPECT_EQ(at(-41, 0), "000000");
}

TEST_P(PainterTest, clipsLieWithinOneAnother) {
  painter->pushClip({-20, -20, 40, 40});
  // Only what lies in both clips is drawn: x from 0 to 20, y from -20 to 20. The fill below is
  // turned by 45 degrees, the clips are not.
  painter->pushClip({0, -50, 100, 100});
  painter->fill(Placement::of({0, 0}, 45), {-50, -50, 100, 100}, Color::rgb(0xff0000));
  // Brings back the outer clip alone, so the green bar reaches from -20 to 20.
  painter->popClip();
  painter->fill({}, {-50, 10, 100, 5}, Color::rgb(0x00ff00));
  painter->popClip();
  painter->fill({}, {-50, -50, 100, 5}, Color::rgb(0x0000ff));
  EXPECT_EQ(at(10, 0), "ff0000");
  EXPECT_EQ(at(-10, 0), "000000");
  EXPECT_EQ(at(25, 0), "000000");
  EXPECT_EQ(at(-10, 12), "00ff00");
  EXPECT_EQ(at(-25, 12), "000000");
  EXPECT_EQ(at(-45, -47), "0000ff");
}

TEST_P(PainterTest, colorsAndAlphaMultiply) {
  painter->fill({}, {-50, -50, 100, 100}, Color::rgb(0x0000ff));
  Sprite half = sprite(4, 4, std::vector<uint32>(16, 0x80808080));  // white, half transparent
  // Half of red over half of the blue below: about 128 red and 127 blue.
  painter->sprite(half, {}, {-50, -50, 50, 100}, Color::rgb(0xff0000));
  // Half of a half transparent white adds a quarter, 255 / 4 = 64. The same picture with alpha 0
  // then changes nothing.
  painter->sprite(half, {}, {0, -50, 50, 100}, Color::rgb(0xffffff, 0.5f));
  painter->sprite(half, {}, {0, -50, 50, 100}, Color::rgb(0xffffff, 0));
  std::string tinted = at(-25, 0), faded = at(25, 0);
  EXPECT_NEAR(std::stoi(tinted.substr(0, 2), nullptr, 16), 128, 2);
  EXPECT_EQ(tinted.substr(2, 2), "00");
  EXPECT_NEAR(std::stoi(tinted.substr(4, 2), nullptr, 16), 127, 2);
  EXPECT_NEAR(std::stoi(faded.substr(0, 2), nullptr, 16), 64, 2);
}

TEST_P(PainterTest, drawsInTheOrderOfTheCalls) {
  Sprite small = sprite(8, 8, std::vector<uint32>(64, green));
  Sprite large = sprite(1100, 8, std::vector<uint32>(1100 * 8, red));  // too large for a shared page
  ASSERT_NE(large.place().page, small.place().page);
  painter->sprite(small, {}, {-50, -50, 100, 100});
  // The large picture lies on another page than the small ones. Drawing page by page would put it
  // over the last small one, and the middle would be red.
  painter->sprite(large, {}, {-20, -20, 40, 40});
  painter->sprite(small, {}, {-10, -10, 20, 20});
  EXPECT_EQ(at(-30, 0), "00ff00");
  EXPECT_EQ(at(-15, 0), "ff0000");
  EXPECT_EQ(at(0, 0), "00ff00");
}

TEST_P(PainterTest, textStandsInItsBox) {
  TextLayout text;
  TextStyle style;
  style.size = 40;
  // Right and bottom: the left half of the row at y = -32 must stay black.
  style.align = {1, 0};
  text.set("I<color=#00FF00>■</color>", style);
  // The second round draws the same layout into a fresh picture, without setting the text again.
  for (int frame = 0; frame < 2; ++frame) {
    begin();
    text.draw(*painter, {}, {-50, -50, 100, 100}, Color::rgb(0xff0000));
    int green = 0, red = 0;
    for (int x = -50; x < 50; ++x) {
      std::string color = at(x, -32);
      // Counts pure colours only; pixels blended at the rim of a letter count for neither.
      green += color == "00ff00", red += color == "ff0000";
      EXPECT_TRUE(x >= 0 || color == "000000") << x << " is " << color;
    }
    EXPECT_GT(green, 10);
    EXPECT_GE(red, 2);
  }
}
