/*
 * Makes a picture with a dark outline from an emoji and returns it as a data address that SVG can
 * contain. emojiPicture() looks in its table first; otherwise read() gets the PNG from the font,
 * draw() decodes it, has outlined() add the outline and encodes it again, and address() turns the
 * bytes into text. An empty string passes through these steps as the sign that there is no
 * picture.
 */
#include "engine/art/ArtEmoji.h"

#include <cairo.h>
#include <harfbuzz/hb-ot.h>
#include <pango/pangocairo.h>

#include <cmath>
#include <cstring>
#include <map>
#include <mutex>
#include <vector>

#include "engine/art/ArtPages.h"

namespace {
constexpr int side = 152, reach = 6;  // pixels: the picture's side, the width of its outline
constexpr uint32 ink = 0x1d2238;

// Puts one pixel over another, both with colours already multiplied by alpha. Adding 127 rounds: a
// channel of 128 with alpha 128 over 255 gives 128 + (255 * 127 + 127) / 255 = 255, so an opaque
// white ground stays white.
uint32 over(uint32 top, uint32 below) {
  uint32 rest = 255 - (top >> 24), result = 0;
  for (int shift = 0; shift < 32; shift += 8)
    result |= std::min(255u, (top >> shift & 255) + ((below >> shift & 255) * rest + 127) / 255) << shift;
  return result;
}

// Returns the picture with a dark outline around it.
Pixels outlined(cairo_surface_t* picture) {
  Pixels result{side, side, std::vector<uint32>(side * side)};
  // The outline needs 6 pixels on each side, so at most 140 x 140 pixels are used and the rest is
  // cut off. This also keeps the shifted rows below inside `shape`.
  int width = std::min(cairo_image_surface_get_width(picture), side - 2 * reach);
  int height = std::min(cairo_image_surface_get_height(picture), side - 2 * reach);
  int left = (side - width) / 2, top = (side - height) / 2;
  auto row = [&](int y) {
    return reinterpret_cast<const uint32*>(cairo_image_surface_get_data(picture) +
                                           y * cairo_image_surface_get_stride(picture));
  };
  std::vector<uint32> shape(side * side);  // alpha values
  // The emoji's alpha is stamped at each offset within the outline's radius, and the largest value
  // stays. This widens the shape by `reach` pixels in all directions.
  for (int down = -reach; down <= reach; ++down) {
    for (int across = -reach; across <= reach; ++across) {
      // The edge of the circle is softened: at distance 5 the strength is the full 256, at
      // distance 6 it is 128, and from 6.5 on nothing is stamped.
      double cover = reach - std::hypot(down, across) + 0.5;
      if (cover <= 0) continue;
      auto strength = static_cast<uint32>(std::min(cover, 1.) * 256);
      for (int y = 0; y < height; ++y) {
        const uint32* from = row(y);
        uint32* to = &shape[static_cast<std::size_t>((top + y + down) * side + left + across)];
        for (int x = 0; x < width; ++x) to[x] = std::max(to[x], (from[x] >> 24) * strength >> 8);
      }
    }
  }
  for (std::size_t i = 0; i < shape.size(); ++i) {
    uint32 alpha = shape[i];
    // Cairo's format expects colours multiplied by alpha. With alpha 128 the blue part 0x38, which
    // is 56, becomes 28.
    auto part = [&](int shift) { return (ink >> shift & 255) * alpha / 255 << shift; };
    result.argb[i] = alpha << 24 | part(16) | part(8) | part(0);
  }
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      uint32& pixel = result.argb[static_cast<std::size_t>((top + y) * side + left + x)];
      pixel = over(row(y)[x], pixel);
    }
  return result;
}

// Reads and writes PNG data for Cairo.
struct Stream {
  std::string_view left;
  std::string written;
  static cairo_status_t read(void* self, unsigned char* data, unsigned size) {
    auto& stream = *static_cast<Stream*>(self);
    // Cairo needs exactly `size` bytes, so a PNG that ends early must be an error and not a short
    // read.
    if (size > stream.left.size()) return CAIRO_STATUS_READ_ERROR;
    std::memcpy(data, stream.left.data(), size);
    stream.left.remove_prefix(size);
    return CAIRO_STATUS_SUCCESS;
  }
  static cairo_status_t write(void* self, const unsigned char* data, unsigned size) {
    static_cast<Stream*>(self)->written.append(reinterpret_cast<const char*>(data), size);
    return CAIRO_STATUS_SUCCESS;
  }
};

std::string draw(std::string_view png) {
  Stream stream{png, {}};
  cairo_surface_t* read = cairo_image_surface_create_from_png_stream(Stream::read, &stream);
  if (cairo_surface_status(read) == CAIRO_STATUS_SUCCESS) {
    Pixels picture = outlined(read);
    // This surface uses the memory of `picture` without copying it, so it must be destroyed before
    // `picture` goes out of scope.
    cairo_surface_t* whole = cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(picture.argb.data()), CAIRO_FORMAT_ARGB32, side, side, side * 4);
    cairo_surface_write_to_png_stream(whole, Stream::write, &stream);
    cairo_surface_destroy(whole);
  }
  cairo_surface_destroy(read);
  return stream.written;
}

// Returns the font's own picture. Only one thread at a time may call this.
std::string read(std::string_view sign) {
  // The layout is kept for later calls, because loading the font is slow. It is shared by all
  // threads, so emojiPicture() calls this under its lock.
  static PangoLayout* layout = nullptr;
  if (!layout) {
    layout = pango_layout_new(pango_font_map_create_context(pango_cairo_font_map_new()));
    PangoFontDescription* font = pango_font_description_from_string("Noto Color Emoji 96");
    pango_layout_set_font_description(layout, font);
    pango_font_description_free(font);
  }
  pango_layout_set_text(layout, sign.data(), static_cast<int>(sign.size()));
  PangoLayoutLine* line = pango_layout_get_line_readonly(layout, 0);
  if (!line || !line->runs) return {};
  auto* run = static_cast<PangoLayoutRun*>(line->runs->data);
  // Only the first glyph counts. An emoji of several characters works if the font joins them into
  // one glyph. Without a PNG for the glyph the blob is empty, and so is the result.
  hb_blob_t* png = hb_ot_color_glyph_reference_png(pango_font_get_hb_font(run->item->analysis.font),
                                                   run->glyphs->glyphs[0].glyph);
  unsigned size = 0;
  const char* data = hb_blob_get_data(png, &size);
  std::string picture(data, size);
  hb_blob_destroy(png);
  return picture;
}

std::string address(const std::string& png) {
  if (png.empty()) return {};
  gchar* text = g_base64_encode(reinterpret_cast<const guchar*>(png.data()), png.size());
  std::string result = std::string("data:image/png;base64,") + text;
  g_free(text);
  return result;
}
}  // namespace

std::string emojiPicture(std::string_view sign) {
  static std::mutex mutex;
  static std::map<std::string, std::string, std::less<>> known;
  std::unique_lock lock(mutex);
  if (auto found = known.find(sign); found != known.end()) return found->second;
  std::string png = read(sign);
  // Only the font needs the lock, so the slow drawing runs without it. Two threads may then make
  // the same picture; emplace() keeps the first, and both return that one. Empty results are
  // remembered, too.
  lock.unlock();
  std::string picture = png.empty() ? "" : address(draw(png));
  lock.lock();
  return known.emplace(sign, std::move(picture)).first->second;
}
