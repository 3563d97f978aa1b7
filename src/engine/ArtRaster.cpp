/*
 * Renders SVG to pixels with librsvg and Cairo. One entry fits a whole document into a given size;
 * the other wraps loose elements into a document, measures what they paint and renders only that
 * part. Both parse with open() and paint with draw(), and a failure gives an empty picture and a
 * message in `error`.
 */
#include "engine/ArtRaster.h"

#include <cairo.h>
#include <fmt/format.h>
#include <librsvg/rsvg.h>

#include <cmath>
#include <memory>

namespace {
using Handle = std::unique_ptr<RsvgHandle, decltype(&g_object_unref)>;

std::string take(GError* error) {
  std::string message = error->message;
  g_error_free(error);
  return message;
}

Handle open(const std::string& document, std::string& error) {
  GError* problem = nullptr;
  Handle handle(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(document.data()), document.size(), &problem),
      g_object_unref);
  if (!handle) error = take(problem);
  return handle;
}

// The part of the view that begins at `left` and `top`.
Pixels draw(RsvgHandle* handle, const RsvgRectangle& view, double left, double top, int width, int height,
            std::string& error) {
  Pixels pixels{width, height,
                std::vector<uint32>(static_cast<std::size_t>(width) * static_cast<std::size_t>(height))};
  // The surface paints straight into the vector, which must outlive it. Each pixel takes 4 bytes,
  // so a row has width * 4.
  cairo_surface_t* surface = cairo_image_surface_create_for_data(
      reinterpret_cast<unsigned char*>(pixels.argb.data()), CAIRO_FORMAT_ARGB32, width, height, width * 4);
  cairo_t* cairo = cairo_create(surface);
  cairo_translate(cairo, -left, -top);
  GError* problem = nullptr;
  if (!rsvg_handle_render_document(handle, cairo, &view, &problem)) error = take(problem);
  cairo_destroy(cairo);
  cairo_surface_destroy(surface);
  // `error` must be empty on entry: text left from an earlier call would discard the picture.
  return error.empty() ? pixels : Pixels();
}
}  // namespace

Picture rasterize(const std::string& document, int width, int height, std::string& error) {
  Handle handle = open(document, error);
  if (!handle) return {};
  RsvgRectangle view{0, 0, static_cast<double>(width), static_cast<double>(height)};
  return {draw(handle.get(), view, 0, 0, width, height, error), {}};
}

Picture rasterizeInk(const std::string& elements, float density, std::string& error) {
  constexpr float reach = 4096;  // units on each side of the origin
  Handle handle = open(
      fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" )"
                  R"(viewBox="{0} {0} {1} {1}" width="{1}" height="{1}"><g id="all">{2}</g></svg>)",
                  -reach, 2 * reach, elements),
      error);
  if (!handle) return {};
  // Measured in the units of the drawing, drawn in pixels.
  RsvgRectangle whole{0, 0, 2 * reach, 2 * reach}, ink{};
  GError* problem = nullptr;
  if (!rsvg_handle_get_geometry_for_layer(handle.get(), "#all", &whole, &ink, nullptr, &problem)) {
    error = take(problem);
    return {};
  }
  // Elements that paint nothing give an empty picture, but no error.
  if (ink.width <= 0 || ink.height <= 0) return {};
  auto scale = static_cast<double>(density);
  // Rounds outwards to whole pixels and adds one on each side for soft edges. With density 2, ink
  // from x = 4106.3 to 4111.3 begins at floor(8212.6) - 1 = 8211 and ends at 8224, so it is 13
  // pixels wide.
  double left = std::floor(ink.x * scale) - 1, top = std::floor(ink.y * scale) - 1;
  double width = std::ceil((ink.x + ink.width) * scale) + 1 - left;
  double height = std::ceil((ink.y + ink.height) * scale) + 1 - top;
  if (width > ArtPages::largestSize || height > ArtPages::largestSize) {
    error = fmt::format("{} x {} pixels are too many", width, height);
    return {};
  }
  // Enlarging the view scales the drawing. Subtracting `reach` below puts the origin back at 0:
  // pixel 8211 becomes 8211 / 2 - 4096 = 9.5.
  RsvgRectangle view{0, 0, 2 * reach * scale, 2 * reach * scale};
  auto unit = [&](double pixels) { return static_cast<float>(pixels / scale); };
  return {draw(handle.get(), view, left, top, static_cast<int>(width), static_cast<int>(height), error),
          {unit(left) - reach, unit(top) - reach, unit(width), unit(height)}};
}
