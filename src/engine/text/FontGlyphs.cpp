/*
 * Draws characters with cairo and keeps the pictures on shared pages, with a list of drawn sizes
 * for each font and character. find() rounds the size it is asked for, searches that list, and
 * lets draw() make a picture only if none there will do. begin() may empty the pages, so a Glyph
 * must not be kept from one frame to the next.
 */
#include "engine/text/FontGlyphs.h"

#include <cairo.h>

#include <cmath>

namespace {
constexpr std::size_t mostPages = 8;
// Limits how many characters are drawn in one frame, because drawing is slow. After that, a character is
// shown by its picture of another size, if it has one.
constexpr int mostDrawn = 60;
}  // namespace

void FontGlyphs::begin() {
  drawn_ = 0;
  if (pages_.count() <= mostPages) return;
  // Both are emptied together, because the stored glyphs hold places on these pages.
  glyphs_.clear();
  pages_.clear();
}

FontGlyphs::Glyph FontGlyphs::find(const Font& font, uint32 glyph, float pixels, float outline, bool exact) {
  // Quarter pixels keep the list short and let == find a size again: 23.8 becomes 23.75.
  pixels = std::max(std::round(pixels * 4) / 4, 1.f);
  outline = std::round(outline * 4) / 4;
  std::vector<Glyph>& sizes = glyphs_[{&font, glyph}];
  const Glyph* nearest = nullptr;
  for (const Glyph& size : sizes) {
    if (size.pixels == pixels && size.outline == outline) return size;
    // A picture of another size can only be used if its outline is about as thick in proportion.
    bool fits = std::abs(size.outline * pixels - outline * size.pixels) <= 0.1f * outline * size.pixels;
    // Without an outline the tolerance above is 0, so only plain pictures fit. For 20 pixels with
    // outline 2, a picture of 30 with outline 3 fits.
    if (fits && (!nearest || std::abs(size.pixels - pixels) < std::abs(nearest->pixels - pixels)))
      nearest = &size;
  }
  bool close = nearest && nearest->pixels > 0.8f * pixels && nearest->pixels < 1.6f * pixels;
  // Past the limit, even an exact request gets the nearest size. A character without a fitting
  // picture is still drawn, so `drawn_` can exceed the limit.
  if (nearest && ((close && !exact) || drawn_ >= mostDrawn)) return *nearest;

  ++drawn_;
  sizes.push_back(draw(font, glyph, pixels, outline));
  return sizes.back();
}

FontGlyphs::Glyph FontGlyphs::draw(const Font& font, uint32 glyph, float pixels, float outline) {
  Glyph drawn{{}, {}, pixels, outline};
  // The empty place makes TextLayout::draw() skip this outline.
  if (font.colored && outline > 0) return drawn;

  cairo_matrix_t size, plain;
  cairo_matrix_init_scale(&size, pixels, pixels);
  cairo_matrix_init_identity(&plain);
  cairo_font_options_t* options = cairo_font_options_create();
  cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
  cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_SLIGHT);
  cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
  cairo_scaled_font_t* scaled = cairo_scaled_font_create(font.face, &size, &plain, options);
  cairo_font_options_destroy(options);

  cairo_glyph_t sign{glyph, 0, 0};
  cairo_text_extents_t ink;
  cairo_scaled_font_glyph_extents(scaled, &sign, 1, &ink);
  if (ink.width > 0 && ink.height > 0) {
    // Leaves a pixel for soft edges: a bearing of 1.3 with outline 2 gives floor(-0.7) - 1 = -2.
    double left = std::floor(ink.x_bearing - outline) - 1, top = std::floor(ink.y_bearing - outline) - 1;
    int width = static_cast<int>(std::ceil(ink.x_bearing + ink.width + outline) + 1 - left);
    int height = static_cast<int>(std::ceil(ink.y_bearing + ink.height + outline) + 1 - top);
    Pixels picture{width, height, std::vector<uint32>(static_cast<std::size_t>(width) * height)};
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(picture.argb.data()), CAIRO_FORMAT_ARGB32, width, height, width * 4);
    cairo_t* cairo = cairo_create(surface);
    cairo_translate(cairo, -left, -top);
    cairo_set_scaled_font(cairo, scaled);
    cairo_set_source_rgb(cairo, 1, 1, 1);
    if (outline > 0) {
      cairo_glyph_path(cairo, &sign, 1);
      cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
      // Half of a stroke falls inside the letter, so twice the width leaves `outline` pixels
      // outside.
      cairo_set_line_width(cairo, 2 * outline);
      cairo_stroke_preserve(cairo);
      cairo_fill(cairo);
    } else {
      cairo_show_glyphs(cairo, &sign, 1);
    }
    // Ends all drawing into `picture` before the page takes its pixels.
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    drawn.place = pages_.add(picture);
    drawn.box = {static_cast<float>(left), static_cast<float>(top), static_cast<float>(width),
                 static_cast<float>(height)};
  }
  cairo_scaled_font_destroy(scaled);
  return drawn;
}
