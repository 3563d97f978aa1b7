// Draws templates of the field as the battle's camera shows them: a map with figures on it.
//
//   build/field-sheet FILE.png TEMPLATE@x,y[*SCALE][:CLIP] ...
//       [--seconds 0.4] [--size 540x960] [--camera x,y]
//
// Places are in world units from the middle of the screen. A negative scale mirrors the figure. Prints how
// long a frame takes.
#include <cstdio>
#include <cstdlib>

#include "engine/Attributes.h"
#include "engine/motion/Figure.h"
#include "engine/window/Shell.h"

namespace {
struct Placed {
  std::string name, at = "0,0", scale = "1", clip;

  explicit Placed(std::string text) {
    for (auto [sign, part] : {std::pair(':', &clip), {'*', &scale}, {'@', &at}})
      if (std::size_t found = text.rfind(sign); found != text.npos) {
        *part = text.substr(found + 1);
        text.resize(found);
      }
    name = text;
  }
};
}  // namespace

int main(int count, char** arguments) {
  ShellOptions options{
      .title = "Field", .assets = "assets", .screen = Window::Screen::Offscreen, .fast = true};
  options.pixels = {540, 960};
  options.seconds = 0.4;
  Vec2 camera;
  std::vector<Placed> placed;
  for (int i = 1; i < count; ++i) {
    std::string word = arguments[i];
    if (word.starts_with("--") && i + 1 < count) {
      std::string value = arguments[++i];
      if (word == "--seconds") options.seconds = std::atof(value.c_str());
      if (word == "--size") std::sscanf(value.c_str(), "%fx%f", &options.pixels.x, &options.pixels.y);
      if (word == "--camera") camera = pairOf(value);
    } else if (options.shot.empty()) {
      options.shot = word;
    } else {
      placed.emplace_back(word);
    }
  }
  if (placed.empty()) return std::fputs("field-sheet FILE.png TEMPLATE@x,y[*SCALE][:CLIP] ...\n", stderr), 2;

  Shell shell(options);
  Node& field = shell.engine.scene().addChild("Field");
  field.scale = {100, 100};
  field.position = camera * -100;
  std::vector<Node*> nodes;
  for (const Placed& each : placed) {
    Node* node = shell.templates.make(each.name, field);
    if (!node) return 1;
    node->position = pairOf(each.at);
    Vec2 scale = pairOf(each.scale);
    node->scale = {node->scale.x * scale.x, node->scale.y * std::abs(scale.y)};
    nodes.push_back(node);
  }
  shell.frame();
  shell.art.finish();
  for (std::size_t i = 0; i < nodes.size(); ++i) {
    nodes[i]->setActive(false);  // restarts everything that plays when it is shown
    nodes[i]->setActive(true);
    if (placed[i].clip.empty()) continue;
    nodes[i]->eachBelow<Figure>([&](Figure& figure) { figure.skeleton().play(placed[i].clip, false); });
  }
  shell.run();
  FrameReport report = shell.report();
  std::printf("update %.2f ms, drawing %.2f ms, %.0f MB\n", report.update.mean(), report.draw.mean(),
              report.memoryMegabytes);
}
