#include "engine/text/TextLayout.h"

#include <harfbuzz/hb-ot.h>
#include <pango/pangocairo.h>

#include <algorithm>
#include <map>
#include <memory>

#include "engine/text/FontGlyphs.h"
#include "engine/text/Markup.h"
#include "engine/window/Painter.h"

namespace {
// Each text is laid out at this size and scaled, because using a font in a new size costs milliseconds.
constexpr float em = 64;
// The height of a line, and of its part above the baseline. Both are the same for all fonts, so that a line
// doesn't move when it contains a character of another font.
constexpr float ascent = 1.069f * em, lineHeight = 1.362f * em;

constexpr float fromPango(int units) { return static_cast<float>(units) / PANGO_SCALE; }

struct Release {
  void operator()(void* object) const { g_object_unref(object); }
  void operator()(PangoLayoutIter* iter) const { pango_layout_iter_free(iter); }
};

bool isKorean(gunichar sign) { return g_unichar_get_script(sign) == G_UNICODE_SCRIPT_HANGUL; }
bool isChinese(gunichar sign) {  // or Japanese
  const GUnicodeScript script = g_unichar_get_script(sign);
  return script == G_UNICODE_SCRIPT_HAN || script == G_UNICODE_SCRIPT_HIRAGANA ||
         script == G_UNICODE_SCRIPT_KATAKANA;
}

bool contains(std::string_view text, bool (*isWanted)(gunichar)) {
  for (const char* sign = text.data(); sign < text.data() + text.size(); sign = g_utf8_next_char(sign))
    if (isWanted(g_utf8_get_char_validated(sign, -1))) return true;
  return false;
}

void keepWhole(PangoAttrList* tags, std::size_t begin, std::size_t end) {
  PangoAttribute* whole = pango_attr_allow_breaks_new(false);
  whole->start_index = static_cast<guint>(begin);
  whole->end_index = static_cast<guint>(end);
  pango_attr_list_insert(tags, whole);
}

// Chinese and Japanese write counters directly after a number: 30体, 5名. Don't break a line between them.
void keepNumbers(PangoAttrList* tags, std::string_view text) {
  for (std::size_t digit = 0; digit + 1 < text.size(); ++digit) {
    const char* next = &text[digit + 1];
    if (std::isdigit(static_cast<unsigned char>(text[digit])) &&
        isChinese(g_utf8_get_char_validated(next, -1)))
      keepWhole(tags, digit, static_cast<std::size_t>(g_utf8_next_char(next) - text.data()));
  }
}

// Returns the end of the word at `begin`: the next space, or the place after Chinese punctuation.
std::size_t endOfWord(std::string_view text, std::size_t begin) {
  std::size_t end = std::min(text.find_first_of(" \n", begin), text.size());
  for (std::string_view stop : {"。", "、", "，", "！", "？"})
    if (const std::size_t place = text.substr(0, end).find(stop, begin); place < end)
      end = place + stop.size();
  return end;
}

// Keeps the words of one language together, except those that are wider than the line. Without this, lines
// would break between any two characters. The layout must not be wrapped yet, because it is used to measure
// the words.
void keepWords(PangoLayout* layout, std::string_view text, int lineWidth, bool (*isOfLanguage)(gunichar)) {
  auto xOf = [layout](std::size_t byte) {
    PangoRectangle place;
    pango_layout_index_to_pos(layout, static_cast<int>(byte), &place);
    return place.x;
  };
  PangoAttrList* tags = pango_attr_list_copy(pango_layout_get_attributes(layout));
  for (std::size_t begin = 0, end = 0; begin < text.size(); begin = text.find_first_not_of(" \n", end)) {
    end = endOfWord(text, begin);
    if (!contains(text.substr(begin, end - begin), isOfLanguage) || xOf(end) - xOf(begin) > lineWidth)
      continue;
    keepWhole(tags, begin, end);
  }
  pango_layout_set_attributes(layout, tags);
  pango_attr_list_unref(tags);
}

// Whether a line begins in the middle of a word that was too wide for the line before.
bool breaksAWord(PangoLayout* layout) {
  int count = 0;
  const PangoLogAttr* places = pango_layout_get_log_attrs_readonly(layout, &count);
  const char* text = pango_layout_get_text(layout);
  for (int line = 1; line < pango_layout_get_line_count(layout); ++line) {
    const char* begin = text + pango_layout_get_line_readonly(layout, line)->start_index;
    if (!places[g_utf8_pointer_to_offset(text, begin)].is_line_break) return true;
  }
  return false;
}

// Breaks lines only at spaces and punctuation if that takes no more lines. Chinese and Japanese may break
// anywhere, but are easier to read if they break there.
void preferPauses(PangoLayout* layout, std::string_view text, int lineWidth) {
  const int lines = pango_layout_get_line_count(layout);
  if (lines < 2 || !contains(text, isChinese)) return;
  PangoAttrList* tags = pango_attr_list_ref(pango_layout_get_attributes(layout));
  pango_layout_set_width(layout, -1);
  keepWords(layout, text, lineWidth, isChinese);
  pango_layout_set_width(layout, lineWidth);
  if (pango_layout_get_line_count(layout) > lines) pango_layout_set_attributes(layout, tags);
  pango_attr_list_unref(tags);
}

// Whether a paragraph ends with a line of only a few characters, such as the 5 of "Rank 5".
bool leavesLettersAlone(PangoLayout* layout) {
  const char* text = pango_layout_get_text(layout);
  for (int i = 1; i < pango_layout_get_line_count(layout); ++i) {
    const PangoLayoutLine* line = pango_layout_get_line_readonly(layout, i);
    const PangoLayoutLine* next = pango_layout_get_line_readonly(layout, i + 1);
    const char* begin = text + line->start_index;
    const int few = isChinese(g_utf8_get_char_validated(begin, -1)) ? 2 : 3;
    if (!line->is_paragraph_start && (!next || next->is_paragraph_start) &&
        g_utf8_strlen(begin, line->length) <= few)
      return true;
  }
  return false;
}

// Makes the lines a little shorter if that brings more letters into the last line.
void keepLettersTogether(PangoLayout* layout, int lineWidth) {
  constexpr int sign = static_cast<int>(em) * PANGO_SCALE;
  const int lines = pango_layout_get_line_count(layout);
  for (int width = lineWidth - sign; leavesLettersAlone(layout); width -= sign) {
    pango_layout_set_width(layout, std::max(width, 0));
    if (width > lineWidth / 2 && pango_layout_get_line_count(layout) == lines && !breaksAWord(layout))
      continue;
    pango_layout_set_width(layout, lineWidth);
    return;
  }
}

struct Shaper {
  Shaper() {
    context.reset(pango_font_map_create_context(pango_cairo_font_map_get_default()));
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context.get(), options);
    cairo_font_options_destroy(options);
    pango_context_set_round_glyph_positions(context.get(), false);
    pango_context_set_language(context.get(), pango_language_from_string("en"));
    layout.reset(pango_layout_new(context.get()));
    pango_layout_set_wrap(layout.get(), PANGO_WRAP_WORD_CHAR);
  }

