// Draws a figure or effects as a sheet. Its rows are skins or effects, its columns are clips or the moments
// of one clip.
#include <algorithm>
#include <cstdio>
#include <map>

#include "engine/art/Art.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Skeleton.h"
#include "engine/text/TextLayout.h"
#include "engine/window/Window.h"

namespace {
const char* usage =
    "rig-sheet RIG FILE.png [--clip CLIP] [--skins SKIN+SKIN,SKIN,...]\n"
    "          without --clip a column for each clip, without --skins a row for each skin\n"
    "rig-sheet RIG --list\n"
    "rig-sheet effect:EFFECT,EFFECT,... FILE.png [--seconds S]\n"
    "Both: [--moments 8] [--size 300] [--zoom 1]\n";

std::vector<std::string> names(std::string_view text) {
  std::vector<std::string> all;
  for (std::string_view name : splitWords(text, ",")) all.emplace_back(name);
  return all;
}

// A sheet of square fields. One pixel is one canvas unit.
class Sheet {
 public:
  Sheet(std::size_t columns, std::size_t rows, float size)
      : columns_(static_cast<float>(columns)),
        rows_(static_cast<float>(rows)),
        size_(size),
        window_(Window::Screen::Offscreen, "", {columns_ * size, rows_ * size}) {
    // The frame begun here stays open until save() ends it, so all drawing has to happen in
    // between.
    window_.begin();
    window_.painter()->fill({}, {-9999, -9999, 19998, 19998}, Color::rgb(0x8fd06a));
  }
  Window& window() { return window_; }
  // `height`: the height of the point within its field, from the bottom
  Placement at(std::size_t column, std::size_t row, float height, float zoom = 1) const {
    // The canvas has its origin in the middle and y goes up, while rows count down from the top.
    // With 4 columns and 2 rows of 300, field (0, 0) at height 0.14 gives x = (0.5 - 2) * 300 =
    // -450 and y = (1 - 0 - 1 + 0.14) * 300 = 42.
    Vec2 point{(static_cast<float>(column) + 0.5f - columns_ / 2) * size_,
               (rows_ / 2 - static_cast<float>(row) - 1 + height) * size_};
    // Position and zoom are both divided by the window's unit, which keeps a field `size` pixels
    // wide whatever that unit is.
    return Placement::of(point / window_.unit(), 0, Vec2{zoom, zoom} / window_.unit());
  }
  void caption(std::size_t column, std::size_t row, const std::string& text) {
    TextLayout layout;
    // The box leaves 4 units free on either side. Captions ignore --zoom, so they fit the field
    // even when the figure is enlarged.
    layout.set(text, {.size = 13, .align = {0, 1}}, {size_ - 8, size_});
    layout.draw(*window_.painter(), at(column, row, 0), {4 - size_ / 2, 0, size_ - 8, size_},
                Color::rgb(0x1d2238));
  }
  bool save(const std::string& file) {
    window_.painter()->end();
    return window_.shot(file);
  }

 private:
  // These must stay before window_: members are set up in the order of their declaration, and the
  // window's size is worked out from them.
  float columns_, rows_, size_;
  Window window_;
};
}  // namespace

int main(int count, char** arguments) {
  std::map<std::string, std::string> options;
  std::vector<std::string> plain;
  // Every option but --list takes the next word as its value, whatever it looks like. One at the
  // very end gets an empty value.
  for (int i = 1; i < count; ++i) {
    std::string word = arguments[i];
    if (!word.starts_with("--"))
      plain.push_back(word);
    else
      options[word] = word != "--list" && i + 1 < count ? arguments[++i] : "";
  }
  bool list = options.contains("--list");
  if (plain.size() != (list ? 1u : 2u)) return std::fputs(usage, stderr), 2;
  // Asking for a missing option adds it with an empty value. That is why --list and --clip are
  // tested with contains() and never read through this.
  auto number = [&](const char* name, float otherwise) {
    return toNumber(options[name]).value_or(otherwise);
  };
  float size = number("--size", 300), zoom = number("--zoom", 1);
  // Limited before the cast, since a negative float has no valid std::size_t. At least one column
  // is left to divide by.
  auto moments = static_cast<std::size_t>(std::clamp(number("--moments", 8), 1.f, 60.f));

  if (plain[0].starts_with("effect:")) {
    std::vector<std::string> effects = names(plain[0].substr(7));
    Sheet sheet(moments, effects.size(), size);
    Art art("assets/art", {}, sheet.window().renderer(), zoom);
    Effects all("assets/effects", &art);
    Random random;
    for (std::size_t row = 0; row < effects.size(); ++row) {
      const Effect* effect = all.find(effects[row]);
      if (!effect) return 1;
      art.finish();
      sheet.caption(0, row, effects[row]);
      Particles particles(effect, random);
      particles.play();
      for (std::size_t column = 0; column < moments; ++column) {
        // One run of the effect moves on from column to column, so they must be drawn from left to
        // right. With 8 moments and 1.8 seconds each step is 0.2: the columns show 0.2 to 1.6,
        // leaving out the start and the end.
        particles.update(number("--seconds", effect->seconds()) / static_cast<float>(moments + 1));
        particles.draw(*sheet.window().painter(), sheet.at(column, row, 0.45f, zoom));
      }
    }
    return sheet.save(plain[1]) ? 0 : 1;
  }

  // Without art the rig still tells its clips and skins. That is enough for --list, and for the
  // number of fields, which must be known before there is a window whose renderer the art can use.
  Rigs unseen("assets/rigs", nullptr);
  const Rig* rig = unseen.find(plain[0]);
  if (!rig) return 1;
  if (list) {
    for (const std::string& clip : rig->clipNames())
      std::printf("clip %s, %.2f s\n", clip.c_str(), rig->clip(clip)->seconds);
    for (const std::string& skin : rig->skinNames()) std::printf("skin %s\n", skin.c_str());
    return 0;
  }
  std::vector<std::string> skins = names(options["--skins"]), clips = rig->clipNames();
  if (skins.empty()) skins = rig->skinNames();
  // A rig without skins still gets one row, with an empty name.
  if (skins.empty()) skins.emplace_back();
  bool oneClip = options.contains("--clip");
  // The same clip fills all columns, and the column's number then decides the moment.
  if (oneClip) clips.assign(moments, options["--clip"]);

  Sheet sheet(clips.size(), skins.size(), size);
  Art art("assets/art", {}, sheet.window().renderer(), zoom);
  Rigs rigs("assets/rigs", &art);
  Skeleton skeleton(rigs.find(plain[0]));
  for (std::size_t row = 0; row < skins.size(); ++row) {
    skeleton.wear(splitWords(skins[row], "+"));
    skeleton.ready();
    art.finish();
    for (std::size_t column = 0; column < clips.size(); ++column) {
      skeleton.restart();
      if (!skeleton.play(clips[column], false))
        return std::fprintf(stderr, "no clip %s\n", clips[column].c_str()), 1;
      // With 8 moments the columns stand at 0, 1/8 and so on up to 7/8 of the clip; its very end
      // isn't drawn. Without --clip each clip is shown at 30% of its length.
      float part = oneClip ? static_cast<float>(column) / static_cast<float>(moments) : 0.3f;
      skeleton.seek(skeleton.currentSeconds() * part);
      // Only the top row names the clips, and a single clip is named once.
      if (row == 0 && (column == 0 || !oneClip)) sheet.caption(column, row, clips[column]);
      skeleton.draw(*sheet.window().painter(), sheet.at(column, row, 0.14f, zoom));
    }
  }
  return sheet.save(plain[1]) ? 0 : 1;
}
