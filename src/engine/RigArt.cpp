#include "engine/RigArt.h"

#include <SDL.h>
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

constexpr int border = 1;  // empty pixels around a picture, so that its neighbours don't shine through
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

RigArt::RigArt(SDL_Renderer* renderer, float density) : renderer_(renderer), density_(density) {
  SDL_RendererInfo info;
  if (renderer_ && SDL_GetRendererInfo(renderer_, &info) == 0 && info.max_texture_width >= 4096)
    pageSize_ = 4096;
}

RigArt::~RigArt() {
  for (Page& page : pages_) SDL_DestroyTexture(page.texture);
}

const RigArt::Picture& RigArt::picture(const std::string& svg, float scale) {
  std::string key = fmt::format("{} {}", scale, svg);
  auto found = pictures_.find(key);
  if (found == pictures_.end()) found = pictures_.emplace(std::move(key), make(svg, scale)).first;
  return found->second;
}

RigArt::Picture RigArt::make(const std::string& svg, float scale) {
  if (!renderer_ || svg.empty()) return {};
  // A wide field of view: drawings lie around the origin and need no size of their own.
  std::string document =
      R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" )"
      R"(width="2000" height="2000" viewBox="-1000 -1000 2000 2000"><g id="all">)" +
      svg + "</g></svg>";
  GError* error = nullptr;
  std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> handle(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(document.data()), document.size(), &error),
      g_object_unref);
  RsvgRectangle ink{};
  RsvgRectangle view{-1000, -1000, 2000, 2000};
  if (!error) rsvg_handle_get_geometry_for_layer(handle.get(), "#all", &view, &ink, nullptr, &error);
  if (error) {
    logWarning("a drawing can't be read: {}: {:.120}", error->message, svg);
    g_error_free(error);
    return {};
  }
  if (ink.width <= 0 || ink.height <= 0) return {};

  float density = scale * density_;
  double left = std::floor(ink.x * density) - border, top = std::floor(ink.y * density) - border;
  int width = static_cast<int>(std::ceil((ink.x + ink.width) * density) - left) + border;
  int height = static_cast<int>(std::ceil((ink.y + ink.height) * density) - top) + border;
  if (width > pageSize_ || height > pageSize_) {
    logWarning("a drawing of {} x {} pixels is too large for a page: {:.120}", width, height, svg);
    return {};
  }

  cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
  cairo_t* cairo = cairo_create(surface);
  cairo_translate(cairo, -left, -top);
  cairo_scale(cairo, density, density);
  rsvg_handle_render_document(handle.get(), cairo, &view, nullptr);
  cairo_destroy(cairo);
  cairo_surface_flush(surface);

  // Cairo has the alpha already in its colours, the renderer wants them apart. Empty pixels take the colour
  // of the outline, so that soft edges don't get a light seam.
  std::vector<uint32> pixels(static_cast<std::size_t>(width) * height);
  for (int y = 0; y < height; ++y) {
    auto* row = reinterpret_cast<const uint32*>(cairo_image_surface_get_data(surface) +
                                                y * cairo_image_surface_get_stride(surface));
    for (int x = 0; x < width; ++x) {
      uint32 pixel = row[x], alpha = pixel >> 24;
      auto apart = [&](int shift) {
        return alpha ? std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift : 0;
      };
      pixels[static_cast<std::size_t>(y) * width + x] =
          alpha ? alpha << 24 | apart(16) | apart(8) | apart(0) : 0x001d2238;
    }
  }
  cairo_surface_destroy(surface);

  Page& page = place(width, height);
  SDL_Rect area{page.x, page.y, width, height};
  SDL_UpdateTexture(page.texture, &area, pixels.data(), width * 4);
  page.x += width;

  auto size = static_cast<float>(pageSize_);
  Picture picture;
  picture.sprite.page = page.texture;
  picture.sprite.uv = {static_cast<float>(area.x) / size, static_cast<float>(area.y) / size,
                       static_cast<float>(width) / size, static_cast<float>(height) / size};
  picture.box = {static_cast<float>(left) / density, -static_cast<float>(top + height) / density,
                 static_cast<float>(width) / density, static_cast<float>(height) / density};
  picture.sprite.size = Vec2{picture.box.w, picture.box.h} * scale;
  return picture;
}

// In rows from the top; a picture that doesn't fit into the last row begins a new one, or a new page.
RigArt::Page& RigArt::place(int width, int height) {
  if (!pages_.empty()) {
    Page& page = pages_.back();
    if (page.x + width > pageSize_) page.x = 0, page.y += page.rowHeight, page.rowHeight = 0;
    if (page.y + height <= pageSize_) {
      page.rowHeight = std::max(page.rowHeight, height);
      return page;
    }
  }
  SDL_Texture* texture =
      SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, pageSize_, pageSize_);
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  pages_.push_back({texture, 0, 0, height});
  return pages_.back();
}