  const Font& font(PangoFont* used) {
    auto [entry, isNew] = fonts.try_emplace(used);
    if (isNew) {
      g_object_ref(used);
      cairo_scaled_font_t* scaled = pango_cairo_font_get_scaled_font(PANGO_CAIRO_FONT(used));
      entry->second.face = cairo_font_face_reference(cairo_scaled_font_get_font_face(scaled));
      entry->second.colored = hb_ot_color_has_png(hb_font_get_face(pango_font_get_hb_font(used)));
    }
    return entry->second;
  }

  // Lays the text out at a font size of `em`.
  PangoLayout* prepare(const Markup& text, const TextStyle& style, float fontSize, float width) {
    PangoFontDescription* font = pango_font_description_new();
    pango_font_description_set_family(font, style.font.c_str());
    pango_font_description_set_weight(font, style.bold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
    pango_font_description_set_absolute_size(font, em * PANGO_SCALE);
    pango_layout_set_font_description(layout.get(), font);
    pango_font_description_free(font);

    PangoAttrList* tags = pango_attr_list_new();
    auto add = [&](const Markup::Span& span, PangoAttribute* attribute) {
      attribute->start_index = static_cast<guint>(span.begin);
      attribute->end_index = static_cast<guint>(span.end);
      pango_attr_list_change(tags, attribute);
    };
    for (const Markup::Span& span : text.spans) {
      if (span.bold) add(span, pango_attr_weight_new(PANGO_WEIGHT_BOLD));
      if (span.size > 0)
        add(span, pango_attr_size_new_absolute(static_cast<int>(em * PANGO_SCALE * span.size / style.size)));
    }
    if (style.wrap) keepNumbers(tags, text.text);
    pango_layout_set_attributes(layout.get(), tags);
    pango_attr_list_unref(tags);

    pango_layout_set_width(layout.get(), -1);
    pango_layout_set_text(layout.get(), text.text.data(), static_cast<int>(text.text.size()));
    if (style.wrap && width > 0) {
      const auto lineWidth = static_cast<int>(width * em / fontSize * PANGO_SCALE);
      keepWords(layout.get(), text.text, lineWidth, isKorean);
      pango_layout_set_width(layout.get(), lineWidth);
      preferPauses(layout.get(), text.text, lineWidth);
      keepLettersTogether(layout.get(), lineWidth);
    }
    return layout.get();
  }

  std::unique_ptr<PangoContext, Release> context;
  std::unique_ptr<PangoLayout, Release> layout;
  std::map<PangoFont*, Font> fonts;
};

// Returns the object that lays out all texts. Only the engine's thread may use it.
Shaper& shaper() {
  static Shaper* shaper = new Shaper;
  return *shaper;
}
}  // namespace

