// A crowded frame at 1080 x 1920: 200 figures, 300 sprites and 100 texts that change each frame. Its update
// should take at most 2 ms, and its drawing at most 16 ms with software GL, which is little more than plain
// SDL needs for the same triangles. Idle pooled objects should cost nothing.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <chrono>

#include "app/ObjectPool.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/window/Shell.h"

namespace {

template <class Work>
double secondsOf(Work work) {
  auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

ShellOptions silent(Window::Screen screen) {
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  return {.assets = "assets", .screen = screen, .fast = true};
}

struct Crowd {
  Crowd() {
    shell.templates.read(R"(<templates>
        <template name="CrowdIcon" is="image" class="UIFloatObj" size="64,64"/>
        <template name="CrowdText" is="text" font="32" bold="yes" outline=".12"/></templates>)",
                         "crowd");
    for (int i = 0; i < 200; ++i)  // as large as on the hunting field
      add(fmt::format("Monster/enemy{}-{:c}", 1 + i % 4, 'a' + i / 4 % 6)).scale = {80, 80};
    std::vector<std::string> icons = shell.art.names("UI_Item");
    for (std::size_t i = 0; i < 300; ++i)
      add("CrowdIcon").get<Image>()->setSprite("UI_Item", icons[i % icons.size()]);
    for (int i = 0; i < 100; ++i) texts.push_back(add("CrowdText").get<Label>());
    for (int frame = 0; frame < 10; ++frame) {
      update();
      draw();
      shell.art.finish();
    }
  }

  Node& add(const std::string& name) {
    Node& node = *shell.templates.make(name, shell.engine.scene());
    node.position = {static_cast<float>(random.range(-500, 500)),
                     static_cast<float>(random.range(-900, 900))};
    return node;
  }
  void update() {
    for (Label* text : texts)
      text->setText(fmt::format("{}A {}", random.range(1, 999), random.range(1, 999)));
    shell.engine.update(Time::fixedStep);
  }
  void paint() {
    shell.beginDrawing();
    shell.engine.finish(shell.window.painter());
  }
  void draw() {
    paint();
    shell.window.present();
  }

  Shell shell{silent(Window::Screen::Offscreen)};
  Random random{1};
  std::vector<Label*> texts;
};

void CrowdUpdate(benchmark::State& run) {
  Crowd crowd;
  for (auto _ : run) {
    run.SetIterationTime(secondsOf([&] { crowd.update(); }));
    crowd.draw();
  }
}

void CrowdDrawing(benchmark::State& run) {
  Crowd crowd;
  for (auto _ : run) {
    crowd.update();
    run.SetIterationTime(secondsOf([&] { crowd.draw(); }));
  }
}

void CrowdByPlainSDL(benchmark::State& run) {
  Crowd crowd;
  Window& window = crowd.shell.window;
  crowd.paint();
  Painter::Triangles triangles = window.painter()->waiting();
  window.present();
  for (auto _ : run)
    run.SetIterationTime(secondsOf([&] {
      window.begin();
      triangles.render(window.renderer());
      window.present();
    }));
  run.counters["triangles"] = static_cast<double>(triangles.order.size() / 3);
  run.counters["batches"] = static_cast<double>(triangles.batches.size());
}

void FrameWithIdleObjects(benchmark::State& run) {
  Shell shell(silent(Window::Screen::None));
  auto& pool = addManager<ObjectPool>(shell.engine, "ObjectPool");
  shell.frame();
  int count = static_cast<int>(run.range(0));
  pool.CreatePool("Monster/enemy1-a", count, {}, count);
  for (auto _ : run) shell.frame();
}

BENCHMARK(CrowdUpdate)->UseManualTime()->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK(CrowdDrawing)->UseManualTime()->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK(CrowdByPlainSDL)->UseManualTime()->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK(FrameWithIdleObjects)->Arg(0)->Arg(3000)->Unit(benchmark::kMicrosecond);

}  // namespace
