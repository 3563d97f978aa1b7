// The signs of fonts as pictures: each is drawn once for a size and tinted when it is used.
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/art/ArtPages.h"

typedef struct _cairo_font_face cairo_font_face_t;

struct Font {
  cairo_font_face_t* face;
  bool colored;  // brings its own colours, like emoji
};

class FontGlyphs {
 public:
  explicit FontGlyphs(SDL_Renderer* renderer) : pages_(renderer) {}

  // A new frame: the only moment at which pictures go away.
  void begin();

  struct Glyph {
    PagePlace place;  // none for blanks
    Rect box;         // pixels, y down, seen from the pen
    float pixels;     // the font size that it was drawn for
    float outline;
  };
  // `outline` is its width in pixels, 0 the sign itself. Where the size doesn't have to be `exact`, or when
  // this frame has drawn enough, another size may come back.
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