void TextLayout::set(std::string_view markup, const TextStyle& style, Vec2 box) {
  if (!lines_.empty() && markup == source_ && style == style_ && box == box_) return;
  if (markup == source_ && scalesTo(style)) {
    size_ = size_ * (style.size / fontSize_);
    fontSize_ = style_.size = style.size;
    box_ = box;
    return;
  }
  source_ = markup;
  style_ = style;
  box_ = box;
  Markup text(markup);

  fontSize_ = style.size;
  shape(text);
  // A smaller font is better than a broken word, unless the word would break at any size.
  bool keepsWords = style.wrap;
  auto fits = [&] {
    return size_.x <= box.x + 0.5f && size_.y <= box.y + 0.5f &&
           !(keepsWords && breaksAWord(shaper().layout.get()));
  };
  if (style.smallest <= 0 || box.x <= 0 || box.y <= 0 || fits()) return;
  if (!style.wrap) {
    float part = std::min(box.x / size_.x, box.y / size_.y);
    fontSize_ = std::max(style.size * part, style.smallest);
    size_ = size_ * (fontSize_ / style.size);
    return;
  }
  keepsWords = !breaksAWord(shaper().prepare(text, style, style.smallest, box.x));
  float low = style.smallest, high = style.size;
  for (int step = 0; step < 6; ++step) {
    fontSize_ = (low + high) / 2;
    shape(text);
    (fits() ? low : high) = fontSize_;
  }
  fontSize_ = low;
  shape(text);
}

// Whether only the font size has changed, so that the old layout can be scaled. This saves time when a text
// grows in each frame.
bool TextLayout::scalesTo(TextStyle style) const {
  style.size = style_.size;
  return style == style_ && !lines_.empty() && fontSize_ > 0 && !style.wrap && style.smallest <= 0 &&
         source_.find("<size") == source_.npos;
}

void TextLayout::shape(const Markup& text) {
  glyphs_.clear();
  lines_.clear();
  std::unique_ptr<PangoLayoutIter, Release> at(
      pango_layout_get_iter(shaper().prepare(text, style_, fontSize_, box_.x)));
  Line line{0, 0, 0};
  std::size_t first = 0;  // the line's first glyph
  auto endLine = [&] {
    if (line.height == 0) line.height = em;
    for (; first < glyphs_.size(); ++first) glyphs_[first].pen.y += line.top + ascent * line.height / em;
    line.height *= lineHeight / em * style_.lineHeight;
    lines_.push_back(line);
    line = {0, line.top + line.height, 0};
  };

  do {
    PangoLayoutRun* run = pango_layout_iter_get_run_readonly(at.get());
    if (!run) {
      endLine();
      continue;
    }
    float size = em;  // Pango's size isn't used: pictures of emoji only exist in one size
    for (const Markup::Span& span : text.spans) {
      auto byte = static_cast<std::size_t>(run->item->offset);
      if (span.size > 0 && span.begin <= byte && byte < span.end) size = em * span.size / style_.size;
    }
    line.height = std::max(line.height, size);
    const Font& font = shaper().font(run->item->analysis.font);
    for (int i = 0; i < run->glyphs->num_glyphs; ++i) {
      const PangoGlyphInfo& glyph = run->glyphs->glyphs[i];
      auto byte = static_cast<std::size_t>(run->item->offset + run->glyphs->log_clusters[i]);
      std::optional<Color> color;
      for (const Markup::Span& span : text.spans)
        if (span.color && span.begin <= byte && byte < span.end) color = span.color;
      Vec2 pen{line.width + fromPango(glyph.geometry.x_offset), fromPango(glyph.geometry.y_offset)};
      if (glyph.glyph != PANGO_GLYPH_EMPTY && !(glyph.glyph & PANGO_GLYPH_UNKNOWN_FLAG))
        glyphs_.push_back({&font, glyph.glyph, pen, size, lines_.size(), color});
      line.width += fromPango(glyph.geometry.width);
    }
  } while (pango_layout_iter_next_run(at.get()));

  size_ = {0, line.top};
  for (const Line& each : lines_) size_.x = std::max(size_.x, each.width);
  size_ = size_ * (fontSize_ / em);
}

