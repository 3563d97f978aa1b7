// Makes pictures of drawn shapes, on common pages, so that a field full of figures and effects leaves in one
// batch. The same drawing is made once.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/ArtPages.h"
#include "engine/Sprite.h"

// Named colours. A drawing says $cloth, or $cloth- for the shade and $cloth+ for the light of that colour.
class RigColors {
 public:
  void set(std::string_view name, std::string_view color);
  void add(const RigColors& others);
  // Puts the colours into the drawing. An unknown name becomes a colour that nobody overlooks.
  std::string paint(std::string_view svg) const;

  // #rgb, #rrggbb or #rrggbbaa
  static bool isColor(std::string_view text) { return text.starts_with('#'); }
  static Color read(std::string_view text);

 private:
  std::vector<std::pair<std::string, Color>> colors_;
};

class RigArt {
 public:
  // `density` is the number of pixels of a canvas unit. Without a renderer there are only empty pictures.
  RigArt(SDL_Renderer* renderer, float density);

  // `svg` holds elements without the <svg> around them, `scale` is canvas units per unit of the drawing. The
  // sprite stays where it is.
  const Sprite* picture(const std::string& svg, float scale);

 private:
  Sprite make(const std::string& svg, float scale);

  std::optional<ArtPages> pages_;
  float density_;
  std::unordered_map<std::string, Sprite> pictures_;
};
