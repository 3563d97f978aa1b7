#include "engine/art/ArtRaster.h"

#include <cairo.h>
#include <fmt/format.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/art/ArtEmoji.h"

namespace {
using Handle = std::unique_ptr<RsvgHandle, decltype(&g_object_unref)>;

std::string take(GError* error) {
  std::string message = error->message;
  g_error_free(error);
  return message;
}

// Replaces the address of each emoji, 'emoji:...', by an address that contains its picture.
std::string withEmoji(std::string_view document, std::string& error) {
  constexpr std::string_view mark = "'emoji:";
  std::string result;
  while (true) {
    std::size_t at = document.find(mark);
    if (at == document.npos) return result += document;
    std::size_t start = at + mark.size(), end = std::min(document.find('\'', start), document.size());
    std::string_view sign = document.substr(start, end - start);
    std::string picture = emojiPicture(sign);
    if (picture.empty()) error = fmt::format("\"{}\" is neither a part nor an emoji", sign);
    result += document.substr(0, at + 1);
    result += picture;
    document.remove_prefix(end);
  }
}

Handle open(std::string_view source, std::string& error) {
  std::string document = withEmoji(source, error);
  GError* problem = nullptr;
  Handle handle(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(document.data()), document.size(), &problem),
      g_object_unref);
  if (!handle) error = take(problem);
  return handle;
}

// Draws the part of the view that begins at `left` and `top`.
Pixels draw(RsvgHandle* handle, const RsvgRectangle& view, double left, double top, int width, int height,
            std::string& error) {
  Pixels pixels{width, height,
                std::vector<uint32>(static_cast<std::size_t>(width) * static_cast<std::size_t>(height))};
  cairo_surface_t* surface = cairo_image_surface_create_for_data(
      reinterpret_cast<unsigned char*>(pixels.argb.data()), CAIRO_FORMAT_ARGB32, width, height, width * 4);
  cairo_t* cairo = cairo_create(surface);
  cairo_translate(cairo, -left, -top);
  GError* problem = nullptr;
  if (!rsvg_handle_render_document(handle, cairo, &view, &problem)) error = take(problem);
  cairo_destroy(cairo);
  cairo_surface_destroy(surface);
  return error.empty() ? pixels : Pixels();
}
struct Area {
  int x = 0, y = 0, width = 0, height = 0;
};

// Returns the smallest area that contains everything visible.
Area inked(const Pixels& pixels) {
  int left = pixels.width, right = 0, top = pixels.height, bottom = 0;
  for (int y = 0; y < pixels.height; ++y) {
    auto row = pixels.argb.begin() + static_cast<std::ptrdiff_t>(y) * pixels.width, end = row + pixels.width;
    auto first = std::find_if(row, end, [](uint32 pixel) { return pixel != 0; });
    if (first == end) continue;
    while (end[-1] == 0) --end;
    left = std::min(left, static_cast<int>(first - row));
    right = std::max(right, static_cast<int>(end - row));
    top = std::min(top, y);
    bottom = y + 1;
  }
  if (right <= left) return {};
  return {left, top, right - left, bottom - top};
}
}  // namespace

Picture rasterize(const std::string& document, int width, int height, std::string& error) {
  Handle handle = open(document, error);
  if (!handle) return {};
  RsvgRectangle view{0, 0, static_cast<double>(width), static_cast<double>(height)};
  return {draw(handle.get(), view, 0, 0, width, height, error), {}};
}

Picture rasterizeInk(const std::string& elements, float density, std::string& error) {
  auto field = [&](double x, double y, double width, double height) {
    return fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" )"
        R"(viewBox="{} {} {} {}" preserveAspectRatio="none">{}</svg>)",
        x, y, width, height, elements);
  };
  // A small picture of the whole field shows where something is visible. The library's own measurement leaves
  // out what is partly transparent.
  constexpr int side = 256, step = 8;
  constexpr double reach = side * step / 2;
  Area rough = inked(rasterize(field(-reach, -reach, 2 * reach, 2 * reach), side, side, error).pixels);
  if (rough.width == 0) return {};
  double unit = 1 / static_cast<double>(density);
  int margin = 1 + static_cast<int>(2 * unit / step);  // for at least two pixels of the final picture
  double left = (rough.x - margin) * step - reach, top = (rough.y - margin) * step - reach;
  int width = static_cast<int>(std::ceil((rough.width + 2 * margin) * step / unit));
  int height = static_cast<int>(std::ceil((rough.height + 2 * margin) * step / unit));
  if (width > ArtPages::largestSize || height > ArtPages::largestSize) {
    error = fmt::format("{} x {} pixels are too many", width, height);
    return {};
  }
  Pixels fine = rasterize(field(left, top, width * unit, height * unit), width, height, error).pixels;
  Area ink = inked(fine);
  if (ink.width == 0) return {};
  // Adds an empty border, so that the edge stays smooth when the picture is turned.
  ink = {ink.x - 1, ink.y - 1, ink.width + 2, ink.height + 2};
  Pixels cut{ink.width, ink.height, {}};
  for (int y = 0; y < ink.height; ++y) {
    auto row = fine.argb.begin() + static_cast<std::ptrdiff_t>(ink.y + y) * width + ink.x;
    cut.argb.insert(cut.argb.end(), row, row + ink.width);
  }
  auto units = [&](double pixels) { return static_cast<float>(pixels * unit); };
  return {std::move(cut),
          {static_cast<float>(left) + units(ink.x), static_cast<float>(top) + units(ink.y), units(ink.width),
           units(ink.height)}};
}