Vec2 TextLayout::leftTop(Rect box) const {
  return {box.x + (box.w - size_.x) * style_.align.x,
          box.y + box.h - (box.h - size_.y) * (1 - style_.align.y)};
}

void TextLayout::draw(Painter& painter, const Placement& at, Rect box, Color color) const {
  float pixelsPerUnit = std::sqrt(std::abs(at.determinant())) * painter.unit();
  if (glyphs_.empty() || color.a <= 0 || pixelsPerUnit <= 0) return;
  float scale = fontSize_ / em, zoom = pixelsPerUnit * scale;
  // While the text turns or changes its size, use letters that were drawn for a similar size. Text at rest
  // gets letters of exactly its size.
  bool upright = at.b == 0 && at.c == 0 && at.a > 0 && at.d > 0;
  bool still = upright && (lastZoom_ == 0 || std::abs(zoom - lastZoom_) < 1e-3f * zoom);
  lastZoom_ = zoom;

  Vec2 corner = leftTop(box);
  float beyond = fontSize_;  // space for outlines and accents
  if (!painter.sees(
          at, {corner.x - beyond, corner.y - size_.y - beyond, size_.x + 2 * beyond, size_.y + 2 * beyond}))
    return;
  // While a text fades, its outline fades faster. Otherwise it would show through the letters.
  const float faded = color.a * color.a * color.a;
  auto drawAll = [&](float width, Color plain) {
    for (const Glyph& sign : glyphs_) {
      float pixels = sign.size * zoom;
      FontGlyphs::Glyph drawn = painter.glyphs().find(*sign.font, sign.sign, pixels, width * pixels, still);
      if (!drawn.place.page) continue;
      float shift = (size_.x - lines_[sign.line].width * scale) * style_.align.x;
      Vec2 pen{corner.x + shift + sign.pen.x * scale, corner.y - sign.pen.y * scale};
      float unit = sign.size * scale / drawn.pixels;
      if (still && std::abs(drawn.pixels - pixels) < 0.2f) {
        unit = 1 / pixelsPerUnit;
        pen = at.back(painter.snapped(at(pen)));
      }
      Rect ink{pen.x + drawn.box.x * unit, pen.y - (drawn.box.y + drawn.box.h) * unit, drawn.box.w * unit,
               drawn.box.h * unit};
      Color tint = plain;
      if (sign.color && width == 0)
        tint = (style_.outline > 0 ? brightened(*sign.color) : *sign.color).fade(color.a);
      if (sign.font->colored) tint = Color().fade(tint.a);
      painter.picture(drawn.place.page, drawn.place.uv, at, ink, tint);
    }
  };
  if (style_.outline > 0) drawAll(style_.outline, Color::rgb(0x1d2238, faded));
  drawAll(0, color);
}

Rect TextLayout::caret(std::size_t byte, Rect box) const {
  Markup text(source_);
  PangoLayout* layout = shaper().prepare(text, style_, fontSize_, box_.x);
  int line = 0, x = 0;
  pango_layout_index_to_line_x(layout, static_cast<int>(std::min(byte, text.text.size())), false, &line, &x);
  float scale = fontSize_ / em;
  const Line& row = lines_[static_cast<std::size_t>(line)];
  Vec2 corner = leftTop(box);
  return {corner.x + (size_.x - row.width * scale) * style_.align.x + fromPango(x) * scale,
          corner.y - (row.top + row.height) * scale, 0, row.height * scale};
}

std::size_t TextLayout::byteAt(Vec2 point, Rect box) const {
  Markup text(source_);
  PangoLayout* layout = shaper().prepare(text, style_, fontSize_, box_.x);
  float scale = fontSize_ / em;
  Vec2 corner = leftTop(box);
  float down = (corner.y - point.y) / scale;
  std::size_t line = 0;
  while (line + 1 < lines_.size() && down >= lines_[line + 1].top) ++line;
  float left = corner.x + (size_.x - lines_[line].width * scale) * style_.align.x;
  int byte = 0, behind = 0;
  pango_layout_line_x_to_index(pango_layout_get_line_readonly(layout, static_cast<int>(line)),
                               static_cast<int>((point.x - left) / scale * PANGO_SCALE), &byte, &behind);
  const char* start = text.text.c_str();
  return static_cast<std::size_t>(g_utf8_offset_to_pointer(start + byte, behind) - start);
}
