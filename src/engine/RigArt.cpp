#include "engine/RigArt.h"

#include <cairo.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>

#include "base/Log.h"

namespace {
Color mix(Color a, Color b, float part) {
  return {lerp(a.r, b.r, part), lerp(a.g, b.g, part), lerp(a.b, b.b, part), a.a};
}
Color shade(Color color) { return mix(color, Color::rgb(0x2b1f5c), 0.3f); }
Color light(Color color) { return mix(color, Color::rgb(0xfffbe8), 0.42f); }

std::string hex(Color color) {
  auto byte = [](float value) { return static_cast<int>(std::lround(std::clamp(value, 0.f, 1.f) * 255)); };
  return fmt::format("#{:02x}{:02x}{:02x}{:02x}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}

// A piece of a drawing's field as pixels.
class Raster {
 public:
  struct Area {
    int x = 0, y = 0, width = 0, height = 0;
  };
  Raster(RsvgHandle* handle, RsvgRectangle field, double density)
      : x_(std::floor(field.x * density)),
        y_(std::floor(field.y * density)),
        density_(density),
        width_(static_cast<int>(std::ceil(field.width * density)) + 1),
        height_(static_cast<int>(std::ceil(field.height * density)) + 1),
        surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width_, height_)) {
    cairo_t* cairo = cairo_create(surface_);
    cairo_translate(cairo, -x_, -y_);
    cairo_scale(cairo, density, density);
    RsvgRectangle whole{-1000, -1000, 2000, 2000};
    rsvg_handle_render_document(handle, cairo, &whole, nullptr);
    cairo_destroy(cairo);
    cairo_surface_flush(surface_);
  }
  ~Raster() { cairo_surface_destroy(surface_); }
  Raster(const Raster&) = delete;

  const uint32* row(int y) const {
    return reinterpret_cast<const uint32*>(cairo_image_surface_get_data(surface_) +
                                           y * cairo_image_surface_get_stride(surface_));
  }
  // The smallest area that holds all that isn't empty.
  Area inked() const {
    int left = width_, right = 0, top = height_, bottom = 0;
    if (cairo_surface_status(surface_) != CAIRO_STATUS_SUCCESS) return {};
    for (int y = 0; y < height_; ++y) {
      const uint32* pixels = row(y);
      const uint32* end = pixels + width_;
      auto inked = [](uint32 pixel) { return pixel != 0; };
      const uint32* first = std::find_if(pixels, end, inked);
      if (first == end) continue;
      while (end[-1] == 0) --end;
      left = std::min(left, static_cast<int>(first - pixels)),
      right = std::max(right, static_cast<int>(end - pixels));
      top = std::min(top, y), bottom = y + 1;
    }
    if (right <= left) return {};
    return {left, top, right - left, bottom - top};
  }
  // Where a pixel begins, in the drawing.
  double left(int x) const { return (x + x_) / density_; }
  double top(int y) const { return (y + y_) / density_; }

 private:
  double x_, y_, density_;
  int width_, height_;
  cairo_surface_t* surface_;
};

}  // namespace

Color RigColors::read(std::string_view text) {
  std::string digits;
  for (char digit : text.substr(1)) digits.append(text.size() < 6 ? 2 : 1, digit);
  if (digits.size() == 6) digits += "ff";
  if (digits.size() != 8 || digits.find_first_not_of("0123456789abcdefABCDEF") != digits.npos)
    return {1, 0, 1, 1};
  auto value = static_cast<uint32>(std::stoul(digits, nullptr, 16));
  return Color::rgb(value >> 8, static_cast<float>(value & 255) / 255);
}

void RigColors::set(std::string_view name, std::string_view color) {
  std::string value = paint(color);
  auto old = std::find_if(colors_.begin(), colors_.end(), [&](auto& entry) { return entry.first == name; });
  if (old == colors_.end()) old = colors_.emplace(old, name, Color());
  old->second = read(value);
}

void RigColors::add(const RigColors& others) {
  for (const auto& [name, color] : others.colors_) set(name, hex(color));
}

std::string RigColors::paint(std::string_view svg) const {
  std::string painted;
  while (true) {
    std::size_t sign = svg.find('$');
    painted += svg.substr(0, sign);
    if (sign == svg.npos) return painted;
    std::size_t end =
        std::min(svg.find_first_not_of("abcdefghijklmnopqrstuvwxyz_0123456789", sign + 1), svg.size());
    std::string_view name = svg.substr(sign + 1, end - sign - 1);
    Color color{1, 0, 1, 1};
    for (const auto& entry : colors_)
      if (entry.first == name) color = entry.second;
    for (; end < svg.size() && (svg[end] == '-' || svg[end] == '+'); ++end)
      color = svg[end] == '-' ? shade(color) : light(color);
    painted += hex(color);
    svg.remove_prefix(end);
  }
}

RigArt::RigArt(SDL_Renderer* renderer, float density) : density_(density) {
  if (renderer) pages_.emplace(renderer, 4096);
}

const Sprite* RigArt::picture(const std::string& svg, float scale) {
  std::string key = fmt::format("{} {}", scale, svg);
  auto found = pictures_.find(key);
  if (found == pictures_.end()) found = pictures_.emplace(std::move(key), make(svg, scale)).first;
  return &found->second;
}

Sprite RigArt::make(const std::string& svg, float scale) {
  if (!pages_ || svg.empty()) return {};
  // A wide field of view: drawings lie around the origin and need no size of their own.
  std::string document =
      R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" )"
      R"(width="2000" height="2000" viewBox="-1000 -1000 2000 2000">)" +
      svg + "</svg>";
  GError* error = nullptr;
  RsvgHandle* handle =
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(document.data()), document.size(), &error);
  if (!handle) {
    logWarning("a drawing can't be read: {}: {:.120}", error->message, svg);
    g_error_free(error);
    return {};
  }
  // A small picture of the whole field shows where anything is drawn.
  Raster rough(handle, {-1000, -1000, 2000, 2000}, 0.25);
  Raster::Area ink = rough.inked();
  if (ink.width == 0) return g_object_unref(handle), Sprite();
  double density = static_cast<double>(scale) * density_;
  Raster fine(handle,
              {rough.left(ink.x - 1), rough.top(ink.y - 1), (ink.width + 2) * 4.0, (ink.height + 2) * 4.0},
              density);
  g_object_unref(handle);
  ink = fine.inked();
  if (ink.width == 0) return {};
  // With an empty edge, so that it stays smooth when it is turned.
  ink = {ink.x - 1, ink.y - 1, ink.width + 2, ink.height + 2};
  Pixels pixels{ink.width, ink.height, {}};
  for (int y = 0; y < ink.height; ++y) {
    const uint32* row = fine.row(ink.y + y) + ink.x;
    pixels.argb.insert(pixels.argb.end(), row, row + ink.width);
  }
  ArtPages::Place place = pages_->add(pixels);
  if (!place.page)
    logWarning("a drawing of {} x {} pixels is too large for a page: {:.120}", ink.width, ink.height, svg);
  Sprite sprite;
  sprite.page = place.page;
  sprite.uv = place.uv;
  sprite.size = Vec2{static_cast<float>(ink.width), static_cast<float>(ink.height)} / density_;
  sprite.corner =
      Vec2{static_cast<float>(fine.left(ink.x)), -static_cast<float>(fine.top(ink.y + ink.height))} * scale;
  return sprite;
}
