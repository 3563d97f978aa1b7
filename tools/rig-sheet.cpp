// Draws a figure or an effect as a sheet: a row for each skin, a column for each moment of the clip.
//
//   rig-sheet hero hero.png --clip attack1 --skins "costume/01+sword/02,costume/03"
//   rig-sheet effect:hit hit.png
#include <SDL.h>
#include <cairo.h>

#include <algorithm>
#include <cstring>
#include <map>

#include "engine/Painter.h"
#include "engine/Particles.h"
#include "engine/Skeleton.h"

namespace {
const char* usage =
    "rig-sheet RIG|effect:EFFECT FILE.png [--clip CLIP] [--skins SKIN+SKIN,SKIN,...] [--moments 8]\n"
    "          [--size 220] [--zoom 1] [--seconds 1] [--at X,Y] [--list]\n"
    "Without --clip, a column for each clip; without --skins, a row for each skin.\n";

struct Sheet {
  int columns, rows, size;
  SDL_Window* window;
  SDL_Renderer* renderer;

  Sheet(int columns, int rows, int size) : columns(columns), rows(rows), size(size) {
    if (!SDL_getenv("SDL_VIDEODRIVER")) SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "1");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_Init(SDL_INIT_VIDEO);
    window = SDL_CreateWindow("", 0, 0, columns * size, rows * size, SDL_WINDOW_HIDDEN);
    renderer = SDL_CreateRenderer(window, -1, 0);
  }
  ~Sheet() {
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_Quit();
  }

  void save(const char* file, const std::vector<std::string>& captions) {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_RGB24, columns * size, rows * size);
    SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, cairo_image_surface_get_data(surface),
                         cairo_image_surface_get_stride(surface));
    cairo_surface_mark_dirty(surface);
    cairo_t* cairo = cairo_create(surface);
    cairo_set_font_size(cairo, 12);
    for (std::size_t i = 0; i < captions.size(); ++i) {
      cairo_move_to(cairo, static_cast<double>(i) * size / (captions.size() > static_cast<std::size_t>(columns) ? columns : 1) + 4, 13);
      cairo_show_text(cairo, captions[i].c_str());
    }
    cairo_destroy(cairo);
    cairo_surface_write_to_png(surface, file);
    cairo_surface_destroy(surface);
  }
};
}  // namespace

int main(int count, char** arguments) {
  std::map<std::string, std::string> options;
  std::vector<std::string> names;
  for (int i = 1; i < count; ++i) {
    if (std::strncmp(arguments[i], "--", 2) != 0)
      names.emplace_back(arguments[i]);
    else if (std::strcmp(arguments[i], "--list") == 0)
      options["list"] = "yes";
    else if (i + 1 < count)
      options[arguments[i] + 2] = arguments[i + 1], ++i;
  }
  if (names.empty() || (names.size() < 2 && !options.contains("list"))) return std::fputs(usage, stderr), 2;
  auto number = [&](const char* name, float otherwise) {
    return toNumber(options[name]).value_or(otherwise);
  };
  auto size = static_cast<int>(number("size", 220));
  auto moments = std::clamp(static_cast<int>(number("moments", 8)), 1, 60);
  float zoom = number("zoom", 1);

  if (names[0].starts_with("effect:")) {
    Sheet sheet(moments, 1, size);
    RigArt art(sheet.renderer, zoom);
    const Effect* effect = Effects("assets/effects", &art).find(names[0].substr(7));
    if (!effect) return 1;
    Random random;
    Particles particles(effect, random);
    Painter painter(sheet.renderer);
    SDL_SetRenderDrawColor(sheet.renderer, 118, 184, 98, 255);
    SDL_RenderClear(sheet.renderer);
    painter.begin(moments * size, size, 1);
    particles.play();
    for (int i = 0; i < moments; ++i) {
      float seconds = number("seconds", effect->seconds()) / static_cast<float>(moments + 1);
      for (int step = 0; step < 8; ++step) particles.update(seconds / 8);
      float x = (static_cast<float>(i) + 0.5f - static_cast<float>(moments) / 2) * static_cast<float>(size);
      particles.draw(painter, Placement::of({x, 0}, 0, {zoom, zoom}));
    }
    painter.end();
    sheet.save(names[1].c_str(), {names[0]});
    return 0;
  }

  Rigs plain("assets/rigs", nullptr);
  const Rig* rig = plain.find(names[0]);
  if (!rig) return 1;
  if (options.contains("list")) {
    for (const std::string& clip : rig->clipNames()) std::printf("clip %s %.2f s\n", clip.c_str(), rig->clip(clip)->seconds);
    for (const std::string& skin : rig->skinNames()) std::printf("skin %s\n", skin.c_str());
    return 0;
  }
  std::vector<std::string> skins;
  for (std::string_view skin : splitWords(options["skins"], ",")) skins.emplace_back(skin);
  if (skins.empty()) skins = rig->skinNames();
  if (skins.empty()) skins.emplace_back();
  bool oneClip = options.contains("clip");
  std::vector<std::string> clips = oneClip ? std::vector<std::string>(moments, options["clip"]) : rig->clipNames();

  Sheet sheet(static_cast<int>(clips.size()), static_cast<int>(skins.size()), size);
  RigArt art(sheet.renderer, zoom);
  Rigs rigs("assets/rigs", &art);
  Painter painter(sheet.renderer);
  SDL_SetRenderDrawColor(sheet.renderer, 143, 208, 106, 255);
  SDL_RenderClear(sheet.renderer);
  painter.begin(sheet.columns * size, sheet.rows * size, 1);
  for (int row = 0; row < sheet.rows; ++row) {
    Skeleton skeleton(rigs.find(names[0]));
    std::vector<std::string_view> worn = splitWords(skins[row], "+");
    skeleton.wear(worn);
    for (int column = 0; column < sheet.columns; ++column) {
      skeleton.restart();
      if (!skeleton.play(clips[column], false)) std::fprintf(stderr, "there is no clip %s\n", clips[column].c_str());
      skeleton.seek(skeleton.currentSeconds() * (oneClip ? static_cast<float>(column) / static_cast<float>(moments) : 0.3f));
      Vec2 at{(static_cast<float>(column) + 0.5f) * static_cast<float>(size) - static_cast<float>(sheet.columns * size) / 2,
              static_cast<float>(sheet.rows * size) / 2 - (static_cast<float>(row) + 0.86f) * static_cast<float>(size)};
      skeleton.draw(painter, Placement::of(at, 0, {zoom, zoom}));
    }
  }
  painter.end();
  if (oneClip) clips = {options["clip"]};
  sheet.save(names[1].c_str(), clips);
}
