/*
 * Gets the picture of an emoji by letting Pango shape the sign and taking the PNG that the font
 * stores for the first glyph. Results, empty ones too, are kept in a map, so a sign that is asked
 * for again isn't read again. One lock guards both the map and the single layout, since a Pango
 * layout mustn't be used by two threads at once.
 */
#include "engine/ArtEmoji.h"

#include <harfbuzz/hb-ot.h>
#include <pango/pangocairo.h>

#include <map>
#include <mutex>

namespace {
std::string read(PangoLayout* layout, std::string_view sign) {
  pango_layout_set_text(layout, sign.data(), static_cast<int>(sign.size()));
  PangoLayoutLine* line = pango_layout_get_line_readonly(layout, 0);
  if (!line || !line->runs) return {};
  auto* run = static_cast<PangoLayoutRun*>(line->runs->data);
  hb_blob_t* png = hb_ot_color_glyph_reference_png(pango_font_get_hb_font(run->item->analysis.font),
                                                   run->glyphs->glyphs[0].glyph);
  unsigned size = 0;
  const char* data = hb_blob_get_data(png, &size);
  std::string address;
  // For a glyph without a PNG, HarfBuzz returns its empty blob, so the address stays empty.
  if (size > 0) {
    gchar* text = g_base64_encode(reinterpret_cast<const guchar*>(data), size);
    address = std::string("data:image/png;base64,") + text;
    g_free(text);
  }
  hb_blob_destroy(png);
  return address;
}
}  // namespace

std::string emojiPicture(std::string_view sign) {
  static std::mutex mutex;
  static std::map<std::string, std::string, std::less<>> known;
  static PangoLayout* layout = nullptr;
  std::lock_guard lock(mutex);
  if (!layout) {
    layout = pango_layout_new(pango_font_map_create_context(pango_cairo_font_map_new()));
    PangoFontDescription* font = pango_font_description_from_string("Noto Color Emoji 96");
    pango_layout_set_font_description(layout, font);
    pango_font_description_free(font);
  }
  auto found = known.find(sign);
  if (found == known.end()) found = known.emplace(sign, read(layout, sign)).first;
  return found->second;
}
