// What a frame full of figures, pictures and texts costs, beside plain drawing of as many triangles.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "base/Log.h"
#include "base/Random.h"
#include "engine/Art.h"
#include "engine/TextLayout.h"
#include "engine/Window.h"

namespace {

constexpr int figures = 80, parts = 30, pictures = 300, texts = 100;

struct Stage {
  Window window{Window::Screen::Offscreen, "bench"};
  Art art{"assets/art", {}, window.renderer(), window.unit()};
  std::vector<const Sprite*> limbs, icons;
  std::vector<TextLayout> labels{texts};
  Random random;
  int frame = 0;

  Stage() {
    for (int i = 0; i < parts; ++i)
      limbs.push_back(
          art.picture(fmt::format("<rect x='-9' y='-4' width='{}' height='26' rx='6' fill='$steel' "
                                  "stroke='$ink' stroke-width='3'/>",
                                  14 + i / 2)));
    for (const std::string& name : art.names("UI_Common")) icons.push_back(art.find("UI_Common", name));
    art.finish();
  }

  Vec2 anywhere() {
    return {static_cast<float>(random.range(-500., 500.)), static_cast<float>(random.range(-900., 900.))};
  }

  void drawFigures(Painter& painter) {
    for (int figure = 0; figure < figures; ++figure) {
      Placement at = Placement::of(anywhere());
      for (int part = 0; part < parts; ++part) {
        Placement joint = Placement::of({static_cast<float>(part % 6 * 8), static_cast<float>(part / 6 * 14)},
                                        static_cast<float>((part * 37 + frame * 5) % 360));
        const Sprite& limb = *limbs[static_cast<std::size_t>(part)];
        painter.sprite(limb, at * joint, limb.box());
      }
    }
  }
  void drawPictures(Painter& painter) {
    for (std::size_t i = 0; i < pictures; ++i) {
      Vec2 at = anywhere();
      painter.sprite(*icons[i % icons.size()], {}, {at.x, at.y, 90, 90});
    }
  }
  void drawTexts(Painter& painter) {
    TextStyle style;
    style.bold = true;
    for (std::size_t i = 0; i < texts; ++i) {
      style.outline = i % 2 ? 0.1f : 0;
      labels[i].set(fmt::format("{}K <color=yellow>+{}</color>", random.range(100, 999), frame), style);
      Vec2 at = anywhere();
      labels[i].draw(painter, {}, {at.x, at.y, 0, 0});
    }
  }

  template <class Draw>
  void run(benchmark::State& state, Draw draw) {
    for (auto _ : state) {
      random.reseed(1);
      ++frame;
      window.begin();
      draw(*window.painter());
      window.present();
      // The driver draws in the background: the frame is over when a pixel can be read.
      uint32 pixel;
      SDL_Rect corner{0, 0, 1, 1};
      SDL_RenderReadPixels(window.renderer(), &corner, SDL_PIXELFORMAT_ARGB8888, &pixel, 4);
    }
  }
};

Stage& stage() {
  static Stage stage;
  return stage;
}

void emptyFrame(benchmark::State& state) {
  stage().run(state, [](Painter&) {});
}
void figuresOf30Parts(benchmark::State& state) {
  stage().run(state, [](Painter& painter) { stage().drawFigures(painter); });
}
void pictures300(benchmark::State& state) {
  stage().run(state, [](Painter& painter) { stage().drawPictures(painter); });
}
void changingTexts(benchmark::State& state) {
  stage().run(state, [](Painter& painter) { stage().drawTexts(painter); });
}
void fullFrame(benchmark::State& state) {
  stage().run(state, [](Painter& painter) {
    stage().drawFigures(painter);
    stage().drawPictures(painter);
    stage().drawTexts(painter);
  });
}
// The triangles of the figures, ready made, in one call.
void plainTriangles(benchmark::State& state) {
  const Sprite& limb = *stage().limbs[0];
  std::vector<SDL_Vertex> corners;
  std::vector<int> order;
  for (int i = 0; i < figures * parts; ++i) {
    Vec2 at = stage().anywhere() + Vec2{540, 960};
    int first = static_cast<int>(corners.size());
    for (Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}})
      corners.push_back({{at.x + corner.x * limb.size.x, at.y + corner.y * limb.size.y},
                         {255, 255, 255, 255},
                         {limb.uv.x + corner.x * limb.uv.w, limb.uv.y + corner.y * limb.uv.h}});
    for (int corner : {0, 1, 2, 0, 2, 3}) order.push_back(first + corner);
  }
  stage().run(state, [&](Painter&) {
    SDL_RenderGeometry(stage().window.renderer(), limb.page, corners.data(), static_cast<int>(corners.size()),
                       order.data(), static_cast<int>(order.size()));
  });
}

BENCHMARK(emptyFrame)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(plainTriangles)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(figuresOf30Parts)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(pictures300)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(changingTexts)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(fullFrame)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace

BENCHMARK_MAIN();
