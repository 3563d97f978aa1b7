// Draws every picture of an atlas with its name into PNG files. Pictures that can stretch are also shown
// stretched.
//
//   build/art-sheet ATLAS FILE.png [PIXELS OF A CANVAS UNIT]
#include <algorithm>
#include <cstdlib>
#include <iostream>

#include "base/Log.h"
#include "engine/art/Art.h"
#include "engine/text/TextLayout.h"
#include "engine/window/Window.h"

namespace {
constexpr float gap = 24, caption = 30;
constexpr Vec2 sheet{1080, 1920};

struct Cell {
  const Sprite* sprite;
  std::string name;
  Vec2 shown;
};

Vec2 stretched(const Sprite& sprite) {
  const Sprite::Edges& edges = sprite.slices;
  return {edges.left + edges.right > 0 ? std::max(sprite.size.x * 2, 240.f) : sprite.size.x,
          edges.bottom + edges.top > 0 ? sprite.size.y * 1.3f : sprite.size.y};
}
}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::cerr << "art-sheet ATLAS FILE.png [PIXELS OF A CANVAS UNIT]\n";
    return 2;
  }
  std::string atlas = arguments[1];
  std::filesystem::path file = arguments[2];
  float unit = count > 3 ? std::strtof(arguments[3], nullptr) : 1;
  Window window(Window::Screen::Offscreen, "art", sheet * unit);
  Art art("assets/art", {}, window.renderer(), window.unit());
  std::vector<Cell> cells;
  for (const std::string& name : art.names(atlas)) {
    const Sprite* sprite = art.find(atlas, name);
    cells.push_back({sprite, name, sprite->size});
    if (stretched(*sprite) != sprite->size) cells.push_back({sprite, "", stretched(*sprite)});
  }
  art.finish();

  TextStyle style;
  style.size = 20;
  style.align = {0.5f, 1};
  std::vector<TextLayout> names(cells.size());
  Vec2 low = window.canvas() * -0.5f, high = window.canvas() * 0.5f;
  for (std::size_t next = 0, page = 0; next < cells.size(); ++page) {
    window.begin();
    Painter& painter = *window.painter();
    painter.fill({}, {low.x, low.y, high.x - low.x, high.y - low.y}, Color::rgb(0x7fa9dd));
    painter.fill({}, {low.x, low.y, (high.x - low.x) / 2, high.y - low.y}, Color::rgb(0x20264c));
    Vec2 at{low.x + gap, high.y - gap};
    float row = 0;
    std::size_t first = next;
    for (; next < cells.size(); ++next) {
      const Cell& cell = cells[next];
      names[next].set(cell.name, style);
      float width = std::max(cell.shown.x, names[next].size().x);
      if (at.x + width > high.x - gap && at.x > low.x + gap) at = {low.x + gap, at.y - row - gap}, row = 0;
      float scale = std::min(1.f, (high.x - low.x - 2 * gap) / cell.shown.x);
      Vec2 shown = cell.shown * scale;
      if (at.y - shown.y - caption < low.y && next > first) break;
      float middle = at.x + std::max(shown.x, names[next].size().x) / 2;
      painter.sprite(*cell.sprite, {}, {middle - shown.x / 2, at.y - shown.y, shown.x, shown.y});
      names[next].draw(painter, {}, {middle, at.y - shown.y - 4, 0, 0});
      at.x += std::min(width, high.x - low.x) + gap;
      row = std::max(row, shown.y + caption);
    }
    std::filesystem::path target = file;
    if (page > 0)
      target.replace_filename(
          fmt::format("{}-{}{}", file.stem().string(), page + 1, file.extension().string()));
    if (!window.shot(target)) return 1;
    window.present();
  }
  return 0;
}
