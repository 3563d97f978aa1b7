// The characters of fonts as pictures. Each is drawn once per size, and tinted when it is used.
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/art/ArtPages.h"

typedef struct _cairo_font_face cairo_font_face_t;

struct Font {
  cairo_font_face_t* face;
  bool colored;  // has its own colours, like emoji
};

class FontGlyphs {
 public:
  explicit FontGlyphs(SDL_Renderer* renderer) : pages_(renderer) {}

  // Call this at the start of each frame. If the pictures take up too many pages, it removes them all.
  void begin();

  struct Glyph {
    PagePlace place;  // empty for spaces
    Rect box;         // pixels from the pen's position, y grows downwards
    float pixels;     // the font size that it was drawn for
    float outline;
  };
  // Returns the picture of a character, or of its outline if `outline`, the width in pixels, isn't 0. If
  // `exact` is false, or too many characters were drawn in this frame, the picture may be for another font
  // size.
  Glyph find(const Font& font, uint32 glyph, float pixels, float outline, bool exact);

 private:
  Glyph draw(const Font& font, uint32 glyph, float pixels, float outline);

  struct Key {
    const Font* font;
    uint32 glyph;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    std::size_t operator()(const Key& key) const {
      return reinterpret_cast<std::size_t>(key.font) * 31 + key.glyph * 0x9e3779b97f4a7c15;
    }
  };
  ArtPages pages_;
  std::unordered_map<Key, std::vector<Glyph>, Hash> glyphs_;
  int drawn_ = 0;  // in this frame
};
